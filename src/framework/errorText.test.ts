/*
 * Checks that a sentence brought along in either spelling is told without logging, while any other
 * failure is logged once and told in general words, or as a missing network when offline.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { errorText } from './errorText'

beforeEach(() => void vi.stubGlobal('navigator', { onLine: true }))

it.each([
  ['an error record', { errorMessage: '没有权限' }, '没有权限', false],
  ['the other spelling', { error_message: '没有权限' }, '没有权限', false],
  ['a fault of ours', new TypeError('x is undefined'), '操作失败，请稍后重试', true],
  ['a bare false', false, '操作失败，请稍后重试', true],
  ['nothing', undefined, '操作失败，请稍后重试', true],
])('tells %s', (_case, failure, text, isLogged) => {
  // Spying again on the same method can hand back the existing spy, so its earlier calls are
  // cleared before counting.
  const log = vi
    .spyOn(console, 'error')
    .mockClear()
    .mockImplementation(() => {})
  expect(errorText(failure)).toBe(text)
  expect(log).toHaveBeenCalledTimes(isLogged ? 1 : 0)
})

it('names a missing network instead of a fault', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('navigator', { onLine: false })
  expect(errorText(new TypeError('Failed to fetch'))).toBe('网络未连接，请检查网络后重试')
})
