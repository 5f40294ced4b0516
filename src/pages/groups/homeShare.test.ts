/*
 * Checks that a stated time wins, a slightly short lifetime finds its validity, and an unmatched
 * one gets the first.
 */
import { expect, it } from 'vitest'
import { validityOf } from './homeShare'

it.each([
  [{ time: 172_800 }, 10, 172_800],
  [{}, 7198, 7200],
  [{}, 86_397, 86_400],
  [{}, 172_795, 172_800],
  [{}, 500_000, 7200],
])('reads the validity of a code with %j and a lifetime of %d s', (popcornParams, lifetime, expected) => {
  expect(validityOf({ popcornParams, cdate: 1000, abateTime: 1000 + 1000 * lifetime })).toBe(expected)
})
