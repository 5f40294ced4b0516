import type { EditorComponent } from './EditorComponent'

/** Where a component is seen, in pixels of its page. */
export interface Seen {
  left: number
  top: number
  width: number
  height: number
}

/** Shortens a way. */
export type Limit = (dx: number, dy: number) => [number, number]

/** So much of a component stays on its page, or all of a smaller one. */
const PIECE = 40

/** Shortens a way that would take what is seen off a page of this size. */
export function keepOnPage(
  { left, top, width, height }: Seen,
  page: { width: number; height: number },
): Limit {
  const limit = (way: number, start: number, length: number, whole: number) => {
    const piece = Math.min(PIECE, length)
    return Math.min(Math.max(way, piece - length - start), whole - piece - start)
  }
  return (dx, dy) => [limit(dx, left, width, page.width), limit(dy, top, height, page.height)]
}

/** Follows a way in pixels of the page, counted from where the finger was put down. */
export type Follow = (dx: number, dy: number) => void

const isPlainNumber = (value: unknown) =>
  value !== '' && value !== undefined && Number.isFinite(Number(value))

/** The stored number. What is stored otherwise ("auto", "100%") starts from what is seen. */
const startOf = (stored: unknown, seen: number) => (isPlainNumber(stored) ? Number(stored) : seen)

export function startMove(component: EditorComponent, seen: Seen): Follow {
  const left = Math.trunc(startOf(component.style.left, seen.left))
  const top = Math.trunc(startOf(component.style.top, seen.top))
  return (dx, dy) => (component.point = { x: left + dx, y: top + dy })
}

/** There is no smallest size. */
export function startResize(component: EditorComponent, seen: Seen): Follow {
  const width = startOf(component.style.width, seen.width)
  const height = startOf(component.style.height, seen.height)
  return (dx, dy) => (component.style = { width: width + dx, height: height + dy })
}
