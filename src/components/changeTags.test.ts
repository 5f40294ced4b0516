/*
 * Checks how changeTags merges a person's choice into the stored tags; each row names a case, then
 * gives stored, seen and chosen tags and the expected result.
 */
import { expect, it } from 'vitest'
import { changeTags } from './changeTags'

it.each([
  ['one is added', 'a,b', 'a,b', 'c,a,b', 'c,a,b'],
  ['all are taken away', 'a,b', 'a,b', '', ''],
  ['a colleague has added one', 'a,b,x', 'a,b', 'a,c', 'a,c,x'],
  ['a colleague has taken one away', 'b', 'a,b', 'a,b,c', 'b,c'],
  ['both have added the same', 'a,c', 'a', 'a,c', 'a,c'],
  ['there were none', undefined, undefined, 'a', 'a'],
])('changes tags as they are stored now: %s', (_case, stored, seen, chosen, result) => {
  expect(changeTags(stored, seen, chosen)).toBe(result)
})
