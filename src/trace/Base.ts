import { nextSequence, randomHex, uniqueId } from './ids'

export type Fields = Record<string, unknown>

export interface TraceConfig {
  /** The collector's project. Without one nothing is recorded. */
  pid?: string
  /** Keeps one record in so many, 1 to 100. Also as a share: 0.1 or "10%". */
  sample?: number | string
  /** The collector's address, to which a record is appended as the query. */
  imgUrl: string
  region?: string | null
  tag?: string
  /** What speed points count from, in ms. */
  startTime?: number | null
  /** The name of the page, for a program that knows better than its address. */
  page?: string | (() => string)
  disabled?: boolean
  /** Lets records go to any collector. */
  debug?: boolean
}

const VERSION = '1.0.1'
/** What is longer than this doesn't go into an address. */
const MAX_QUERY_TEXT = 4000
/** The same error often comes again and again, and is then sent once. */
const ERROR_WAIT = 3000

/** The part of a record that may be too long for an address. */
const longFields: Record<string, string | undefined> = { res: 'res', error: 'err', log: 'bizParams' }

/** "10%" and 0.1 mean one in 10. Nothing for what is no rate. */
function toRate(sample: unknown): number | undefined {
  const isPercentage = typeof sample === 'string' && /^\d+(\.\d+)?%$/.test(sample)
  const value = isPercentage ? parseFloat(sample) / 100 : Number(sample)
  const isShare = isPercentage || (value > 0 && value < 1)
  const rate = isShare ? Math.floor(1 / value) : value
  return rate >= 1 && rate <= 100 ? rate : undefined
}

/** What all records have in common, and how they leave. */
export abstract class Base {
  readonly ver = VERSION
  sessionId = ''
  sBegin = 0
  protected readonly _conf: TraceConfig
  protected readonly _common: Fields = {}
  private readonly collector: string
  private readonly rip = randomHex(8)
  private record = 999
  private readonly sampleCache = new Map<number, boolean>()
  private requestQueue: Fields[] = []
  private requestTimmer?: ReturnType<typeof setTimeout>
  private flushTime = Infinity

  constructor(config: TraceConfig) {
    this.resetSession()
    this.collector = config.imgUrl
    this._conf = { sample: 1, tag: '', region: null, startTime: null, imgUrl: config.imgUrl }
    this.mergeConfig(config)
  }

  /** Nobody waits for the collector's answer. */
  protected abstract sendRequest(url: string, body?: Fields): void

  /** Records wait until the program has started. */
  protected onReady(callback: () => void): void {
    callback()
  }

  getPage(): string | null {
    const { page } = this._conf
    return (typeof page === 'function' ? page() : page) ?? null
  }

  setPage(_name: string, _isSend?: boolean): void {}

  protected commonInfo(): Fields {
    return {}
  }

  setConfig(config: Partial<TraceConfig>): void {
    this.mergeConfig(config)
  }

  private mergeConfig({ sample, ...config }: Partial<TraceConfig>): void {
    Object.assign(this._conf, this.setImgUrl({ ...config }))
    this._conf.sample = toRate(sample) ?? this._conf.sample
  }

  getConfig(): TraceConfig
  getConfig<Key extends keyof TraceConfig>(key: Key): TraceConfig[Key]
  getConfig(key?: keyof TraceConfig): unknown {
    return key ? this._conf[key] : { ...this._conf }
  }

  setCommonInfo(info: Fields): void {
    Object.assign(this._common, info)
  }

  /** Every region has the same collector. */
  setImgUrl<Config extends Partial<TraceConfig>>(config: Config): Config {
    if (config.region) config.imgUrl = this.collector
    return config
  }

  checkImgUrl(url: string): boolean {
    if (this._conf.debug || url === this.collector) return true
    console.warn(`[trace] invalid url: ${url}`)
    return false
  }

  resetSession(): void {
    this.sessionId = uniqueId()
    this.sBegin = Date.now()
  }

  getSessionId(): Record<'PmTrace-SessionID', string> {
    return { 'PmTrace-SessionID': this.sessionId }
  }

  /** A new one each time. */
  getTraceId(): Record<'PmTrace-TraceID', string> {
    const { pid = '' } = this._conf
    this.record = this.record < 9999 ? this.record + 1 : 1000
    const project = pid.length < 5 ? randomHex(5) : pid.slice(-5)
    return { 'PmTrace-TraceID': `${this.rip}${Date.now()}${this.record}${project}` }
  }

  /** All records of one rate are kept, or none. */
  private sampling(rate: number): boolean {
    if (rate === 1) return true
    const isKept = this.sampleCache.get(rate) ?? Math.ceil(Math.random() * rate) === 1
    this.sampleCache.set(rate, isKept)
    return isKept
  }

  /** Later fields take the place of earlier ones with the same name. */
  protected _log(t: string, fields: Fields, isSample?: number | string): void {
    const { pid, disabled, tag = '' } = this._conf
    if (disabled || !pid) return
    const rate = toRate(isSample) ?? 1
    if (!this.sampling(rate)) return
    this.queue({
      ...{ t, times: 1, page: this.getPage(), tag, begin: Date.now() },
      ...fields,
      ...this.commonInfo(),
      ...this._common,
      ...{ pid, _v: VERSION, sid: this.sessionId, sampling: rate, z: nextSequence() },
    })
  }

  private queue(record: Fields): void {
    const isError = record.t === 'error'
    const newest = this.requestQueue.at(-1)
    if (isError && newest?.t === 'error' && newest.msg === record.msg) {
      newest.times = Number(newest.times) + 1
      return
    }
    this.requestQueue.push(record)
    this.onReady(() => this.flushIn(isError ? ERROR_WAIT : 0))
  }

  private flushIn(wait: number): void {
    const time = Date.now() + wait
    if (time >= this.flushTime) return
    clearTimeout(this.requestTimmer)
    this.flushTime = time
    this.requestTimmer = setTimeout(() => this.clear(), wait)
  }

  /** Sends everything that waits. */
  clear(): void {
    clearTimeout(this.requestTimmer)
    this.flushTime = Infinity
    for (const record of this.requestQueue.splice(0)) this.send(record)
  }

  private send(record: Fields): void {
    const { imgUrl } = this._conf
    const name = longFields[String(record.t)]
    const isShort = name === 'bizParams' && String(record.bizParams).length <= MAX_QUERY_TEXT
    if (!name || isShort) {
      this.sendRequest(imgUrl + queryOf(record))
    } else {
      const { [name]: long, ...rest } = record
      this.sendRequest(`${imgUrl}${queryOf(rest)}&post_res=`, { [name]: long })
    }
  }
}

function queryOf(record: Fields): string {
  return Object.entries(record)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${name}=${name === 'msg' ? encodeAll(value) : encode(value)}`)
    .join('&')
}

function encode(value: unknown): string {
  try {
    return encodeURIComponent(String(value))
  } catch {
    // Half of a character can't be encoded.
    return String(value)
  }
}

const encodeAll = (value: unknown) => encode(value).replaceAll('(', '%28').replaceAll(')', '%29')
