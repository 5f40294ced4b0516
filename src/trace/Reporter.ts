/*
 * Turns counters, errors, calls, load points and business events into flat records and hands them
 * to the inherited _log with their kind and, for most kinds, a rate. Input is checked first, and
 * what fails is dropped, in most cases with a console warning. The counters share one helper, a
 * short message is a custom record with one field, and errors and calls pass through beforeSend on
 * their way to _log. Speed points are the only records gathered over time: they wait in speedCache
 * until a timer, or a direct call of sendSpeed, sends them as one.
 */
import { nameOf, withoutQueries } from './addresses'
import { Base, type Fields } from './Base'

type Rate = number | string

export interface Call {
  api: string
  success: unknown
  time: unknown
  code?: unknown
  msg?: unknown
  trace?: unknown
  traceId?: unknown
  begin?: number
  sid?: unknown
  seq?: unknown
}

const MAX_ERROR_TEXT = 1000
const MAX_MESSAGE = 180
const MAX_KEY = 20
/** Speed points that come one after the other leave together. */
const SPEED_WAIT = 5000

/**
 * Arrays and Error objects pass too; error() depends on the latter.
 */
const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** When the page began to load, where the browser tells. */
const readStart = () => globalThis.performance?.timing?.fetchStart || Date.now()

/** Makes the records of each kind. What can't be recorded is told on the console, never to the caller. */
export abstract class Reporter extends Base {
  readonly _startTime = readStart()
  private speedCache: Fields = {}
  private speedTimer?: ReturnType<typeof setTimeout>

  getInstance(): this {
    return this
  }

  /** Sees errors and calls before they are sampled. */
  protected beforeSend(_t: 'error' | 'api', _fields: Fields): void {}

  /** A key such as "group::key" names its group too. */
  private stat(t: string, key: string, fields: Fields, isSample?: Rate): void {
    try {
      // Only the first two parts count: "shop::open::x" gives the group "shop" and the key "open".
      const [group, name] = key.includes('::') ? key.split('::') : ['default_group', key]
      this._log(t, { group, key: name, ...fields, begin: Date.now() }, isSample)
    } catch (error) {
      console.warn(`[trace] can not get parseStatData: ${error}`)
    }
  }

  sum(key: string, value?: number, isSample?: Rate): void {
    this.stat('sum', key, { val: value || 1 }, isSample)
  }

  avg(key: string, value?: number, isSample?: Rate): void {
    this.stat('avg', key, { val: value || 0 }, isSample)
  }

  percent(key: string, subkey: string, value?: number, isSample?: Rate): void {
    this.stat('percent', key, { subkey, val: value || 0 }, isSample)
  }

  custom(values: Fields, isSample?: Rate): void {
    if (!isRecord(values) || Object.keys(values).length === 0) return
    const wrong = Object.keys(values).find((key) => !key || key.length > MAX_KEY)
    // Compared with undefined because an empty key is itself a wrong one, and falsy. One wrong key
    // drops the whole record; 20 characters still pass, 21 don't.
    if (wrong !== undefined) {
      console.warn(`[trace] invalid key: ${wrong}`)
      return
    }
    // The prefix keeps the caller's keys apart from the record's own: a value named "begin"
    // becomes "x-begin" and can't replace the time below.
    const fields = Object.entries(values).map(([key, value]) => [`x-${key}`, value])
    this._log('custom', { ...Object.fromEntries(fields), begin: Date.now() }, isSample)
  }

  msg(text: string, isSample?: Rate): void {
    if (text && text.length <= MAX_MESSAGE) this.custom({ msg: text }, isSample)
  }

  error(error: unknown, pos: { filename?: string; lineno?: number; colno?: number } = {}): void {
    // A plain object with a text as its message will do, but a bare string won't, so hookApp in
    // WXLogger turns strings into such objects first.
    if (!isRecord(error) || typeof error.message !== 'string') {
      console.warn('[trace] invalid param e:', error)
      return
    }
    // Queries go before the texts are cut, so they take up none of the 1000 characters. The full
    // texts, also without queries, stay in err.
    const msg = withoutQueries(error.message)
    const stack = withoutQueries(String(error.stack ?? ''))
    const fields = {
      cate: error.name || 'CustomError',
      msg: msg.slice(0, MAX_ERROR_TEXT),
      stack: stack.slice(0, MAX_ERROR_TEXT),
      file: withoutQueries(pos.filename ?? ''),
      line: pos.lineno ?? '',
      col: pos.colno ?? '',
      err: { msg_raw: msg, stack_raw: stack },
      begin: Date.now(),
    }
    // The same object goes on to _log, so what an override changes in it is recorded.
    this.beforeSend('error', fields)
    this._log('error', fields, 1)
  }

