/*
 * Turns the record of a page into absolutely placed boxes on a canvas. After the canvas has its
 * size and background, each component becomes a box with its border, content, background,
 * transform and listeners, and its children are drawn into that box in the same way. What happens
 * on a touch, a tap or a filling is left to the shared designSdk, which is told the name of the
 * action, the element and the component. Drawing writes a new id into each component, and moving
 * later writes into its frame, so the record is shared and not copied.
 */
import { toCssUrl } from '@/design/address'
import { designSdk, drawPicture, type EventParams } from './DesignSdk'
import type { Background, RenderComponentStruct, RenderPageStruct } from './struct'

type Component = RenderComponentStruct

/** Not quite an A4 page, but what such pages were made for. */
const DEFAULT_SIZE = { width: 420, height: 591 }
/**
 * Pixels kept free in a window that is too narrow for the page. With 380 pixels for a page of 420
 * the scale is 360 / 420, about 0.86.
 */
const WINDOW_MARGIN = 20

/** The elements within a component's box. */
const EL: Record<string, (() => HTMLElement) | undefined> = {
  image() {
    const element = document.createElement('img')
    element.setAttribute('src', '')
    return element
  },
  text() {
    const element = document.createElement('div')
    element.className = 'text'
    return element
  },
  video: () => document.createElement('video'),
}

/** Bare numbers of a list get the unit. */
const withUnit = (values: string | number, unit: string) =>
  String(values)
    .trim()
    .split(/\s+/)
    .map((value) => (value && !Number.isNaN(Number(value)) ? value + unit : value))

/** Draws a page of components that can be moved, deleted and filled. `init` comes first. */
export class Render {
  canvas!: HTMLElement

  init(canvas: HTMLElement = document.createElement('div')): this {
    this.canvas = canvas
    return this
  }

  /** Draws on top of what is there. */
  load(page?: RenderPageStruct): HTMLElement {
    if (!page) return this.canvas
    this.formatPage(page.frame)
    this.loadBackground(page.background)
    this.loadMusic(page.music)
    this.addComponents(page.components)
    // Decoration comes after the components, so with an equal zIndex it lies above them.
    this.addDecoration(page.decoration)
    return this.canvas
  }

  formatPage(frame: RenderPageStruct['frame'] = {}): void {
    const width = frame.width || DEFAULT_SIZE.width
    const height = frame.height || DEFAULT_SIZE.height
    Object.assign(this.canvas.style, { width: `${width}px`, height: `${height}px` })
    if (innerWidth < width) this.canvas.style.transform = `scale(${(innerWidth - WINDOW_MARGIN) / width})`
  }

  loadMusic(music?: string): void {
    designSdk.callEvent('component.function.loadMusic', { src: music })
  }

  addComponents(components: Component[] = []): void {
    for (const component of components) {
      const box = this.draw(component)
      // Only the page's own components get their designer events. Children and decoration go
      // through `draw` alone, which binds just what `checkEditable` allows.
      if (box) this.bindEvent(component, box)
    }
  }

  addDecoration(decoration: Component[] = []): void {
    for (const component of decoration) this.draw(component)
  }

  /** Answers the component's box. Without a frame there is none, nor are its children drawn. */
  draw(component: Component, parent = this.canvas): HTMLElement | undefined {
    // The id must be there before the content is made, since the content's element id is built
    // from it. Each drawing gives a new one.
    component.__ID = this.getUnionId(16)
    const { frame } = component
    if (!frame) return undefined
    const box = document.createElement('div')
    box.className = 'component'
    // An absolute box is also what its children's top and left are measured from, and it cuts off
    // what reaches beyond it.
    Object.assign(box.style, { position: 'absolute', overflow: 'hidden', zIndex: String(frame.zIndex || 0) })
    for (const side of ['top', 'left', 'width', 'height'] as const) box.style[side] = `${frame[side]}px`
    this.loadBorder(component, box)
    const content = this.createElByType(component)
    // An unknown type gives no content, but the box is still drawn with its background and
    // children.
    if (content) box.append(content)
    this.loadBackground(component.background, box)
    this.loadTransform(component, box)
    this.checkEditable(component, box)
    for (const child of component.children ?? []) this.draw(child, box)
    // The box joins the page only when it is complete, with its children inside.
    parent.append(box)
    return box
  }

  loadBorder({ border }: Component, element: HTMLElement): void {
    if (!border) return
    const { type = '', width, color = '', radius } = border
    // An empty border still sets all parts: a solid black line of 0 pixels, which does not show.
    element.style.border = `${width || 0}px ${type || 'solid'} ${color || '#000000'}`
    // A radius can be a list for the corners: "4 50%" becomes "4px 50%".
    element.style.borderRadius = withUnit(radius || 0, 'px').join(' ')
  }

