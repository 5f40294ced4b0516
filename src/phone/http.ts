export type FormFields = Record<string, unknown>

export interface HttpRequest {
  method: 'GET' | 'POST' | 'PUT'
  url: string
  /** Form-encoded: in the query of a GET, else in the body. */
  params?: FormFields
  /** Sent as it is, in place of the parameters. */
  body?: string
  /** In ms; without one the app-wide limit holds. */
  timeout?: number
  /** Keeps the answer from coming out of a cache. */
  isUncached?: boolean
}

export interface HttpAnswer {
  statusCode: number
  headers: Headers
  data: string
}

export class HttpFailure extends Error {
  constructor(
    /** No answer in time; another status than 200; broken off; an answer that can't be read. */
    readonly kind: 'timeout' | 'error' | 'abort' | 'parseerror',
    message: string,
    readonly answer?: HttpAnswer,
  ) {
    super(message)
    this.name = 'HttpFailure'
  }
}

const DEFAULT_TIMEOUT = 60_000

/** An absent value is left out, null is an empty text, a record or list travels as its JSON text. */
export function encodeForm(fields: FormFields): URLSearchParams {
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(fields)) {
    if (value === undefined) continue
    form.append(name, value === null ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value))
  }
  return form
}

function withQuery(url: string, fields: FormFields): string {
  const query = encodeForm(fields).toString()
  if (!query) return url
  return url + (url.includes('?') ? '&' : '?') + query
}

/** Resolves with an answer of status 200; everything else rejects with an `HttpFailure`. */
export async function sendRequest({
  method,
  url,
  params = {},
  body,
  timeout,
  isUncached,
}: HttpRequest): Promise<HttpAnswer> {
  const signal = AbortSignal.timeout(timeout ?? DEFAULT_TIMEOUT)
  const isTimeout = (error: unknown) => signal.aborted || (error as Error).name === 'TimeoutError'
  let response: Response
  try {
    response = await fetch(method === 'GET' ? withQuery(url, params) : url, {
      method,
      body: method === 'GET' ? undefined : (body ?? encodeForm(params)),
      cache: isUncached ? 'no-store' : 'default',
      signal,
    })
  } catch (error) {
    throw isTimeout(error) ? new HttpFailure('timeout', 'timeout') : new HttpFailure('abort', 'abort')
  }
  let data: string
  try {
    data = await response.text()
  } catch (error) {
    throw isTimeout(error)
      ? new HttpFailure('timeout', 'timeout')
      : new HttpFailure('parseerror', 'parseerror')
  }
  const answer = { statusCode: response.status, headers: response.headers, data }
  if (response.status !== 200) {
    throw new HttpFailure('error', response.statusText || `请求失败(${response.status})`, answer)
  }
  return answer
}
