// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import type { UserGroup } from '@/framework/records'
import { Dates } from '@/utils/Dates'
import type { UserRelationDTO } from './contactRecords'
import { CustomerService } from './CustomerService'
import { LogsService } from './LogsService'
import { fakeGateway } from './testing'

const alert = vi.fn()
let gateway: ReturnType<typeof fakeGateway>
let service: CustomerService

beforeEach(() => {
  // The gateway comes first and the service after it, both new for each test, so `sent()` holds
  // the requests of one test. User 7 is the one signed in.
  gateway = fakeGateway({ ui: { alert }, dates: new Dates() })
  gateway.context.user({ id: 7 })
  service = new CustomerService()
})

/**
 * In these tests type 1 is a company and type 2 the individual group. An `ownerId` of 7 is the
 * user himself, 8 somebody else.
 */
const enter = (type: number, ownerId: number) =>
  gateway.context.setCurrentGroup({ id: 5, type, ownerId } as UserGroup)

it('without a current group there are no contacts to ask for', async () => {
  // The method returns before it makes a request, hence the empty list of sent ones.
  expect(await service.getContactsGroupedByLetterAuto()).toEqual({})
  expect(gateway.sent()).toEqual([])
})

it.each([
  ['his own contacts', 2],
  ['the contacts of a company', 1],
])('a failure is told from an empty address book: %s', async (_case, type) => {
  enter(type, 7)
  const failure = { success: false, errorMessage: '系统繁忙' }
  // This one answer serves both calls below.
  gateway.answer(failure)
  // Were the failure swallowed, this call would resolve with {} and look like an address book
  // without contacts.
  await expect(service.getContactsGroupedByLetterAuto()).rejects.toMatchObject(failure)
  await expect(service.getCustomerByUid(9)).rejects.toMatchObject(failure)
})

it('in the company of somebody else a contact is added for its owner', async () => {
  // Owner 8 differs from user 7, so `managerUid: 8` below can only come from the group.
  enter(1, 8)
  await service.addContact({ remarkName: '张伟' }, 3)
  expect(gateway.sent()).toEqual([
    [
      'tamsel.drovane.spread.customer.contact.add_group_contact',
      { request: { remarkName: '张伟', managerUid: 8 }, owner_gid: '5', group_ids: [3], style: 'camel' },
    ],
  ])
})

it('in the individual group it is the user’s own', async () => {
  enter(2, 7)
  // The group id 3 goes unused here: in the individual group `addContact` passes on the customer
  // alone.
  await service.addContact({ remarkName: '张伟' }, 3)
  await service.removeContact(5)
  expect(gateway.sent()).toMatchObject([
    [expect.stringContaining('contact.add_contact'), { request: { remarkName: '张伟', managerUid: 7 } }],
    [expect.stringContaining('contact.remove_contact'), { manager_uid: '7', customer_uid: '5' }],
  ])
})

it.each([
  ['known source', '{"source":"APP_QRCODE","color":"#F5A953"}', { color: '#F5A953', sourceTitle: 'App扫码' }],
  ['unreadable', 'x', { color: expect.stringMatching(/^#/), sourceTitle: '' }],
])('shows a relation: %s', (_case, ext, expected) => {
  // The relation has no name, so the placeholder and its first character are expected. Bit 17 of
  // `attribute` makes him a contact; 32 in `to_attribute` means that he follows the user.
  const relation = { attribute: 2 ** 17, to_attribute: 32, username_pingyin: 'li', userRelationXDO: { ext } }
  // Works in place: the same object is checked afterwards, its `ext` text replaced by a record.
  CustomerService.filterUserRelationDTO(relation as unknown as UserRelationDTO)
  expect(relation).toMatchObject({
    isContact: true,
    isCustomer: false,
    isFollow: false,
    isToFollow: true,
    nickname: '未命名',
    firstChar: '未',
    firstCharEn: '#',
    userRelationXDO: { ext: expected },
  })
})

it('a contact group with an unreadable remark gets a colour and does not spoil the list', async () => {
  // Readable, broken and absent: the first keeps its colour, the second gets some colour, the
  // third stays without one.
  const remarks = ['{"color":"#F5A953"}', 'x', undefined]
  gateway.answer({ success: true, datalist: remarks.map((remark) => ({ groupName: '甲', remark })) })
  const colors = (await service.getContactGroupList()).map(({ color }) => color)
  expect(colors).toEqual(['#F5A953', expect.stringMatching(/^#/), undefined])
})

it('tells the person why no code was sent', async () => {
  // Neither call rejects. They resolve with false and undefined, and each shows the message once,
  // hence two equal alerts.
  gateway.answer({ success: false, error_message: '请先完成验证' })
  expect(await service.getImgCaptcha('138')).toBe(false)
  expect(await service.sendVerifyCodeJava('138')).toBeUndefined()
  expect(alert.mock.calls).toEqual([['请先完成验证'], ['请先完成验证']])
})

it('lists remarks with their time, the broken ones too', async () => {
  enter(1, 8)
  // Months count from 0, so 2 is March. Built in local time, the expected text holds in any time
  // zone.
  const cdate = new Date(2024, 2, 3, 9, 5).getTime()
  // The second row lacks a time and has an unreadable `ext`; it must come out as '' and {} instead
  // of failing the list.
  gateway.answer({ success: true, datalist: [{ cdate, ext: '{"ownerGid":5}' }, { ext: 'x' }] })
  expect(await new LogsService().getList(9, 1, 20, { orderBy: 'cdate', type: 'remark' })).toEqual([
    { cdate: '03月03日 09:05', ext: { ownerGid: 5 } },
    { cdate: '', ext: {} },
  ])
  // The notes are asked for under the company's owner, 8, and the requested order 'cdate' goes out
  // as 'id desc'.
  expect(gateway.sent()[0][1].search).toMatchObject({
    userId: 8,
    orderBy: 'id desc',
    type: 'remark',
  })
})
