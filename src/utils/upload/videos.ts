import type { GatewayResponse } from '@/framework/GatewayClient'
import { registries } from '@/framework/registries'
import { transfer } from '@/phone/transfer'
import { uploadForm, uploadParts } from '@/phone/uploader'
import { readVideoFacts } from '@/phone/videoFacts'
import { hasNoAnswer, readAnswer, readPicked, type SizeProgress } from './answers'

/** Passed on to the video service as the gateway issued it. */
export interface VideoGrant {
  videoId: string
  uploadAuth: string
  uploadAddress: string
}

export interface StoredVideo {
  videoId: string
  url?: string
  /** The number of the upload, which is no material's. */
  id?: number
}

/** How far a video has come. Kept by the caller, it lets a second try go on from there. */
export interface VideoTransfer {
  grant?: VideoGrant
  arrived?: Set<number>
}

interface VideoUpload {
  /** Further fields for the service to record with the video. */
  fields?: Record<string, string>
  onProgress?: SizeProgress
  arrived?: Set<number>
}

const PART_SIZE = 1_048_576
const USER_DATA = JSON.stringify({
  Vod: { UserData: JSON.stringify({ IsShowWaterMark: 'false', Priority: '7' }) },
})

export async function askVideoGrant(name: string, size: number, isForLibrary = false): Promise<VideoGrant> {
  const { request, context } = registries
  const answer = await request.materialApi('createUploadVideo', {
    uid: context.userId(),
    filename: name,
    size,
    ...(isForLibrary && { is_for_library: true }),
  })
  if (!answer.success) throw answer
  return answer.data as VideoGrant
}

/** Sends a video in parts and closes it with what the browser knows of it. */
export async function sendVideo(
  file: Blob,
  { uploadAuth, uploadAddress }: VideoGrant,
  { fields, onProgress, arrived }: VideoUpload = {},
): Promise<GatewayResponse> {
  const headers = { Authorization: uploadAuth }
  const send = async () => {
    await uploadParts({
      file,
      partSize: PART_SIZE,
      parallel: 5,
      retries: 3,
      arrived,
      onProgress,
      sendPart: (part, number, onProgress) =>
        transfer({ method: 'PUT', url: `${uploadAddress}/${number}`, body: part, headers, onProgress }),
    })
    const { frame, ...facts } = (await readVideoFacts(file)) ?? {}
    return uploadForm({
      url: uploadAddress,
      headers,
      fields: { userData: USER_DATA, ...facts, ...fields, ...(frame && { frame }) },
    })
  }
  return readAnswer(uploadAddress, send())
}

/** Some videos have an ending by which nobody would take them for one. */
function videoName(name: string): string {
  return registries.util.file.isVideoFile(name) ? name : `${name.replace(/\.[^.]*$/, '')}.mp4`
}

export async function storeVideo(
  address: string,
  fields: Record<string, string> = {},
  onProgress?: SizeProgress,
  transfer: VideoTransfer = {},
): Promise<StoredVideo> {
  const file = await readPicked(address)
  const isResumed = !!transfer.grant
  const grant = (transfer.grant ??= await askVideoGrant(
    videoName(file.name),
    file.size,
    !!fields.isForLibrary,
  ))
  const arrived = (transfer.arrived ??= new Set())
  try {
    const { data } = await sendVideo(file, grant, {
      fields: { ...fields, fileDate: String(file.lastModified) },
      onProgress,
      arrived,
    })
    return { videoId: grant.videoId, ...(data as object) }
  } catch (failure) {
    if (hasNoAnswer(failure)) throw failure
    // The service takes no more of this upload: its time may be up.
    delete transfer.grant
    delete transfer.arrived
    if (!isResumed) throw failure
    return storeVideo(address, fields, onProgress, transfer)
  }
}
