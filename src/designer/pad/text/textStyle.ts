/** Above this, a dark ground gives more contrast than a light one. */
const LIGHT = 0.2

/** How the first words in an element look. */
export function textStyle(element: Element): CSSStyleDeclaration {
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  let text = texts.nextNode()
  while (text && !text.nodeValue?.trim()) text = texts.nextNode()
  return getComputedStyle(text?.parentElement ?? element)
}

/** Whether the first words in an element can be read only on a dark ground. */
export function isLightText(element: Element): boolean {
  const { color } = textStyle(element)
  const [red, green, blue] = (color.match(/[\d.]+/g) ?? []).map((part) => (Number(part) / 255) ** 2.2)
  return 0.21 * red + 0.72 * green + 0.07 * blue > LIGHT
}
