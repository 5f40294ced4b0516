/** The part of an element that its scroller shows, in pixels from the element's own top. */
export interface View {
  from: number
  to: number
  /** Of the element. */
  width: number
}

export function scrollerOf(element: Element): Element {
  for (let area = element.parentElement; area; area = area.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(area).overflowY)) return area
  }
  return document.documentElement
}

/**
 * Tells at once what is seen of the element, and again when that changes. Nothing is told of an element that is
 * hidden. Answers the function that ends it.
 */
export function followView(element: Element, onChange: (view: View) => void): () => void {
  const scroller = scrollerOf(element)
  function look() {
    if (!element.getClientRects().length) return
    const area = scroller.getBoundingClientRect()
    const { top, width } = element.getBoundingClientRect()
    onChange({ from: area.top - top, to: area.bottom - top, width })
  }
  look()
  scroller.addEventListener('scroll', look, { passive: true })
  // What grows above the element makes a box around both grow.
  const observer = new ResizeObserver(look)
  observer.observe(scroller)
  for (let box: Element | null = element; box && box !== scroller; box = box.parentElement)
    observer.observe(box)
  return () => {
    scroller.removeEventListener('scroll', look)
    observer.disconnect()
  }
}
