import { registries } from '@/framework/registries'
import { toAbsolutePath } from '@/phone/files'
import { share } from '@/phone/share'

const THUMBNAIL_WIDTH = 120

type Params = Record<string, unknown>

/** A person who cancels leaves the promises of `mpaShare` and `wxShare` open: what callers do next is for a share that was sent. */
export class Share {
  /** A card that opens a page of the mini-program, which most have on the web as well. */
  mpaShare(path: string, title: string, description: string, picture: string, isOnWeb = true): Promise<void> {
    const { domain, params } = registries.util.url.parse(path)!
    return share({
      link: isOnWeb ? this.createH5ShareUrl(domain, params) : undefined,
      url: new URL('/www/', registries.config.url.mpaShareUrl).href,
      path,
      title,
      description,
      picture,
      scene: 0,
      type: 'mpa',
      userName: registries.const.wx.USER_NAME,
    })
  }

  /** Scene 0 is a chat, 1 the timeline. */
  wxShare(title: string, description: string, picture: string, scene: number, url?: string): Promise<void> {
    return share({ url, link: url, title, description, picture, scene, type: 'wx' })
  }

  wxShareToSession(title: string, description: string, picture: string): Promise<void> {
    return this.wxShare(title, description, picture, 0)
  }

  wxShareToTimeline(title: string, description: string, picture: string, url: string): Promise<void> {
    return this.wxShare(title, description, picture, 1, url)
  }

  /** A link for QR codes. The given parameters are completed in place. */
  createMpaShareUrl(path: string, param: Params = {}): string {
    return this.createShareUrl(`${registries.config.url.mpaShareUrl}/proxy`, path, param)
  }

  /** A link for the browser. The given parameters are completed in place. */
  createH5ShareUrl(path: string, param: Params = {}): string {
    return this.createShareUrl(registries.config.url.h5Url, path, param)
  }

  private createShareUrl(base: string, path: string, param: Params): string {
    const { spm, url } = registries.util
    param.path = path
    param.sharer_uid ||= registries.context.userId()
    param.spm ||= spm.createSpm()
    return url.createUrl(base, param)
  }

  /** Small enough to travel with a share. */
  _zipImage(images: string[]): Promise<string[]> {
    return registries.util.image.zipImage(images, THUMBNAIL_WIDTH)
  }

  /** Puts the local copy in the place of every web address. One that can't be fetched stays. */
  async _dealImage(images: string[]): Promise<string[]> {
    await Promise.all(
      images.map(async (address, index) => {
        if (!address.startsWith('http')) return
        try {
          const { download } = await import('@/phone/downloader')
          const { filename } = await download(address)
          images[index] = toAbsolutePath(filename)
        } catch {
          // The share shows the picture from the web.
        }
      }),
    )
    return images
  }

  /**
   * What a message to another app takes along: local files, each with a small copy, or without any the
   * copies of `covers` alone. A picture that can't be had stays behind.
   */
  async preparePictures(
    pictures: string[],
    covers: string[],
  ): Promise<{ pictures?: string[]; thumbs?: string[] }> {
    const local = (await this._dealImage([...pictures])).filter((address) => !address.startsWith('http'))
    const copies = await Promise.allSettled(
      (pictures.length > 0 ? local : covers).map((image) => this._zipImage([image])),
    )
    const thumbs = copies.flatMap((copy) => (copy.status === 'fulfilled' ? copy.value : []))
    return { ...(local.length > 0 && { pictures: local }), ...(thumbs.length > 0 && { thumbs }) }
  }
}
