import { escapeAddress } from './address'

export interface PageBlocks {
  pages: string[]
  music?: string
}

/** Reads a material that is stored as page blocks with a music block, whatever stands between them. */
export function readPageBlocks(text: string): PageBlocks {
  const pages: string[] = []
  const others = text.replace(/<page>(.*?)<\/page>/gs, (_block, page: string) => {
    if (page) pages.push(page)
    return ''
  })
  const music = /<music[^>]*?\ssrc\s*=\s*(["'])(.+?)\1/i.exec(others)?.[2]
  return { pages, ...(music && { music }) }
}

export function writePageBlocks({ pages, music }: PageBlocks): string {
  const blocks = pages.map((page) => `<page>${page}</page>`)
  if (music) blocks.push(`<music src='${escapeAddress(music)}'/>`)
  return blocks.join('')
}
