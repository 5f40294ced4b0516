/*
 * Reads a local file, posts it as a form to the gateway and joins the path in the answer to the
 * public base address. Failures of reading, transport and gateway all reject through the helpers
 * in answers.
 */
import { registries } from '@/framework/registries'
import { uploadForm } from '@/phone/uploader'
import { readAnswer, readPicked, type SizeProgress } from './answers'

/** Sends one picture or video and answers its public address. */
export async function storePicture(
  address: string,
  fields: Record<string, string> = {},
  onProgress?: SizeProgress,
): Promise<string> {
  const file = await readPicked(address)
  const { context, config } = registries
  const { uploadService, ossUrl } = config.url
  const url = `${uploadService}/drovane/file/upload/cover?session=${encodeURIComponent(context.session())}`
  // The caller's fields come first, so they can't replace fileDate or file.
  const { data } = await readAnswer(
    url,
    uploadForm({ url, fields: { ...fields, fileDate: file.lastModified, file }, onProgress }),
  )
  return ossUrl + data
}
