import { escapeAddress } from './address'

export interface PageBlocks {
  pages: string[]
  music?: string
}

/** Reads a material that is stored as page blocks, back to back, with a music block behind them. */
export function readPageBlocks(text: string): PageBlocks {
  const blocks = text.split('</page>')
  const pages = blocks.filter((block) => block.startsWith('<page>')).map((block) => block.slice(6))
  const music = blocks
    .filter((block) => block.startsWith('<music'))
    .map((block) => /\ssrc\s*=\s*(["'])(.*?)\1/i.exec(block)?.[2])
    .find(Boolean)
  return { pages: pages.filter(Boolean), ...(music && { music }) }
}

export function writePageBlocks({ pages, music }: PageBlocks): string {
  const blocks = pages.map((page) => `<page>${page}</page>`)
  if (music) blocks.push(`<music src='${escapeAddress(music)}'/>`)
  return blocks.join('')
}
