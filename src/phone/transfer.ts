import { HttpFailure } from './http'

export interface Transfer {
  method: 'GET' | 'POST' | 'PUT'
  url: string
  body?: XMLHttpRequestBodyInit
  headers?: Record<string, string>
  /** The longest time in ms without any progress: a whole transfer may take as long as it needs. */
  timeout?: number
  /** Of the body that is sent, or without one of the answer. The total is 0 until it is known. */
  onProgress?: (done: number, total: number) => void
}

const DEFAULT_TIMEOUT = 60_000

function headersOf(request: XMLHttpRequest): Headers {
  const lines = request.getAllResponseHeaders().split('\r\n').filter(Boolean)
  return new Headers(lines.map((line) => line.split(/:\s*(.*)/, 2) as [string, string]))
}

/**
 * Moves bytes and reports how far they are, which `fetch` can't do for what it sends.
 * Resolves with an answer of status 200; everything else rejects with an `HttpFailure`.
 */
export function transfer(options: Transfer): Promise<Blob> {
  const { method, url, body, headers = {}, timeout = DEFAULT_TIMEOUT, onProgress } = options
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open(method, url)
    request.responseType = 'blob'
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)

    let timer: ReturnType<typeof setTimeout>
    const watch = () => {
      clearTimeout(timer)
      timer = setTimeout(() => {
        reject(new HttpFailure('timeout', 'timeout'))
        request.abort()
      }, timeout)
    }
    const watched: XMLHttpRequestEventTarget[] = [request.upload, request]
    for (const target of watched) target.addEventListener('progress', watch)
    const reporting = body === undefined ? request : request.upload
    reporting.addEventListener('progress', (event) => {
      const { loaded, total } = event as ProgressEvent
      onProgress?.(loaded, total)
    })

    request.onloadend = async () => {
      clearTimeout(timer)
      const { status, statusText } = request
      const content = request.response as Blob | null
      if (status === 200 && content) return resolve(content)
      if (!status || !content) return reject(new HttpFailure('abort', 'abort'))
      const answer = { statusCode: status, headers: headersOf(request), data: await content.text() }
      reject(new HttpFailure('error', statusText || `请求失败(${status})`, answer))
    }
    watch()
    request.send(body)
  })
}
