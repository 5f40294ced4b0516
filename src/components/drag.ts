import type { ObjectDirective } from 'vue'

/** A finger or the mouse on its way. All in pixels of the window. */
export interface Drag {
  x: number
  y: number
  /** The way from where it was put down. */
  dx: number
  dy: number
}

export interface DragHandlers {
  /** A movement that starts along the other axis stays the browser's. Without an axis every movement counts. */
  axis?: 'x' | 'y'
  /** Asked once, at the first movement. False leaves the whole movement to the browser. */
  canStart?(drag: Drag): boolean
  onStart?(drag: Drag): void
  onMove?(drag: Drag): void
  /** Also runs when the phone breaks the movement off. */
  onEnd?(drag: Drag, isCancelled: boolean): void
}

type Point = Pick<Touch, 'clientX' | 'clientY'>

/** A hand that clicks trembles a little. */
const MOUSE_SLOP = 3

/** Follows drags with a finger or the mouse on an element. Answers the function that ends it. */
export function listenToDrag(element: HTMLElement, handlers: DragHandlers): () => void {
  /** Ends what the present movement listens to. */
  let release: (() => void) | undefined

  function follow(origin: EventTarget, start: Point, slop: number) {
    let isOurs: boolean | undefined
    let last: Drag = { x: start.clientX, y: start.clientY, dx: 0, dy: 0 }

    const move = (event: Event, { clientX: x, clientY: y }: Point) => {
      last = { x, y, dx: x - start.clientX, dy: y - start.clientY }
      if (isOurs === undefined) {
        if (Math.max(Math.abs(last.dx), Math.abs(last.dy)) <= slop) return
        // Of nested elements the inner one is asked first, and marks the event when it takes the movement.
        isOurs = !event.defaultPrevented && belongs(last, origin as Element, element, handlers)
        if (isOurs) handlers.onStart?.(last)
      }
      if (!isOurs) return
      if (event.cancelable) event.preventDefault()
      handlers.onMove?.(last)
    }
    const end = (isCancelled = false) => {
      release?.()
      release = undefined
      if (isOurs) handlers.onEnd?.(last, isCancelled)
      return isOurs
    }
    return { move, end }
  }

  function onTouchStart(event: TouchEvent) {
    if (release || event.touches.length > 1) return
    const touch = event.changedTouches[0]
    const drag = follow(touch.target, touch, 0)
    const find = (moved: TouchEvent) =>
      [...moved.changedTouches].find(({ identifier }) => identifier === touch.identifier)
    const onMove = (moved: Event) => {
      const point = find(moved as TouchEvent)
      if (point) drag.move(moved, point)
    }
    const onEnd = (ended: Event) => {
      if (find(ended as TouchEvent)) drag.end(ended.type === 'touchcancel')
    }
    // A list may take the touched row out while it moves. Its touches then reach that row alone.
    release = listen(touch.target, { touchmove: onMove, touchend: onEnd, touchcancel: onEnd })
  }

  function onMouseDown(event: MouseEvent) {
    const origin = event.target as Element
    if (release || event.button !== 0 || origin.closest('input, textarea, select, [contenteditable]')) return
    const drag = follow(origin, event, MOUSE_SLOP)
    release = listen(window, {
      mousemove: (moved) => drag.move(moved, moved as MouseEvent),
      mouseup: () => {
        if (drag.end()) swallowClick()
      },
      blur: () => drag.end(true),
      selectstart: (selection) => selection.preventDefault(),
      dragstart: (native) => native.preventDefault(),
    })
  }

  const stop = listen(element, {
    touchstart: (event) => onTouchStart(event as TouchEvent),
    mousedown: (event) => onMouseDown(event as MouseEvent),
    // Phones let only elements hold back their scrolling that listened before the finger came down.
    touchmove: () => {},
  })
  return () => {
    release?.()
    stop()
  }
}

function listen(target: EventTarget, listeners: Record<string, (event: Event) => void>): () => void {
  for (const [name, listener] of Object.entries(listeners)) {
    target.addEventListener(name, listener, { passive: false })
  }
  return () => {
    for (const [name, listener] of Object.entries(listeners)) target.removeEventListener(name, listener)
  }
}

/** Decides whose movement it is: ours, or that of something inside which can still scroll that way. */
function belongs(drag: Drag, origin: Element, element: Element, { axis, canStart }: DragHandlers): boolean {
  const isUpright = Math.abs(drag.dy) > Math.abs(drag.dx)
  if (axis && isUpright !== (axis === 'y')) return false
  if (hasScrollerInside(origin, element, isUpright, isUpright ? drag.dy : drag.dx)) return false
  return canStart?.(drag) ?? true
}

function hasScrollerInside(origin: Element, element: Element, isUpright: boolean, way: number): boolean {
  for (let inner: Element | null = origin; inner && inner !== element; inner = inner.parentElement) {
    const [offset, length, shown] = isUpright
      ? [inner.scrollTop, inner.scrollHeight, inner.clientHeight]
      : [inner.scrollLeft, inner.scrollWidth, inner.clientWidth]
    if (length <= shown) continue
    const style = getComputedStyle(inner)
    if (!/auto|scroll/.test(isUpright ? style.overflowY : style.overflowX)) continue
    if (way > 0 ? offset > 0 : offset + shown < length - 1) return true
  }
  return false
}

/** The mouse button that ends a drag must not press what lies under it. */
function swallowClick(): void {
  const swallow = (click: Event) => {
    click.stopPropagation()
    click.preventDefault()
  }
  addEventListener('click', swallow, { capture: true, once: true })
  setTimeout(() => removeEventListener('click', swallow, { capture: true }))
}

const listening = new WeakMap<HTMLElement, { handlers: DragHandlers; stop: () => void }>()

/** `v-drag="handlers"` follows drags on an element for as long as it stands on the page. */
export const drag: ObjectDirective<HTMLElement, DragHandlers> = {
  mounted(element, { value }) {
    const handlers = { ...value }
    listening.set(element, { handlers, stop: listenToDrag(element, handlers) })
  },
  updated(element, { value }) {
    Object.assign(listening.get(element)!.handlers, value)
  },
  beforeUnmount(element) {
    listening.get(element)?.stop()
  },
}
