import { encodePicture } from './pictures'

export interface VideoFacts {
  /** In seconds. */
  duration: number
  width: number
  height: number
  /** The first frame as JPEG. */
  frame: Blob
}

const TIMEOUT = 10_000

/** Resolves without a value when the browser can't decode the video. */
export async function readVideoFacts(content: Blob): Promise<VideoFacts | undefined> {
  const video = document.createElement('video')
  const url = URL.createObjectURL(content)
  Object.assign(video, { muted: true, playsInline: true, preload: 'auto' })
  const event = (name: string) =>
    new Promise((resolve, reject) => {
      video.addEventListener(name, resolve, { once: true })
      video.addEventListener('error', reject, { once: true })
      setTimeout(reject, TIMEOUT)
    })
  try {
    video.src = url
    await event('loadeddata')
    if (video.duration === Infinity) {
      // A recording of the browser's own tells its length only once it has been read to the end.
      video.currentTime = Number.MAX_SAFE_INTEGER
      await event('seeked')
      const { duration } = video
      video.currentTime = 0
      await event('seeked')
      return { duration, ...(await readFrame(video)) }
    }
    return { duration: video.duration, ...(await readFrame(video)) }
  } catch {
    return undefined
  } finally {
    video.removeAttribute('src')
    video.load()
    URL.revokeObjectURL(url)
  }
}

async function readFrame(video: HTMLVideoElement) {
  const { videoWidth: width, videoHeight: height } = video
  return { width, height, frame: await encodePicture(video, width, height, 'image/jpeg', 0.8) }
}
