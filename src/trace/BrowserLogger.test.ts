// @vitest-environment happy-dom
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { BrowserLogger, type BrowserTraceConfig } from './BrowserLogger'

/**
 * Holds the program's own calls and the reporter's records alike, since both leave through the
 * stubbed `fetch`.
 */
const calls: { url: URL; method: string }[] = []
let answer: () => Promise<Response>

/**
 * Hooks stay off unless a test asks for them.
 */
const start = (config: Partial<BrowserTraceConfig> = {}) =>
  new BrowserLogger({
    ...{ pid: 'orlith-trace-001', imgUrl: 'http://collector/r.png?', uid: 'uid_7' },
    ...{ disableHook: true, ...config },
  })

const kinds = () =>
  calls
    .filter(({ url }) => url.host === 'collector')
    .map(({ url }) => `${url.searchParams.get('t')} ${url.searchParams.get('page')}`)
const last = () => Object.fromEntries(calls.at(-1)!.url.searchParams)

/**
 * `replaceState` fires no `hashchange`, so a move made here reaches the reporter only through
 * `ROUTE_CHANGE`.
 */
function moveTo(hash: string): void {
  history.replaceState(null, '', hash)
}

beforeAll(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', (url: string, { method = 'GET' } = {}) => {
    calls.push({ url: new URL(url, 'http://app'), method })
    return answer()
  })
})
beforeEach(() => {
  answer = async () => new Response('')
  calls.length = 0
  vi.advanceTimersByTime(1000)
})
// Flushes still waiting run now, before the next test empties `calls`, so no record turns up in a
// later test.
afterEach(() => void vi.runOnlyPendingTimers())
afterAll(() => void vi.useRealTimers())

it('tells of each route: how the former went, and that the new one is there', () => {
  moveTo('#/design?session=secret')
  const reporter = start({ enableSPA: true })
  expect(reporter.getPage()).toBe('design')
  const session = reporter.sessionId
  moveTo('#/design?id=2')
  // The second design address gives the same route name and is passed over. This one ends the
  // page: health leaves at once, before the session and the page name change.
  moveTo('#/music')
  expect(kinds()).toEqual(['health design'])
  expect(last()).toMatchObject({ healthy: '1', sid: session })

  // The page view waits 10 ms, then asks for a flush without delay. The fake clock runs a timer
  // set during a tick 1 ms later, hence 11.
  vi.advanceTimersByTime(11)
  expect(kinds()).toEqual(['health design', 'pv music'])
  expect(last()).toMatchObject({ uid: 'uid_7', sid: reporter.sessionId })
  expect(last().sid).not.toBe(session)

  // Well past the 200 ms in which a further end is ignored. Of the two events that follow at the
  // same moment, only the first counts.
  vi.advanceTimersByTime(500)
  dispatchEvent(new Event('beforeunload'))
  dispatchEvent(new Event('pagehide'))
  expect(kinds().slice(2)).toEqual(['health music'])
  reporter.setConfig({ enableSPA: false })
})

it('names a page after its address', () => {
  const url = location.href
  history.replaceState(null, '', '/Open/item12/345/?session=1')
  // In lower case the path is `/open/item12/345/`. Digits after a slash and optional letters
  // become `**`, then the last slash goes.
  expect(start().getPage()).toBe(`${location.host}/open/item**/**`)
  history.replaceState(null, '', url)
})

it('reports errors nobody caught, but no missing connection', () => {
  const reporter = start()
  // The first reporter made in this file already receives the errors, so this one has to take them
  // over by force.
  reporter.activeErrHandler(true)
  // A plain event will do, because `errorHandler` tells rejections by their `reason` alone.
  const reject = (reason: unknown) =>
    dispatchEvent(Object.assign(new Event('unhandledrejection'), { reason }))
  reject('text')
  reject(new TypeError('Failed to fetch'))
  dispatchEvent(
    Object.assign(new Event('error'), { error: new TypeError('x'), filename: 'http://h/a.js?s=1' }),
  )
  reject(new Error('y'))
  vi.advanceTimersByTime(3000)
  expect(calls.map(({ url }) => url.searchParams.get('msg'))).toEqual(['x', 'y'])
  expect(Object.fromEntries(calls[0].url.searchParams)).toMatchObject({
    cate: 'TypeError',
    file: 'http://h/a.js',
  })
})

it('reports calls while it holds the hooks, and leaves their answers alone', async () => {
  const reporter = start({ disableHook: false })
  const json = { headers: { 'Content-Type': 'application/json' } }
  answer = async () => new Response('{"code":5,"msg":{"info":"full"}}', json)
  const response = await fetch('http://app/user/123?session=1', {})
  // The program can still read the body although the reporter has read code and message from it.
  expect(await response.json()).toMatchObject({ code: 5 })
  await vi.advanceTimersByTimeAsync(0)
  expect(last()).toMatchObject({ t: 'api', api: 'app/user', success: '1', code: '5', msg: 'full' })

  answer = async () => Promise.reject(new TypeError('gone'))
  await expect(fetch('http://app/api', {})).rejects.toThrow('gone')
  // The report of the failed call goes through the same stub, and gets an ordinary answer again.
  answer = async () => new Response('')
  await vi.advanceTimersByTimeAsync(0)
  expect(last()).toMatchObject({ success: '0', code: 'TypeError', msg: 'gone' })

  const count = calls.length
  await fetch('http://app/api', { method: 'HEAD' })
  await fetch('http://app/a.png', {})
  reporter.removeHook()
  await fetch('http://app/api', {})
  await vi.advanceTimersByTimeAsync(0)
  // The three calls themselves and no record: HEAD, an image, and a call after the hooks were
  // released.
  expect(calls).toHaveLength(count + 3)
})

it('sends the ids of the run along with calls of the own origin', async () => {
  const headers: Headers[] = []
  const plain = window.fetch
  // Has to stand before the reporter starts, so that the hook wraps it and the added headers
  // arrive here.
  window.fetch = async (_url, init) => {
    headers.push(new Headers(init?.headers))
    return new Response('')
  }
  const reporter = start({ disableHook: false, enableLinkTrace: true })
  await fetch('/api', {})
  await fetch('http://other/api', {})
  reporter.removeHook()
  window.fetch = plain
  expect(headers.map((each) => each.get('PmTrace-SessionID'))).toEqual([reporter.sessionId, null])
})

// Code that stored `fetch` while the hook was in place goes on calling the wrapper after its
// release.
it('a kept fetch still works when calls are no longer watched', async () => {
  const reporter = start({ disableHook: false })
  const kept = window.fetch
  reporter.removeHook()
  expect(kept).not.toBe(window.fetch)
  await expect(kept('http://app/api', {})).resolves.toBeInstanceOf(Response)
})
