/**
 * How many pages a design has in any of its forms; 0 when it can't be read. Plain JavaScript, as the gateway counts
 * in a process that starts without the loader for TypeScript.
 * @returns {number}
 */
export function countPages(/** @type {string} */ text) {
  if (!/^\s*[{[]/.test(text)) return text.split('</page>').length - 1
  try {
    const design = JSON.parse(text)
    return [design, design.children, design.pages].find(Array.isArray)?.length ?? 0
  } catch {
    return 0
  }
}
