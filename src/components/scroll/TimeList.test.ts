/*
 * Drives a TimeList through whole loads over nine made-up days, two to a page, and checks the rows
 * it keeps, its state and what each load passes to `next`. `read` answers in place of the gateway,
 * inside a mock, so that a test can count its calls or make one fail. Each test starts with a new
 * list, and its loads build on the rows that the earlier ones left.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { TimeList, type TimeSpan } from './TimeList'

const SIZE = 2

let list: TimeList<ReturnType<typeof day>>
const next = vi.fn()
const load = (page: number) => list.load(page, 20, next)
const days = () => list.rows.map(({ time }) => Number(time.slice(-2))).join(' ')

/** Its milliseconds are a hundred times its number. */
const day = (number: number) => ({
  time: `2020-05-${String(number).padStart(2, '0')}`,
  timeStampMin: number * 100,
  timeStampMax: number * 100 + 99,
})

/** Answers as the gateway does, for which a day given as a text begins with its first millisecond. */
async function read({ order, min, max }: TimeSpan, pageSize: number) {
  // "2020-05-06" becomes 600, where day 6 begins, so that day is still found and the list has to
  // drop it itself.
  const until = typeof max === 'string' ? Number(max.slice(-2)) * 100 : (max ?? Infinity)
  const found = [1, 2, 3, 4, 5, 6, 7, 8, 9]
    .map(day)
    .filter(({ timeStampMin, timeStampMax }) => timeStampMin <= until && timeStampMax >= (min ?? 0))
  return (order === 'asc' ? found : found.reverse()).slice(0, pageSize)
}

beforeEach(() => {
  vi.clearAllMocks()
  list = new TimeList(vi.fn(read), SIZE)
})

it('goes on to the oldest day after newer ones were pulled in', async () => {
  list.begin('2020-05-06')
  await load(1)
  expect([days(), list.currentTime]).toEqual(['5', '2020-05-05'])
  // With rows present, page 1 asks from 600 on and puts 7 and 6 above 5.
  await load(1)
  expect(days()).toBe('7 6 5')
  // Pages 2 and 3 are full (4 3, then 2 1), so only the empty page 4 tells the end.
  for (const page of [2, 3, 4]) await load(page)
  expect(days()).toBe('7 6 5 4 3 2 1')
  expect(next.mock.calls.map(([answer]) => answer)).toEqual(['more', 'more', 'more', 'more', 'end'])
})

it('begins anew while older days are on their way, and takes no late answer', async () => {
  await load(1)
  const late = load(2)
  list.begin('2020-05-04')
  await Promise.all([late, load(1)])
  expect(days()).toBe('3')
  await load(2)
  expect(days()).toBe('3 2 1')
  // The late load returns without calling `next`; the other three call it once each.
  expect(next).toHaveBeenCalledTimes(3)
})

it.each([
  ['the first page', 0, 1, 'again'],
  ['newer days, while older ones follow', 1, 1, 'more'],
  ['older days', 1, 2, 'again'],
])('tells a failure and keeps the days: %s', async (_case, loaded, page, answer) => {
  if (loaded) await load(1)
  const failure = new Error('offline')
  // Only one read fails, so the same load repeated below succeeds.
  vi.mocked(list.read).mockRejectedValueOnce(failure)
  await load(page)
  expect(next).toHaveBeenLastCalledWith(answer, failure)
  expect([list.state, days()]).toEqual(['failed', loaded ? '9 8' : ''])
  await load(page)
  expect(list.state).toBe('ready')
})

it('asks once for older days that two wait for', async () => {
  await load(1)
  await Promise.all([list.loadOlder(), load(2)])
  expect(days()).toBe('9 8 7 6')
  expect(list.read).toHaveBeenCalledTimes(2)
})
