import { inParallel } from './parallel'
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
  /** The numbers of the parts that are there. Kept by the caller, it lets a second try send only the rest. */
  arrived?: Set<number>
}

const RETRY_PAUSE = 500

/** The first part that fails for good ends the upload. */
export async function uploadParts(upload: PartUpload): Promise<void> {
  const { file, partSize, parallel, retries, sendPart, onProgress, arrived = new Set() } = upload
  const count = Math.max(1, Math.ceil(file.size / partSize))
  const parts = Array.from({ length: count }, (_, index) =>
    file.slice(index * partSize, (index + 1) * partSize),
  )
  const sent = parts.map(({ size }, index) => (arrived.has(index + 1) ? size : 0))
  let hasFailed = false

  const report = (index: number, size: number) => {
    sent[index] = Math.max(sent[index], size)
    if (!hasFailed)
      onProgress?.(
        sent.reduce((sum, part) => sum + part),
        file.size,
      )
  }

  async function send(part: Blob, index: number): Promise<void> {
    const number = index + 1
    for (let attempt = 0; !arrived.has(number); attempt++) {
      try {
        await sendPart(part, number, (size) => report(index, Math.min(size, part.size)))
        arrived.add(number)
      } catch (error) {
        if (attempt === retries || hasFailed) {
          hasFailed = true
          throw error
        }
        await new Promise((resolve) => setTimeout(resolve, RETRY_PAUSE * 2 ** attempt))
      }
    }
    report(index, part.size)
  }

  await inParallel(parts, parallel, send)
}
