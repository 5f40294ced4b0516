import { escapeAddress, toCssUrl } from './address'
import { localAddresses, replaceAddresses } from './localMedia'
import { parseInert } from './markup'
import { fillPictures, fillVideos, type PickedVideo } from './mediaSlots'
import { writePageBlocks } from './pageBlocks'
import { templates } from './seeds'
import { materialA4 } from './sizes'

const { width, height } = materialA4

/** A page that one picture covers. */
export const picturePage = (address: string) =>
  `<div editor="image" style="overflow: hidden;width:${width}px;height:${height}px;position:relative;` +
  `background-position:center;background-size: cover;background-image:${toCssUrl(address)}"></div>`

/** A page for a picture or video of the phone. */
export const mediaPage = (media: PickedVideo & { type?: string }) =>
  media.type === 'video' || /\.(mp4|mov)$/i.test(media.url)
    ? fillVideos([media], templates.video)
    : fillPictures([media.url], templates.image)

const videosOf = (markup: string) =>
  [...parseInert(markup).querySelectorAll('video')].map((video) => video.getAttribute('src') ?? '')

function replaceAll(pages: string[], pairs: [string, string][]): string[] {
  const replacements = new Map(pairs)
  return pages.map((page) => replaceAddresses(page, replacements))
}

/** An album whose pages are markup. Apart from addresses, that markup stays as it is. */
export class AlbumPages {
  list: string[] = []
  music = ''

  /** `pictureStyle` is what the store is asked to do with each picture. */
  constructor(readonly pictureStyle: string) {}

  getLocalVideos(): string[] {
    const videos = new Set(this.list.flatMap(videosOf))
    return localAddresses(this.list.join('\n')).filter((address) => videos.has(address))
  }

  /** The first frames of videos count, too. */
  getLocalImages(): string[] {
    const videos = this.getLocalVideos()
    return localAddresses(this.list.join('\n')).filter((address) => !videos.includes(address))
  }

  replaceLocalImageToRemote(paths: { local: string; remote: string }[]): void {
    this.list = replaceAll(
      this.list,
      paths.map(({ local, remote }) => [
        local,
        escapeAddress(remote) + (/\.svg$/i.test(remote) ? '' : this.pictureStyle),
      ]),
    )
  }

  /** Readers find a stored video by its id. */
  replaceLocalVideos(paths: { local: string; videoId: string }[]): void {
    this.list = replaceAll(
      this.list,
      paths.map(({ local, videoId }) => [local, `video:${videoId}`]),
    )
  }

  write(): string {
    return writePageBlocks({ pages: this.list, music: this.music })
  }
}