  loadBackground(background?: Background, element = this.canvas): void {
    if (!background) return
    const { type, content, clipType = '', position = '' } = background
    if (type === 'color') {
      element.style.backgroundColor = content
      return
    }
    // The size and position below do not wait for the picture; a file on the phone may arrive
    // later.
    void drawPicture(content, (url) => (element.style.backgroundImage = toCssUrl(url)))
    Object.assign(element.style, { backgroundSize: clipType, backgroundPosition: position })
  }

  loadTransform({ transform }: Component, element: HTMLElement): void {
    const { rotate, skew, origin } = transform ?? {}
    // A turn of 0 is left out like a missing one. A skew of "10 0.5rad" becomes
    // "skew(10deg,0.5rad)", and it follows the rotation because the order of CSS transforms
    // changes the result.
    const steps = [rotate && `rotate(${rotate}deg)`, skew && `skew(${withUnit(skew, 'deg').join(',')})`]
    const text = steps.filter(Boolean).join(' ')
    if (text) Object.assign(element.style, { transform: text, transformOrigin: origin || 'center' })
  }

  createElByType(component: Component): HTMLElement | undefined {
    const { frame, type = '' } = component
    // `hasOwn` keeps a type such as "constructor" from reaching what every object inherits.
    const element = frame && Object.hasOwn(EL, type) ? EL[type]!() : undefined
    if (!element) return undefined
    element.id = `COMP_${component.__ID}`
    element.setAttribute('editor', type)
    Object.assign(element.style, { width: `${frame!.width}px`, height: `${frame!.height}px` })
    // The data comes after the size, because a clip type of "stretch" has to override it.
    this.loadData(component, element)
    return element
  }

  loadData(component: Component, element: HTMLElement): void {
    const name = component.event?.render
    if (name) designSdk.callEvent(name, this.paramsOf(component, element))
  }

  bindEvent(component: Component, element: HTMLElement): void {
    // The keys are event types and the values are names of actions. These listeners are added
    // after those of `checkEditable` and so run after them on the same event.
    for (const [type, name] of Object.entries(component.event?.designer ?? {})) {
      this.listen(type, name, component, element)
    }
  }

  checkEditable(component: Component, element: HTMLElement): void {
    // Without `editable`, the other three marks have no effect.
    if (!component.editable) return
    element.setAttribute('editable', '')
    this.checkMovable(component, element)
    this.checkDeletable(component, element)
    this.checkResizable(component, element)
  }

  checkMovable(component: Component, element: HTMLElement): void {
    if (!component.movable) return
    // The attribute is read again on each move, so taking it off stops the moving while the
    // listeners stay.
    element.setAttribute('movable', '')
    // The page would scroll away under the finger.
    element.style.touchAction = 'none'
    this.listen('touchstart', 'component.designer.startMoveComponent', component, element)
    this.listen('touchmove', 'component.designer.movingComponent', component, element)
  }

  checkDeletable(component: Component, element: HTMLElement): void {
    if (!component.deletable) return
    // The start of a move also looks for this attribute and then lets the touch go on to become a
    // tap.
    element.setAttribute('deletable', '')
    this.listen('tap', 'component.designer.deleteComponent', component, element)
  }

  /** A component that can be resized says in its own events how. */
  checkResizable({ resizable }: Component, element: HTMLElement): void {
    if (resizable) element.setAttribute('resizable', '')
  }

  private listen(type: string, name: string, component: Component, element: HTMLElement): void {
    designSdk.registerEvent(type, name, element, this.paramsOf(component, element))
  }

  /**
   * Handlers get the component itself, which is how a move reaches its frame. The data is the one
   * present at binding; a record put in its place later is not seen by bound listeners.
   */
  private paramsOf(component: Component, el: HTMLElement): EventParams {
    return { el, data: component.data, component }
  }

  getUnionId(length: number): string {
    // Position 3 skips "0." and the first decimal. A length of 16 takes the 16 digits after that,
    // and the time in milliseconds is put behind them.
    const random = Math.random()
      .toFixed(18)
      .slice(3, 3 + length)
    return Number(`${random}${Date.now()}`).toString(36)
  }

  clearCanvas(): void {
    // Only the boxes go. The canvas keeps its size, scale and background.
    this.canvas.replaceChildren()
  }

  redraw(): void {
    this.clearCanvas()
  }

  bindAnimate({ animation }: Component, element: HTMLElement): void {
    if (animation) element.classList.add('animated', animation)
  }

  destroyComponent(element: HTMLElement): void {
    designSdk.removeEvents(element)
  }
}
