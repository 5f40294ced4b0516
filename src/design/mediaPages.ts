import { escapeAddress } from './address'
import { writePageBlocks } from './pageBlocks'
import type { Seeds } from './seeds'

/** One page of a material made of pictures and videos. Whatever is no picture counts as a video. */
export interface PageItem {
  type: string
  /** An address, or "video:" with the id of a stored video. */
  url: string
  value?: { thumbnail?: string } & Record<string, unknown>
}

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
