import { registries } from '@/framework/registries'
import { digestOf } from '@/phone/files'
import { uploadForm } from '@/phone/uploader'
import { errorOf, type SizeProgress } from './answers'

/** Passed on to the object store as the gateway issued it. */
export interface OssPolicy {
  host: string
  policy: string
  accessid: string
  callback: string
  signature: string
  dir: string
}

const TIMEOUT = 30_000

/** `editEtag` is the MD5 of the file that this one replaces. */
export async function askPolicy(
  file: { name: string; size: number },
  etag: string,
  editEtag?: string,
): Promise<OssPolicy> {
  const { request, config } = registries
  const params = { file: file.name, etag, size: file.size, ...(editEtag && { edit_etag: editEtag }) }
  const answer = await request.postJSON(
    `${config.url.uploadService}/drovane/aliyun/oss/material/policy`,
    params,
  )
  if (!answer.success) throw answer
  return answer.data as OssPolicy
}

export async function sendObject(
  file: File,
  etag: string,
  { host, policy, accessid, callback, signature, dir }: OssPolicy,
  onProgress?: SizeProgress,
): Promise<void> {
  const fields = {
    policy,
    OSSAccessKeyId: accessid,
    success_action_status: 200,
    callback,
    signature,
    key: `${dir}${etag}.${file.name.split('.').pop()}`,
    // The store reads no field behind the file.
    file,
  }
  await uploadForm({ url: host, fields, timeout: TIMEOUT, onProgress }).catch((failure) => {
    throw errorOf(failure)
  })
}

/** Sends a file to the object store and answers its MD5, by which its material is found. */
export async function storeObject(file: File, onProgress?: SizeProgress, replaced?: string): Promise<string> {
  const etag = await digestOf(file)
  await sendObject(file, etag, await askPolicy(file, etag, replaced), onProgress)
  return etag
}
