/*
 * Checks the colour at both sides of each band's limit, and that NaN, below no limit, gets none.
 */
import { expect, it } from 'vitest'
import { dwellColor } from './dwellColors'

it.each([
  [0, '#0EAD7A'],
  [5, '#0EAD7A'],
  [6, '#FF9D02'],
  [30, '#FF9D02'],
  [31, '#FC6433'],
  [60, '#FC6433'],
  [61, '#FF0306'],
  [NaN, undefined],
])('colours a page where readers stay %d seconds', (seconds, color) => {
  expect(dwellColor(seconds)).toBe(color)
})
