/*
 * Drives a test gateway through its method names, signed in as five people, to pin down who may
 * see and change contacts, contact groups, relations and remarks. One gateway serves the whole run
 * and its data is not reset between tests: contacts added early are picked up by later tests, and
 * a member who is removed stays removed. The order of the tests therefore matters. Many checks ask
 * the same thing as somebody entitled and as somebody who is not, which shows that a refusal comes
 * from the rights and not from a malformed request.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { startTestGateway } from '../testing'

const contact = 'tamsel.drovane.spread.customer.contact.'
const relation = 'rzk.basic.user.rel.'
const members = 'rzk.basic.user.user_x_group.'
/**
 * These ids must match the gateway's test data: the owner's company is looked up by the first one,
 * and the mobiles in beforeAll must belong to the same people.
 */
const owner = 1001
const customer = 1002
const leaver = 1006

let gateway: Awaited<ReturnType<typeof startTestGateway>>
const sessions: Record<string, string> = {}
/**
 * Stays undefined until beforeAll has asked for it, so it can be used inside tests but not while
 * describe blocks are being set up.
 */
let company: number

type Who = 'owner' | 'customer' | 'salesman' | 'designer' | 'leaver'
/**
 * The default for currentGroup is evaluated at each call, so it picks up the company once
 * beforeAll has set it. Params are spread after the session and could replace it.
 */
const as = (who: Who, method: string, params: Record<string, unknown> = {}, currentGroup = company) =>
  gateway.call(
    method,
    { session: sessions[who], ...params },
    { headers: { cookie: `group=${currentGroup}` } },
  )

beforeAll(async () => {
  gateway = await startTestGateway()
  const mobiles = {
    owner: '13800001001',
    customer: '13800001002',
    salesman: '13800001101',
    designer: '13800001106',
    leaver: '13800001103',
  }
  for (const [who, mobile] of Object.entries(mobiles)) sessions[who] = await gateway.signIn(mobile)
  // The company is what this call finds out, so 0 goes into the cookie and owner_uid names whose
  // company is meant.
  const { data } = await as(
    'owner',
    'tamsel.drovane.spread.manage.authorize.get_employee_group',
    { owner_uid: owner },
    0,
  )
  company = data.id
})
afterAll(() => gateway.close())

