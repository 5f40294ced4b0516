/*
 * Checks company membership, permissions, group records and share codes by calling a test gateway
 * through its public methods. One gateway serves the whole file: `beforeAll` signs everybody in
 * and fills the shared sessions, user ids and group ids, which the tests then read through `as`
 * and `authorize`. Nothing is reset between tests, so what one of them writes is still there for
 * the next, and their order matters.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { startTestGateway } from '../testing'

const spread = 'tamsel.drovane.spread.manage.'
const group = 'rzk.basic.user.group.'

let gateway: Awaited<ReturnType<typeof startTestGateway>>
const sessions: Record<string, string> = {}
let company: number
let social: number
let sales: number
let design: number

/**
 * Keys are the roles the tests speak of, values the mobiles used to sign in. The owner's is also
 * compared with what the member list shows.
 */
const people = {
  owner: '13800001001',
  outsider: '13800001002',
  administrator: '13800001115',
  salesman: '13800001101',
  designer: '13800001106',
}
type Who = keyof typeof people
const uids = {} as Record<Who, number>

/**
 * The default for `currentGroup` is evaluated at each call, so it picks up `company` once setup
 * has assigned it. Until then callers must pass a group themselves, as setup does with 0. The
 * group travels in a cookie, apart from the parameters.
 */
const as = (who: Who, method: string, params: Record<string, unknown>, currentGroup = company) =>
  gateway.call(
    method,
    { session: sessions[who], ...params },
    { headers: { cookie: `group=${currentGroup}` } },
  )
const authorize = (who: Who, method: string, params: Record<string, unknown>) =>
  as(who, `${spread}authorize.${method}`, params)

beforeAll(async () => {
  gateway = await startTestGateway()
  // Signing in comes first, because `as` takes the session from the record being filled here.
  for (const [who, mobile] of Object.entries(people) as [Who, string][]) {
    sessions[who] = await gateway.signIn(mobile)
    uids[who] = (await as(who, `${spread}manager.get_by_uid`, {}, 0)).data.uid
  }
  const { datalist } = await as('owner', `${spread}manager.get_root_group_list`, { type: 'all' }, 0)
  company = datalist.find(({ groupName }: { groupName: string }) => groupName.includes('家居有限')).id
  social = datalist.find(({ type }: { type: number }) => type === 3).id
  // `authorize` has no group argument and falls back to `company`, so it can only be used from
  // here on.
  const tree = (await authorize('salesman', 'get_employee_group', { owner_uid: uids.owner })).data
  expect(tree.id).toBe(company)
  // A department that is not in the tree makes this throw, which stops the setup instead of
  // leaving an undefined id for the tests.
  const find = (name: string) =>
    tree.childrens.find((child: { groupName: string }) => child.groupName === name).id
  sales = find('销售部')
  design = find('设计部')
})
afterAll(() => gateway.close())

