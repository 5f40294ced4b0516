import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'

/** The last code that went to this number. */
export function readLastCode(dataFolder: string, mobile: string): string {
  const lines = readFileSync(join(dataFolder, 'outbox.jsonl'), 'utf8').trim().split('\n')
  const { text } = lines.map((line) => JSON.parse(line)).findLast(({ to }) => to === mobile)
  return /\d{6}/.exec(text)![0]
}

/** Finds the gap as a person does: where the darkened picture looks like the piece. */
export async function findGap({ bg_base64, icon_base64, y }: Record<string, string>): Promise<number> {
  const pixels = (address: string) =>
    sharp(Buffer.from(address.split(',')[1], 'base64'))
      .removeAlpha()
      .greyscale()
      .raw()
      .toBuffer({ resolveWithObject: true })
  const [picture, piece] = await Promise.all([pixels(bg_base64), pixels(icon_base64)])
  const side = piece.info.width
  const difference = (left: number) => {
    let sum = 0
    // All within the frame: on a plain ground its edge alone tells one place from the next.
    for (let row = 2; row < side - 2; row++) {
      for (let column = 2; column < side - 2; column++) {
        const below = picture.data[(Number(y) - side / 2 + row) * picture.info.width + left + column]
        sum += Math.abs(below - piece.data[row * side + column] * 0.47)
      }
    }
    return sum
  }
  const lefts = Array.from({ length: picture.info.width - side }, (_, left) => left)
  return lefts.reduce((best, left) => (difference(left) < difference(best) ? left : best)) + side / 2
}