  /** A call of a gateway, as one record or by its parts. */
  api(call: Call): void
  api(
    name: string,
    success: unknown,
    time: unknown,
    code?: unknown,
    msg?: unknown,
    begin?: number,
    traceId?: unknown,
    sid?: unknown,
  ): void
  api(name: string | Call, ...parts: unknown[]): void {
    const call = isRecord(name) ? (name as unknown as Call) : toCall(name as string, parts)
    if (!call.api) {
      console.warn('[trace] api is null')
      return
    }
    // The reporter's own requests may pass through the hooked fetch. Reporting them would make new
    // requests, and these new reports, without end.
    if (this.isCollector(call.api)) return
    // A numeric text such as "12" passes as 12. A time left out becomes NaN and is refused.
    const time = Number(call.time)
    if (Number.isNaN(time)) {
      console.warn('[trace] invalid time or api')
      return
    }
    const { api, success, code, msg, trace, traceId, begin, sid, seq } = call
    const fields = {
      ...{ api: withoutQueries(api), success: success ? 1 : 0, time },
      ...{ code: code || '', msg: withoutQueries(String(msg || '')), trace },
      ...{ traceId: traceId || '', begin, sid: sid || '', seq },
    }
    this.beforeSend('api', fields)
    // Only successes use the configured rate; for a failure the choice is left to _log.
    this._log('api', fields, success ? this._conf.sample : undefined)
  }

  /** Whether the address is the reporter's own. */
  protected isCollector(address: string): boolean {
    return nameOf(address) === nameOf(this._conf.imgUrl)
  }

  speed(point: string, time?: unknown, forceSPA?: boolean): void {
    // Allows s0 to s10, so "s11" is refused.
    if (!/^s(\d|10)$/.test(point)) {
      console.warn(`[trace] invalid point: ${point}`)
      return
    }
    const begin = this._conf.startTime || this._startTime
    const moment = typeof time === 'number' && !Number.isNaN(time) ? time : Date.now()
    // A time at or after the start is a clock time, a smaller one already a duration. With a start
    // of 1000000, 1001200 is kept as 1200 and 350 stays 350. The same point told twice keeps the
    // later value.
    this.speedCache = { ...this.speedCache, [point]: moment >= begin ? moment - begin : moment, begin }
    // Each point starts the wait anew, and the forceSPA of the last point is the one that counts.
    clearTimeout(this.speedTimer)
    this.speedTimer = setTimeout(() => this.sendSpeed(forceSPA), SPEED_WAIT)
  }

  protected sendSpeed(forceSPA?: boolean): void {
    // A subclass may call this before the wait is over; the timer must not fire again for the same
    // points.
    clearTimeout(this.speedTimer)
    const points = this.speedCache
    this.speedCache = {}
    if (Object.keys(points).length === 0) return
    this._log('speed', forceSPA ? points : { ...points, page: this.loadedPage() })
  }

  /** The page that was loaded, whatever it shows by now. */
  protected loadedPage(): string | null {
    return this.getPage()
  }

  /** Something happened that the business counts. The collector finds the parameters as one JSON text. */
  bizLog(event: string, bizParams: object, param: { _id?: unknown; cover?: unknown } = {}): this {
    if (!event || !isRecord(bizParams)) {
      console.warn('[trace] invalid param e:', bizParams)
      return this
    }
    const { _id, cover } = param
    // Any falsy _id is left undefined, whereas cover keeps 0 and an empty text and loses only
    // null.
    const extras = { _id: _id || undefined, cover: cover ?? undefined }
    this._log('log', { event, bizParams: JSON.stringify(bizParams), ...extras }, 1)
    return this
  }
}

/**
 * The order of the names in the array must match the parameters of the longer api overload.
 */
function toCall(api: string, [success, time, code, msg, begin, traceId, sid]: unknown[]): Call {
  return { api, success, time, code, msg, begin: begin as number | undefined, traceId, sid }
}
