import { saveFile } from '../files'
import { showLayer } from '../layers/layers'
import { loadPicture } from '../pictures'
import { readVideoFacts } from '../videoFacts'

export interface PickedMedia {
  type: 'image' | 'video'
  /** The address of the copy that the app keeps. */
  url: string
  path: string
  /** The file's own name. */
  name: string
  size: number
  /** Of videos, in seconds. Absent when the browser can't read the video; so is the first frame. */
  duration?: number
  thumbnail?: string
}

export interface MediaChoice {
  min?: number
  max?: number
  /** Both kinds without one. */
  type?: 'image' | 'video' | ''
}

/** Resolves in the order of choice, with an empty list when the person picks nothing. */
export async function pickMedia(choice: MediaChoice): Promise<PickedMedia[]> {
  const { min = 0, max = Infinity, type = '' } = choice
  const picked = await showLayer<PickedMedia[]>(() => import('./MediaPicker.vue'), { min, max, type })
  return picked ?? []
}

/** One film of local pictures and videos. Empty when the person cancels, or has read why it can't be made. */
export async function makeVideo(paths: string[]): Promise<PickedMedia[]> {
  return (await showLayer<PickedMedia[]>(() => import('./FilmMaker.vue'), { paths })) ?? []
}

/** Whether there is anything to show. A video that this browser can't play may play elsewhere. */
export async function canRead(file: File): Promise<boolean> {
  if (file.size === 0 || !file.type.startsWith('image/')) return file.size > 0
  return loadPicture(file).then(
    () => true,
    () => false,
  )
}

export async function keepMedia(file: File): Promise<PickedMedia> {
  const url = await saveFile(file)
  const item = { url, path: url, name: file.name, size: file.size }
  if (!file.type.startsWith('video/')) return { type: 'image', ...item }
  const facts = await readVideoFacts(file)
  if (!facts) return { type: 'video', ...item }
  const { duration, frame } = facts
  return { type: 'video', ...item, duration, thumbnail: await saveFile(frame, { name: 'frame.jpg' }) }
}
