/** Between the cells of a grid, in pixels. */
export const CELL_GAP = 2

/** Of a grid of square cells, with the gap below. */
export const rowHeight = (width: number, column: number) =>
  (width - CELL_GAP * (column - 1)) / column + CELL_GAP

export const gridHeight = (count: number, width: number, column: number) =>
  Math.ceil(count / column) * rowHeight(width, column)
