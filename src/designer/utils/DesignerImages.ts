import { isFileAddress, readDataUrl, readFile } from '@/phone/files'
import { Images } from '@/utils/Images'
import { DesignerFile } from './DesignerFile'

/** Takes the pictures of a snapshot from the download cache. */
export class DesignerImages extends Images {
  /** With `isShow` the snapshot also appears on the page. */
  override async convertCanvas2Image(dom: HTMLElement, isShow = false): Promise<string> {
    const canvas = await this.draw(dom)
    if (isShow) {
      Object.assign(canvas.style, { position: 'absolute', top: '0', left: '0', zIndex: '1000' })
      document.body.append(canvas)
    }
    return this.savePng(canvas)
  }

  protected override async readPicture(url: string): Promise<string | false> {
    return /^(http|file)/.test(url) && this.convertImageToBase64(url)
  }

  /** The data address of a remote or local picture. */
  async convertImageToBase64(image: string): Promise<string> {
    const path = isFileAddress(image) ? image : await new DesignerFile().download(image)
    return readDataUrl(await readFile(path))
  }
}
