/*
 * Drives a reporter without a browser or a network and looks at the requests it would make. A
 * subclass keeps what reaches `sendRequest`, the last step of every record, after sampling,
 * queueing and encoding. Time is faked, since records leave by timers: a test makes records, moves
 * the clock on, then reads what was sent.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { withoutQueries } from './addresses'
import type { Fields, TraceConfig } from './Base'
import { Reporter } from './Reporter'

interface Sent {
  /**
   * Decoded from the address, so all values are text. How they were encoded shows only in `url`.
   */
  query: Record<string, string>
  body?: Fields
  url: string
}

class TestReporter extends Reporter {
  readonly sent: Sent[] = []

  protected sendRequest(url: string, body?: Fields): void {
    this.sent.push({ url, body, query: Object.fromEntries(new URL(url).searchParams) })
  }
}

const start = (config: Partial<TraceConfig> = {}) =>
  new TestReporter({ pid: 'orlith-trace-001', imgUrl: 'http://c/r.png?', page: 'home', ...config })

const record = (make: (reporter: TestReporter) => void, config?: Partial<TraceConfig>) => {
  const reporter = start(config)
  make(reporter)
  // Longer than the 3000 ms for which errors are held back.
  vi.advanceTimersByTime(5001)
  return reporter.sent
}

const fail = (reporter: TestReporter, message: string) => reporter.error(new Error(message))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

// Where nothing is expected, the input must leave no record at all. The message of 180 characters
// and the one of 181 mark the two sides of the limit.
it.each<[string, (reporter: TestReporter) => void, Record<string, string> | undefined]>([
  ['a sum', (r) => r.sum('cards::opened'), { t: 'sum', group: 'cards', key: 'opened', val: '1' }],
  ['a sum of 0', (r) => r.sum('opened', 0), { group: 'default_group', key: 'opened', val: '1' }],
  ['an average', (r) => r.avg('time'), { t: 'avg', val: '0' }],
  ['a share', (r) => r.percent('kind', 'pdf', 3), { t: 'percent', subkey: 'pdf', val: '3' }],
  ['a key that is no text', (r) => r.sum(7 as never), undefined],
  ['a message', (r) => r.msg('x'.repeat(180)), { t: 'custom', 'x-msg': 'x'.repeat(180) }],
  ['a long message', (r) => r.msg('x'.repeat(181)), undefined],
  ['values of no name', (r) => r.custom({ '': 1 }), undefined],
  ['values of a long name', (r) => r.custom({ ['x'.repeat(21)]: 1 }), undefined],
  [
    'a call',
    (r) => r.api({ api: 'h/api', success: true, time: '12' }),
    { t: 'api', success: '1', time: '12', code: '' },
  ],
  ['a call without time', (r) => r.api('h/api', true, undefined), undefined],
  ['a call of the collector', (r) => r.api('c/r.png', true, 1), undefined],
  ['an event without a name', (r) => r.bizLog('', {}), undefined],
])('records %s', (_case, make, expected) => {
  const sent = record(make)
  expect(sent).toHaveLength(expected ? 1 : 0)
  // Fields that differ from run to run, such as `sid` and `begin`, are left out of the comparison.
  if (expected) expect(sent[0].query).toMatchObject({ page: 'home', sampling: '1', ...expected })
})

it('sends errors late, the same one once, and with whatever leaves before', () => {
  const reporter = start()
  fail(reporter, 'a (1)')
  fail(reporter, 'a (1)')
  // The wait runs from the first error. The second has the same message as the newest in the
  // queue, so it only raises `times`.
  vi.advanceTimersByTime(2999)
  expect(reporter.sent).toHaveLength(0)
  vi.advanceTimersByTime(1)
  expect(reporter.sent[0].query).toMatchObject({ t: 'error', times: '2', msg: 'a (1)' })
  // Brackets are encoded in `msg` too, which `encodeURIComponent` alone would leave as they are.
  expect(reporter.sent[0].url).toContain('msg=a%20%281%29')
  expect(reporter.sent[0].body).toMatchObject({ err: { msg_raw: 'a (1)' } })

  fail(reporter, 'b')
  // A log waits 0 ms, which brings the flush forward. A flush empties the whole queue in order, so
  // the error leaves first.
  reporter.bizLog('e', {})
  vi.advanceTimersByTime(0)
  expect(reporter.sent.slice(1).map(({ query }) => query.t)).toEqual(['error', 'log'])
})

it('keeps all records of a rate or none', () => {
  const random = vi.spyOn(Math, 'random')
  for (const [chance, kept] of [
    [0.05, 2],
    [0.5, 0],
  ]) {
    const sent = record((reporter) => {
      random.mockReturnValueOnce(chance)
      reporter.sum('a', 1, 10)
      // With 0.05 the first draw gives ceil(0.5) = 1 and keeps the rate. A new draw of 0.95 would
      // give 10 and drop it, but 10 and "10%" are the same rate and share the first decision.
      random.mockReturnValueOnce(1 - chance)
      reporter.sum('a', 1, '10%')
    })
    expect(sent).toHaveLength(kept)
  }
})

// A share becomes one in so many, rounded down: 3% gives 33. 150 and 0.5%, which would be one in
// 200, lie outside 1 to 100 and leave the default of 1.
it.each([
  ['25%', 4],
  ['3%', 33],
  [0.5, 2],
  [150, 1],
  ['0.5%', 1],
])('reads the rate %s', (sample, expected) => {
  expect(start({ sample }).getConfig('sample')).toBe(expected)
})

it('sends speed points together, counted from the start', () => {
  const [{ query }, ...others] = record(
    (reporter) => {
      reporter.speed('s0', 1500)
      reporter.speed('s10', 40)
      reporter.speed('s11', 40)
    },
    { startTime: 1000 },
  )
  // 1500 less the start of 1000 is 500, while 40 stays as given.
  expect(query).toMatchObject({ t: 'speed', s0: '500', s10: '40', begin: '1000' })
  expect(others).toEqual([])
})

// A query ends at a Chinese character as well, and a question mark that belongs to the sentence
// stays.
it.each([
  ['at f (http://h/a.js?session=1:2:3) twice?', 'at f (http://h/a.js twice?'],
  ['why?http://h/#/p?session=1 and /api?session=2', 'why?http://h/#/p and /api'],
  ['请求/gateway/api?session=abc失败?', '请求/gateway/api失败?'],
  ['新品/老品?还有', '新品/老品?还有'],
])('leaves out what addresses ask: %s', (text, expected) => {
  expect(withoutQueries(text)).toBe(expected)
})
