import type { ObjectDirective } from 'vue'

/** A notch of a mouse wheel moves more than this, in pixels; a finger on a touch pad gets there bit by bit. */
const NOTCH = 50
/** The pixels of a line, for browsers that count a wheel's way in lines. */
const LINE = 20

const STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1, PageUp: -5, PageDown: 5 }

const columnOf = ({ target }: Event) => (target as Element).closest<HTMLElement>('.van-picker-column')

const rowsOf = (column: Element) => [...column.querySelectorAll<HTMLElement>('.van-picker-column__item')]

function chosenRow(column: Element): HTMLElement | undefined {
  const rows = rowsOf(column)
  return rows.find((row) => row.classList.contains('van-picker-column__item--selected')) ?? rows[0]
}

function turn(column: Element, steps: number): HTMLElement | undefined {
  const rows = rowsOf(column)
  const index = rows.indexOf(chosenRow(column)!) + steps
  const row = rows[Math.min(Math.max(index, 0), rows.length - 1)]
  row?.click()
  return row
}

/** The wheels hear fingers alone, so a mouse that holds one passes for a finger. */
function followMouse(event: PointerEvent): void {
  const column = columnOf(event)
  if (!column || event.pointerType !== 'mouse' || event.button !== 0) return
  const touch = (type: string, { clientX, clientY }: MouseEvent) =>
    column.dispatchEvent(
      Object.assign(new Event(type, { cancelable: true }), { touches: [{ clientX, clientY }] }),
    )
  const held = new AbortController()
  const { signal } = held
  const release = (last: Event) => {
    held.abort()
    touch('touchend', last as MouseEvent)
  }
  touch('touchstart', event)
  addEventListener('pointermove', (moved) => touch('touchmove', moved), { signal })
  for (const end of ['pointerup', 'pointercancel', 'blur']) addEventListener(end, release, { signal })
}

function onWheel(event: WheelEvent, pushed: WeakMap<Element, number>): void {
  const column = columnOf(event)
  if (!column) return
  event.preventDefault()
  const way = event.deltaY * (event.deltaMode === WheelEvent.DOM_DELTA_LINE ? LINE : 1)
  const sum = (pushed.get(column) ?? 0) + way
  const isEnough = Math.abs(sum) >= NOTCH
  pushed.set(column, isEnough ? 0 : sum)
  if (isEnough) turn(column, Math.sign(sum))
}

function onKey(event: KeyboardEvent): void {
  const column = columnOf(event)
  if (!column) return
  const { key, shiftKey } = event
  if (key === 'Tab') {
    // Each row can have the focus. The browser goes on from the one at the edge.
    rowsOf(column)
      .at(shiftKey ? 0 : -1)
      ?.focus({ preventScroll: true })
  } else if (STEPS[key]) {
    event.preventDefault()
    turn(column, STEPS[key])?.focus({ preventScroll: true })
  } else if (key === 'Enter') (event.target as HTMLElement).click()
}

/** Who comes to a wheel by the keyboard comes to its chosen row. */
function onFocus(event: FocusEvent): void {
  const column = columnOf(event)
  if (!column) return
  if (!column.contains(event.relatedTarget as Node | null)) chosenRow(column)?.focus({ preventScroll: true })
  // The browser has brought the row into view, which moves the wheel out of its frame.
  column.scrollTop = 0
}

/** `v-wheels` lets a mouse and the keyboard turn the wheels of a picker, which hears fingers alone. */
export const wheels: ObjectDirective<HTMLElement> = {
  mounted(element) {
    const pushed = new WeakMap<Element, number>()
    element.addEventListener('pointerdown', followMouse)
    element.addEventListener('wheel', (event) => onWheel(event, pushed), { passive: false })
    element.addEventListener('keydown', onKey)
    element.addEventListener('focusin', onFocus)
  },
}
