import sharp from 'sharp'
import { writePdf } from '../samplePdf'

/** Camera notes of which each entry claims to be as long as the whole, and that lead back to themselves. */
function endlessNotes(size: number): Buffer {
  const notes = Buffer.alloc(size, 1)
  const count = Math.min(Math.floor((size - 14) / 12), 65_535)
  notes.write('II*\0')
  notes.writeUInt32LE(8, 4)
  notes.writeUInt16LE(count, 8)
  for (let index = 0; index < count; index++) {
    // The first entry names where the camera's own notes begin.
    const [tag, type, length] = index === 0 ? [0x8769, 4, 1] : [index, 3, 0x7fffffff]
    const entry = notes.subarray(10 + index * 12)
    entry.writeUInt16LE(tag, 0)
    entry.writeUInt16LE(type, 2)
    entry.writeUInt32LE(length, 4)
    entry.writeUInt32LE(8, 8)
  }
  return notes
}

const square = () => sharp({ create: { width: 30, height: 30, channels: 3, background: '#a33' } })

/** Takes minutes to read. */
export async function makeEndlessJpeg(): Promise<Buffer> {
  const picture = await square().jpeg().toBuffer()
  const notes = Buffer.concat([Buffer.from('Exif\0\0'), endlessNotes(65_000)])
  const head = Buffer.from([0xff, 0xe1, 0, 0])
  head.writeUInt16BE(notes.length + 2, 2)
  return Buffer.concat([picture.subarray(0, 2), head, notes, picture.subarray(2)])
}

/** Takes more memory than there is. */
export async function makeEndlessWebp(): Promise<Buffer> {
  const chunk = (name: string, content: Buffer) => {
    const size = Buffer.alloc(4)
    size.writeUInt32LE(content.length)
    return Buffer.concat([Buffer.from(name), size, content])
  }
  const picture = (await square().webp().toBuffer()).subarray(12)
  // With camera notes, 30 by 30.
  const features = Buffer.from([8, 0, 0, 0, 29, 0, 0, 29, 0, 0])
  const chunks = [chunk('VP8X', features), picture, chunk('EXIF', endlessNotes(1_000_000))]
  return chunk('RIFF', Buffer.concat([Buffer.from('WEBP'), ...chunks]))
}

/** Holds a page at either end, and claims that the others lie between them. */
export const makeClaimingPdf = (count: number) =>
  writePdf([
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${count} /Kids [4 0 R 3 0 R 4 0 R] >>`,
    `<< /Type /Pages /Parent 2 0 R /Count ${count - 2} /Kids [4 0 R] >>`,
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 99 99] >>',
  ])
