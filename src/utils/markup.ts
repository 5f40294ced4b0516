/**
 * Parses markup of unknown origin in a document of its own, where no script or event attribute runs and
 * nothing loads. The element that it answers wraps the content.
 */
export function parseInert(markup: string): HTMLElement {
  const wrapper = document.implementation.createHTMLDocument('').createElement('div')
  wrapper.innerHTML = markup
  return wrapper
}

/** The address as a style's `url()`. What could end it early is written as an escape, which means the same address. */
export function toCssUrl(address: string): string {
  return `url(${address.replace(/[\s"'()\\]/g, escapeCharacter)})`
}

// encodeURIComponent leaves brackets and the apostrophe as they are.
function escapeCharacter(character: string): string {
  const code = character.charCodeAt(0)
  return code < 128 ? `%${code.toString(16).toUpperCase().padStart(2, '0')}` : encodeURIComponent(character)
}

/** The address in a style's `url()`, quoted or not. */
export function fromCssUrl(value: string): string {
  return value.replace(/^\s*url\(\s*["']?/, '').replace(/["']?\s*\)\s*$/, '')
}
