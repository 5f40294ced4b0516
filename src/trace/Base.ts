import { nextSequence, uniqueId } from './ids'

export type Fields = Record<string, unknown>

export interface TraceConfig {
  /** The collector's project. Without one nothing is recorded. */
  pid?: string
  /** The collector's address, to which a record is appended as the query. */
  imgUrl: string
  tag?: string
  disabled?: boolean
}

const VERSION = '1.0.1'
/** What is longer than this doesn't go into an address. */
const MAX_QUERY_TEXT = 4000

/** What all records have in common, and how they leave. */
export abstract class Base {
  private readonly sessionId = uniqueId()
  private readonly _common: Fields = {}
  private readonly requestQueue: Fields[] = []
  private flush?: ReturnType<typeof setTimeout>

  constructor(protected readonly config: TraceConfig) {}

  /** The name of the page that the user has before him. */
  protected abstract getPage(): string | null

  protected abstract sendRequest(url: string, body?: Fields): void

  setCommonInfo(info: Fields): void {
    Object.assign(this._common, info)
  }

  protected common(): Fields {
    return this._common
  }

  /** Later fields take the place of earlier ones with the same name. */
  protected log(t: string, fields: Fields): void {
    const { pid, disabled, tag = '' } = this.config
    if (disabled || !pid) return
    this.requestQueue.push({
      ...{ t, times: 1, page: this.getPage(), tag, begin: Date.now() },
      ...fields,
      ...this.common(),
      ...{ pid, _v: VERSION, sid: this.sessionId, sampling: 1, z: nextSequence() },
    })
    this.flush ??= setTimeout(() => this.clear())
  }

  /** Sends everything that waits. */
  clear(): void {
    clearTimeout(this.flush)
    this.flush = undefined
    for (const record of this.requestQueue.splice(0)) this.send(record)
  }

  private send(record: Fields): void {
    const { bizParams, ...rest } = record
    if (String(bizParams ?? '').length > MAX_QUERY_TEXT) {
      this.sendRequest(`${this.config.imgUrl}${queryOf(rest)}&post_res=`, { bizParams })
    } else {
      this.sendRequest(this.config.imgUrl + queryOf(record))
    }
  }
}

function queryOf(record: Fields): string {
  return Object.entries(record)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}=${encode(String(value))}`)
    .join('&')
}

function encode(text: string): string {
  try {
    return encodeURIComponent(text)
  } catch {
    // Half of a character can't be encoded.
    return text
  }
}
