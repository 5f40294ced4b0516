import type { DisplayMode } from './types'

/** A sheet of paper in millimetres. */
export const A4 = { width: 210, height: 297 }

// The rest is in pixels of the page itself, whatever the screen.
export const materialA4 = { width: 2 * A4.width, height: 2 * A4.height }
export const materialFull = { width: 420, height: 747 }

/** Nobody leafs through more. A file that claims more could fill the memory with its list of pages. */
export const mostPages = 10_000

export type PageSize = typeof materialA4

export const isSameSize = (a: PageSize, b: PageSize) => a.width === b.width && a.height === b.height

/** How a page of this size is laid out. */
export const displayOf = ({ height }: { height: number }): DisplayMode =>
  height === materialFull.height ? 'VIEW_FULL_SCREEN' : 'VIEW_A4'
