import { transfer } from '@/phone/transfer'
import { uploadForm, uploadParts } from '@/phone/uploader'
import { readVideoFacts } from '@/phone/videoFacts'

/** Passed on to the video service as the gateway issued it. */
export interface VideoGrant {
  videoId: string
  uploadAuth: string
  uploadAddress: string
}

export interface VideoUpload {
  /** Further fields for the service to record with the video. */
  fields?: Record<string, string>
  onProgress?: (uploadedSize: number, totalSize: number) => void
}

const PART_SIZE = 1_048_576
const USER_DATA = JSON.stringify({
  Vod: { UserData: JSON.stringify({ IsShowWaterMark: 'false', Priority: '7' }) },
})

/** Sends a video in parts and closes it with what the browser knows of it. Resolves with the service's answer. */
export async function sendVideo(
  file: Blob,
  { uploadAuth, uploadAddress }: VideoGrant,
  { fields, onProgress }: VideoUpload = {},
): Promise<string> {
  const headers = { Authorization: uploadAuth }
  await uploadParts({
    file,
    partSize: PART_SIZE,
    parallel: 5,
    retries: 3,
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
