import { fromCssUrl, toCssUrl } from './address'
import { parseInert } from './markup'

export interface PickedVideo {
  url: string
  thumbnail?: string
}

const PICTURE_SLOT = '[editor="image"]'
const VIDEO_SLOT = '[editor="video"]'
const FILLED = 'edited'
const MULTI = 'multi'
const PICTURES_IN_MULTI = 4

const pictureSlots = (page: Element) => [...page.querySelectorAll<HTMLElement>(PICTURE_SLOT)]

export const countPictureSlots = (html: string) => pictureSlots(parseInert(html)).length

/** How many pictures the page takes. */
export function countPictures(html: string): number {
  const slots = pictureSlots(parseInert(html))
  return slots.length + PICTURES_IN_MULTI * slots.filter((slot) => slot.hasAttribute(MULTI)).length
}

/** False once a slot has been filled. */
export const takesPictures = (html: string) =>
  !pictureSlots(parseInert(html)).some((slot) => slot.hasAttribute(FILLED))

/** Uses the list up from its front, so that a caller can fill one page after another. */
export function fillPictures(files: string[], html: string): string {
  const page = parseInert(html)
  const slots = pictureSlots(page)
  if (slots.length === 0) return html
  for (const slot of slots) {
    if (files.length === 0) break
    const images = slot.querySelectorAll('img')
    if (slot.hasAttribute(MULTI)) {
      if (files.length < PICTURES_IN_MULTI) continue
      files.splice(0, PICTURES_IN_MULTI).forEach((file, index) => images[index]?.setAttribute('src', file))
    } else {
      const file = files.shift()!
      if (images.length > 0) images.forEach((image) => image.setAttribute('src', file))
      else slot.style.backgroundImage = toCssUrl(file)
    }
    slot.setAttribute(FILLED, '')
  }
  return page.innerHTML
}

/** Uses the list up from its front, too. */
export function fillVideos(files: PickedVideo[], html: string): string {
  const page = parseInert(html)
  const slots = page.querySelectorAll(VIDEO_SLOT)
  if (slots.length === 0) return html
  for (const slot of slots) {
    const file = files.shift()
    if (!file) break
    for (const video of slot.querySelectorAll('video')) {
      video.setAttribute('src', file.url)
      video.setAttribute('poster', file.thumbnail ?? '')
    }
  }
  return page.innerHTML
}

/** Fills the pages from the first on, and appends copies of them while pictures are left. */
export function fillPages(htmls: string[], files: string[]): void {
  if (!htmls.some((html) => countPictureSlots(html) > 0)) return
  const count = htmls.length
  for (let index = 0; index < count && files.length > 0; index++) {
    if (takesPictures(htmls[index])) htmls[index] = fillPictures(files, htmls[index])
  }
  while (files.length > 0) {
    const before = files.length
    const round: string[] = []
    for (let index = 0; index < count && files.length > 0; index++) {
      round.push(fillPictures(files, withoutMarks(htmls[index])))
    }
    // The pictures left are too few for the multi slots, which take four at a time.
    if (files.length === before) return
    htmls.push(...round)
  }
}

function withoutMarks(html: string): string {
  const page = parseInert(html)
  for (const slot of pictureSlots(page)) slot.removeAttribute(FILLED)
  return page.innerHTML
}

/** The pictures of the page that are not uploaded yet. */
export function localPicturesOfMarkup(html: string): string[] {
  const shown = [...parseInert(html).querySelectorAll<HTMLElement>(`img, .cover, ${PICTURE_SLOT}`)]
  return shown.flatMap((element) => {
    const isImage = element.matches('img')
    const address = isImage ? (element.getAttribute('src') ?? '') : fromCssUrl(element.style.backgroundImage)
    const isLocal = isImage ? address.startsWith('file:') : address.includes('file:')
    return isLocal ? [address] : []
  })
}
