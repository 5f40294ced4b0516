// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { DesignerContext } from '@/designer/DesignerContext'
import { registries } from './registries'
import { SessionContext } from './SessionContext'

const native = { changeGroup: vi.fn(), getData: vi.fn() }
const context = new SessionContext()

// The tests share one context, and what it knows lives in the store, so clearing localStorage is
// what keeps them apart. Real timers come back because the spm test switches to fake ones.
beforeEach(() => {
  localStorage.clear()
  vi.useRealTimers()
  Object.assign(registries, {
    util: { native },
    const: { userGroup: UserGroupConstants },
    config: { system: { settings: { group: true, service: false } } },
    context,
  })
})

// `a text` is stored as it is. `{not json`, `[1]` and `{"data":1}` begin like JSON, so `set` wraps
// them as `data`, and they come back as texts instead of being parsed. 0 and false must survive as
// values too.
it.each([['a text'], ['{not json'], ['[1]'], ['{"data":1}'], [{ a: 1 }], [[1, 2]], [0], [false]])(
  'both programs read back %o',
  (value) => {
    context.set('key', value)
    expect(context.get('key')).toEqual(value)
    expect(new DesignerContext().get('key')).toEqual(value)
  },
)

it('session: null reads, the empty text removes', () => {
  // `session(null)` takes the reading branch, as if no argument were given. Only the empty text
  // removes the key, after which `checkLogin` finds no token.
  context.session('token')
  expect(context.session(null)).toBe('token')
  context.session('')
  expect(context.checkLogin()).toBe(false)
})

it.each([[{ id: 5 }], [{ uid: 5 }]])('keeps id and uid of a user alike: %o', (record) => {
  context.user(record)
  expect(context.user()).toEqual({ id: 5, uid: 5 })
  expect(context.userId()).toBe(5)
})

// An empty text counts as simple because `Number('')` is 0. Undefined is turned down by the null
// check before any conversion.
it.each([
  [0, true],
  ['0', true],
  ['', true],
  [1, false],
  [undefined, false],
])('isSimpleMode with %o stored: %o', (value, isSimple) => {
  native.getData.mockReturnValue(value)
  expect(context.isSimpleMode()).toBe(isSimple)
})

describe('the current group', () => {
  const { COMPANY, INDIVIDUAL, SOCIAL } = UserGroupConstants.Type

  it('is told to the phone first and kept for each user', () => {
    context.user({ id: 1 })
    // The expectation runs inside `changeGroup`, while `setCurrentGroup` is still at work. If the
    // group were stored before the phone is told, the id would already be 8 here and the call
    // would throw.
    native.changeGroup.mockImplementation(() => expect(context.getCurrentGroupId()).toBeNull())
    context.setCurrentGroup({ id: 8, ownerId: 1, type: COMPANY.value(), groupName: 'A', shortName: 'A' })
    expect(native.changeGroup).toHaveBeenCalledOnce()
    expect(context.getCurrentGroupId()).toBe(8)
    // The key carries the user's id, so user 2 reads `currentGroup:2`, which has no entry and
    // yields the empty text. The entry of user 1 stays under its own key.
    context.user({ id: 2 })
    expect(context.getCurrentGroup()).toBe('')
  })

  // `isGroupAdmin` needs an individual group or one owned by the user: the social group of owner 2
  // is neither. `defaultCompanyUid` is the owner's id, and only for a company.
  it.each([
    ['own company', COMPANY, 1, { isGroupAdmin: true, isCurrentGroupTypeGroup: true, defaultCompanyUid: 1 }],
    [
      'social group of others',
      SOCIAL,
      2,
      { isGroupAdmin: false, isCurrentGroupTypeGroup: true, defaultCompanyUid: null },
    ],
    [
      'own individual group',
      INDIVIDUAL,
      1,
      { isGroupAdmin: true, isCurrentUserGroup: true, isCurrentGroupTypeGroup: false },
    ],
  ])('%s', (_case, type, ownerId, expected) => {
    native.changeGroup.mockImplementation(() => {})
    context.user({ id: 1 })
    context.setCurrentGroup({ id: 8, ownerId, type: type.value(), groupName: 'A', shortName: 'A' })
    for (const [name, value] of Object.entries(expected)) {
      // Pairing the result with its name makes a failed comparison show which method was wrong.
      expect([name, context[name as keyof typeof expected]()]).toEqual([name, value])
    }
  })
})

it('keeps the three customers of a tag that changed last', () => {
  context.user({ id: 1 })
  // The list is sorted by falling `edate` before it is cut to three, so 1 drops out although it
  // came first.
  context.setTagedCustomer('vip', [{ edate: 1 }, { edate: 4 }, { edate: 2 }, { edate: 3 }])
  expect(context.getTagedCustomer('vip')).toEqual([{ edate: 4 }, { edate: 3 }, { edate: 2 }])
})

it('forgets the spm code after ten minutes', () => {
  vi.useFakeTimers()
  context.setSpm('code')
  // An entry still counts at the very millisecond it expires, hence the code at 600000 ms and
  // nothing at 600001. That late read also deletes the entry, which the plain `get` confirms.
  vi.advanceTimersByTime(600_000)
  expect(context.spm()).toBe('code')
  vi.advanceTimersByTime(1)
  expect(context.spm()).toBe('')
  expect(context.get('spm')).toBe('')
})

it('keeps the settings alone when signing out', () => {
  context.session('token')
  context.setting('home', true)
  context.logout()
  expect(Object.keys(localStorage)).toEqual(['shared:application.setting'])
  expect(context.setting('home')).toBe(true)
  // False is a value to store, not a missing argument: only null and undefined make `setting` a
  // mere read.
  expect(context.setting('home', false)).toBe(false)
})

it('starts a setting as configured until the person changes it, also after signing out', () => {
  expect([context.setting('group'), context.setting('service')]).toEqual([true, false])
  context.logout()
  // Signing out writes back only what the person has changed, here nothing, so the configured
  // values still show through. Once `group` is stored as false, it overrides the configured true.
  expect(context.settings()).toEqual({ group: true, service: false })
  context.setting('group', false)
  context.logout()
  expect(context.setting('group')).toBe(false)
})
