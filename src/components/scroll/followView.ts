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

interface Follower {
  element: Element
  onChange(view: View): void
}

/** Looks for all who follow the same scroller at once: whoever changes the page before the next one measures makes it be laid out again. */
class Lookout {
  private static readonly all = new WeakMap<Element, Lookout>()
  private readonly followers = new Set<Follower>()
  private readonly observer = new ResizeObserver(() => this.look())

  static at(scroller: Element): Lookout {
    const present = this.all.get(scroller) ?? new Lookout(scroller)
    this.all.set(scroller, present)
    return present
  }

  private constructor(private readonly scroller: Element) {}

  add(follower: Follower): () => void {
    if (this.followers.size === 0) {
      this.scroller.addEventListener('scroll', this.look, { passive: true })
      this.observer.observe(this.scroller)
    }
    this.followers.add(follower)
    this.look([follower])
    // What grows above the element makes a box around both grow.
    const { element } = follower
    for (let box: Element | null = element; box && box !== this.scroller; box = box.parentElement) {
      this.observer.observe(box)
    }
    return () => this.remove(follower)
  }

  private remove(follower: Follower) {
    this.followers.delete(follower)
    this.observer.unobserve(follower.element)
    if (this.followers.size > 0) return
    this.scroller.removeEventListener('scroll', this.look)
    this.observer.disconnect()
  }

  private readonly look = (followers: Iterable<Follower> | Event = this.followers) => {
    const asked = followers instanceof Event ? this.followers : followers
    const area = this.scroller.getBoundingClientRect()
    const seen = [...asked].map(({ element, onChange }) => ({
      onChange,
      box: element.getBoundingClientRect(),
    }))
    for (const { onChange, box } of seen) {
      // An element that is hidden has no width.
      if (box.width) onChange({ from: area.top - box.top, to: area.bottom - box.top, width: box.width })
    }
  }
}

/**
 * Tells at once what is seen of the element, and again when that changes. Nothing is told of an element that is
 * hidden. Answers the function that ends it.
 */
export const followView = (element: Element, onChange: (view: View) => void): (() => void) =>
  Lookout.at(scrollerOf(element)).add({ element, onChange })
