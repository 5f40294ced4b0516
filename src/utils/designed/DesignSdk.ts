/*
 * Carries out what a page's components do, found by name in one table that serves both bound
 * listeners and direct calls. A touch start stores the finger's point and the element's place or
 * size; each following move computes from that stored start, not from the move before, and writes
 * the snapped lengths to the style. Render binds and calls the names and passes the element, the
 * component's record and its data. Pictures go through one function that has to wait only for
 * addresses on the phone.
 */
import { drawableUrl } from '@/phone/files'
import { askPlugin } from '../phonePlugins'
import type { RenderComponentStruct, RenderData } from './struct'

export interface EventParams {
  el?: HTMLElement
  data?: RenderData
  component?: RenderComponentStruct
  src?: string
}

/**
 * What a touch on one element began with. Moving and resizing share `startPoint`, so clearing it
 * halts both until the next touch start.
 */
interface Gesture {
  startPoint?: { clientX: number; clientY: number }
  startPosition?: { top: number; left: number }
  size?: { width: number; height: number }
}

const GRID = 8

/** To the grid. What lies above or left of the page goes towards it. */
export function snap(value: number): number {
  // For 13 the rest is 5, and 13 + 8 - 5 gives 16. The remainder keeps the sign of the value: -12
  // leaves -4, which never reaches half a step, so the result is -8.
  const rest = value % GRID
  // Without the sum, a small negative value would give -0.
  return (rest >= GRID / 2 ? value + GRID - rest : value - rest) + 0
}

/** A copy: some browsers go on changing the touch itself. */
function firstTouch(event: Event): Gesture['startPoint'] {
  // An event without touches, such as a click or the plain one made by `callEvent`, gives
  // undefined.
  const touch = (event as TouchEvent).touches?.[0] as Touch | undefined
  return touch && { clientX: touch.clientX, clientY: touch.clientY }
}

/**
 * Computed lengths leave out transforms, so a scaled canvas does not change them. "auto" counts as
 * 0.
 */
function sizeOf(element: HTMLElement): { width: number; height: number } {
  const { width, height } = getComputedStyle(element)
  return { width: parseFloat(width) || 0, height: parseFloat(height) || 0 }
}

const setPixels = (element: HTMLElement, lengths: Record<string, number>) => {
  for (const [name, length] of Object.entries(lengths)) element.style.setProperty(name, `${length}px`)
}

/** Pictures in the box cover it, in the middle. */
function fitPictures(box: HTMLElement): void {
  const pictures = box.querySelectorAll('img')
  // The natural size is 0 until the first picture has loaded, and undefined when there is none.
  // Returning here also avoids a division by 0.
  const { naturalWidth, naturalHeight } = pictures[0] ?? {}
  if (!naturalWidth || !naturalHeight) return
  const { width, height } = sizeOf(box)
  // The larger factor leaves no gap. A picture of 200 x 100 in a box of 100 x 100 gets factor 1,
  // stays 200 wide and starts at left -50.
  const scale = Math.max(width / naturalWidth, height / naturalHeight)
  const fitted = { width: naturalWidth * scale, height: naturalHeight * scale }
  for (const picture of pictures) {
    Object.assign(picture.parentElement!.style, { position: 'relative', overflow: 'hidden' })
    picture.style.position = 'absolute'
    setPixels(picture, {
      ...fitted,
      left: (width - fitted.width) / 2,
      top: (height - fitted.height) / 2,
    })
  }
}

/** A picture on the phone is drawn from where the phone keeps it. */
export async function drawPicture(address: string, draw: (url: string) => void): Promise<void> {
  // This draws before the function returns, so a caller sees the result at once. Only a "file:"
  // address is awaited.
  if (!address.startsWith('file:')) return draw(address)
  try {
    draw(await drawableUrl(address))
  } catch (error) {
    console.warn('a picture is no longer on the phone', (error as Error).name)
  }
}

/** What components of a page do, by name. */
export class DesignSdk {
  private readonly gestures = new WeakMap<HTMLElement, Gesture>()
  private readonly listening = new WeakMap<HTMLElement, AbortController>()

  private readonly events: Record<string, (event: Event, params: EventParams) => unknown> = {
    'component.designer.startMoveComponent': (event, params) => this.startMove(event, params),
    'component.designer.movingComponent': (event, params) => this.move(event, params),
    'component.designer.startResizeComponent': (event, params) => this.startResize(event, params),
    'component.designer.resizingComponent': (event, params) => this.resize(event, params),
    'component.designer.resizeEndComponent': (event, { el }) => {
      event.stopPropagation()
      this.gestureOf(el!).startPoint = undefined
    },
    'component.designer.deleteComponent': (event, { el }) => {
      // Boxes can lie within each other. The tap would otherwise travel on and delete the outer
      // one too.
      event.stopPropagation()
      el!.remove()
    },
    'component.function.loadMusic': (_event, { src }) => this.loadMusic(src),
    'component.function.loadImage': (_event, params) => this.pickImage(params),
    'component.render.loadImage': (_event, params) => this.fillImage(params),
    'component.render.loadText': (_event, params) => this.fillText(params),
  }

