// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { DesignerUserGroupService } from '@/designer/services/DesignerUserGroupService'
import type { UserGroup } from '@/framework/records'
import { fakeGateway } from './testing'
import { UserGroupService } from './UserGroupService'

/**
 * These two live outside `beforeEach` so that the picture test can program them, while the gateway
 * around them is built anew for each test.
 */
const pictures = vi.fn()
const openMedia = vi.fn()
let gateway: ReturnType<typeof fakeGateway>

beforeEach(() => {
  gateway = fakeGateway({ native: { changeGroup() {}, openMedia }, upload: { pictures } })
  // Id 7 recurs below: in the key `currentGroup:7` and as the owner that makes a group the user's
  // own. Groups of owner 8 belong to somebody else.
  gateway.context.user({ id: 7, name: '陈建国' })
})

const group = (id: number, type: number, ownerId = 8) =>
  ({ id, type, ownerId, groupName: `g${id}` }) as UserGroup
const individual = group(1, 2, 7)

describe('the default group', () => {
  // Type 1 is a company and type 2 an individual group. Companies 4 and 5 are his own, and the
  // later one is expected; company 3 comes first among the companies but has another owner.
  const others = [individual, group(2, 3), group(3, 1), group(4, 1, 7), group(5, 1, 7)]
  it.each([
    ['a stored company stays', group(9, 1), others, 9, 9],
    ['a stored individual group gives way, in the designer not', individual, others, 5, 1],
    ['the last company of his own', null, others, 5, 5],
    ['his own when there is no other', null, [individual], 0, 0],
  ])('%s', async (_case, stored, datalist, inApp, inDesigner) => {
    for (const [Service, id] of [
      [UserGroupService, inApp],
      [DesignerUserGroupService, inDesigner],
    ] as const) {
      // The first service may have stored its choice, which the second would otherwise find and
      // keep.
      gateway.context.remove('currentGroup:7')
      gateway.context.setCurrentGroup(stored)
      // `filterData` writes into the groups it gets, so each service works on its own copy of the
      // table's list.
      gateway.answer({ success: true, datalist: structuredClone(datalist) })
      expect(await new Service().getDefaultGroup()).toMatchObject({ id, shortName: id ? `g${id}` : '陈建国' })
      // The personal group with id 0 is only answered by `getDefaultGroup`, not stored, so there
      // is still no current id.
      expect(gateway.context.getCurrentGroupId()).toBe(id || null)
    }
  })
})

// A failed list request must reject and leave nothing stored, so that the next call asks again and
// can succeed.
it('finds out the current group before something is stored for it, and keeps one that is chosen meanwhile', async () => {
  const service = new UserGroupService()
  gateway.answer({ success: false })
  await expect(service.requireGroup()).rejects.toMatchObject({ success: false })
  gateway.answer({ success: true, datalist: [individual] })
  await service.requireGroup()
  expect(gateway.context.getCurrentGroup()).toMatchObject({ id: 0, type: 2, ownerId: 7 })

  gateway.context.remove('currentGroup:7')
  gateway.answer({ success: true, datalist: [group(4, 1, 7)] })
  // Not awaited yet, so group 2 is chosen while the list is still being fetched. `getDefaultGroup`
  // then finds a current group where there was none and doesn't store company 4 over it.
  const asking = service.requireGroup()
  gateway.context.setCurrentGroup(group(2, 3))
  await asking
  expect(gateway.context.getCurrentGroupId()).toBe(2)
})

it.each([
  ['JSON text', '{"contactPhone":"021-555"}', ['021-555'], '021-555'],
  ['decoded already', { contactPhone: ['1', '2'] }, ['1', '2'], '1'],
])('reads the details of a group: %s', (_case, ext, contactPhone, defaultContactPhone) => {
  const decorated = UserGroupService.filterData({ ...individual, ext })
  expect(decorated.ext).toEqual({ contactPhone, defaultContactPhone, defaultContactEmail: '' })
})

// Text without a brace passes through in the app, while broken JSON becomes an empty record. The
// designer's own filter answers an empty record in all three cases.
it.each([
  ['no JSON', 'abc', 'abc', {}],
  ['none', undefined, undefined, {}],
  ['broken', '{', {}, {}],
])('details of a group that are %s', (_case, ext, inApp, inDesigner) => {
  expect(UserGroupService.filterData({ ...individual, ext }).ext).toEqual(inApp)
  expect(DesignerUserGroupService.filterData({ ...individual, ext }).ext).toEqual(inDesigner)
})

it.each([
  ['an attribute of 0 is sent', { attribute: 0 }, { attribute: 0 }],
  ['other empty fields are not', { description: '', select: false, logo: 'a' }, { logo: 'a' }],
  ['nothing to change', { description: '' }, undefined],
])('saving a group: %s', async (_case, fields, request) => {
  const answer = await new UserGroupService().updateUserGroup({ id: 5, ...fields })
  const [call] = gateway.sent()
  // Without a change there is no call at all, and the method answers true by itself.
  if (request) expect(call[1]).toMatchObject({ id: '5', request })
  else expect([answer, call]).toEqual([true, undefined])
})

// Leaving the argument out sends an empty list, but an empty text leaves the parameter out
// altogether.
it.each([
  ['none', undefined, []],
  ['a text', 'a,b', ['a', 'b']],
  ['an empty text', '', undefined],
])('asks for the contacts with tags: %s', async (_case, tags, sent) => {
  gateway.answer({ success: true, data: {} })
  await new UserGroupService().getContactGroupMembers(tags)
  expect(gateway.sent()[0][1].tags).toEqual(sent)
})

// The second pass meets `ext` already decoded and must not lose it. The type 2 of the row gives
// way to 0, and a missing nickname yields "x".
it('a member keeps his details when his row is decorated again for a contact list', () => {
  const row = { id: 1, userId: 9, nicknamePinyin: 'zhang', tag: ' ', type: 2, ext: '{"job":"a"}' }
  const once = UserGroupService.filterUserXGroupX(row)
  expect(new UserGroupService().convertMap2relationList({ members: [once] })).toMatchObject([
    { to_id: 9, type: 0, ext: { job: 'a' }, tags: [], firstChar: 'x', firstCharEn: '#' },
  ])
})

it('the picture of a group: none picked, uploaded, failed', async () => {
  const service = new UserGroupService()
  openMedia.mockResolvedValue([])
  expect(await service.uploadImage()).toBeUndefined()

  pictures.mockResolvedValueOnce(['a!'])
  expect(await service.uploadImage([{ url: 'a' }])).toBe('a!')
  // The reason for the failure is dropped: callers get the bare text, not an Error, hence `toBe`.
  pictures.mockRejectedValueOnce({})
  await expect(service.uploadImage([{ url: 'a' }])).rejects.toBe('上传头像失败！')
})
