import { url } from '@/config/url'
import { cleanMarkup } from '@/design/cleanMarkup'
import { coverSize, hexagonFrame } from '@/design/svg/frames'
import { toDataUrl } from '@/design/svg/toDataUrl'
import { registries } from '@/framework/registries'

const XLINK = 'http://www.w3.org/1999/xlink'

/**
 * A photo frame on a page of markup: an SVG that shows a picture within a shape. Where the SVG lies inside the
 * frame's element, the frame can also be shown as a picture of itself.
 */
export class EditorFrameComponent {
  /** Of the picture that was loaded last. */
  width = 0
  height = 0
  private wanted = ''

  constructor(readonly element: HTMLElement | SVGSVGElement) {
    if (!this.isImage()) void this.loadImage(this.getImageSrc())
  }

  static getTemplate(): string {
    return hexagonFrame(`${url.ossUrl}cover/306876_星空.png`)
  }

  get image(): Element | null {
    return this.element.querySelector('.image')
  }

  private get svg(): SVGSVGElement | null {
    return this.element.querySelector('svg')
  }

  getOpacity(): string {
    return this.element.style.opacity
  }

  setOpacity(opacity: number | string): void {
    this.element.style.opacity = String(opacity)
  }

  setFilter(filter: string): void {
    this.element.setAttribute('class', `component ${filter}`)
  }

  getFilter(): string {
    return (this.element.getAttribute('class') ?? '').replace(/component|\s/g, '')
  }

  getImageSrc(): string {
    return this.image?.getAttributeNS(XLINK, 'href') ?? this.image?.getAttribute('xlink:href') ?? ''
  }

  setImage(address: string): Promise<void> {
    return this.loadImage(address)
  }

  /** Whether the frame is shown as a picture of itself. */
  isImage(): boolean {
    return !!this.element.querySelector('img')
  }

  /** What the picture has to cover. It is measured once: later the picture has its own size. */
  getImageSize(): { width: number; height: number } {
    const { element, image } = this
    if (!element.hasAttribute('imageWidth')) {
      for (const [kept, measured] of Object.entries({ imageWidth: 'width', imageHeight: 'height' })) {
        const length = image?.getAttribute(measured)
        if (length) element.setAttribute(kept, String(parseFloat(length)))
      }
    }
    const read = (name: string) => parseFloat(element.getAttribute(name) ?? '')
    return { width: read('imageWidth'), height: read('imageHeight') }
  }

  adjustImage(width: number, height: number): void {
    const size = coverSize({ width, height }, this.getImageSize())
    this.image?.setAttribute('width', `${size.width}px`)
    this.image?.setAttribute('height', `${size.height}px`)
  }

  /** The frame carries its picture within itself. One that doesn't load leaves the frame as it was. */
  async loadImage(address: string): Promise<void> {
    if (!address) return
    this.wanted = address
    const picture = new Image()
    try {
      picture.src = (await this.getBase64(address)) ?? ''
      await picture.decode()
    } catch {
      return
    }
    if (address !== this.wanted) return
    this.width = picture.naturalWidth
    this.height = picture.naturalHeight
    this.adjustImage(this.width, this.height)
    this.image?.setAttributeNS(XLINK, 'xlink:href', picture.src)
  }

  getBase64(address: string): Promise<string | undefined> {
    return registries.util.file.url2Data(address)
  }

  /** Puts a file in the place of the SVG. */
  async toFile(): Promise<void> {
    const { svg } = this
    const address = svg && (await registries.util.svg.toFile(svg))
    if (!address) return
    this.showPicture(address)
    svg.remove()
  }

  /** The SVG stays, hidden. */
  convertToDataUrl(): void {
    const { svg } = this
    if (!svg) return
    this.showPicture(toDataUrl(new XMLSerializer().serializeToString(svg)))
    svg.style.display = 'none'
  }

  /** The address of the uploaded picture. */
  toUpload(): Promise<string> {
    return registries.util.svg.upload(this.svg ?? this.element)
  }

  /** Makes an SVG again of a frame that `toFile` has saved. */
  async convertImageToSVG(): Promise<void> {
    const address = this.element.querySelector('img')?.getAttribute('src')
    if (!address) return
    const markup = await registries.util.file.getTextFromUrl(address)
    this.element.replaceChildren(cleanMarkup(markup))
  }

  private showPicture(address: string): void {
    let picture = this.element.querySelector('img')
    if (!picture) {
      picture = document.createElement('img')
      picture.style.width = '100%'
      this.element.append(picture)
    }
    picture.src = address
  }
}
