// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { designerStore, type KeyValueStore, mainStore, sharedStore } from '@/phone/keyValueStore'
import { LocalStorage } from './LocalStorage'

const main = new LocalStorage(mainStore, { fallback: sharedStore })
const designer = new LocalStorage(designerStore)

beforeEach(() => localStorage.clear())
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/**
 * Makes a store fail as a full one does; the spy stays until it is restored, at the latest after
 * the test.
 */
function refuseWrites(store: KeyValueStore) {
  return vi.spyOn(store, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
}

it('reads back what JSON carries; what is false or absent is the empty text', () => {
  for (const value of ['text', '{"a":1}', 5, true, ['a'], { a: null }]) {
    main.set('x', value)
    expect(main.get('x')).toEqual(value)
  }
  // Undefined is stored as null. The values are all written, but `get` replaces whatever is falsy
  // with the empty text.
  for (const value of [0, false, '', null, undefined]) {
    main.set('x', value)
    expect(main.get('x')).toBe('')
  }
  expect(main.get('never written')).toBe('')
})

it('keeps keys apart per user, global ones aside', () => {
  main.set('x', 'before')
  // Being global, this neither switches the user nor adds a suffix, so "x" is still found under
  // its plain key.
  main.set('user', { id: 1 }, true)
  expect(main.get('x')).toBe('before')

  // Without the global mark, the id becomes the current user before the key is built, so the
  // record itself lands under "user.7" and "x" now means "x.7".
  main.set('user', { id: 7 })
  expect(main.get('x')).toBe('')
  main.set('x', 'seven')
  expect([mainStore.getItem('x.7'), main.get('user')]).toEqual(['{"data":"seven"}', { id: 7 }])
  // The counter is stored like any other value and therefore runs per user, which is why it starts
  // at 1 again for user 8 below.
  expect([main.getNewId(), main.getNewId()]).toEqual([1, 2])

  main.set('shop', { uid: 8 })
  // "x.8" was never written, while the global read goes to the plain "x" from the start.
  expect([main.get('x'), main.get('x', true), main.getNewId()]).toEqual(['', 'before', 1])
})

describe('a write that the local store refuses', () => {
  it('moves the value to the shared store, and a later one moves it back', () => {
    main.set('x', 'old')
    const refusal = refuseWrites(mainStore)
    main.set('x', 'new')
    // The old local copy has to go, because a read prefers the local store and would otherwise
    // still find "old".
    expect([main.get('x'), mainStore.getItem('x')]).toEqual(['new', null])
    refusal.mockRestore()
    main.set('x', false)
    // The shared store still holds "new" at this point. The local entry wins because its presence
    // is tested, not its value, so a stored false hides the older text.
    expect(main.get('x')).toBe('')
  })

  it.each([
    ['main app', main, [mainStore, sharedStore]],
    ['designer', designer, [designerStore]],
  ])('leaves the old value when nothing takes the new one: %s', (_case, storage, stores) => {
    const log = vi.spyOn(console, 'error').mockImplementation(() => {})
    storage.set('x', 'old')
    // The local copy is removed only after the fallback has taken the value, so a refusal by both
    // leaves the old one in place.
    stores.forEach(refuseWrites)
    storage.set('x', 'private')
    expect(storage.get('x')).toBe('old')
    expect(log).toHaveBeenCalledOnce()
    // The new value must not reach the log; the key and the name of the error are enough.
    expect(JSON.stringify(log.mock.calls)).not.toContain('private')
  })
})

it('writes to the shared store only in a debug build', () => {
  main.set('x', 'old')
  new LocalStorage(mainStore, { fallback: sharedStore, isDebug: true }).set('x', 'new')
  // The debug write also removes the local copy, hence lengths of 0 and 1.
  expect([main.getLength(), main.getLengthPlus(), main.get('x')]).toEqual([0, 1, 'new'])
})

it('keeps the places of a list when an entry is removed', () => {
  for (const entry of ['a', 'b', 'c']) main.add('list', entry)
  main.remove('list', 1)
  // Index 5 lies beyond the three entries, so nothing is emptied and the list does not grow.
  main.remove('list', 5)
  expect(main.get('list')).toEqual(['a', null, 'c'])
  main.add('list', 'B', 1)
  expect(main.get('list')).toEqual(['a', 'B', 'c'])
})

it('drops an expiring value once its time has passed', () => {
  vi.useFakeTimers()
  main.setex('x', 'v', 10)
  // At exactly 10 the value is still valid; one millisecond more and reading it also deletes the
  // entry.
  vi.advanceTimersByTime(10)
  expect(main.getex('x')).toBe('v')
  vi.advanceTimersByTime(1)
  expect([main.getex('x'), main.getLength()]).toEqual([null, 0])
})

it('reads entries that others wrote into the shared store', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // Text without the `data` wrapper comes back as it is, whether it is plain or broken JSON; the
  // last entry is unwrapped.
  const entries = { session: 'token', broken: '{"data":', list: '[1', record: '{"data":{"id":1}}' }
  for (const [key, text] of Object.entries(entries)) sharedStore.setItem(key, text)
  expect(main.getItems().map(({ keyvalue }) => keyvalue)).toEqual(['token', '{"data":', '[1', { id: 1 }])
  expect(main.getex('session')).toBeNull()
})

it('counts, lists and clears its two stores apart from each other and from other stores', () => {
  designer.set('tag', 0)
  main.set('tag.a', 1)
  main.set('other', 2)
  sharedStore.setItem('tag.b', '3')
  expect([main.getLength(), main.getLengthPlus(), designer.getLengthPlus()]).toEqual([2, 1, 0])
  // Entries of the local store come first, and "3" stays a text because it has no wrapper.
  expect(main.getItems('tag')).toEqual([
    { keyname: 'tag.a', keyvalue: 1 },
    { keyname: 'tag.b', keyvalue: '3' },
  ])

  const done = vi.fn()
  // "none" matches nothing and does no harm; the callback runs once after all removals, which
  // cover both stores.
  main.removeItemByKeys(['tag', 'none'], done)
  expect(main.getItems().map(({ keyname }) => keyname)).toEqual(['other'])
  expect(done).toHaveBeenCalledOnce()
  main.clear()
  expect([main.getLength(), designer.getLength()]).toEqual([0, 1])
})
