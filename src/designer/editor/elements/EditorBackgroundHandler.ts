import { toCssUrl } from '@/design/address'
import { PageManager } from '../PageManager'
import './halfOpacity.css'

const FADED = 'half-opacity'

/** The layer under the components of a page of markup. A page without one gets it. */
export class EditorBackgroundHandler {
  private readonly layers: HTMLElement[]

  constructor(readonly element: HTMLElement) {
    this.layers = [...element.querySelectorAll<HTMLElement>('.cover')]
    if (this.layers.length > 0) return
    const layer = document.createElement('div')
    layer.className = 'cover'
    layer.style.cssText = 'background-size:cover;position: absolute;top:0;left:0;right:0;bottom:0'
    element.append(layer)
    this.layers.push(layer)
  }

  /** From now on a tap on the background ends the selection. */
  init(): void {
    for (const layer of this.layers) {
      layer.addEventListener('click', () => PageManager.getActiveComponent()?.removeEditor())
    }
  }

  setImage(address: string): void {
    this.setStyle({ backgroundImage: toCssUrl(address) })
  }

  setColor(color: string): void {
    this.setStyle({ backgroundImage: '', backgroundColor: color })
  }

  setFilter(filter: string): void {
    for (const layer of this.layers) layer.className = `cover ${filter}`
  }

  setOpacity(opacity: number | string): void {
    this.setStyle({ opacity: String(opacity) })
  }

  getOpacity(): string | number {
    return getComputedStyle(this.layers[0]).opacity || 1
  }

  /** While the background is edited, the components are hardly seen. */
  active(): void {
    for (const child of this.element.children) {
      if (child.classList.contains('component')) child.classList.add(FADED)
    }
    for (const layer of this.layers) layer.classList.remove(FADED)
  }

  blur(): void {
    for (const child of this.element.children) child.classList.remove(FADED)
  }

  private setStyle(style: Partial<CSSStyleDeclaration>): void {
    for (const layer of this.layers) Object.assign(layer.style, style)
  }
}
