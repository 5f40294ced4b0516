/*
 * Checks the chosen middle height in an area whose own middle is 400.
 */
import { expect, it } from 'vitest'
import { findToastPlace } from './toastPlace'

const area = { top: 0, bottom: 800, left: 0, right: 400 }
const row = (top: number, bottom: number, left = 0, right = 400) => ({ top, bottom, left, right })

// Half the toast plus the gap reaches 28 pixels, so 352 ends exactly at the field's top, 380;
// going under it would need 468.
it.each([
  ['in the middle of a free page', [row(0, 100)], 400],
  ['over a field at the middle', [row(380, 440)], 352],
  ['under a field that reaches far up', [row(100, 420)], 448],
  ['beside a button at the edge', [row(300, 500, 340, 400)], 400],
  ['between two rows, where no place is free', [row(0, 330), row(350, 800)], 356],
])('stands %s', (_case, used, height) => {
  expect(findToastPlace(area, { width: 200, height: 40 }, used)).toBe(height)
})
