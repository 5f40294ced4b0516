import { randomInt } from 'node:crypto'
import { join } from 'node:path'
import { Allowance } from './Allowance'
import { Failure } from './failure'
import { WorkerPool } from './files/WorkerPool'
import { keyOf, type Trier } from './TryPace'

// The app shows pictures up to this width in their own size.
const width = 320
const height = 160
const side = height / 4

const lifetime = 10 * 60 * 1000
const allowedTries = 5
const tolerance = 5

/** Each caller has his own for a number: nobody can take it from another. */
const puzzles = new Map<string, { x: number; expires: number; tries: number }>()

/** What the worker draws: a picture of this size, with a gap at this place. */
export interface PuzzleTask {
  width: number
  height: number
  left: number
  top: number
  /** Of the square gap. */
  side: number
}

/** Both as data addresses. */
export interface PuzzlePictures {
  background: string
  piece: string
}

/** Of their own: whoever asks for many holds up no other pictures. */
const workers = new WorkerPool(join(import.meta.dirname, 'puzzleWorker.mjs'), 1)
const drawings = new Allowance(60, 1000)

/** A picture with a gap and the piece that belongs there, for whoever asks for a code to that number. */
export async function drawPuzzle(trier: Trier) {
  if (!drawings.take(trier.from)) throw new Failure('操作过于频繁，请稍后再试', '429')
  const left = randomInt(2 * side, width - side)
  const top = randomInt(0, height - side)
  const task: PuzzleTask = { width, height, left, top, side }
  const { background, piece } = (await workers.run(task)) as PuzzlePictures

  for (const [other, { expires }] of puzzles) if (expires < Date.now()) puzzles.delete(other)
  puzzles.set(keyOf(trier), { x: left + side / 2, expires: Date.now() + lifetime, tries: 0 })
  return { must: true, bg_base64: background, icon_base64: piece, y: top + side / 2 }
}

/** Fails unless the piece's centre was moved to the gap. A solved picture is good for one code. */
export function solvePuzzle(trier: Trier, x: number | undefined) {
  const puzzle = puzzles.get(keyOf(trier))
  if (x === undefined || !puzzle || puzzle.expires < Date.now() || puzzle.tries >= allowedTries) {
    throw new Failure('请重新获取拼图，并拖动滑块完成验证')
  }
  puzzle.tries++
  if (Math.abs(x - puzzle.x) > tolerance) throw new Failure('拼图没有对齐，请再试一次')
  puzzles.delete(keyOf(trier))
}
