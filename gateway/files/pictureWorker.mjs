import { readFile } from 'node:fs/promises'
import readExif from 'exif-reader'
import sharp from 'sharp'
import { answerTasks } from './worker.mjs'

/** @typedef {import('sharp').Region} Region */
/** @typedef {import('sharp').Sharp} Sharp */
/** @typedef {import('./pictures').PictureTask} PictureTask */
/** @typedef {{ width: number, height: number }} Size */

const pixelLimit = 100_000_000

answerTasks((/** @type {PictureTask | { source: string, isForTime?: boolean }} */ task) => {
  if ('target' in task) return processPicture(task)
  return task.isForTime ? readCameraTime(task.source) : detectFormat(task.source)
})

const detectFormat = async (/** @type {string} */ source) => (await sharp(source).metadata()).format

/** @returns {Promise<import('./pictures').CameraTime | undefined>} */
async function readCameraTime(/** @type {string} */ source) {
  const { exif } = await sharp(source).metadata()
  const { DateTimeOriginal: taken, OffsetTimeOriginal: zone } = (exif && readExif(exif).Photo) ?? {}
  if (!(taken instanceof Date) || Number.isNaN(taken.getTime())) return undefined
  const isZone = typeof zone === 'string' && /^[+-]\d\d:\d\d$/.test(zone)
  return { time: taken.toISOString().replace('Z', ''), ...(isZone && { zone }) }
}

async function processPicture(/** @type {PictureTask} */ { source, steps, format, target }) {
  const changes = steps.filter((step) => step.name === 'crop' || step.name === 'resize')
  // A moving picture stays one, as long as it only becomes smaller.
  const isMoving = /gif|webp/.test(format) && changes.length < 2 && changes[0]?.name !== 'crop'
  let picture = await openPicture(source, isMoving)
  const { autoOrient, pageHeight } = await picture.metadata()
  /** @type {Size} */
  let size = { width: autoOrient.width, height: pageHeight ?? autoOrient.height }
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

/** @returns {Promise<Sharp>} */
async function openPicture(/** @type {string} */ source, /** @type {boolean} */ animated) {
  const options = /** @type {const} */ ({ animated, limitInputPixels: pixelLimit, failOn: 'error' })
  const format = await detectFormat(source).catch(() => undefined)
  // Read from its path, an SVG could show the files beside it.
  if (format === 'svg') return sharp(await readFile(source), options)
  return format ? sharp(source, options) : sharp(await readBitmap(source), options)
}

/** The picture library knows no BMP. */
async function readBitmap(/** @type {string} */ source) {
  const content = await readFile(source)
  if (content.toString('latin1', 0, 2) !== 'BM') throw new Error('This is no picture.')
  // The oldest form has a header of 12 bytes, with shorter numbers.
  const isShort = content.readUInt32LE(14) === 12
  const [width, height] = isShort
    ? [content.readUInt16LE(18), content.readUInt16LE(20)]
    : [content.readInt32LE(18), content.readInt32LE(22)]
  if (Math.abs(width * height) > pixelLimit) throw new Error('The picture is too large.')

  const { canvas } = await import('./canvas.mjs')
  const bitmap = await canvas.loadImage(content)
  const copy = canvas.createCanvas(bitmap.width, bitmap.height)
  copy.getContext('2d').drawImage(bitmap, 0, 0)
  return copy.encode('png')
}

async function restart(/** @type {Sharp} */ picture) {
  const { data, info } = await picture.raw().toBuffer({ resolveWithObject: true })
  return sharp(data, { raw: info })
}

/**
 * Faces lie at the edge at times, with a margin that reaches beyond the picture.
 * @returns {Region}
 */
function clip(/** @type {Region} */ { left, top, width, height }, /** @type {Size} */ size) {
  const span = (/** @type {number} */ from, /** @type {number} */ length, /** @type {number} */ whole) => {
    const start = Math.min(Math.max(from, 0), whole - 1)
    return [start, Math.max(Math.min(from + length, whole) - start, 1)]
  }
  const [x, w] = span(left, width, size.width)
  const [y, h] = span(top, height, size.height)
  return { left: x, top: y, width: w, height: h }
}

/**
 * Pictures are never made larger; one that fills a frame keeps the frame's shape.
 * @returns {Size}
 */
function fit(
  /** @type {import('./pictures').Resize} */ { width = Infinity, height = Infinity, isFilled },
  /** @type {Size} */ size,
) {
  const scaled = (
    /** @type {number} */ width,
    /** @type {number} */ height,
    /** @type {number} */ scale,
  ) => ({
    width: Math.max(Math.round(width * scale), 1),
    height: Math.max(Math.round(height * scale), 1),
  })
  if (isFilled && width < Infinity && height < Infinity) {
    return scaled(width, height, Math.min(1, size.width / width, size.height / height))
  }
  return scaled(size.width, size.height, Math.min(1, width / size.width, height / size.height))
}
