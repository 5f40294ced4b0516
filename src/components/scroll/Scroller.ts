import { type Drag, listenToDrag } from '../drag'

/** Where the content stands, in pixels: negative once it is scrolled down or to the right. */
export interface Offset {
  x: number
  y: number
}

export type Direction = 'up' | 'down' | 'left' | 'right'

export interface ScrollPosition {
  /** The distance from the top. */
  scrollTop: number
  /** When the movement began. */
  start: Offset & { direction?: Direction }
  /** Now, with the way that the content has gone since. */
  end: Offset & { direction?: Direction }
  /** The finger has let go and the content runs on. */
  isSwipe: boolean
}

export interface ScrollerHandlers {
  isSideways?(): boolean
  onStart?(): void
  /** At most once a frame. */
  onScroll?(position: ScrollPosition): void
  onRest?(): void
  /** The user moves on at the end. Answer true to hear no more of this movement. */
  onEnd?(): boolean
  /** Whether the content may be pulled down beyond its top. */
  canPull?(): boolean
  onPull?(distance: number): void
  onRelease?(distance: number, isCancelled: boolean): void
}

interface Movement {
  start: Offset
  /** False for scrolling that the program does. */
  isByUser: boolean
  isByHand: boolean
  isHeld: boolean
  hasScrolled: boolean
  hasEnded: boolean
}

/** Without any sign of life for so long, a movement is over. In ms. */
const REST = 150
/** A list goes on loading a little before its last row is reached. */
export const END_ZONE = 100
/** A finger that taps moves less. */
const SLOP = 10
const GLIDE = 600
const SCROLL_KEYS = ['ArrowUp', 'ArrowDown', 'PageUp', 'PageDown', 'Home', 'End']

/** Watches and moves an element that scrolls by the browser's own means. */
export class Scroller {
  private movement?: Movement
  private restTimer?: ReturnType<typeof setTimeout>
  private frame = 0
  /**
   * What was last seen, to tell the user's scrolling from content that grows. Not measured at once: that would
   * lay out a page that is still being built.
   */
  private seen = { offset: 0, length: 0 }
  /** Where the program last scrolled to: that event is not the user's. */
  private ownOffset?: number
  private readonly listeners = new AbortController()
  private readonly stopDrag: () => void

  constructor(
    private readonly element: HTMLElement,
    private readonly handlers: ScrollerHandlers,
  ) {
    this.stopDrag = this.followHand()
    const { signal } = this.listeners
    const options = { passive: true, signal }
    element.addEventListener('scroll', () => this.onScroll(), options)
    element.addEventListener('wheel', (event) => this.onWheel(event), options)
    element.addEventListener('touchstart', (event) => this.onTouch(event), options)
    element.addEventListener('keydown', (event) => this.onKey(event), options)
  }

  get offset(): Offset {
    // "0 -" spares the hosts a negative zero.
    return { x: 0 - this.element.scrollLeft, y: 0 - this.element.scrollTop }
  }

  scrollTo(x: number, y: number, ms = 0): void {
    this.movement = undefined
    this.glide({ x, y }, ms)
  }

  scrollToElement(target: Element, ms = 0): void {
    const area = this.element.getBoundingClientRect()
    const box = target.getBoundingClientRect()
    const { x, y } = this.offset
    this.scrollTo(x - (box.left - area.left), y - (box.top - area.top), ms)
  }

  scrollToBottom(): void {
    this.scrollTo(this.offset.x, -this.element.scrollHeight)
  }

  destroy(): void {
    this.stop()
    clearTimeout(this.restTimer)
    this.listeners.abort()
    this.stopDrag()
  }

  private get isSideways(): boolean {
    return this.handlers.isSideways?.() ?? false
  }

  private look(): void {
    const { scrollLeft, scrollTop, scrollWidth, scrollHeight } = this.element
    this.seen = this.isSideways
      ? { offset: scrollLeft, length: scrollWidth }
      : { offset: scrollTop, length: scrollHeight }
  }

