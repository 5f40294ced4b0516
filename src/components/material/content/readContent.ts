import { readPageBlocks } from '@/utils/pageBlocks'
import type { DesignedContent, PageContent } from './types'

/** Reads the text of a designed material in any of its forms. Rejects it with the sentence to show. */
export function readContent(text: string): DesignedContent {
  // A list is the page list of a live display, which has no pages to leaf through.
  if (text.startsWith('[')) return { pages: [] }
  return text.startsWith('{') ? readStructure(text) : readPageBlocks(text)
}

function readStructure(text: string): DesignedContent {
  try {
    const { children, pages = children, music } = JSON.parse(text)
    const list: unknown = children ?? pages
    if (!Array.isArray(list)) throw new Error('没有页面')
    return { pages: list.map(toPage), ...(music && typeof music === 'string' && { music }) }
  } catch (error) {
    throw new Error(`解析失败,${(error as Error).message}`, { cause: error })
  }
}

/** A page that holds nothing to draw stays in its place as an empty one. */
const toPage = (page: unknown): PageContent => (page && typeof page === 'object' ? page : {})
