import SparkMD5 from 'spark-md5'
import { ownStores, videoSnapshots } from '@/config/pictures'
import { registries } from '@/framework/registries'
import {
  drawableUrl,
  isFileAddress,
  isWebAddress,
  readDataUrl,
  readFile,
  saveFile,
  toAbsolutePath,
  toRelativePath,
} from '@/phone/files'
import { compressPicture, encodeCanvas } from '@/phone/pictures'
import { smallDrawable } from '@/phone/smallPictures'

export interface Boundary {
  left: number
  top: number
  width: number
  height: number
}

/** Draws an element onto the canvas that it is given, or onto one of its own. */
export type Snapshot = (
  dom: HTMLElement,
  options: {
    scale: number
    useCORS: boolean
    allowTaint: boolean
    taintTest: boolean
    canvas: HTMLCanvasElement
  },
) => HTMLCanvasElement | Promise<HTMLCanvasElement>

const AVATAR_STYLE = '!jpg_200'
const LIST_COVER_STYLE = '?x-oss-process=image/resize,m_lfit,w_400/format,jpg'
const THUMBNAIL_STYLE = '?x-oss-process=image/resize,w_240'
const FACE_MARGIN = 50
const COPY_QUALITY = 0.5

const isOwn = (url: string) => ownStores.some((store) => url.includes(store))

/** Display addresses and snapshots of pictures. */
export class Images {
  /** The absolute path of a PNG file that shows the element as it stands on the screen. */
  async convertCanvas2Image(dom: HTMLElement): Promise<string> {
    return this.savePng(await this.draw(dom))
  }

  protected async draw(dom: HTMLElement): Promise<HTMLCanvasElement> {
    const { domToCanvas } = await import('modern-screenshot')
    return domToCanvas(dom, { scale: devicePixelRatio || 1, fetchFn: (url) => this.readPicture(url) })
  }

  /** The data address of a picture inside a snapshot; false leaves it to the browser to fetch it. */
  protected async readPicture(url: string): Promise<string | false> {
    return isFileAddress(url) && readDataUrl(await readFile(url))
  }

  protected async savePng(canvas: HTMLCanvasElement): Promise<string> {
    const name = `${Date.now()}.png`
    return toAbsolutePath(
      await saveFile(await encodeCanvas(canvas), { path: `_doc/${name}`, isKeepingOthers: true }),
    )
  }

  /** The same with a snapshot function of the caller's, one design pixel to one of the picture. */
  async convertHtml2Image(dom: HTMLElement, render: Snapshot): Promise<string> {
    const canvas = document.createElement('canvas')
    canvas.width = dom.clientWidth
    canvas.height = dom.clientHeight
    canvas.getContext('2d')!.imageSmoothingEnabled = false
    const options = { scale: 1, useCORS: true, allowTaint: true, taintTest: false, canvas }
    let drawn: HTMLCanvasElement
    try {
      drawn = await render(dom, options)
    } catch (error) {
      console.error('convertHtml2Image.canvas', error)
      throw undefined
    }
    try {
      return await this.savePng(drawn)
    } catch (error) {
      console.error('convertHtml2Image.toDataURL.err', error)
      throw undefined
    }
  }

  /** The address of a picture file of what a canvas shows. */
  async convertCanvasToImage(canvasId: string, component?: { $el: Element }): Promise<string> {
    const canvas = (component?.$el ?? document).querySelector<HTMLCanvasElement>(
      `canvas#${CSS.escape(canvasId)}`,
    )
    if (!canvas) throw new Error(`canvas ${canvasId} 不存在`)
    return saveFile(await encodeCanvas(canvas), { name: 'canvas.png' })
  }

  /** Small copies, in the order given: an address for a remote picture, a relative path for a local one. */
  zipImage(images: string[], width?: number): Promise<string[]> {
    return Promise.all(
      images.map(async (image) => {
        if (isWebAddress(image)) return image + THUMBNAIL_STYLE
        const copy = await compressPicture(await readFile(image), {
          quality: COPY_QUALITY,
          type: 'image/jpeg',
          width,
        })
        return toRelativePath(await saveFile(copy, { path: `_doc/${SparkMD5.hash(image)}.jpg` }))
      }),
    )
  }

  /**
   * The address under which elements can draw a picture or video that may lie on the phone. Lists ask for small
   * copies: many photos in their full size cost too much memory.
   */
  getDrawable(url: string, isSmall = false): Promise<string> {
    return isSmall && isFileAddress(url) ? smallDrawable(url) : drawableUrl(url)
  }

  getAvatar(avatar?: string): string {
    if (!avatar) return `${registries.config.url.ossUrl}avatar/default_avatar.png`
    return isOwn(avatar) && !avatar.includes('!') ? avatar + AVATAR_STYLE : avatar
  }

  /** A material without a cover of its own has one of the default ones. */
  getMaterialCover({ cover, id = 0 }: { cover?: string; id?: number }): string {
    const { url, material } = registries.config
    return cover || `${url.ossUrl}app/material_face/${material.face[id % material.face.length]}`
  }

  getListCover(url?: string): string | undefined {
    if (!url) return url
    const style = url.indexOf('!', 1)
    const plain = style > 0 ? url.slice(0, style) : url
    return isOwn(plain) || plain.includes(videoSnapshots) ? plain + LIST_COVER_STYLE : plain
  }

  /** Part of a picture, with a margin around it. */
  getFace(url: string, boundary?: Boundary, zoom?: number): string {
    if (!boundary) return url
    const { left, top, width, height } = boundary
    const margin = zoom || FACE_MARGIN
    const size = `w_${width + 2 * margin},h_${height + 2 * margin}`
    return `${url}?x-oss-process=image/crop,x_${left - margin},y_${top - margin},${size}`
  }

  /** The cover address of a picture or video, shaped by the suffix for its kind. */
  getVideoCover(picUrl: string | undefined, videoOssStyleSurfix: string, picOssStyle: string): string {
    if (!picUrl) return ''
    if (picUrl.startsWith('file://')) return picUrl
    return picUrl + (picUrl.includes('x-oss-process=video/snapshot') ? videoOssStyleSurfix : picOssStyle)
  }
}
