import dayjs, { type Dayjs } from 'dayjs'
import { pickDay, pickTime } from '@/phone/dates'

/** A date with its time, which can be formatted, moved and asked for its parts. */
export type DateValue = Dayjs
/** A number counts milliseconds. */
type Moment = Date | DateValue | number

export interface RemainingTime {
  days: string
  hours: string
  minutes: string
  seconds: string
}

/** How far an activity is from its start ("preview") or, once it runs ("now"), from its end. */
export interface TimeoutData extends Partial<RemainingTime> {
  type: 'preview' | 'now' | 'end'
  startTime?: number
  endTime?: number
  /** What is counted to. */
  time?: number
}

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

const ZH = ['零', '一', '二', '三', '四', '五', '六', '七', '八', '九', '十']
const SEASONS = ['冬', '春', '夏', '秋']
const FORMAT = {
  CN: { YMDHMS: 'YYYY-MM-DD HH:mm:ss', YMD: 'YYYY-MM-DD' },
  EN: { YMDHMS: 'MM-DD-YYYY HH:mm:ss', YMD: 'MM-DD-YYYY' },
}
const STANDARD = FORMAT.CN.YMDHMS

/** What the pattern doesn't name is this year, its first month, the first day, and midnight. */
function readPattern(text: string, pattern: string): Date | null {
  const shape = pattern
    .replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
    .replace(/(Y)YYY|([MDHms])\2?/g, (_field, year: string, other: string) =>
      year ? '(?<Y>\\d{4})' : `(?<${other}>\\d\\d?)`,
    )
  const fields = new RegExp(shape).exec(text)?.groups
  if (!fields) return null
  const { Y = new Date().getFullYear(), M = 1, D = 1, H = 0, m = 0, s = 0 } = fields
  return new Date(+Y, +M - 1, +D, +H, +m, +s)
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

function remainingTime(ms: number): RemainingTime {
  return {
    days: twoDigits(Math.floor(ms / DAY)),
    hours: twoDigits(Math.floor(ms / HOUR) % 24),
    minutes: twoDigits(Math.floor(ms / MINUTE) % 60),
    seconds: twoDigits(Math.floor(ms / SECOND) % 60),
  }
}

/** Dates as people and the gateway write them, always in local time. */
export class Dates {
  readonly zh = ZH
  readonly FORMAT = FORMAT

  /** A date that can't be read is written as the empty text. */
  format(dateObj: Moment | string | null = new Date(), format = STANDARD): string {
    const date = dayjs(typeof dateObj === 'string' ? this.str2Date(dateObj) : dateObj)
    return date.isValid() ? date.format(format) : ''
  }

  parse(dateStr: string, format = STANDARD): DateValue {
    // The standard form may stop after the date, which only the reading without a pattern allows.
    return format === STANDARD ? dayjs(dateStr) : dayjs(readPattern(dateStr, format))
  }

  str2Date(dateStr?: string | null): Date | null {
    return dateStr ? this.parse(dateStr).toDate() : null
  }

  str2Timestamp(dateStr?: string | null): number {
    return this.str2Date(dateStr)?.getTime() ?? 0
  }

  timeToStr(timestamp: number | string, fmt = STANDARD): string {
    return this.format(typeof timestamp === 'string' ? this.str2Timestamp(timestamp) : timestamp, fmt)
  }

  addHours(date: Moment | undefined, hours: number, isFormat?: false): DateValue
  addHours(date: Moment | undefined, hours: number, isFormat: true): string
  addHours(date: Moment = new Date(), hours: number, isFormat = false): DateValue | string {
    const moved = dayjs(date).add(hours, 'hour')
    return isFormat ? moved.format(STANDARD) : moved
  }

  /** A text unless told otherwise. */
  addDays(date: Moment | undefined, days: number, isFormat?: true): string
  addDays(date: Moment | undefined, days: number, isFormat: false): DateValue
  addDays(date: Moment = new Date(), days: number, isFormat = true): DateValue | string {
    const moved = dayjs(date).add(days, 'day')
    return isFormat ? moved.format(STANDARD) : moved
  }

  /** Months count from 0. */
  getDaysOfMonth(year: number, month: number): number {
    return new Date(year, month + 1, 0).getDate()
  }

  getNearWeek(): [string, string] {
    return this.lastDays(7)
  }

  getNearMonth(): [string, string] {
    return this.lastDays(30)
  }

  private lastDays(days: number): [string, string] {
    const now = Date.now()
    return [this.format(now - days * DAY), this.format(now)]
  }

  /** The day has no leading zero. */
  getDateStr(date: Date): string {
    return this.format(date, 'YYYY-MM-D')
  }

  isToday(time: Moment | string): boolean {
    return this.format(time, 'YYYYMMDD') === this.format(undefined, 'YYYYMMDD')
  }

  getSeason(date: Date): string {
    return SEASONS[Math.floor(((date.getMonth() + 1) % 12) / 3)]
  }

  getWeek(date: Moment | string): string {
    const day = (typeof date === 'string' ? this.parse(date) : dayjs(date)).day()
    return `星期${day === 0 ? '日' : ZH[day]}`
  }

  getMonthAsZh(date: Date): string {
    return `${this.transformToZh(date.getMonth() + 1)}月`
  }

  /** From 0, which has no words, to 99. */
  transformToZh(num: number): string {
    const tens = Math.floor(num / 10)
    const units = num % 10
    return (tens > 1 ? ZH[tens] : '') + (tens > 0 ? '十' : '') + (units > 0 ? ZH[units] : '')
  }

  formatAsZh(date: Date): string {
    const year = this.format(date, 'YYYY').replace(/\d/g, (digit) => ZH[Number(digit)])
    return `${year}年${this.getMonthAsZh(date)}${this.transformToZh(date.getDate())}日`
  }

  convertToDateDiff(d: Moment): string {
    const passed = Date.now() - d.valueOf()
    if (passed < MINUTE) return '刚刚'
    if (passed < HOUR) return `${Math.floor(passed / MINUTE)}分钟前`
    if (passed < DAY) return `${Math.floor(passed / HOUR)}小时前`
    return `${Math.floor(passed / DAY)}天前`
  }

  /**
   * Type 1 asks for a day, 2 for a time, 3 for both. Resolves without a call when the person cancels.
   * Only a day alone starts from the given time, and only both together can come as a date value.
   */
  async pickDate(
    type: number,
    callback: (choice: string | DateValue) => void,
    time?: string | number | null,
    isFormat?: boolean | null,
  ): Promise<void> {
    const tell = (choice?: string) => choice && callback(choice)
    if (type === 1) tell(await pickDay(time ? this.start(time) : undefined))
    if (type === 2) tell(await pickTime())
    if (type === 3) {
      const day = await pickDay()
      const clock = day && (await pickTime())
      if (clock) callback(isFormat === false ? this.parse(`${day} ${clock}`) : `${day} ${clock}`)
    }
  }

  private start(time: string | number): Date {
    return (typeof time === 'string' ? this.parse(time) : dayjs(time)).toDate()
  }

  /** Null once the time has passed. */
  timeExpire(expire: number): RemainingTime | null {
    const left = expire - Date.now()
    return left > 0 ? remainingTime(left) : null
  }

  getTimeoutData(startTime: number, endTime: number): TimeoutData {
    const now = Date.now()
    if (endTime < now) return { type: 'end' }
    const isAhead = startTime > now
    const time = isAhead ? startTime : endTime
    return this.startTimeout(time, now, { type: isAhead ? 'preview' : 'now', startTime, endTime, time })
  }

  /** Brings the record up to date. The last second counts down to its end. */
  startTimeout(time: number, now: number, timeout: TimeoutData): TimeoutData {
    if (timeout.type === 'end') return timeout
    const left = time - now
    if (left > -SECOND) return Object.assign(timeout, remainingTime(Math.max(left, 0)))
    if (timeout.type === 'preview') return this.getTimeoutData(timeout.startTime!, timeout.endTime!)
    timeout.type = 'end'
    return timeout
  }

  getDateView(milleseconds: number): string {
    const seconds = milleseconds / SECOND
    const minutes = Math.floor(seconds / 60)
    return `${minutes > 0 ? `${minutes}分` : ''}${Math.round(seconds - 60 * minutes)}秒`
  }

  /** A duration or position of a sound or video, laid out like the guide: 5 seconds of an hour are "0:00:05". */
  formatTime(seconds: number, guide = seconds): string {
    const hasHours = seconds >= 3600 || guide >= 3600
    if (!Number.isFinite(seconds)) return hasHours ? '-:-:-' : '-:-'
    const whole = Math.floor(Math.max(seconds, 0))
    const minutes = Math.floor(whole / 60) % 60
    const isWide = hasHours || guide >= 600
    return [
      ...(hasHours ? [Math.floor(whole / 3600)] : []),
      isWide ? twoDigits(minutes) : minutes,
      twoDigits(whole % 60),
    ].join(':')
  }
}
