// @vitest-environment happy-dom
import { createApp, h, nextTick } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Dates } from '@/utils/Dates'
import VyTimer from './VyTimer.vue'

type Parts = Record<'days' | 'hours' | 'minutes' | 'seconds', number | string>

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 2, 5, 8) })
})
afterEach(() => vi.useRealTimers())

function start(props: object): () => Promise<string> {
  const show = ({ timeout }: { timeout: Parts }) => Object.values(timeout).join(' ')
  const app = createApp({ render: () => h(VyTimer, props, { default: show }) })
  app.config.globalProperties.util = { dates: new Dates() } as never
  const root = document.createElement('div')
  app.mount(root)
  return async () => {
    await nextTick()
    return root.textContent!
  }
}

it.each([
  ['milliseconds', { time: 90061000 }, '01 01 01 00'],
  ['a text', { time: '2024-03-05 20:00:00' }, '00 11 59 59'],
  ['a date', { time: new Date(2024, 3, 5, 8) }, '30 23 59 59'],
  ['the end alone', { endTime: '2024-03-05T08:01:00' }, '00 00 00 59'],
  ['both: the time counts', { time: 5000, endTime: '2030-01-01' }, '00 00 00 04'],
  ['a text that is no date', { time: '明天' }, '0 0 0 0'],
  ['neither', {}, '0 0 0 0'],
])('counts down to an instant given as %s', async (_case, props, expected) => {
  const text = start(props)
  expect(await text()).toBe('0 0 0 0')
  vi.advanceTimersByTime(200)
  expect(await text()).toBe(expected)
})

it('shows the last second to its end and then rests', async () => {
  const text = start({ time: 1000 })
  vi.advanceTimersByTime(1800)
  expect(await text()).toBe('00 00 00 00')
  expect(vi.getTimerCount()).toBe(1)
  vi.advanceTimersByTime(200)
  expect(await text()).toBe('00 00 00 00')
  expect(vi.getTimerCount()).toBe(0)
})
