import { createHash } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import sharp, { type Region, type Sharp } from 'sharp'
import { canvas } from './canvas.mjs'
import type { FileStore } from './FileStore'
import { detectMedia, extensionOf } from './mediaTypes'

type Format = 'jpeg' | 'png' | 'webp' | 'gif'

type Resize = { name: 'resize'; width?: number; height?: number; isFilled?: boolean }
type Crop = { name: 'crop' } & Region

export type Step = Resize | Crop | { name: 'quality'; quality: number } | { name: 'format'; format: Format }

const longest = 4096
const pixelLimit = 100_000_000

const formats = new Map<string, Format>([
  ['jpg', 'jpeg'],
  ['jpeg', 'jpeg'],
  ['png', 'png'],
  ['webp', 'webp'],
  ['gif', 'gif'],
])

/** What addresses say behind a picture, such as "?x-oss-process=image/resize,w_240/format,jpg", in their order. */
export function readSteps(suffixes: string[]): Step[] {
  return suffixes.flatMap((suffix) => {
    const style = /^!jpg_(200|1k)$/.exec(suffix)
    if (style) return [{ name: 'resize', width: style[1] === '1k' ? 1000 : 200 }, toJpeg]
    const square = /^@(\d+)h_(\d+)w/.exec(suffix)
    if (square) return readOperation(`resize,m_fill,h_${square[1]},w_${square[2]}`)
    const [kind, ...operations] = (/^x-oss-process=(.*)$/.exec(suffix)?.[1] ?? '').split('/')
    if (kind === 'image') return operations.flatMap(readOperation)
    // The frame of a video; which one is asked for does not matter, as one is kept.
    return kind.startsWith('video') ? [...readOperation(`resize,m_fill,${operations[0]}`), toJpeg] : []
  })
}

const toJpeg: Step = { name: 'format', format: 'jpeg' }

/** A tile of the media library, as the app asks for it. */
export const libraryTile = readSteps(['x-oss-process=image/resize,m_fill,w_300,h_300/format,jpg'])

/** Where the copy of a stored picture lies once it has been made. */
export function copyName(key: string, steps: Step[]): string {
  const digest = createHash('sha256').update(JSON.stringify([key, steps]))
  return `pictures/${digest.digest('hex')}`
}

/** Answers the path of the copy. */
export function makeCopy(store: FileStore, path: string, key: string, steps: Step[]): Promise<string> {
  return store.make(copyName(key, steps), (target) =>
    processPicture(path, steps, formatOf(key, steps), target),
  )
}

function readOperation(text: string): Step[] {
  const [name, ...values] = text.split(',')
  const value = (letter: string) =>
    values.find((one) => one.startsWith(`${letter}_`))?.slice(letter.length + 1)
  const number = (letter: string, fallback = 0) => {
    const text = value(letter) ?? ''
    return /^-?\d{1,9}$/.test(text) ? Number(text) : fallback
  }
  const length = (letter: string) => (number(letter) > 0 ? Math.min(number(letter), longest) : undefined)

  if (name === 'resize') {
    const [width, height] = [length('w'), length('h')]
    return !width && !height ? [] : [{ name, width, height, isFilled: value('m') === 'fill' }]
  }
  if (name === 'crop') {
    return [
      {
        name,
        left: number('x'),
        top: number('y'),
        width: number('w', Infinity),
        height: number('h', Infinity),
      },
    ]
  }
  if (name === 'quality') return [{ name, quality: Math.min(Math.max(number('q', 85), 1), 100) }]
  const format = formats.get(values[0])
  return name === 'format' && format ? [{ name, format }] : []
}

/** The last format asked for; else the picture's own, as far as it can be written. */
export function formatOf(name: string, steps: Step[]): Format {
  const asked = steps.findLast((step) => step.name === 'format')
  if (asked) return asked.format
  const extension = extensionOf(name)
  return formats.get(extension) ?? (extension === 'svg' ? 'png' : 'jpeg')
}

/** Carries the steps out in their order. Rejects when the picture can't be read. */
export async function processPicture(source: string, steps: Step[], format: Format, target: string) {
  const changes = steps.filter(changesSize)
  // A moving picture stays one, as long as it only becomes smaller.
  const isMoving = /gif|webp/.test(format) && changes.length < 2 && changes[0]?.name !== 'crop'
  let picture = await openPicture(source, isMoving)
  const { autoOrient, pageHeight } = await picture.metadata()
  let size: Size = { width: autoOrient.width, height: pageHeight ?? autoOrient.height }
  picture = picture.autoOrient()

  for (const [index, step] of changes.entries()) {
    // The library changes the size once a run.
    if (index > 0) picture = await restart(picture)
    if (step.name === 'crop') {
      const area = clip(step, size)
      picture = picture.extract(area)
      size = area
    } else {
      size = fit(step, size)
      picture = picture.resize({ ...size, fit: step.isFilled ? 'cover' : 'fill' })
    }
  }

  const quality = steps.findLast((step) => step.name === 'quality')?.quality ?? 85
  if (format === 'jpeg') picture = picture.flatten({ background: '#fff' })
  await picture.toFormat(format, format === 'jpeg' || format === 'webp' ? { quality } : {}).toFile(target)
}

interface Size {
  width: number
  height: number
}

const changesSize = (step: Step) => step.name === 'crop' || step.name === 'resize'

async function openPicture(source: string, animated: boolean): Promise<Sharp> {
  const options = { animated, limitInputPixels: pixelLimit, failOn: 'error' } as const
  const kind = await detectMedia(source)
  // Read from its path, an SVG could show the files beside it.
  if (kind === 'svg') return sharp(await readFile(source), options)
  if (kind !== 'bmp') return sharp(source, options)

  // The picture library knows no BMP.
  const content = await readFile(source)
  if (Math.abs(content.readInt32LE(18) * content.readInt32LE(22)) > pixelLimit) throw new Error('Too large.')
  const bitmap = await canvas.loadImage(content)
  const copy = canvas.createCanvas(bitmap.width, bitmap.height)
  copy.getContext('2d').drawImage(bitmap, 0, 0)
  return sharp(await copy.encode('png'), options)
}

async function restart(picture: Sharp): Promise<Sharp> {
  const { data, info } = await picture.raw().toBuffer({ resolveWithObject: true })
  return sharp(data, { raw: info })
}

/** Faces lie at the edge at times, with a margin that reaches beyond the picture. */
function clip({ left, top, width, height }: Crop, size: Size): Region {
  const span = (from: number, length: number, whole: number) => {
    const start = Math.min(Math.max(from, 0), whole - 1)
    return [start, Math.max(Math.min(from + length, whole) - start, 1)]
  }
  const [x, w] = span(left, width, size.width)
  const [y, h] = span(top, height, size.height)
  return { left: x, top: y, width: w, height: h }
}

/** Pictures are never made larger; one that fills a frame keeps the frame's shape. */
function fit({ width = Infinity, height = Infinity, isFilled }: Resize, size: Size): Size {
  const round = (width: number, height: number) => ({
    width: Math.max(Math.round(width), 1),
    height: Math.max(Math.round(height), 1),
  })
  if (isFilled && width < Infinity && height < Infinity) {
    const scale = Math.min(1, size.width / width, size.height / height)
    return round(width * scale, height * scale)
  }
  const scale = Math.min(1, width / size.width, height / size.height)
  return round(size.width * scale, size.height * scale)
}
