import { registries } from '@/framework/registries'
import type { GatewayResponse } from '@/framework/GatewayClient'
import { readFile } from '@/phone/files'
import type { HttpFailure } from '@/phone/http'
import { uploadForm } from '@/phone/uploader'
import { AliyunUploader } from './AliyunUploader'
import { sendVideo } from './videoService'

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

export interface MediaRequest {
  userId?: number | null
  session: string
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
  const waiting = [...items]
  let held: MediaUploadStatus | undefined

  async function work(): Promise<void> {
    for (let item = waiting.shift(); item; item = waiting.shift()) {
      const { tag } = item
      let status: MediaUploadStatus
      try {
        const stored = await send(item, (uploadedSize, totalSize) =>
          report({ tag, status: '2', uploadedSize, totalSize }),
        )
        status = { tag, status: '3', ...stored }
      } catch (failure) {
        report({ tag, status: '-1', errormessage: messageOf(failure) })
        continue
      }
      const earlier = held
      held = status
      if (earlier) report(earlier)
    }
  }

  await Promise.all(Array.from({ length: PARALLEL_FILES }, work))
  if (held) report({ ...held, isEnd: true })
}

/** Takes one picture or video. */
export function coverUploadUrl(session: string): string {
  const { uploadService } = registries.config.url
  return `${uploadService}/drovane/file/upload/cover?session=${encodeURIComponent(session)}`
}

/** The phone's upload of pictures into the media library. */
export function uploadImages(request: PictureRequest, report: Report): Promise<void> {
  const { session, tag = '', folder = 'material', isSaveToResource = '0', ownerGid = '', files } = request
  const { ossUrl } = registries.config.url
  const url = coverUploadUrl(session)
  const send: SendItem = async (item, onProgress) => {
    const file = await readFile(item.url)
    const fields = { tag, folder, isSaveToResource, ownerGid, file }
    const answer = await readAnswer(url, uploadForm({ url, fields, onProgress }))
    return { url: ossUrl + answer.data }
  }
  return sendAll(files, send, report)
}

/** A failed transport becomes the same error record as that of any other gateway call. */
async function readAnswer(url: string, answer: Promise<string>): Promise<GatewayResponse> {
  const { request } = registries
  const outcome = await answer.catch(({ answer, kind, message }: HttpFailure) =>
    request.parseErrorResult(url, answer, kind, message),
  )
  const response = await request.checkResponse(outcome)
  if (!response.success) throw response
  return response
}

/** The same for videos, which go to the video service. */
export function uploadVideos(request: MediaRequest, report: Report): Promise<void> {
  const { tag = '', ownerGid = '', files } = request
  const send: SendItem = async (item, onProgress) => {
    const file = await readFile(item.url)
    const grant = await new AliyunUploader().getVideoPickAuth(file.name, file.size)
    const fields = { tag, ownerGid, isSaveToResource: '1' }
    const answer = await readAnswer(grant.uploadAddress, sendVideo(file, grant, { fields, onProgress }))
    return { videoId: grant.videoId, ...(answer.data as object) }
  }
  return sendAll(files, send, report)
}
