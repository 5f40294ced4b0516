/*
 * Draws a random landscape and cuts one square out of it, giving two PNGs as data addresses: the
 * scene with the gap shaded, and the piece. Size and place of the gap arrive with the task, so
 * nothing is kept between tasks. The scene is written as SVG text and rendered once, before the
 * two pictures part ways.
 */
import { randomInt } from 'node:crypto'
import sharp from 'sharp'
import { answerTasks } from './files/worker.mjs'

/** @typedef {import('./puzzle').PuzzleTask} PuzzleTask */

answerTasks(drawPuzzle)

/** @returns {Promise<import('./puzzle').PuzzlePictures>} */
async function drawPuzzle(/** @type {PuzzleTask} */ { width, height, left, top, side }) {
  const picture = await sharp(Buffer.from(landscape(width, height)))
    .png()
    .toBuffer()
  // Both start from the same rendered pixels; a second call of landscape would give a piece that
  // does not match its gap.
  const [background, piece] = await Promise.all([
    sharp(picture)
      .composite([{ input: frame(side, '#0008', '#fffc'), left, top }])
      .png()
      .toBuffer(),
    sharp(picture)
      .extract({ left, top, width: side, height: side })
      .composite([{ input: frame(side, 'none', '#fff') }])
      .png()
      .toBuffer(),
  ])
  return { background: dataAddress(background), piece: dataAddress(piece) }
}

const dataAddress = (/** @type {Buffer} */ png) => `data:image/png;base64,${png.toString('base64')}`

/**
 * Half of the stroke falls outside the rectangle's edge, so the inset of 1 keeps it within the
 * square: for a side of 40 the edge runs from 1 to 39.
 */
const frame = (/** @type {number} */ side, /** @type {string} */ fill, /** @type {string} */ stroke) =>
  Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${side}" height="${side}">
       <rect x="1" y="1" width="${side - 2}" height="${side - 2}" fill="${fill}" stroke="${stroke}" stroke-width="2"/>
     </svg>`,
  )

/** Hills under a sky, never the same twice. */
function landscape(/** @type {number} */ width, /** @type {number} */ height) {
  const hue = randomInt(360)
  const hills = Array.from({ length: 5 }, (_, row) => {
    const base = 50 + row * 22
    // Nine points 40 apart end at x = 320, the width set in puzzle.ts, so a wider picture needs
    // more of them. randomInt leaves out 18: the first ridge lies between 32 and 67.
    const points = Array.from({ length: 9 }, (_, step) => `${step * 40},${base + randomInt(-18, 18)}`)
    const colour = `hsl(${hue + row * 14}, 45%, ${68 - row * 10}%)`
    return `<polygon points="0,${height} ${points.join(' ')} ${width},${height}" fill="${colour}"/>`
  })
  const stars = Array.from(
    { length: 24 },
    () => `<circle cx="${randomInt(width)}" cy="${randomInt(height)}" r="${randomInt(2, 7)}" fill="#fff6"/>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <rect width="100%" height="100%" fill="hsl(${hue}, 60%, 86%)"/>
    <circle cx="${randomInt(width)}" cy="34" r="20" fill="hsl(${hue + 180}, 80%, 80%)"/>
    ${hills.join('')}${stars.join('')}
  </svg>`
}
