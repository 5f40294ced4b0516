export interface LegalBlock {
  kind: 'heading' | 'paragraph' | 'space'
  text: string
}

/**
 * Headings start with "# ", lettered items with "- ". A line that starts with a blank belongs to the paragraph above.
 * `letter` writes the mark of an item.
 */
export function readLegalText(text: string, letter: (mark: string) => string): LegalBlock[] {
  let items = 0
  return text
    .trim()
    .split(/\n(?! )/)
    .map((line) => {
      const isItem = line.startsWith('- ')
      items = isItem ? items + 1 : 0
      if (isItem) return { kind: 'paragraph', text: letter('abcdefghij'[items - 1]) + line.slice(2) }
      if (line.startsWith('# ')) return { kind: 'heading', text: line.slice(2) }
      return { kind: line ? 'paragraph' : 'space', text: line }
    })
}
