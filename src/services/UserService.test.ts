// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { DesignerUserService } from '@/designer/services/DesignerUserService'
import type { User } from '@/framework/records'
import { registries } from '@/framework/registries'
import { fakeGateway } from './testing'
import type { UserService } from './UserService'

const refreshUser = vi.fn(async () => undefined)
let gateway: ReturnType<typeof fakeGateway>
let service: UserService

beforeEach(() => {
  // Forgets the calls but keeps the implementation, which `edit` needs: it chains `catch` to the
  // promise that comes back.
  refreshUser.mockClear()
  gateway = fakeGateway({ native: { refreshUser, openMedia: async () => [{ url: 'file:///a.jpg' }] } })
  gateway.context.user({ id: 7, name: '陈建国' })
  service = registries.service.user
})

it('signs in with the digest of the password and keeps the token', async () => {
  gateway.answer({ success: true, data: { token: 't1' } })
  await service.login('138', 'secret')
  // The password leaves only as its MD5 digest in hex, and the short method name appears here with
  // its full prefix.
  expect(gateway.sent()).toEqual([
    [
      'tamsel.drovane.spread.manage.passport.login',
      { style: 'underline', mobile: '138', password: '5ebe2294ecd0e0f08eab7690d2a6ee69' },
    ],
  ])
  expect(gateway.context.session()).toBe('t1')
  // An answer without a token hands undefined to `context.session`, which must leave the earlier
  // token in place.
  gateway.answer({ success: true, data: {} })
  await service.login('138', 'secret')
  expect(gateway.context.session()).toBe('t1')
})

// The ids are compared as text, so "7" matches the stored number 7. Without a uid the edit counts
// as the user's own.
it.each([
  ['himself, without a uid', undefined, 1],
  ['himself, by text', '7', 1],
  ['somebody else', 8, 0],
])('an edit refreshes the stored user: %s', async (_case, uid, refreshes) => {
  await service.edit({ name: 'A' }, uid)
  expect(refreshUser).toHaveBeenCalledTimes(refreshes)
})

it('shows what was stored when the record can’t be read again', async () => {
  gateway.context.user({ id: 7, name: 'A', user_contact_phone: ['138'] })
  // With the refresh lost, `edit` merges the change into the stored user. The camel-case list then
  // replaces `user_contact_phone`, so "138" gives way to "139", and the password is left out of
  // the merge.
  refreshUser.mockRejectedValueOnce(new Error('lost'))
  await service.edit({ userContactPhone: ['139'], password: 'digest' }, 7)
  expect(gateway.context.user()).toMatchObject({ name: 'A', user_contact_phone: ['139'] })
  expect(gateway.context.user()).not.toHaveProperty('password')
})

describe('editUserContact', () => {
  it('changes what is given, here and at the gateway', async () => {
    gateway.context.user({ id: 7, ext: '{"job":"x","contactEmail":["old"]}' })
    await service.editUserContact({ mobile: '139' })
    expect(gateway.sent()[0][1]).toMatchObject({ editRequest: { contactPhone: ['139'] }, uid: '7' })
    // Compared as text, so the order counts too: the old keys come first and the new one is
    // appended.
    expect((gateway.context.user() as User).ext).toBe(
      '{"job":"x","contactEmail":["old"],"contactPhone":["139"]}',
    )
  })

  it('sends nothing without contact data', async () => {
    await service.editUserContact({})
    expect(gateway.sent()).toEqual([])
  })
})

// The rows follow the order of the search: own list, further list, extension, then `mobile`. In
// the extension `??` skips only a missing list, so the empty one is taken, has no first entry, and
// the search moves on to "4".
it.each([
  ['his own contact list first', { user_contact_phone: ['1'], contact_phone: ['2'] }, '1'],
  ['the further list', { user_contact_phone: [], contact_phone: ['2'], mobile: '4' }, '2'],
  ['the extension', { ext: '{"userContactPhone":["3"]}', mobile: '4' }, '3'],
  [
    'an empty list there hides its twin',
    { ext: '{"user_contact_phone":[],"userContactPhone":["3"]}', mobile: '4' },
    '4',
  ],
  ['an unreadable extension counts as none', { ext: '{', mobile: '4' }, '4'],
  ['nothing', {}, ''],
])('finds the phone number: %s', (_case, user, mobile) => {
  expect(service.getUserMobile(user as User)).toBe(mobile)
})

// The same record gives "A" or "B" depending on the service, because the designer's overrides look
// into `belongs` before the user's own fields.
it('the designer looks at the companies first', () => {
  const user = { company: 'A', belongs: [{ company: 'B', address: 'C' }] } as User
  expect(service.getUserCompany(user)).toBe('A')
  expect(new DesignerUserService().getUserCompany(user)).toBe('B')
  expect(new DesignerUserService().getUserAddress(user)).toBe('C')
})

// The group is asked for as the text "12" while the parameters hold the number 12, so both are
// compared as text. Parameters that are no text are read as an empty record, which matches no
// group.
describe('the share code of a group', () => {
  const code = (id: number, popcornParams: unknown) => ({ id, popcornParams })
  it.each([
    [
      'is the first of this group',
      [code(1, '{"groupId":5}'), code(2, '{"groupId":12}'), code(3, '{"groupId":12}')],
      2,
    ],
    ['is none when its parameters are no text', [code(1, { groupId: 12 })], undefined],
    ['is none without codes', [], undefined],
  ])('%s', async (_case, datalist, id) => {
    gateway.answer({ success: true, datalist })
    expect((await service.getHomeSharePopcorn(7, '12')).id).toBe(id)
  })
})

it('reports a picture that could not be uploaded', async () => {
  const process = vi.fn()
  // Put in place after the gateway's setup, and only for this test: `beforeEach` sets up the
  // gateway anew for the next one.
  Object.assign(registries.util, {
    upload: {
      async pictures(_addresses: string[], onProgress: (address: string, percent: number) => void) {
        onProgress('', 25)
        throw { errorMessage: '空间已满' }
      },
    },
  })
  // The promise resolves although the upload fails; the failure arrives only as the fourth
  // argument of the last report.
  await service.uploadImage(7, 'avatarUrl', process)
  expect(process.mock.calls).toEqual([
    [25, false],
    [0, true, undefined, { errorMessage: '空间已满' }],
  ])
})
