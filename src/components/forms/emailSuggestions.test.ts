/*
 * Checks which whole addresses are offered as typing goes on, including the cases that must offer
 * none.
 */
import { expect, it } from 'vitest'
import { emailSuggestions } from './emailSuggestions'

it.each([
  ['a name', 'li', ['li@qq.com', 'li@163.com', 'li@126.com']],
  ['the start of a domain', 'li@1', ['li@163.com', 'li@126.com']],
  ['an unknown domain', 'li@x', []],
  ['a whole address', 'li@qq.com', []],
  ['blanks', '  ', []],
])('offers addresses for %s', (_case, text, expected) => {
  expect(emailSuggestions(text, ['@qq.com', '@163.com', '@126.com'])).toEqual(expected)
})
