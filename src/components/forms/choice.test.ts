/*
 * Checks how toggling one value or several changes a list in place, with each row naming the list,
 * the value, the single-choice flag and the outcome.
 */
import { expect, it } from 'vitest'
import { toggleValue, toggleValues } from './choice'

it.each([
  ['a missing value comes', ['a'], 'b', false, ['a', 'b']],
  ['a present one goes', ['a', 'b'], 'a', false, ['b']],
  ['a text is not its number', [1], '1', false, [1, '1']],
  ['a single choice takes the place of all', ['a', 'b'], 'b', true, ['b']],
  ['several come together, the missing ones alone', ['a'], ['a', 'b'], false, ['a', 'b']],
  ['several go together', [1, 'b', 'c'], ['1', 'b'], false, ['c']],
  ['a value named twice takes nobody else along', ['a', 'b'], ['a', 'a'], false, ['b']],
])('%s', (_case, list, value, isSingle, expected) => {
  if (Array.isArray(value)) toggleValues(list, value, isSingle)
  else toggleValue(list, value, isSingle)
  // Both functions return nothing, so the list that was passed in is itself compared.
  expect(list).toEqual(expected)
})
