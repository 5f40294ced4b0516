import type { View } from '../scroll/followView'

/** Between the cells of a grid, in pixels. */
export const CELL_GAP = 2

/** Of a grid of square cells, with the gap below. */
export const rowHeight = (width: number, column: number) =>
  (width - CELL_GAP * (column - 1)) / column + CELL_GAP

export const gridHeight = (count: number, width: number, column: number) =>
  Math.ceil(count / column) * rowHeight(width, column)

/** The rows near what is seen of a grid: one screen more on either side, so that a fling finds them there. */
export function rowsNear({ from, to, width }: View, column: number): { firstRow: number; endRow: number } {
  const row = rowHeight(width, column)
  const screen = to - from
  return {
    firstRow: Math.max(0, Math.floor((from - screen) / row)),
    endRow: Math.max(0, Math.ceil((to + screen) / row)),
  }
}
