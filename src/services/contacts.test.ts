// @vitest-environment happy-dom
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { registries } from '@/framework/registries'
import { localGateway } from './testing'

/**
 * Accounts that the tests enter the gateway with, each together with the name of the group to act
 * in.
 */
const OWNER = '13800001001'
const SALESMAN = '13800001101'
const DESIGNER = '13800001106'
const COMPANY = '杭州栖木家居有限公司'

/**
 * Both are filled in `beforeAll`, so `services` may be taken apart only inside a test body; at
 * collection time it is still undefined.
 */
let gateway: Awaited<ReturnType<typeof localGateway>>
let services: typeof registries.service

beforeAll(async () => {
  // The services are read from the registries only once the gateway has resolved. The tests share
  // this one gateway, so an entry or a record made by one test is still there for the next.
  gateway = await localGateway()
  services = registries.service
})
afterAll(() => gateway.close())

describe('contacts', () => {
  const cardOf = (uid: number) => services.customer.getCustomerByUid(uid)

  it('belong to the group in which they were added', async () => {
    const { customer } = services
    await gateway.enter(SALESMAN, COMPANY)
    const { id: groupId } = await customer.addContactGroup('展会认识')
    // The uid that comes back is the person's: the lists show it as `to_id`, the card as
    // `customerUid`.
    const uid = await customer.addContact(
      { remarkName: '张伟', contactMobile: '13911112222', job: '采购', wxid: 'zw', tags: ['意向客户'] },
      groupId,
    )
    const { Z } = await customer.getContactsGroupedByLetterAuto('意向客户', '张')
    expect(Z).toMatchObject([{ to_id: uid, firstChar: '张', tags: ['意向客户'], isXGroup: true }])
    expect(await cardOf(uid)).toMatchObject({ isContact: true, customerUid: uid, job: '采购', wxid: 'zw' })
    expect(await customer.getContactsByGroup(groupId)).toMatchObject([{ to_id: uid, selected: false }])
    expect(await customer.getContactGroupList()).toMatchObject([
      { id: groupId, memberNum: 1, firstChar: '展' },
    ])

    // The same account in another group still gets a card with the uid and nickname, but
    // `isContact` is false, since the contact belongs to the company.
    await gateway.enter(SALESMAN, '吴俊杰')
    expect(await cardOf(uid)).toMatchObject({ isContact: false, customerUid: uid, nickname: '张伟' })

    await gateway.enter(DESIGNER, COMPANY)
    // The refused removal comes first, while the contact still exists. The owner then removes the
    // same uid, this time in an array, so both argument forms are used.
    await expect(customer.removeContact(uid)).rejects.toMatchObject({ errorMessage: '没有权限' })
    await gateway.enter(OWNER, COMPANY)
    await customer.removeContact([uid])
    expect(await cardOf(uid)).toBeNull()
  })

  it('are the person’s own in his individual group', async () => {
    const { customer } = services
    await gateway.enter(OWNER, '陈建国')
    // Page 1 with one row gives a follower who is no contact yet, so the gateway's data must hold
    // one from the last 15 days.
    const [fan] = await customer.getFollowListLately(1, 1)
    expect(fan).toMatchObject({ isContact: false, isToFollow: true })
    await customer.addContact({ customerUid: fan.to_id, tags: ['新粉丝'], follow: true })
    // Tags are changed by the id of the row, whereas `addContact` and `removeContact` take the
    // person's uid. Adding "展会" to "新粉丝" and then renaming gives "老朋友,展会", in that order.
    await customer.tagAddBatchAuto([fan.id], ['展会'])
    await customer.renameTagAuto('新粉丝', '老朋友')
    expect(await cardOf(fan.to_id)).toMatchObject({ isContact: true, isCustomer: false, tag: '老朋友,展会' })
    expect(await customer.getTagAggListAuto()).toContainEqual({ tag: '老朋友', count: 1 })
    expect(await customer.getContactListAuto(fan.nickname)).toMatchObject([
      { isContact: true, isFollow: true },
    ])

    await customer.removeContact(fan.to_id)
    await customer.removeFollow(fan.id)
    // He still follows the user, so his row stays in this list after both removals and only the
    // user's own two marks are gone.
    const { isContact, isFollow } = (await customer.getFollowMeList(1, 50)).find(({ id }) => id === fan.id)!
    expect({ isContact, isFollow }).toEqual({ isContact: false, isFollow: false })
  })
})