describe('contacts of a company', () => {
  // Asks for all shared contacts of the company unless params narrow it down; the answer maps a
  // letter to its rows.
  const letters = async (who: Who, params = {}) =>
    (
      await as(who, 'tamsel.drovane.spread.customer.get_group_contacts_grouped_by_letter', {
        owner_gid: company,
        member_uid: owner,
        tags: [],
        ...params,
      })
    ).data

  it('stand under the letter of their name for every member, and for nobody else', async () => {
    const request = {
      remarkName: '张伟',
      contactMobile: '+86 139 1111 2222',
      job: '采购',
      tags: ['意向客户', 'A类,客户'],
      follow: true,
    }
    // The number is written with a country code and blanks, and one of the two tags has a comma of
    // its own.
    const { data: uid } = await as('salesman', `${contact}add_group_contact`, { request, owner_gid: company })
    expect(uid).toBeGreaterThan(owner)

    // Read by a colleague of the one who added the contact, to show that the whole company shares
    // it.
    const map = await letters('designer')
    // The key for names without a letter has to come last, so the order of the keys is part of the
    // answer.
    expect(Object.keys(map).at(-1)).toBe('#')
    const [row] = map.Z
    // A time in milliseconds from within the last minute; a value in seconds would fall far below
    // this bound.
    expect(row.edate).toBeGreaterThan(Date.now() - 60_000)
    // The tags arrive joined by commas, so two tags read like three here. Splitting this string
    // would not give back what was sent.
    expect(row).toMatchObject({
      userId: uid,
      nickname: '张伟',
      nicknamePinyin: 'ZHANG WEI',
      tag: '意向客户,A类,客户',
      type: 3,
    })
    expect(JSON.parse(row.ext)).toMatchObject({ job: '采购' })
    // The name holds no digits, so this keyword can match through the mobile alone. The salesman
    // must get the very same row as the designer.
    expect(await letters('salesman', { keywords: '1111' })).toEqual({ Z: [row] })
    // Tags are compared as a whole: the beginning of one finds nothing.
    expect(await letters('salesman', { tags: ['意向'] })).toEqual({})

    const outside = await as('customer', `${members}get_contact`, { user_id: uid, owner_gid: company })
    expect(outside.errorMessage).toBe('没有权限')
    // Sharing a contact with the company does not make it one of the owner's personal relations.
    const personal = { search: { userId: owner, toId: uid, attributeArray: [2 ** 17, 1] } }
    expect((await as('owner', `${relation}get_user_relation_dto_list`, personal)).datalist).toEqual([])
  })

  it('change only where something was sent, and go only by who added them or an administrator', async () => {
    const add = (who: Who, request: object) =>
      as(who, `${contact}add_group_contact`, { request, owner_gid: company })
    // Sets an address and no job; the next request does the opposite, which makes visible what
    // each of them touches.
    const { data: customerUid } = await add('salesman', {
      remarkName: '丁一',
      contactMobile: '13911113333',
      address: '杭州',
    })
    // The number finds him again.
    expect((await add('designer', { contactMobile: '13911113333', address: '', job: '店长' })).data).toBe(
      customerUid,
    )
    // Reads as the owner, who took no part in either change.
    const read = () => as('owner', `${members}get_contact`, { user_id: customerUid, owner_gid: company })
    const { data } = await read()
    // The second request sent no remarkName, so the first name has to survive.
    expect(data).toMatchObject({ nickname: '丁一', mobile: '13911113333' })
    // The address was sent as an empty string and is gone, while the job was added. A field left
    // out is kept, an empty one is cleared.
    expect(JSON.parse(data.ext)).toEqual({ job: '店长' })

    const remove = (who: Who) =>
      as(who, `${contact}remove_group_contact`, { owner_gid: company, customer_uid: customerUid })
    // Changing the contact did not make the designer the one who added it, so he is refused
    // although his request was the latest.
    expect(await remove('designer')).toMatchObject({ error_code: '403' })
    expect(await remove('salesman')).toMatchObject({ success: true })
    // A contact that is gone is answered with success and no data, not with an error.
    expect(await read()).toEqual({ success: true })
  })

  it('go into contact groups that are the member’s own and do not lie right under the company', async () => {
    const created = await as('salesman', `${contact}add_contact_group`, {
      user_id: owner,
      group_name: '老客户',
      remark: { color: '#88BF42' },
    })
    const { id } = created.data
    // Takes the first shared contact under whatever letter. The first test left at least one
    // behind, so this is not empty.
    const [person] = Object.values(await letters('owner')).flat() as { userId: number }[]
    const put = (who: Who, user_ids: number[]) =>
      as(who, `${contact}add_users_to_groups`, { group_ids: [id], user_ids })
    // Three outcomes for one call: a colleague who does not run the group is refused, a person who
    // is no contact of the company is refused with a reason, and a real contact goes in.
    expect(await put('designer', [person.userId])).toMatchObject({ error_code: '403' })
    expect((await put('salesman', [customer])).errorMessage).toBe('请先将对方添加为联系人')
    expect(await put('salesman', [person.userId])).toMatchObject({ success: true })

    const lists = { owner_gid: company, style: 'camel' }
    const own = await as('salesman', 'rzk.basic.user.group.get_contact_group_list', lists)
    // Compared in full, so a further field or a second group of the salesman would fail here. The
    // count is 1 for the one contact put in above.
    expect(own.datalist).toEqual([{ id, groupName: '老客户', remark: '{"color":"#88BF42"}', memberNum: 1 }])
    const holding = await as('salesman', 'tamsel.drovane.spread.customer.get_contact_belong_to_groups', {
      owner_uid: owner,
      contact_uid: person.userId,
    })
    // Contact groups hang under a container of their own, which keeps them apart from what lies
    // right under the company.
    expect(holding.datalist[0].parentId).not.toBe(company)

    // The same deletion is tried twice: refused while the group holds a contact, accepted once it
    // is empty.
    expect((await as('salesman', `${contact}del_contact_group`, { group_id: id })).errorMessage).toContain(
      '还有联系人',
    )
    await as('salesman', `${contact}remove_users_from_group`, {
      from_group_id: id,
      user_ids: [person.userId],
    })
    expect(await as('salesman', `${contact}del_contact_group`, { group_id: id })).toMatchObject({
      success: true,
    })
  })

  it('stand in contact groups that others help to look after, but only the maker deletes', async () => {
    const group = { user_id: owner, group_name: '展会' }
    const { id } = (await as('salesman', `${contact}add_contact_group`, group)).data
    const [person] = Object.values(await letters('owner')).flat() as { userId: number }[]
    // Fills in the contact group's id, which params may override, as the check on the container
    // does further down.
    const authorize = (who: Who, method: string, params: object) =>
      as(who, `tamsel.drovane.spread.manage.authorize.${method}`, { group_id: id, ...params })
    const groups = async (who: Who) => {
      const answer = await as(who, 'rzk.basic.user.group.get_contact_group_list', { owner_gid: company })
      return answer.datalist.map((listed: { groupName: string }) => listed.groupName)
    }
    // Signing in leaves just a session, so the designer's user id has to be asked for.
    const { uid } = (await as('designer', 'tamsel.drovane.spread.manage.manager.get_by_uid')).data
    // Type 1 makes the designer an administrator of the contact group; the renaming below depends
    // on it.
    const appoint = { user_ids: [uid], type: 1 }
    // Owning the company gives no say over a member's contact group, so the owner cannot appoint
    // anybody there. Its maker can.
    expect(await authorize('owner', 'add_users_to_group', appoint)).toMatchObject({ success: false })
    expect(await authorize('salesman', 'add_users_to_group', appoint)).toMatchObject({ success: true })

    const put = { group_id: id, user_ids: [person.userId] }
    expect(await as('designer', `${contact}add_users_to_group`, put)).toMatchObject({ success: true })
    expect(await authorize('designer', 'rename_group', { group_name: '春展' })).toMatchObject({
      success: true,
    })
    // The new name shows up for the appointed designer and stays out of the owner's list.
    expect(await groups('designer')).toEqual(['春展'])
    expect(await groups('owner')).not.toContain('春展')
    // Empties the group first, so that a refusal below cannot be put down to contacts still in it.
    await as('designer', `${contact}remove_users_from_group`, { ...put, from_group_id: id })
    // Two methods can delete a contact group, and both must keep it for its maker, even against an
    // administrator of the group.
    for (const deletion of [
      () => as('designer', `${contact}del_contact_group`, { group_id: id }),
      () => authorize('designer', 'del_group', {}),
    ]) {
      expect(await deletion()).toMatchObject({ error_code: '403' })
    }

    // What holds the contact groups of all members is for nobody, not even for the owner of the company.
    const container = (await as('salesman', 'rzk.basic.user.group.get', { type: 'id', value: id })).data
      .parentId
    // The method name goes along as the message of expect, so a failure tells which of the two was
    // let through.
    for (const method of ['del_group', 'rename_group']) {
      const params = { group_id: container, group_name: 'x' }
      expect(await authorize('owner', method, params), method).toMatchObject({ error_code: '403' })
    }
    // The refused deletions and renamings must have left the group as it was.
    expect(await groups('designer')).toEqual(['春展'])
  })

  it('stay behind when a member leaves, his contact groups included', async () => {
    // Both names for the group are given, but the removal reads from_group_id.
    const membership = { group_id: company, from_group_id: company, user_ids: [leaver] }
    const group = { user_id: owner, group_name: '带走' }
    const { id } = (await as('leaver', `${contact}add_contact_group`, group)).data
    const [person] = Object.values(await letters('owner')).flat() as { userId: number }[]
    const put = () =>
      as('leaver', `${contact}add_users_to_group`, { group_id: id, user_ids: [person.userId] })
    const read = () => as('leaver', 'tamsel.drovane.spread.customer.get_contacts_by_group', { group_id: id })
    // Done once while he is still a member, so the refusals after his removal can have no other
    // cause.
    await put()
    expect((await read()).data.memberList).toHaveLength(1)
    // Takes the leaver out of the company for the rest of the run; later tests must not count on
    // his membership.
    await as('owner', 'tamsel.drovane.spread.manage.authorize.remove_users_from_group', membership)
    // He still owns the contact group, yet adding to it and reading it are both refused, because
    // its root no longer has him as a member.
    for (const answer of [await put(), await read()]) expect(answer).toMatchObject({ error_code: '403' })
  })

  it('are nobody else’s business until they sign up themselves', async () => {
    const request = { remarkName: '大客户王总', contactMobile: '13911118888', follow: true }
    // Nobody signed in here uses this number, so the person exists merely as the owner's entry.
    // The owner follows him as well, which is what the lists below could give away.
    const { data: uid } = await as('owner', `${contact}add_group_contact`, { request, owner_gid: company })
    const card = (who: Who) => as(who, 'rzk.basic.user.getPartner', { account: uid, type: 'id' })
    // A colleague sees the card under the name the company gave him.
    expect((await card('designer')).data.name).toBe('大客户王总')
    // An outsider gets success without data, and so learns neither a name nor a reason.
    expect(await card('customer')).toEqual({ success: true })
    const add = { request: { customerUid: uid } }
    // Knowing the id is not enough to add him as a contact; the answer is the one for somebody who
    // does not exist.
    expect(await as('customer', `${contact}add_contact`, add)).toMatchObject({ error_code: '404' })
    // Asks whom the owner follows: follow: true sets 32, as the tests on relations show.
    const search = { userId: owner, attribute: 32 }
    const listed = async (page: object) => {
      const asked = { search: { ...search, ...page } }
      const { datalist } = await as('customer', `${relation}get_user_relation_dto_list`, asked)
      return datalist.map(({ to_id }: { to_id: number }) => to_id)
    }
    const known = await listed({})
    // The owner does follow him, so he is missing because the reader may not know of him.
    expect(known).not.toContain(uid)
    // He is the latest: a page that he left short would end the list for its readers.
    expect(await listed({ currentPage: 1, pageSize: 1 })).toEqual(known.slice(0, 1))
    // The count has to leave him out too, or a total one higher than the list would betray him.
    const { total } = await as('customer', `${relation}get_user_relation_list_count`, { search })
    expect(total).toBe(known.length)
  })

  it('share tags that members give and administrators rename', async () => {
    const rows = Object.values(await letters('owner')).flat() as { id: number }[]
    // These are ids of rows, not of people. Two contacts are needed, since the count of the tag is
    // expected to be 2 below.
    const ids = rows.slice(0, 2).map(({ id }) => id)
    await as('designer', `${members}tagOperateBatch`, { ids, tags: ['样品'], operate: 'add' })
    const rename = (who: Who) =>
      as(who, `${members}renameTag`, { owner_gid: company, original: '样品', target: '寄样' })
    // Giving a tag is open to members, but renaming changes it for everybody and takes an
    // administrator.
    expect(await rename('designer')).toMatchObject({ error_code: '403' })
    // A blank counts as empty. Asked as the owner, so that the message is about the name and not
    // about rights.
    for (const target of ['', ' ']) {
      const empty = { owner_gid: company, original: '样品', target }
      expect((await as('owner', `${members}renameTag`, empty)).errorMessage).toBe('标签名称不能为空')
    }
    await rename('owner')
    const { datalist } = await as('designer', `${members}get_tag_agg_list`, { owner_gid: company })
    // Both rows moved to the new name with the one renaming.
    expect(datalist).toContainEqual({ tag: '寄样', count: 2 })
    // The customer sends ids that do exist, so it is his lack of membership that stops him.
    expect(
      (await as('customer', `${members}tagOperateBatch`, { ids, tags: ['x'], operate: 'add' })).error_code,
    ).toBe('403')
  })
})

