/*
 * Draws each file frame by frame onto one canvas, whose content is encoded into an MP4 held in
 * memory. Pictures and videos are first turned into scenes with the same shape, so one loop serves
 * both. Scene times start at 0 and are shifted by the length of the scenes before. An abort or an
 * error cancels the output and reaches the caller.
 */
import {
  ALL_FORMATS,
  BlobSource,
  BufferTarget,
  CanvasSink,
  CanvasSource,
  getFirstEncodableVideoCodec,
  Input,
  Mp4OutputFormat,
  Output,
  QUALITY_MEDIUM,
} from 'mediabunny'
import { loadPicture } from '../pictures'

const PICTURE_SECONDS = 3
const [LONG, SHORT] = [1280, 720]

/** What the film shows for a while. */
interface Scene {
  size: { width: number; height: number }
  duration: number
  frames(): AsyncIterable<{ image: CanvasImageSource; start: number; duration: number }>
}

/** Joins pictures and videos into one MP4 without sound, in their order. `onProgress` hears parts of 1. */
export async function makeFilm(
  files: File[],
  onProgress: (part: number) => void,
  signal: AbortSignal,
): Promise<File> {
  // Opened ahead of the loop because its shape decides the film's; a square one gives an upright
  // film. There must be at least one file.
  const first = await openScene(files[0])
  const isWide = first.size.width > first.size.height
  const [width, height] = isWide ? [LONG, SHORT] : [SHORT, LONG]
  // Other phones play the first one.
  const codec =
    typeof VideoEncoder === 'undefined'
      ? null
      : await getFirstEncodableVideoCodec(['avc', 'hevc', 'vp9', 'av1'], { width, height })
  if (!codec) throw new Error('此浏览器无法制作视频，请换用其他浏览器')

  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  const context = canvas.getContext('2d', { alpha: false })!
  const source = new CanvasSource(canvas, { codec, bitrate: QUALITY_MEDIUM })
  const target = new BufferTarget()
  const output = new Output({ format: new Mp4OutputFormat({ fastStart: 'in-memory' }), target })
  output.addVideoTrack(source)
  try {
    await output.start()
    let time = 0
    for (const [index, file] of files.entries()) {
      const { size, duration, frames } = index === 0 ? first : await openScene(file)
      // Fits the whole scene in without cropping: 4000 × 3000 in a film of 1280 × 720 takes the
      // scale 0.24, so it becomes 960 × 720 with bars of 160 at the left and right.
      const scale = Math.min(width / size.width, height / size.height)
      const [shownWidth, shownHeight] = [size.width * scale, size.height * scale]
      for await (const frame of frames()) {
        signal.throwIfAborted()
        // Black wipes out the frame before, which would otherwise stay visible in the bars.
        context.fillRect(0, 0, width, height)
        const [left, top] = [(width - shownWidth) / 2, (height - shownHeight) / 2]
        context.drawImage(frame.image, left, top, shownWidth, shownHeight)
        await source.add(time + frame.start, frame.duration)
        // In the second of four files, a picture's frame at second 1 of 3 reports (1 + 1/3) / 4,
        // about 0.33.
        onProgress((index + frame.start / duration) / files.length)
      }
      time += duration
    }
    await output.finalize()
  } catch (error) {
    if (output.state !== 'finalized') await output.cancel()
    throw error
  }
  onProgress(1)
  return new File([target.buffer!], '影片.mp4', { type: 'video/mp4' })
}

const openScene = (file: File) => (file.type.startsWith('video/') ? openVideo(file) : openPicture(file))

async function openPicture(file: File): Promise<Scene> {
  const image = await loadPicture(file)
  return {
    size: { width: image.naturalWidth, height: image.naturalHeight },
    duration: PICTURE_SECONDS,
    async *frames() {
      // A player that seeks lands on whole frames.
      for (let start = 0; start < PICTURE_SECONDS; start++) yield { image, start, duration: 1 }
    },
  }
}

async function openVideo(file: File): Promise<Scene> {
  const input = new Input({ source: new BlobSource(file), formats: ALL_FORMATS })
  const track = await input.getPrimaryVideoTrack().catch(() => null)
  if (!track || !(await track.canDecode())) throw new Error(`无法读取视频“${file.name}”`)
  // A track may begin later than 0. One that runs from 0.5 to 10.5 lasts 10 seconds, and its first
  // frame starts at 0.
  const beginning = await track.getFirstTimestamp()
  return {
    size: { width: track.displayWidth, height: track.displayHeight },
    duration: (await track.computeDuration()) - beginning,
    async *frames() {
      // Two canvases are used in turn, so a frame has to be drawn before later ones are asked for.
      for await (const { canvas, timestamp, duration } of new CanvasSink(track, { poolSize: 2 }).canvases()) {
        yield { image: canvas, start: timestamp - beginning, duration }
      }
    },
  }
}
