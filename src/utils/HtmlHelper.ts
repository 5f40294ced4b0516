import {
  countPictures,
  countPictureSlots,
  fillPages,
  fillPictures,
  fillVideos,
  localPicturesOfMarkup,
  type PickedVideo,
  takesPictures,
} from '@/design/mediaSlots'
import { parseInert } from '@/design/markup'
import { registries } from '@/framework/registries'

const MAX_PICKED = 10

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
    return countPictureSlots(html)
  }

  hasImageInHtmls(htmls?: string[] | null): boolean {
    return !!htmls?.some((html) => countPictureSlots(html) > 0)
  }

  canInputImage(html: string): boolean {
    return takesPictures(html)
  }

  calcPicCountInPage(html: string): number {
    return countPictures(html)
  }

  inputImageToHtml(files: string[], html: string): string {
    return fillPictures(files, html)
  }

  inputVideoToHtml(files: PickedVideo[], html: string): string {
    return fillVideos(files, html)
  }

  getVideoFromHtml(html: string): HTMLVideoElement[] {
    return [...parseInert(html).querySelectorAll('video')]
  }

  /** Every source, local or not; null for a video without one. */
  getLocalVideoFromHtml(html: string): (string | null)[] {
    return this.getVideoFromHtml(html).map((video) => video.getAttribute('src'))
  }

  getLocalImagesFromHtml(html: string): string[] {
    return localPicturesOfMarkup(html)
  }

  /** Without pictures the person picks some. */
  async addPicToHtml(htmls: string[], pics?: (string | { url: string })[]): Promise<void> {
    const picked = pics ?? (await registries.util.native.openMedia(0, MAX_PICKED, 'image'))
    fillPages(
      htmls,
      picked.map((pic) => (typeof pic === 'string' ? pic : pic.url)),
    )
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
