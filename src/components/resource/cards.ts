import type { FaceBoundary } from '@/services/resourceRecords'

export interface CardPicture {
  src: string
  ext?: { groupCoverFace?: { faceBoundary?: FaceBoundary } }
}

/** What hosts show as a card. Anything else in it comes back with a tap. */
export interface CardItem {
  title?: string
  fileList: CardPicture[]
}

/** Cuts the cards of a carousel into its pages of three columns. */
export function pagesOf<Card>(cards: Card[], rows: number): Card[][] {
  const size = 3 * rowsOf(cards, rows)
  return Array.from({ length: Math.ceil(cards.length / size) }, (_, page) =>
    cards.slice(page * size, (page + 1) * size),
  )
}

/** A few cards need one row alone. */
export const rowsOf = (cards: unknown[], rows: number) => (cards.length < 4 ? 1 : rows)

/** Appended to an address of the object store, which answers a square that is so small. */
export const squareStyle = (side: number) =>
  [`,w_${side},h_${side}`, `?x-oss-process=image/resize,m_fill,w_${side},h_${side}/format,jpg`] as const
