/*
 * Uploads a file the way a client of the gateway does: it asks the gateway for a policy, posts the
 * content with that policy to the host it names, and answers an address under the gateway. The MD5
 * of the content runs through the steps, as etag in the request for the policy and as object name
 * in the key. `uploadFile` takes them in order; a caller can also take a single step with values
 * of its own.
 */
import { createHash } from 'node:crypto'

/** What one upload is about, as the app sends it. */
export interface TestFile {
  address: string
  session: string
  name: string
  content: Buffer
}

export const md5 = (content: Buffer) => createHash('md5').update(content).digest('hex')

/** Answers the envelope with the policy. */
export async function askPolicy(
  { address, session, name, content }: TestFile,
  further: Record<string, string> = {},
  headers?: Record<string, string>,
) {
  // `further` is spread last, so it can add fields or replace a standard one, such as `size`.
  const fields = { file: name, etag: md5(content), size: String(content.length), session, ...further }
  const init = { method: 'POST', body: new URLSearchParams(fields), headers }
  return (await fetch(`${address}/drovane/aliyun/oss/material/policy`, init)).json()
}

/**
 * Nothing is put between folder and hash, so `dir` must bring its own slash. `plan.pdf` ends in
 * `.pdf`; a name without a dot serves whole as the extension.
 */
export const keyOf = (policy: Record<string, string>, { name, content }: TestFile) =>
  `${policy.dir}${md5(content)}.${name.split('.').pop()}`

export function sendObject(policy: Record<string, string>, file: TestFile, key = keyOf(policy, file)) {
  const form = new FormData()
  form.append('policy', policy.policy)
  form.append('OSSAccessKeyId', policy.accessid)
  form.append('success_action_status', '200')
  form.append('callback', policy.callback)
  form.append('signature', policy.signature)
  form.append('key', key)
  // OSS wants the file as the last field of the form.
  form.append('file', new Blob([new Uint8Array(file.content)]), file.name)
  return fetch(policy.host, { method: 'POST', body: form })
}

/** Answers where the stored file can be fetched. */
export async function uploadFile(
  file: TestFile,
  ...policyOptions: [Record<string, string>?, Record<string, string>?]
) {
  const { data, errorMessage } = await askPolicy(file, ...policyOptions)
  if (!data) throw new Error(errorMessage)
  const { status } = await sendObject(data, file)
  if (status !== 200) throw new Error(`The object store answered ${status}.`)
  return `${file.address}/oss/${keyOf(data, file)}`
}
