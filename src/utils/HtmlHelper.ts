import { registries } from '@/framework/registries'
import { fromCssUrl, parseInert, toCssUrl } from './markup'

export interface PickedVideo {
  url: string
  thumbnail?: string
}

const PICTURE_SLOT = '[editor="image"]'
const VIDEO_SLOT = '[editor="video"]'
const FILLED = 'edited'
const MULTI = 'multi'
const PICTURES_IN_MULTI = 4
const MAX_PICKED = 10

const pictureSlots = (page: Element) => [...page.querySelectorAll<HTMLElement>(PICTURE_SLOT)]

type Member = (this: Element | Document) => unknown

/** Calls the first member that one of the targets offers. */
function callFirst(targets: (Element | Document)[], names: string[]): boolean {
  for (const name of names) {
    for (const target of targets) {
      const member = (target as unknown as Record<string, Member | undefined>)[name]
      if (typeof member !== 'function') continue
      const call = async () => member.call(target)
      call().catch((error: Error) => console.warn(name, error.name))
      return true
    }
  }
  return false
}

/**
 * The pictures and videos of a designed page, whose markup comes and goes as text. Lists of media are
 * used up from the front, so that a caller can fill one page after another.
 */
export class HtmlHelper {
  /** How many picture slots the page has. */
  hasImageInHtml(html: string): number {
    return pictureSlots(parseInert(html)).length
  }

  hasImageInHtmls(htmls?: string[] | null): boolean {
    return !!htmls?.some((html) => this.hasImageInHtml(html) > 0)
  }

  /** False once a slot has been filled. */
  canInputImage(html: string): boolean {
    return !pictureSlots(parseInert(html)).some((slot) => slot.hasAttribute(FILLED))
  }

  calcPicCountInPage(html: string): number {
    const slots = pictureSlots(parseInert(html))
    return slots.length + PICTURES_IN_MULTI * slots.filter((slot) => slot.hasAttribute(MULTI)).length
  }

  inputImageToHtml(files: string[], html: string): string {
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

  inputVideoToHtml(files: PickedVideo[], html: string): string {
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

  getVideoFromHtml(html: string): HTMLVideoElement[] {
    return [...parseInert(html).querySelectorAll('video')]
  }

  /** Every source, local or not; null for a video without one. */
  getLocalVideoFromHtml(html: string): (string | null)[] {
    return this.getVideoFromHtml(html).map((video) => video.getAttribute('src'))
  }

  /** The pictures of the page that are not uploaded yet. */
  getLocalImagesFromHtml(html: string): string[] {
    const shown = [...parseInert(html).querySelectorAll<HTMLElement>(`img, .cover, ${PICTURE_SLOT}`)]
    return shown.flatMap((element) => {
      const isImage = element.matches('img')
      const address = isImage
        ? (element.getAttribute('src') ?? '')
        : fromCssUrl(element.style.backgroundImage)
      const isLocal = isImage ? address.startsWith('file:') : address.includes('file:')
      return isLocal ? [address] : []
    })
  }

  /** Fills the pages from the first on, and appends copies of them while pictures are left. Without pictures the person picks some. */
  async addPicToHtml(htmls: string[], pics?: (string | { url: string })[]): Promise<void> {
    const picked = pics ?? (await registries.util.native.openMedia(0, MAX_PICKED, 'image'))
    const files = picked.map((pic) => (typeof pic === 'string' ? pic : pic.url))
    if (!this.hasImageInHtmls(htmls)) return

    const count = htmls.length
    for (let index = 0; index < count && files.length > 0; index++) {
      if (this.canInputImage(htmls[index])) htmls[index] = this.inputImageToHtml(files, htmls[index])
    }
    while (files.length > 0) {
      const before = files.length
      const round: string[] = []
      for (let index = 0; index < count && files.length > 0; index++) {
        round.push(this.inputImageToHtml(files, withoutMarks(htmls[index])))
      }
      // The pictures left are too few for the multi slots, which take four at a time.
      if (files.length === before) return
      htmls.push(...round)
    }
  }

  requestFullscreen(element: Element): void {
    const entries = [
      'webkitEnterFullscreen',
      'enterFullscreen',
      'requestFullscreen',
      'mozRequestFullScreen',
      'webkitRequestFullscreen',
    ]
    if (!callFirst([element], entries)) console.warn('can not requestFullscreen')
  }

  exitFullscreen(element: Element): void {
    const exits = ['webkitExitFullscreen', 'cancelFullscreen', 'exitFullscreen', 'mozCancelFullScreen']
    // Only a video leaves by itself; for all others the document does.
    if (!callFirst([element, element.ownerDocument], exits)) console.warn('can not exitFullscreen')
  }
}

function withoutMarks(html: string): string {
  const page = parseInert(html)
  for (const slot of pictureSlots(page)) slot.removeAttribute(FILLED)
  return page.innerHTML
}