describe('who may do what in a company', () => {
  // Each row holds a title, an action and the refusal expected. The actions are functions because
  // the table is built before `beforeAll` runs, when the ids are still undefined. Some rows are
  // chosen to change little: the sales department is renamed to the name it already has, and an
  // empty list of staff is moved.
  it.each<[string, (who: Who) => Promise<{ errorMessage?: string }>, string]>([
    ['renames it', (who) => as(who, `${group}edit`, { id: company, request: { tag: '家居' } }), '没有权限'],
    [
      'adds a department',
      (who) => authorize(who, 'add_group', { parent_id: company, group_name: '财务部' }),
      '没有权限',
    ],
    [
      'renames a department',
      (who) => authorize(who, 'rename_group', { group_id: sales, group_name: '销售部' }),
      '没有权限',
    ],
    [
      'moves staff',
      (who) =>
        authorize(who, 'move_users_to_group', { from_group_id: sales, to_group_id: design, user_ids: [] }),
      '没有权限',
    ],
    [
      'sets departments',
      (who) => authorize(who, 'cover_group_for_staff', { uid: uids.salesman, group_ids: [sales] }),
      '没有权限',
    ],
    [
      'adds staff',
      (who) => authorize(who, 'add_users_to_group', { group_id: company, user_ids: [uids.designer] }),
      '请联系企业管理员添加',
    ],
    [
      'appoints administrators',
      (who) => authorize(who, 'add_users_to_group', { group_id: sales, user_ids: [uids.salesman], type: 1 }),
      '请联系企业管理员添加',
    ],
    [
      'makes a share code',
      (who) =>
        as(who, 'rzk.tp.mtk.create_home_share_popcorn', {
          uid: uids.owner,
          params: { groupId: company, time: 7200 },
        }),
      '没有权限',
    ],
    [
      'opens customer service',
      (who) => authorize(who, 'get_cs_group', { owner_uid: uids.owner }),
      '没有权限',
    ],
  ])('only an administrator %s', async (_case, act, refusal) => {
    // The administrator goes first to prove that the request itself is valid, so the refusals that
    // follow come from who is asking and not from bad parameters.
    expect(await act('administrator')).toMatchObject({ success: true })
    for (const who of ['designer', 'outsider'] as const) expect((await act(who)).errorMessage).toBe(refusal)
  })

  it('keeps the member list of a company inside, but shows everybody who belongs to it', async () => {
    const list = { manager_uid: uids.owner }
    // The exact total depends on the people present at this point. The tests that call
    // `add_employee` come later, and moving them ahead would change it.
    expect((await as('salesman', `${spread}manager.get_employee_list`, list)).total).toBe(16)
    expect(await as('outsider', `${spread}manager.get_employee_list`, list)).toMatchObject({
      error_code: '403',
    })

    // The first member is taken to be the owner, whose mobile a colleague sees. The outsider gets
    // the same entry by nickname, without the mobile.
    const members = async (who: Who) =>
      (await as(who, `${spread}manager.get_user_x_groups`, { group_id: company })).data.members
    expect((await members('salesman'))[0]).toMatchObject({
      type: 1,
      nicknamePinyin: 'CHEN JIAN GUO',
      mobile: people.owner,
    })
    const seen = (await members('outsider'))[0]
    expect(seen).toMatchObject({ nickname: '陈建国' })
    expect(seen).not.toHaveProperty('mobile')
  })

  it('takes over nobody who works elsewhere, though he has no password yet', async () => {
    // The parameter `group` hides the method prefix of the same name inside this helper. `mobile`
    // is declared below it, which works because the helper is first called after that line.
    const add = (who: Who, group: number, fields = {}) =>
      as(who, `${spread}manager.add_employee`, { request: { name: '金晨', mobile, ...fields } }, group)
    const mobile = '13911114444'
    expect(await add('owner', company)).toMatchObject({ success: true })
    // The outsider needs a company of his own, so that he is entitled to add staff there and the
    // refusal can only concern the existing account.
    const own = { request: { type: 1, groupName: '别家公司' } }
    const { id } = (await as('outsider', `${group}create_root_group`, own)).data
    expect((await add('outsider', id, { password: 'mine' })).errorMessage).toContain('已有账号')
  })
})