describe('relations between people', () => {
  // Without a userId in the search the relations are the caller's own. The rows come with names
  // such as to_attribute and to_id.
  const listed = async (who: Who, search: object) =>
    (await as(who, `${relation}get_user_relation_dto_list`, { search, style: 'default' })).datalist

  it('can be followed back, and outlive the contact', async () => {
    const { data: uid } = await as('salesman', `${contact}add_contact`, {
      request: { customerUid: customer, follow: true, tags: ['设计师'] },
    })
    // The customer already has an account, so his own id comes back and nobody new is made.
    expect(uid).toBe(customer)
    // Looks at the relation from the other side: people who follow the customer and whom he does
    // not have as a contact himself. The filter then picks the salesman.
    const [fan] = (await listed('customer', { toAttribute: 32, noAttribute: 2 ** 17 })).filter(
      ({ nickname }: { nickname: string }) => nickname === '吴俊杰',
    )
    // On the customer's side nothing is set yet. The other side holds 32 for following and 2 ** 17
    // for the contact, 131104 together.
    expect(fan).toMatchObject({ attribute: 0, to_attribute: 32 + 2 ** 17, username_pingyin: 'WU JUN JIE' })
    await as('customer', `${relation}attributeOperate`, { id: fan.id, attribute: 32, operate: 'add' })

    // Undoes the contact but not the following: of 131104 just 32 is left, the tags are emptied,
    // and the customer's own 32 stays.
    await as('salesman', `${contact}remove_contact`, { customer_uid: customer })
    const [left] = await listed('salesman', { toId: customer })
    expect(left).toMatchObject({ attribute: 32, to_attribute: 32, tag: '' })
  })

  it('start with what the person gives out himself', async () => {
    // The request names neither mobile nor job, so the values expected below must come from what
    // the customer tells about himself.
    await as('salesman', `${contact}add_contact`, { request: { customerUid: customer, tags: [] } })
    const [{ userRelationXDO }] = await listed('salesman', { toId: customer })
    expect(userRelationXDO).toMatchObject({ mobile: '13800001002', jobTitle: '自由室内设计师' })
  })

  it.each([
    ['his contacts', { userId: owner, attribute: 2 ** 17 }],
    ['all he has to do with', { userId: owner }],
    ['what he holds of one person', { userId: owner, toId: customer, attribute: 32 }],
  ])('stay hidden from others: %s', async (_case, search) => {
    // The count is tried as well as the list, because a number alone would already tell something
    // about the owner.
    for (const method of ['get_user_relation_dto_list', 'get_user_relation_list_count']) {
      expect((await as('salesman', `${relation}${method}`, { search })).errorMessage).toBe('没有权限')
    }
  })

  it('show whom others follow as the reader knows them', async () => {
    const search = { userId: owner, to_attribute: 32 }
    const { total } = await as('salesman', `${relation}get_user_relation_list_count`, { search })
    // No page is asked for, so the list has to be as long as the total.
    const fans = await listed('salesman', search)
    expect(fans).toHaveLength(total)
    // Tags are private to whoever gave them; none of the owner's may show up in rows read by the
    // salesman.
    expect(fans.every(({ tag }: { tag: string }) => tag === '')).toBe(true)
    // Somebody other than the customer, with whom the salesman has had dealings in the tests
    // above.
    const stranger = fans.find(({ to_id }: { to_id: number }) => to_id !== customer)
    const follow = { id: stranger.id, attribute: 32, operate: 'add' }
    // The id of a listed row works for the reader and is refused to the owner, so it must stand
    // for the reader's side of the relation.
    expect(await as('salesman', `${relation}attributeOperate`, follow)).toMatchObject({ success: true })
    expect(await as('owner', `${relation}attributeOperate`, follow)).toMatchObject({ error_code: '403' })
  })
})

