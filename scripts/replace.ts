/** Another version of the build tool may write other text: then the build ends instead of leaving it as it is. */
export function replace(text: string, known: string, replacement: string): string {
  if (!text.includes(known)) throw new Error(`the build found no "${known}" to replace`)
  return text.replaceAll(known, () => replacement)
}