  private begin(origin: Partial<Movement>): Movement {
    clearTimeout(this.restTimer)
    this.movement = {
      start: this.offset,
      isByUser: true,
      isByHand: false,
      isHeld: false,
      hasScrolled: false,
      hasEnded: false,
      ...origin,
    }
    return this.movement
  }

  private waitForRest(): void {
    clearTimeout(this.restTimer)
    if (this.movement?.isHeld) return
    this.restTimer = setTimeout(() => {
      const hasScrolled = this.movement?.hasScrolled
      this.movement = undefined
      if (hasScrolled) this.handlers.onRest?.()
    }, REST)
  }

  private onScroll(): void {
    const { offset, length } = this.seen
    this.look()
    // The scroll bar and reading aids show only here. A list that only grows moves its rows, too.
    const isByUser = this.seen.offset !== this.ownOffset && this.seen.length === length
    const movement = this.movement ?? this.begin({ isByUser })
    // The list may have grown unseen before the first step.
    movement.isByUser ||= isByUser
    if (!movement.hasScrolled) {
      movement.hasScrolled = true
      this.handlers.onStart?.()
    }
    this.waitForRest()
    this.handlers.onScroll?.(this.position(movement))
    if (this.seen.offset > offset) this.checkEnd()
  }

  private position({ start, isByHand, isHeld }: Movement): ScrollPosition {
    const end = this.offset
    return {
      scrollTop: this.element.scrollTop,
      start,
      end: { ...end, direction: directionOf(end.x - start.x, end.y - start.y) },
      isSwipe: isByHand && !isHeld,
    }
  }

  /** Runs for every step that the user takes towards the end, also where there is nothing left to scroll. */
  private checkEnd(): void {
    const { movement, element } = this
    if (!movement?.isByUser || movement.hasEnded) return
    const shown = this.isSideways ? element.clientWidth : element.clientHeight
    if (this.seen.length - this.seen.offset - shown > END_ZONE) return
    movement.hasEnded = this.handlers.onEnd?.() ?? false
  }

  private onWheel({ deltaX, deltaY }: WheelEvent): void {
    this.push((this.isSideways ? deltaX : deltaY) > 0)
  }

  private onKey({ key, target }: KeyboardEvent): void {
    const isTyping = (target as Element).matches('input, textarea, select, [contenteditable]')
    if (isTyping || !SCROLL_KEYS.includes(key)) return
    // Each press is a movement of its own, or a key held down would load one page alone.
    this.movement = undefined
    this.push(key === 'End' || key.endsWith('Down'))
  }

  /** The user scrolls by one step, which moves nothing where the end is reached. */
  private push(isTowardsEnd: boolean): void {
    this.stop()
    if (!this.movement?.isByUser) this.begin({})
    this.waitForRest()
    if (isTowardsEnd) this.checkEndNow()
  }

  private onTouch(event: TouchEvent): void {
    this.stop()
    const movement = this.begin({ isByHand: true, isHeld: true })
    const { clientX, clientY } = event.touches[0]
    const onMove = ({ touches }: TouchEvent) => {
      if (this.isTowardsEnd(touches[0].clientX - clientX, touches[0].clientY - clientY)) this.checkEndNow()
    }
    const release = new AbortController()
    const onEnd = () => {
      release.abort()
      movement.isHeld = false
      this.waitForRest()
    }
    // The touched row alone hears of its touch, once a list has taken it out.
    const row = event.target as HTMLElement
    const options = { passive: true, signal: release.signal }
    row.addEventListener('touchmove', onMove, options)
    row.addEventListener('touchend', onEnd, options)
    row.addEventListener('touchcancel', onEnd, options)
  }

  private checkEndNow(): void {
    if (this.movement?.hasEnded) return
    this.look()
    this.checkEnd()
  }

  private isTowardsEnd(dx: number, dy: number): boolean {
    const [along, across] = this.isSideways ? [dx, dy] : [dy, dx]
    return along < -SLOP && Math.abs(along) > Math.abs(across)
  }

