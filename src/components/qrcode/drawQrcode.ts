/** Modules that scanners want free around a code. */
const MARGIN = 4
/** Modules along a corner square. */
const CORNER = 7

/** Rejects for a text that is too long. */
export async function drawQrcode(
  text: string,
  size: number,
  cornerColor: string,
  groundColor: string,
  errorCorrectionLevel: 'L' | 'M' = 'M',
): Promise<HTMLCanvasElement> {
  const { create } = await import('qrcode')
  const { modules } = create(text, { errorCorrectionLevel })
  const count = modules.size + 2 * MARGIN
  // Whole pixels for each module: a module drawn over part of a pixel is blurred.
  const unit = Math.max(1, Math.ceil((size * devicePixelRatio) / count))

  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = count * unit
  const context = canvas.getContext('2d')!
  context.fillStyle = groundColor
  context.fillRect(0, 0, canvas.width, canvas.height)

  const isAtEdge = (position: number) => position < CORNER || position >= modules.size - CORNER
  for (let row = 0; row < modules.size; row++) {
    for (let column = 0; column < modules.size; column++) {
      if (!modules.get(row, column)) continue
      const isCorner = isAtEdge(row) && isAtEdge(column) && (row < CORNER || column < CORNER)
      context.fillStyle = isCorner ? cornerColor : 'black'
      context.fillRect((column + MARGIN) * unit, (row + MARGIN) * unit, unit, unit)
    }
  }
  return canvas
}
