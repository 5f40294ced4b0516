import { inParallel } from '@/phone/parallel'

/** One report on one file. */
export interface MediaUploadStatus {
  /** The file's local address, as given. */
  tag: string
  /** "-1" failed, "2" on its way, "3" done. */
  status: '-1' | '2' | '3'
  errormessage?: string
  uploadedSize?: number
  totalSize?: number
  /** The stored picture's address. */
  url?: string
  /** On the last report of a batch that had any success. Callers begin to save then. */
  isEnd?: boolean
  /** The stored video. */
  videoId?: string
  id?: number
}

interface MediaItem {
  url: string
  tag: string
  type?: string
  /** In seconds, of videos. */
  duration?: string
}

/** The session and the group's owner, which some callers add, are known here anyway. */
export interface MediaRequest {
  tag?: string
  /** The items or their JSON text. */
  files: MediaItem[] | string
  ownerGid?: string
}

export interface PictureRequest extends MediaRequest {
  folder?: string
  isSaveToResource?: '0' | '1'
}

type Report = (status: MediaUploadStatus) => void
type SendItem = (item: MediaItem, onProgress: (sent: number, size: number) => void) => Promise<object>

const PARALLEL_FILES = 3

function messageOf(failure: unknown): string {
  const { errorMessage, message } = (failure ?? {}) as { errorMessage?: string; message?: string }
  return errorMessage || message || (typeof failure === 'string' && failure) || '上传失败'
}

/**
 * Sends a batch. One success is held back until everything else has ended, since the report that closes
 * the batch must be a success and come after every failure.
 */
async function sendAll(files: MediaRequest['files'], send: SendItem, report: Report): Promise<void> {
  const items = typeof files === 'string' ? (JSON.parse(files) as MediaItem[]) : files
  let held: MediaUploadStatus | undefined
  await inParallel(items, PARALLEL_FILES, async (item) => {
    const { tag } = item
    let status: MediaUploadStatus
    try {
      const stored = await send(item, (uploadedSize, totalSize) =>
        report({ tag, status: '2', uploadedSize, totalSize }),
      )
      status = { tag, status: '3', ...stored }
    } catch (failure) {
      return report({ tag, status: '-1', errormessage: messageOf(failure) })
    }
    const earlier = held
    held = status
    if (earlier) report(earlier)
  })
  if (held) report({ ...held, isEnd: true })
}

/** The phone's upload of pictures into the media library. */
export function uploadImages(request: PictureRequest, report: Report): Promise<void> {
  const { tag = '', folder = 'material', isSaveToResource = '0', ownerGid = '', files } = request
  return sendAll(
    files,
    async ({ url }, onProgress) => {
      const { storePicture } = await import('./pictures')
      return { url: await storePicture(url, { tag, folder, isSaveToResource, ownerGid }, onProgress) }
    },
    report,
  )
}

/** The same for videos, which go to the video service. */
export function uploadVideos(request: MediaRequest, report: Report): Promise<void> {
  const { tag = '', ownerGid = '', files } = request
  return sendAll(
    files,
    async ({ url }, onProgress) => {
      const { storeVideo } = await import('./videos')
      return storeVideo(url, { tag, ownerGid, isSaveToResource: '1' }, onProgress)
    },
    report,
  )
}
