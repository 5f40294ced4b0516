const DEFAULT_DURATION = 300

type Styles = Partial<CSSStyleDeclaration>

/** Moves, fades or slides one element by a timed style transition. */
export class Animate {
  constructor(readonly dom: HTMLElement) {}

  async start(to: Styles, duration: number): Promise<void> {
    const { style } = this.dom
    style.transition = `${duration / 1000}s all ease`
    Object.assign(style, to)
    await new Promise((resolve) => setTimeout(resolve, duration))
    style.transition = ''
  }

  async fadeIn(style?: Styles, duration?: number): Promise<void> {
    this.dom.style.display = ''
    // An element that was not displayed has no style to start from until the browser works it out.
    void this.dom.offsetWidth
    await this.start({ opacity: '1', ...style }, duration || DEFAULT_DURATION)
  }

  async fadeOut(style?: Styles, duration?: number): Promise<void> {
    await this.start({ opacity: '0', ...style }, duration || DEFAULT_DURATION)
    this.dom.style.display = 'none'
  }

  async slideTo(point: { x: number; y: number }, duration?: number): Promise<void> {
    this.dom.style.position = 'absolute'
    await this.start({ left: `${point.x}px`, top: `${point.y}px` }, duration || DEFAULT_DURATION)
  }
}
