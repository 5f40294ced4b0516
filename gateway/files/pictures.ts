import { createHash } from 'node:crypto'
import { join } from 'node:path'
import type { Region } from 'sharp'
import type { FileStore } from './FileStore'
import { extensionOf } from './mediaTypes'
import { readHead } from './readHead'
import { WorkerPool } from './WorkerPool'

export type Format = 'jpeg' | 'png' | 'webp' | 'gif'

export type Resize = { name: 'resize'; width?: number; height?: number; isFilled?: boolean }
export type Crop = { name: 'crop' } & Region

export type Step = Resize | Crop | { name: 'quality'; quality: number } | { name: 'format'; format: Format }

const longest = 4096

const script = join(import.meta.dirname, 'pictureWorker.mjs')
/** Each needs the memory of a large picture. */
const workers = new WorkerPool(script, 4)
/** A drawing takes as long as its author likes, however small it is. Photos don't wait for those. */
const drawingWorkers = new WorkerPool(script, 2)
/** What a camera has noted beside the picture is read in a moment, unless somebody made it up. */
const noteWorkers = new WorkerPool(script, 2, 6000)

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
export const makeCopy = (store: FileStore, path: string, key: string, steps: Step[], caller?: AbortSignal) =>
  store.make(
    copyName(key, steps),
    (target, left) => processPicture(path, steps, formatOf(key, steps), target, left),
    caller,
  )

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

export interface PictureTask {
  source: string
  steps: Step[]
  format: Format
  target: string
}

/** Carries the steps out in their order. Rejects when the picture can't be read. */
export async function processPicture(
  source: string,
  steps: Step[],
  format: Format,
  target: string,
  left?: AbortSignal,
) {
  return (await workersFor(source)).run({ source, steps, format, target }, left)
}

/** How the picture library calls the format of a file; nothing for what it can't read. */
export async function detectFormat(source: string): Promise<string | undefined> {
  const answer = (await workersFor(source)).run({ source })
  return answer.then((format) => format as string | undefined).catch(() => undefined)
}

/** When a picture was taken, by the camera's clock. */
export interface CameraTime {
  /** Such as "2026-07-01T09:30:00.000". */
  time: string
  /** Such as "+08:00", if the camera knows it. */
  zone?: string
}

export const readCameraTime = (source: string) =>
  noteWorkers.run({ source, isForTime: true }).then(
    (found) => found as CameraTime | undefined,
    () => undefined,
  )

const workersFor = async (source: string) =>
  /^(\xff\xd8\xff|\x89PNG|GIF8|RIFF|BM|.{4}ftyp)/s.test(await readHead(source)) ? workers : drawingWorkers
