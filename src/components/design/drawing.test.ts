/*
 * Compares the keys that children have after takeOverKeys with those of the owner listed for each
 * place, undefined where there is none.
 */
import { expect, it } from 'vitest'
import { keyOf, takeOverKeys } from './drawing'

const text = (text: string) => ({ type: 'text', text })
const [a, b, c] = ['a', 'b', 'c'].map(text)
const former = { type: 'empty', children: [a, b, c] }
const fresh = text('new')

it.each([
  ['a new text in place of one', [a, fresh, c], [a, b, c]],
  ['new copies of all', [text('a'), text('b'), text('c'), text('d')], [a, b, c]],
  ['one taken out', [b, c], [b, c]],
  ['a new one before those that stay', [text('d'), a, b, c], [undefined, a, b, c]],
])('lets a new tree take over elements: %s', (_case, children, owners) => {
  takeOverKeys(former, { type: 'empty', children })
  const keys = children.map(keyOf)
  expect(new Set(keys).size).toBe(children.length)
  // The new d has no owner to compare; that it didn't take the key of a, which stays, follows from
  // the uniqueness above.
  owners.forEach((owner, place) => owner && expect(keys[place]).toBe(keyOf(owner)))
})
