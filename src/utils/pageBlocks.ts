export interface PageBlocks {
  pages: string[]
  music?: string
}

/** Reads a material that is stored as page blocks, back to back, with a music block behind them. */
export function readPageBlocks(content: string): PageBlocks {
  const blocks = content.split('</page>')
  const pages = blocks.filter((block) => block.startsWith('<page>')).map((block) => block.slice(6))
  const music = blocks
    .filter((block) => block.startsWith('<music'))
    .map((block) => /https?:\/\/[^'"<>]+/i.exec(block)?.[0])
    .find(Boolean)
  return { pages: pages.filter(Boolean), ...(music && { music }) }
}