  /** A name that nothing stands for binds nothing. */
  registerEvent(eventType: string, eventName: string, el: HTMLElement, params: EventParams): void {
    const handler = this.events[eventName]
    if (!handler) return
    // All listeners of an element share one controller, so that a single abort ends them together.
    const listening = this.listening.get(el) ?? new AbortController()
    this.listening.set(el, listening)
    const type = eventType === 'tap' ? 'click' : eventType
    el.addEventListener(type, (event) => void handler(event, params), { signal: listening.signal })
  }

  removeEvents(el: HTMLElement): void {
    this.listening.get(el)?.abort()
    // A listener added with an aborted signal is ignored. The next registration must therefore
    // find no controller here and make a new one.
    this.listening.delete(el)
  }

  callEvent(eventName: string, params: EventParams): unknown {
    // The event is not dispatched and only fills the handler's first parameter. The answer can be
    // a promise, as with pictures.
    return this.events[eventName]?.(new Event(eventName), params)
  }

  private gestureOf(el: HTMLElement): Gesture {
    const gesture = this.gestures.get(el) ?? {}
    this.gestures.set(el, gesture)
    return gesture
  }

  private startMove(event: Event, { el }: EventParams): void {
    // A touch that was prevented ends in no tap, and that is what deletes.
    if (!el!.hasAttribute('deletable')) event.preventDefault()
    const touch = firstTouch(event)
    if (!touch) return
    const { top, left } = getComputedStyle(el!)
    const startPosition = { top: parseFloat(top) || 0, left: parseFloat(left) || 0 }
    Object.assign(this.gestureOf(el!), { startPoint: touch, startPosition })
  }

  private move(event: Event, { el, component }: EventParams): void {
    const touch = firstTouch(event)
    const { startPoint, startPosition } = this.gestureOf(el!)
    if (!el!.hasAttribute('movable') || !touch || !startPoint || !startPosition) return
    // From top 10, a finger going from 50 to 53.4 gives 13.4, cut to 13 and snapped to 16. The
    // place itself lands on the grid, wherever it began.
    const top = snap(Math.trunc(startPosition.top + touch.clientY - startPoint.clientY))
    const left = snap(Math.trunc(startPosition.left + touch.clientX - startPoint.clientX))
    // The record changes along with the element, because the next drawing reads its place from the
    // frame.
    Object.assign(component!.frame!, { top, left })
    setPixels(el!, { top, left })
  }

  private startResize(event: Event, { el }: EventParams): void {
    event.stopPropagation()
    Object.assign(this.gestureOf(el!), { startPoint: firstTouch(event), size: sizeOf(el!) })
  }

  private resize(event: Event, { el }: EventParams): void {
    event.stopPropagation()
    const touch = firstTouch(event)
    const { startPoint, size } = this.gestureOf(el!)
    if (touch && startPoint && size) {
      // Only the change is snapped, not the size as a whole: a width of 100 grows to 108, not to
      // 104.
      setPixels(el!, {
        width: size.width + snap(touch.clientX - startPoint.clientX),
        height: size.height + snap(touch.clientY - startPoint.clientY),
      })
    }
    fitPictures(el!)
  }

  private loadMusic(src?: string): void {
    // Browsers start no sound before the person has touched the page.
    if (src) new Audio(src).play().catch(() => {})
  }

  /** Lets the person pick a picture for the component. */
  private async pickImage({ component }: EventParams): Promise<void> {
    const choice = { min: 1, max: 1, type: 'image' }
    // A failed call counts as no choice, the same as an empty answer.
    const result = await askPlugin<string>('Media', 'openMedia', choice).catch(() => '')
    if (!result) return
    const [path] = (JSON.parse(result) as { value: string }).value.split(',')
    await drawPicture(path, (url) => {
      // Render gives this id to the element within the box. The lookup waits until the address is
      // ready, so an element that has gone by then is passed over.
      document.getElementById(`COMP_${component!.__ID}`)?.setAttribute('src', url)
    })
  }

  private fillImage({ el, data, component }: EventParams): Promise<void> {
    if (data?.clipType === 'contain') setPixels(el!, { width: component!.frame!.width })
    // Render has already set the frame's size in pixels; this replaces it.
    if (data?.clipType === 'stretch') Object.assign(el!.style, { width: '100%', height: '100%' })
    return drawPicture(data?.src ?? '', (url) => el!.setAttribute('src', url))
  }

  private fillText({ el, data }: EventParams): void {
    if (!data) return
    el!.setAttribute('text-type', data.type || 'content')
    el!.setAttribute('alias', data.alias || '')
    // An empty text clears the element, while undefined leaves its content alone.
    if (data.text !== undefined) el!.textContent = data.text
  }
}

export const designSdk = new DesignSdk()