describe('remarks', () => {
  const logs = 'rzk.basic.acl.logs.'

  it('belong to the company, and to their author', async () => {
    // ext travels as JSON text inside the request and names the company that shares the remark.
    const request = {
      userId: owner,
      outId: customer,
      content: '约周五看样',
      object: 'partner',
      type: 'remark',
      ext: JSON.stringify({ ownerGid: company }),
    }
    const { data: id } = await as('salesman', `${logs}create`, { request })
    // The customer is no member of the company named in ext, so he cannot write there, not even
    // about himself.
    expect(await as('customer', `${logs}create`, { request })).toMatchObject({ error_code: '403' })

    const search = {
      userId: owner,
      outId: customer,
      currentPage: 1,
      pageSize: 20,
      orderBy: 'id desc',
      groupBy: 'user_id',
    }
    // The designer did not write the remark and gets it as a member of the same company.
    const [remark] = (await as('designer', `${logs}get_list`, { search })).datalist
    expect(remark).toMatchObject({ id, content: '约周五看样', ext: `{"ownerGid":${company}}` })
    expect(await as('customer', `${logs}get_list`, { search })).toMatchObject({ error_code: '403' })

    // Reading is not removing: the designer neither wrote the remark nor runs the company. The
    // owner does run it and may remove what the salesman wrote.
    expect(await as('designer', `${logs}del`, { ids: id })).toMatchObject({ error_code: '403' })
    // Ids are accepted under this name too, and in both calls a single value does for a list.
    expect(await as('owner', `${logs}del`, { 'ids[]': id })).toMatchObject({ success: true })
    expect((await as('designer', `${logs}get_list`, { search })).datalist).toEqual([])
  })
})