  /** A finger scrolls by itself; only pulling beyond the top is left to do. A mouse needs everything. */
  private followHand(): () => void {
    const { element, handlers } = this
    let isMouse = false
    let from: Offset = { x: 0, y: 0 }
    let pulled = 0
    let last: { drag: Drag; time: number }[] = []
    const note = (drag: Drag) => {
      const time = performance.now()
      last = [...last.filter((step) => time - step.time < 100), { drag, time }]
    }

    element.addEventListener('pointerdown', (event) => (isMouse = event.pointerType === 'mouse'), {
      capture: true,
      signal: this.listeners.signal,
    })
    const axis = () => (this.isSideways ? 'x' : 'y')
    return listenToDrag(element, {
      get axis() {
        return axis()
      },
      canStart: ({ dy }) => {
        const canPull = dy > 0 && element.scrollTop <= 0 && (handlers.canPull?.() ?? false)
        return canPull || (isMouse && this.canScroll())
      },
      onStart: () => {
        this.stop()
        if (isMouse) this.begin({ isByHand: true, isHeld: true })
        from = this.offset
        pulled = 0
        last = []
      },
      onMove: (drag) => {
        note(drag)
        const wanted = { x: from.x + drag.dx, y: from.y + drag.dy }
        this.place(wanted)
        const canPull = !this.isSideways && (handlers.canPull?.() ?? false)
        const distance = canPull ? Math.max(0, wanted.y) : 0
        if (distance !== pulled) handlers.onPull?.((pulled = distance))
        if (this.isTowardsEnd(drag.dx, drag.dy)) this.checkEndNow()
      },
      onEnd: (_drag, isCancelled) => {
        if (isMouse && this.movement) this.movement.isHeld = false
        this.waitForRest()
        if (pulled > 0) handlers.onRelease?.(pulled, isCancelled)
        else if (!isCancelled) this.runOn(last)
      },
    })
  }

  private canScroll(): boolean {
    const { element } = this
    const { overflowX, overflowY } = getComputedStyle(element)
    return (this.isSideways ? overflowX : overflowY) !== 'hidden'
  }

  /** Lets the content run on as it does under a finger. */
  private runOn(last: { drag: Drag; time: number }[]): void {
    if (last.length < 2 || performance.now() - last.at(-1)!.time > 50) return
    const [first, end] = [last[0], last.at(-1)!]
    const reach = GLIDE / 2 / (end.time - first.time || 1)
    const { x, y } = this.offset
    const way = { x: (end.drag.dx - first.drag.dx) * reach, y: (end.drag.dy - first.drag.dy) * reach }
    this.glide({ x: x + way.x, y: y + way.y }, GLIDE)
  }

  private place({ x, y }: Offset): void {
    const [left, top] = this.isSideways ? [-x, undefined] : [undefined, -y]
    this.element.scrollTo({ left, top, behavior: 'instant' })
  }

  private glide(to: Offset, ms: number): void {
    this.stop()
    const from = this.offset
    const start = performance.now()
    const duration = matchMedia('(prefers-reduced-motion: reduce)').matches ? 0 : ms
    const step = () => {
      const progress = duration > 0 ? Math.min(1, (performance.now() - start) / duration) : 1
      const eased = 1 - (1 - progress) ** 3
      this.place({ x: from.x + (to.x - from.x) * eased, y: from.y + (to.y - from.y) * eased })
      this.ownOffset = this.isSideways ? this.element.scrollLeft : this.element.scrollTop
      this.frame = progress < 1 ? requestAnimationFrame(step) : 0
    }
    step()
  }

  private stop(): void {
    cancelAnimationFrame(this.frame)
    this.frame = 0
  }
}

function directionOf(dx: number, dy: number): Direction | undefined {
  if (dx === 0 && dy === 0) return undefined
  if (Math.abs(dx) > Math.abs(dy)) return dx > 0 ? 'right' : 'left'
  return dy > 0 ? 'down' : 'up'
}
