/**
 * Parses markup of unknown origin in a document of its own, where no script or event attribute runs and
 * nothing loads. The element that it answers wraps the content.
 */
export function parseInert(markup: string): HTMLElement {
  const wrapper = document.implementation.createHTMLDocument('').createElement('div')
  wrapper.innerHTML = markup
  return wrapper
}

/** A text as markup that shows it, also within an attribute. */
export const escapeMarkup = (text: string) =>
  text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`)
