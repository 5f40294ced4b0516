/*
 * Checks the handle positions along one side for large, small, empty and out-of-reach components.
 */
import { expect, it } from 'vitest'
import { placeHandles } from './handles'

/**
 * Half of `TOUCH` stays free at both ends, so middles range from 4 to 278.
 */
const room = { start: -18, end: 300 }

it.each([
  ['at the ends of a large component', [50, 250], [50, 250]],
  ['clear of a line of text', [100, 116], [78, 138]],
  ['apart on one without a size', [100, 100], [78, 122]],
  ['within reach at the edge', [-16, 0], [4, 48]],
  ['within reach for a component beyond the edge', [310, 500], [234, 278]],
])('handles stand %s', (_case, [start, end], expected) => {
  expect(placeHandles(start, end, room)).toEqual(expected)
})
