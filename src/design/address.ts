/**
 * What would end an address inside `url(…)`, an attribute or the page block around it. That includes
 * the "&" of an entity such as "&quot;", but not the one between two parameters.
 */
const ENDS_ADDRESS = /[\0-\x20\x7f"'()<>\\]|&(?=#|[a-z\d]+;|(quot|lt|gt)(?![a-z\d=]))/gi

/** The same address, with escapes for what could end it early. */
export function escapeAddress(address: string): string {
  return address.replace(
    ENDS_ADDRESS,
    (character) => `%${character.charCodeAt(0).toString(16).toUpperCase().padStart(2, '0')}`,
  )
}

export const toCssUrl = (address: string) => `url(${escapeAddress(address)})`

/** The address in a style's `url()`, quoted or not. */
export function fromCssUrl(value: string): string {
  return value.replace(/^\s*url\(\s*["']?/, '').replace(/["']?\s*\)\s*$/, '')
}