it('a group loses its last restriction, and keeps its details when the whole record is saved', async () => {
  const { userGroup } = services
  await gateway.enter(OWNER, COMPANY)
  const id = registries.context.getCurrentGroupId()!
  // Bit 28 of the attribute word is what the group reads back as `isMaterialViewMember`.
  await userGroup.updateUserGroup({ id, attribute: 2 ** 28 })
  const group = (await userGroup.getGroup(id))!
  expect(group.isMaterialViewMember).toBe(true)

  await userGroup.updateUserGroup({ ...group, banner: 'https://oss/banner.png' })
  // A zero has to be sent as a value and not dropped as missing, or the bit would stay set. The
  // banner saved just before must survive this partial update, both on the group and in `ext`.
  await userGroup.updateUserGroup({ id, attribute: 0 })
  expect(await userGroup.getGroup(id)).toEqual({
    ...group,
    attribute: 0,
    isMaterialViewMember: false,
    banner: 'https://oss/banner.png',
    ext: { ...(group.ext as object), banner: 'https://oss/banner.png' },
  })
})

it('a short name that was only cut from the name follows it', async () => {
  const { userGroup } = services
  // No entry is made here, so the test runs under the one left by the test before. The name has
  // eight characters and the short name takes the first six.
  const { id } = await userGroup.addUserGroup({ groupName: '长三角木工爱好者' })
  const group = (await userGroup.getGroup(id))!
  expect(group.shortName).toBe('长三角木工爱')
  // The saved record still carries the old short name. It equals the first six characters of the
  // old name, so it is cut anew from the new one.
  await userGroup.updateUserGroup({ ...group, groupName: '江浙沪木工爱好者' })
  expect((await userGroup.getGroup(id))!.shortName).toBe('江浙沪木工爱')
})

it('staff come into departments, and leave the company through its root', async () => {
  const { companyGroup, userGroup } = services
  await gateway.enter(OWNER, COMPANY)
  const company = registries.context.getCurrentGroupId()!
  const { uid } = await companyGroup.addEmployee({ uid: '', name: '唐宁', mobile: '13911115555', email: '' })
  const [sales, design] = await companyGroup.getEmployeeGroupExceptSelf()
  await companyGroup.coverGroup4Staff(uid, [sales.id])
  await companyGroup.moveUsersToGroup(sales.id, design.id, [uid])
  // Without an id the employee list is asked for without naming a department, which is how the
  // last check sees that the person has left the company.
  const isIn = async (id?: number) => (await companyGroup.getEmployeeList(id)).some((one) => one.uid === uid)
  expect([await isIn(sales.id), await isIn(design.id)]).toEqual([false, true])

  await companyGroup.addGroupAdmins(company, [uid])
  expect(await companyGroup.getGroupAdminList(company)).toContainEqual(expect.objectContaining({ uid }))
  const { id } = await companyGroup.getEmployeeGroup()
  // `getEmployeeGroup` gives the root, and removal from it ends the employment, not just a place
  // in one department.
  await companyGroup.removeUsersFromGroup(id, [uid])
  expect(await isIn()).toBe(false)

  await gateway.enter(SALESMAN, COMPANY)
  expect(await userGroup.isGroupAdmin(company)).toBe(false)
  await expect(companyGroup.addUsersToGroup(company, [uid])).rejects.toMatchObject({
    errorMessage: '请联系企业管理员添加',
  })
})

it('remarks on a customer are shared in the company', async () => {
  const { logs } = services
  await gateway.enter(SALESMAN, COMPANY)
  const id = await logs.add(1002, '', '约周五看样')
  await logs.edit(id, '改约周六')
  await gateway.enter(OWNER, COMPANY)
  // `toMatchObject` also compares the length of arrays, so customer 1002 must have no other
  // remarks when this runs.
  expect(await logs.getList(1002)).toMatchObject([{ id, content: '改约周六' }])
  await logs.del(String(id))
  expect(await logs.getList(1002)).toEqual([])
})
