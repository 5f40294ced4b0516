// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { layers } from '@/phone/layers/layers'
import { Dates } from './Dates'

const dates = new Dates()
/**
 * Built from local parts, as `Dates` works in local time; month 2 is March. The one-digit parts
 * show where zeros are added.
 */
const NOW = new Date(2024, 2, 5, 8, 7, 9)
const SECOND = 1000
const HOUR = 3600 * SECOND
const DAY = 24 * HOUR

// The clock starts at `NOW`, so whatever `Dates` measures from the present gives the same text on
// each run.
beforeEach(() => void vi.useFakeTimers({ now: NOW }))
afterEach(() => void vi.useRealTimers())

it('reads the standard form, which may stop after the date, and writes other patterns', () => {
  expect(dates.format('2024-03-05', 'M月D日 HH:mm')).toBe('3月5日 00:00')
  expect(dates.format(dates.parse('2024年3月5日', 'YYYY年M月D日'), 'YYYY/MM/DD')).toBe('2024/03/05')
  expect(dates.format(dates.parse('03-05-2024 08:07:09', 'MM-DD-YYYY HH:mm:ss'))).toBe('2024-03-05 08:07:09')
  expect(dates.parse('tomorrow', 'YYYY/MM/DD').isValid()).toBe(false)
  expect([dates.format(''), dates.format('x'), dates.format(null)]).toEqual(['', '', ''])
  expect([dates.format(), dates.getDateStr(NOW)]).toEqual(['2024-03-05 08:07:09', '2024-03-5'])
  expect([dates.isToday('2024-03-05 23:59:59'), dates.isToday('2024-03-04 23:59:59')]).toEqual([true, false])
  // Months count from 0, so 1 is February of a leap year, and 12 runs over into January 2025,
  // which has 31 days.
  expect([dates.getDaysOfMonth(2024, 1), dates.getDaysOfMonth(2024, 12)]).toEqual([29, 31])
})

it.each([
  [new Date(2023, 9, 20), '二零二三年十月二十日', '星期五', '秋', '十月'],
  [new Date(2024, 0, 1), '二零二四年一月一日', '星期一', '冬', '一月'],
  [new Date(2024, 11, 31), '二零二四年十二月三十一日', '星期二', '冬', '十二月'],
  [new Date(2024, 2, 10), '二零二四年三月十日', '星期日', '春', '三月'],
])('says %s in words', (date, ...words) => {
  // For the season the month is taken modulo 12 and divided by 3: December gives 0 and so winter,
  // like January, while October gives 3, autumn.
  expect([
    dates.formatAsZh(date),
    dates.getWeek(date),
    dates.getSeason(date),
    dates.getMonthAsZh(date),
  ]).toEqual(words)
})

// The first row lies an hour ahead: its passed time is negative, hence below a minute. The others
// sit on both sides of a change of unit.
it.each([
  [-HOUR, '刚刚'],
  [59_999, '刚刚'],
  [60_000, '1分钟前'],
  [HOUR - 1, '59分钟前'],
  [DAY - 1, '23小时前'],
  [DAY, '1天前'],
])('a moment %i ms ago reads %s', (ms, text) => {
  expect(dates.convertToDateDiff(NOW.getTime() - ms)).toBe(text)
})

// Without a guide the position is its own guide. 5 of 700 s gets two-digit minutes because the
// guide reaches 600; Infinity passes the hour limit and NaN doesn't, hence the different dashes.
it.each([
  [0, undefined, '0:00'],
  [125.9, undefined, '2:05'],
  [600, undefined, '10:00'],
  [3605, undefined, '1:00:05'],
  [5, 3600, '0:00:05'],
  [5, 700, '00:05'],
  [-3, undefined, '0:00'],
  [NaN, undefined, '-:-'],
  [Infinity, undefined, '-:-:-'],
])('a position of %d s in %s s reads %s', (seconds, guide, text) => {
  expect(dates.formatTime(seconds, guide)).toBe(text)
})

it('rounds a viewing time after the minutes are taken', () => {
  // 119.6 s hold one whole minute, and the 59.6 s left round up to 60, which isn't carried over.
  expect([0, 61_000, 119_600].map((ms) => dates.getDateView(ms))).toEqual(['0秒', '1分1秒', '1分60秒'])
})

describe('a countdown', () => {
  const now = NOW.getTime()

  // 184 s are 3 minutes and 4 seconds. In the last row the end equals the present, which still
  // counts as running, with nothing left.
  it.each([
    ['runs to the end', -HOUR, DAY + 2 * HOUR + 184 * SECOND, 'now', '01 02 03 04'],
    ['runs to the start', 12 * DAY, 13 * DAY, 'preview', '12 00 00 00'],
    ['ends with its last second', -HOUR, 0, 'now', '00 00 00 00'],
  ])('%s', (_case, start, end, type, left) => {
    const { days, hours, minutes, seconds, ...data } = dates.getTimeoutData(now + start, now + end)
    expect(data.type).toBe(type)
    expect([days, hours, minutes, seconds].join(' ')).toBe(left)
  })

  it('goes from the start to the end, and then stops', () => {
    const preview = dates.getTimeoutData(now + SECOND, now + HOUR)
    // The start is now 2 s past, more than the one second of grace, so `startTimeout` works the
    // record out anew from its start and end times: an hour less 3 s is left.
    vi.setSystemTime(now + 3 * SECOND)
    const running = dates.startTimeout(preview.time!, Date.now(), preview)
    expect(running).toMatchObject({ type: 'now', time: now + HOUR, minutes: '59', seconds: '57' })
    // Exactly one second past the end is already too late, since what is left must be greater than
    // -1000 ms.
    expect(dates.startTimeout(running.time!, now + HOUR + SECOND, running).type).toBe('end')
    expect(dates.getTimeoutData(now, now + SECOND)).toEqual({ type: 'end' })
  })
})

it.each([
  [1, ['2024-05-06']],
  [2, ['08:09:00']],
  [3, ['2024-05-06 08:09:00']],
])(
  'asks for a date or time of type %i, and settles without a call when the person cancels',
  async (type, told) => {
    const callback = vi.fn()
    const answer = async (...parts: string[]) => {
      // The picker opens only after some asynchronous steps, so its layer has to be awaited before
      // it can be answered.
      await vi.waitUntil(() => layers.length > 0)
      layers[0].close(parts.length ? parts : undefined)
    }
    const pick = () => dates.pickDate(type, callback)
    const picked = pick()
    if (type !== 2) await answer('2024', '05', '06')
    if (type !== 1) await answer('08', '09')
    await picked
    expect(callback.mock.calls).toEqual([told])

    const cancelled = pick()
    // One cancelled layer is enough for type 3 as well: without a day, the time is never asked
    // for.
    await answer()
    await cancelled
    expect(callback).toHaveBeenCalledOnce()
  },
)
