export interface SharedLink {
  /** Neither is there when the link leads to something else than a material... */
  id?: number
  etag?: string
  /** ...such as somebody's card. */
  cardUid?: number
  /** Counted from 0. */
  page: number
  sharerUid?: number
  spm?: string
}

const MATERIAL_PAGE = /^(pages\/)?(material-)?detail(\/|\?|$)/

const CARD_PAGE = /^link-?(man-?)?detail(\/|$)/i

/** The link that was opened, in any of the forms in which the app hands it out. */
export function readLink(search: string): SharedLink {
  const query = new URLSearchParams(search)
  const numberOf = (text: string | null = '') => (/^\d+$/.test(text ?? '') ? Number(text) : undefined)
  // A printed code has room for the two ids alone.
  const [scannedId, scannedUid] = (query.get('scene') ?? '').split(',')
  const path = query.get('path') || 'detail'
  const isMaterial = MATERIAL_PAGE.test(path)
  return {
    ...(isMaterial && { id: numberOf(query.get('id') ?? scannedId), etag: query.get('etag') || undefined }),
    ...(CARD_PAGE.test(path) && { cardUid: numberOf(query.get('uid')) }),
    page: numberOf(query.get('page')) ?? 0,
    sharerUid: numberOf(query.get('sharer_uid') ?? query.get('muid') ?? scannedUid),
    spm: query.get('spm') || undefined,
  }
}
