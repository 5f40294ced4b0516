import { randomInt } from 'node:crypto'
import sharp from 'sharp'
import { Failure } from './failure'

// The app shows pictures up to this width in their own size.
const width = 320
const height = 160
const piece = height / 4

const lifetime = 10 * 60 * 1000
const allowedTries = 5
const tolerance = 5

const puzzles = new Map<string, { x: number; expires: number; tries: number }>()

/** A picture with a gap and the piece that belongs there, for whoever asks for a code to that number. */
export async function drawPuzzle(mobile: string) {
  for (const [other, { expires }] of puzzles) if (expires < Date.now()) puzzles.delete(other)

  const left = randomInt(2 * piece, width - piece)
  const top = randomInt(0, height - piece)
  const picture = await sharp(Buffer.from(landscape())).png().toBuffer()
  const square = { left, top, width: piece, height: piece }
  const [background, icon] = await Promise.all([
    sharp(picture)
      .composite([{ input: frame('#0008', '#fffc'), left, top }])
      .png()
      .toBuffer(),
    sharp(picture)
      .extract(square)
      .composite([{ input: frame('none', '#fff') }])
      .png()
      .toBuffer(),
  ])

  puzzles.set(mobile, { x: left + piece / 2, expires: Date.now() + lifetime, tries: 0 })
  return {
    must: true,
    bg_base64: dataAddress(background),
    icon_base64: dataAddress(icon),
    y: top + piece / 2,
  }
}

/** Fails unless the piece's centre was moved to the gap. A solved picture is good for one code. */
export function solvePuzzle(mobile: string, x: number | undefined) {
  const puzzle = puzzles.get(mobile)
  if (x === undefined || !puzzle || puzzle.expires < Date.now() || puzzle.tries >= allowedTries) {
    throw new Failure('请重新获取拼图，并拖动滑块完成验证')
  }
  puzzle.tries++
  if (Math.abs(x - puzzle.x) > tolerance) throw new Failure('拼图没有对齐，请再试一次')
  puzzles.delete(mobile)
}

const dataAddress = (png: Buffer) => `data:image/png;base64,${png.toString('base64')}`

const frame = (fill: string, stroke: string) =>
  Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${piece}" height="${piece}">
       <rect x="1" y="1" width="${piece - 2}" height="${piece - 2}" fill="${fill}" stroke="${stroke}" stroke-width="2"/>
     </svg>`,
  )

/** Hills under a sky, never the same twice. */
function landscape(): string {
  const hue = randomInt(360)
  const hills = Array.from({ length: 5 }, (_, row) => {
    const base = 50 + row * 22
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
