import { getTemplates, measureTextWidth, textOf } from '@/design/svg/tags'
import { toDataUrl } from '@/design/svg/toDataUrl'

/** A tag on a page of markup: its element holds the picture of a text with a label around it. */
export class EditorTagComponent {
  constructor(readonly element: HTMLElement) {}

  getTag(): HTMLImageElement | null {
    return this.element.querySelector('img.svg')
  }

  getText(): string {
    return this.getTag()?.getAttribute('svg-text')?.trim() ?? ''
  }

  /** Nothing for a tag whose template isn't known. */
  getSvg(text: string, width: number): string | undefined {
    const id = Number(this.element.getAttribute('svg-id'))
    return getTemplates(text, width).find((template) => template.id === id)?.svg
  }

  setSvg(svg: string): void {
    const tag = this.getTag()
    if (!tag) return
    tag.src = toDataUrl(svg)
    tag.setAttribute('svg-text', textOf(svg))
    const width = parseFloat(/\swidth="([^"]*)"/.exec(svg)?.[1] ?? '')
    this.element.style.width = `${width + 40}px`
  }

  /** Draws the tag anew around another text. */
  setText(text: string): void {
    const svg = this.getSvg(text, measureTextWidth(text))
    if (svg) this.setSvg(svg)
  }
}
