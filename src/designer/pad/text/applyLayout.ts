/**
 * Applies a command of the layout bar: a CSS property, a colon, and its value. Sizes take "plus" and "minus", a step
 * of one pixel; one without a number, such as "normal", stays.
 */
export function applyLayout(element: HTMLElement, layout: string): void {
  const [property, value] = layout.split(':')
  if (property === 'text-align') {
    element.style.textAlign = value
    return
  }
  const size = parseInt(getComputedStyle(element).getPropertyValue(property))
  const step = { plus: 1, minus: -1 }[value] ?? 0
  if (!Number.isNaN(size)) element.style.setProperty(property, `${size + step}px`)
}
