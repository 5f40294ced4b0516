import { escapeAddress } from './address'
import { writePageBlocks } from './pageBlocks'
import type { Seeds } from './seeds'

/** Stands before the id of a video that lies with the video service. */
export const STORED_VIDEO = 'video:'

/** One page of a material made of pictures and videos. Whatever is no picture counts as a video. */
export interface PageItem {
  type: string
  /** An address, or "video:" with the id of a stored video. */
  url: string
  /** Where it lay on the phone. */
  value?: string | { url?: string; thumbnail?: string }
}

/** The picture that stands for a video. */
export const thumbnailOf = ({ value }: PageItem) => (typeof value === 'object' ? value.thumbnail : undefined)

/** The items as page blocks. */
export function writeMediaPages(items: PageItem[], seeds: Seeds): string {
  const pages = items.map(({ type, url }) =>
    type === 'image'
      ? seeds.image.replace('{{image}}', () => escapeAddress(url))
      : seeds.video.replace('{{video}}', () => escapeAddress(url)),
  )
  return writePageBlocks({ pages })
}

/** The list that the live display shows. */
export const writeLiveList = (items: PageItem[]) => JSON.stringify(items)

/** What a live display shows. A text in any other form holds nothing for it. */
export function readLiveList(text = ''): PageItem[] {
  try {
    const items: unknown = JSON.parse(text)
    return Array.isArray(items) ? items.filter((item) => typeof item?.url === 'string') : []
  } catch {
    return []
  }
}
