import { transfer } from './transfer'

export interface FormUpload {
  url: string
  /** Sent in this order. */
  fields: Record<string, string | number | Blob>
  headers?: Record<string, string>
  timeout?: number
  /** Counts the bytes of the file, not those of the form around it. */
  onProgress?: (uploadedSize: number, totalSize: number) => void
}

/** Resolves with the answer's text. */
export async function uploadForm({ url, fields, onProgress, ...options }: FormUpload): Promise<string> {
  const form = new FormData()
  let size = 0
  for (const [name, value] of Object.entries(fields)) {
    if (value instanceof Blob) {
      form.append(name, value)
      size += value.size
    } else {
      form.append(name, String(value))
    }
  }
  const answer = await transfer({
    method: 'POST',
    url,
    body: form,
    ...options,
    onProgress: (sent) => onProgress?.(Math.min(sent, size), size),
  })
  return answer.text()
}

export interface PartUpload {
  file: Blob
  partSize: number
  /** How many parts travel at the same time. */
  parallel: number
  /** How often a failed part is sent again. */
  retries: number
  /** Sends one part; parts are counted from 1. */
  sendPart: (part: Blob, number: number, onProgress: (sent: number) => void) => Promise<unknown>
  onProgress?: (uploadedSize: number, totalSize: number) => void
}

const RETRY_PAUSE = 500

/** The first part that fails for good ends the upload. */
export async function uploadParts(upload: PartUpload): Promise<void> {
  const { file, partSize, parallel, retries, sendPart, onProgress } = upload
  const count = Math.max(1, Math.ceil(file.size / partSize))
  const sent = new Array<number>(count).fill(0)
  let next = 0
  let hasFailed = false

  const report = (index: number, size: number) => {
    sent[index] = Math.max(sent[index], size)
    if (!hasFailed)
      onProgress?.(
        sent.reduce((sum, part) => sum + part),
        file.size,
      )
  }

  async function send(index: number): Promise<void> {
    const part = file.slice(index * partSize, (index + 1) * partSize)
    for (let attempt = 0; ; attempt++) {
      try {
        await sendPart(part, index + 1, (size) => report(index, Math.min(size, part.size)))
        return report(index, part.size)
      } catch (error) {
        if (attempt === retries || hasFailed) throw error
        await new Promise((resolve) => setTimeout(resolve, RETRY_PAUSE * 2 ** attempt))
      }
    }
  }

  async function work(): Promise<void> {
    while (next < count && !hasFailed) await send(next++)
  }

  try {
    await Promise.all(Array.from({ length: Math.min(parallel, count) }, work))
  } catch (error) {
    hasFailed = true
    throw error
  }
}
