// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { WXLogger } from './WXLogger'

vi.stubGlobal('__APP_VERSION__', '1.2.3')

const requests: { url: string; body?: string }[] = []
/**
 * Reporters read this through a closure, so a test signs somebody else in by assigning it, even
 * after the start.
 */
let userId: number | null

beforeEach(() => {
  localStorage.clear()
  requests.length = 0
  userId = 7
  vi.stubGlobal('fetch', async (url: string, { body }: { body?: string }) => {
    requests.push({ url, body })
    return new Response('')
  })
})

const start = (pid = 'orlith-trace-001') =>
  new WXLogger({ pid, imgUrl: 'http://c/r.png?', userId: () => userId })

async function queries() {
  // Lets pending requests reach the fake fetch first. The splice then empties the list, so a later
  // call sees only newer ones.
  await new Promise((resolve) => setTimeout(resolve))
  return requests.splice(0).map(({ url }) => new URL(url).searchParams)
}

it('sends an event with what all records have in common', async () => {
  // JSON leaves out the undefined field and keeps the null one.
  start().bizLog('orlith/material/pv', { key: 7, gone: undefined, none: null, title: '样册 (1)' })
  const [query] = await queries()
  // Compares order as well as names: a parameter added, lost or moved fails here.
  expect([...query.keys()]).toEqual(
    't times page tag begin event bizParams app sr vp dpr ul uid pid _v sid sampling z'.split(' '),
  )
  expect(Object.fromEntries(query)).toMatchObject({
    t: 'log',
    event: 'orlith/material/pv',
    bizParams: '{"key":7,"none":null,"title":"样册 (1)"}',
    app: 'app',
    uid: 'uid_7',
    _v: '1.0.1',
    sid: expect.stringMatching(/^\w{28}$/),
  })
})

it.each([
  [4000, undefined],
  [4001, 'post'],
])('puts parameters of %d characters where they have room', async (length, way) => {
  // The frame {"a":""} takes 8 characters, so 3992 times "x" make a text of exactly 4000.
  const text = JSON.stringify({ a: 'x'.repeat(length - 8) })
  start().bizLog('e', JSON.parse(text))
  await new Promise((resolve) => setTimeout(resolve))
  const [{ url, body }] = requests
  expect(url.endsWith('&post_res=')).toBe(way === 'post')
  expect(url.includes('bizParams')).toBe(way !== 'post')
  expect(body).toBe(way && JSON.stringify({ bizParams: text }))
})

it('books events to who is signed in now, and without a user to the phone', async () => {
  const reporter = start()
  userId = 8
  reporter.bizLog('e', {})
  // Without a user at its start, this reporter keeps the phone's id although user 9 signs in
  // before its event.
  userId = null
  const phone = start()
  userId = 9
  phone.bizLog('e', {})
  // Four events but three expected users: with an empty pid nothing is sent.
  start('').bizLog('e', {})
  userId = null
  start().bizLog('e', {})
  const users = (await queries()).map((query) => query.get('uid'))
  // The last reporter is a new one, yet it must find the id that the second one stored.
  expect(users).toEqual(['uid_8', expect.stringMatching(/^\w{28}$/), users[1]])
})