describe('joining and leaving', () => {
  it('lets everybody join a social group as an ordinary member, himself alone', async () => {
    // `type` is left out of the request altogether when not given, so the last join below shows
    // which role the gateway assigns by default.
    const join = (user_ids: number[], type?: number) =>
      authorize('outsider', 'add_users_to_group', { group_id: social, user_ids, ...(type && { type }) })
    // Two refusals come before the success: adding somebody else, and joining oneself with type 1.
    // The plain join then yields type 2.
    expect(await join([uids.salesman])).toMatchObject({ error_code: '403' })
    expect(await join([uids.outsider], 1)).toMatchObject({ error_code: '403' })
    expect(await join([uids.outsider])).toMatchObject({ success: true })

    const own = { user_id: uids.outsider, group_id: social }
    const membership = await as('outsider', 'rzk.basic.user.user_x_group.get_group_user', own)
    expect(membership.data.type).toBe(2)

    // Leaving is tested and also restores the group. Afterwards the lookup still succeeds, but
    // carries no `data`.
    const leave = { from_group_id: social, user_ids: [uids.outsider] }
    expect(await authorize('outsider', 'remove_users_from_group', leave)).toMatchObject({ success: true })
    expect(await as('outsider', 'rzk.basic.user.user_x_group.get_group_user', own)).toEqual({ success: true })
  })

  it('never lets the owner go, nor lowers a role by adding again', async () => {
    const removal = { from_group_id: company, user_ids: [uids.owner] }
    expect((await authorize('administrator', 'remove_users_from_group', removal)).errorMessage).toBe(
      '不能移除组织的所有者',
    )

    // No type is sent, as for an ordinary member, yet he must still be in the administrator list
    // afterwards. The list is compared in order, with the owner first.
    await authorize('owner', 'add_users_to_group', { group_id: company, user_ids: [uids.administrator] })
    const { datalist } = await authorize('salesman', 'get_group_admin_list', { group_id: company })
    expect(datalist.map(({ uid }: { uid: number }) => uid)).toEqual([uids.owner, uids.administrator])
  })

  it('takes a member who leaves the company out of its departments', async () => {
    // The mobile is written with spaces and expected back without them. Name and nickname differ
    // on purpose, since the employee list is checked for the one and the member list for the
    // other.
    const staff = { name: '试用员工', nickname: '小试', mobile: '139 0000 0001', password: 'secret' }
    const added = await as('administrator', `${spread}manager.add_employee`, {
      request: staff,
      manager_uid: uids.administrator,
    })
    const { uid } = added.data
    await authorize('owner', 'cover_group_for_staff', { uid, group_ids: [sales, design] })
    // The list is fetched anew at every call, so the same helper shows the department before and
    // after the removal.
    const listed = async () =>
      (await as('owner', `${spread}manager.get_employee_list`, { manager_uid: uids.owner, group_id: sales }))
        .datalist
    expect(await listed()).toContainEqual({ uid, name: '试用员工', mobile: '13900000001', avatar: '' })

    const { members } = (await as('owner', `${spread}manager.get_user_x_groups`, { group_id: company })).data
    expect(members).toContainEqual(expect.objectContaining({ userId: uid, nickname: '小试' }))

    // Only the company is named here, yet the person must also be gone from the sales department.
    await authorize('owner', 'remove_users_from_group', { from_group_id: company, user_ids: [uid] })
    expect(await listed()).not.toContainEqual(expect.objectContaining({ uid }))
  })
})

describe('a group record', () => {
  const read = async () =>
    (await as('owner', `${group}get`, { type: 'id', value: company, style: 'camel' })).data

  it('takes the known fields of an edit, with the newer ones at the top', async () => {
    const before = await read()
    // Starts from the whole record as a client would send it back, then changes fields of several
    // kinds. `ownerId` and `type` must keep their old values, while `attribute` is taken. The
    // address is given twice, and the one at the top must win over the one in `ext`.
    const request = {
      ...before,
      firstChar: '栖',
      select: false,
      ownerId: 1,
      type: 3,
      attribute: 2 ** 28,
      ext: { ...JSON.parse(before.ext), defaultContactPhone: 'x', address: '旧地址' },
      address: '新地址',
    }
    await as('administrator', `${group}edit`, { id: company, request })
    const { ext, ...after } = await read()
    expect(after).toMatchObject({ attribute: 2 ** 28, type: 1, ownerId: uids.owner })
    expect(JSON.parse(ext)).toEqual({ ...JSON.parse(before.ext), address: '新地址', banner: '' })

    // Zero has to be stored as a value; treating it as "not given" would leave 2 ** 28 in place.
    await as('administrator', `${group}edit`, { id: company, request: { attribute: 0 } })
    expect((await read()).attribute).toBe(0)
  })

  it('has share codes that keep their subject and group when their time changes', async () => {
    const params = { groupId: company, subject: '展会照片', time: 7200 }
    const created = await as('owner', 'rzk.tp.mtk.create_home_share_popcorn', {
      uid: uids.owner,
      params,
      style: 'camel',
    })
    const { id, popcornValue } = created.data
    // The edit names another group and omits the subject. Of these parameters only `time` may be
    // taken, so the result is the company, the old subject and 86,400. The expiry is set one day
    // ahead, which keeps the code among the valid ones.
    const request = { abateTime: Date.now() + 86_400_000, popcornParams: { groupId: social, time: 86_400 } }
    await as('owner', 'rzk.tp.mtk.edit', { id, request })

    const codes = (who: Who) =>
      as(who, 'rzk.tp.mtk.get_valid_popcorn_list', {
        owner_id: uids.owner,
        popcorn_type: 100,
        style: 'camel',
      })
    const [code] = (await codes('salesman')).datalist
    expect(code).toMatchObject({ id, popcornValue, abateTime: request.abateTime })
    expect(JSON.parse(code.popcornParams)).toEqual({ ...params, time: 86_400 })
    // An outsider gets an empty list here, not an error.
    expect((await codes('outsider')).datalist).toEqual([])
  })
})
