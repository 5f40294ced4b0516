/*
 * Checks on a fake clock that delivery waits for a timer, follows the expected order and leaves no
 * timer behind.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { MsgQueue } from './MsgQueue'

afterEach(() => void vi.useRealTimers())

it('hands each message to all readers of its topic, the newest first, and then rests', () => {
  vi.useFakeTimers()
  const queue = new MsgQueue()
  const heard: string[] = []
  queue.registerReader('news', (text: string) => heard.push(`1${text}`))
  queue.registerReader('news', (text: string) => heard.push(`2${text}`))
  queue.registerReader('other', (text: string) => heard.push(text))
  queue.push('news', 'a')
  queue.push('news', 'b')
  expect(heard).toEqual([])
  // Each tick delivers one message and a last one clears the interval, so 10 ms covers all three.
  vi.advanceTimersByTime(10)
  expect(heard).toEqual(['1b', '2b', '1a', '2a'])
  expect(vi.getTimerCount()).toBe(0)
  expect(() => queue.push('', 'c')).toThrow('没有设置主题')
})
