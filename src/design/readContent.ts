import { readPageBlocks } from './pageBlocks'
import { mostPages } from './sizes'
import type { DesignedContent, PageContent } from './types'

/** Whether the text is the page list of a live display, which has no pages to leaf through. */
export const isLiveList = (text: string) => text.startsWith('[')

/** Reads the text of a designed material in any of its forms. Rejects it with the sentence to show. */
export function readContent(text: string): DesignedContent {
  if (isLiveList(text)) return { pages: [] }
  try {
    return text.startsWith('{') ? readStructure(text) : readBlocks(text)
  } catch (error) {
    throw new Error(`解析失败,${(error as Error).message}`, { cause: error })
  }
}

function checkCount(count: number) {
  if (count > mostPages) throw new Error('页面过多')
}

function readStructure(text: string): DesignedContent {
  const { children, pages = children, music } = JSON.parse(text)
  const list: unknown = children ?? pages
  if (!Array.isArray(list)) throw new Error('没有页面')
  checkCount(list.length)
  return { pages: list.map(toPage), ...(music && typeof music === 'string' && { music }) }
}

/** A page that holds nothing to draw stays in its place as an empty one. */
const toPage = (page: unknown): PageContent => (page && typeof page === 'object' ? page : {})

function readBlocks(text: string): DesignedContent {
  if (text.lastIndexOf('<page>') > text.lastIndexOf('</page>')) throw new Error('页面不完整')
  const content = readPageBlocks(text)
  if (!content.pages.length) throw new Error('没有页面')
  checkCount(content.pages.length)
  return content
}
