/*
 * Checks the waits that bookAttempt hands out, with a fixed time so that they add up exactly.
 */
import { expect, it } from 'vitest'
import { bookAttempt, forgetAttempts } from './signInPace'

it('slows down repeated attempts on one number, also when they come at once', () => {
  const book = () => bookAttempt('13800000000', 1_000_000)
  // From the fifth attempt on, the pauses are 1000, 2000, 4000 and 8000, and each wait is their
  // sum so far. A tenth would wait 23,000, beyond the limit of 15,000.
  expect(Array.from({ length: 9 }, book)).toEqual([0, 0, 0, 0, 0, 1000, 3000, 7000, 15_000])
  expect(book).toThrow('尝试次数过多，请稍后再试')
  expect(bookAttempt('13900000000', 1_000_000)).toBe(0)

  forgetAttempts('13800000000')
  expect(book()).toBe(0)
})
