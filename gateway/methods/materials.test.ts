/*
 * Starts a test gateway and checks over HTTP who may see, save, replace, favourite, list and count
 * materials. Five people are signed in before the first test, and the helpers act with their
 * sessions. The tests share this gateway and its data, so they look for the ids and names they
 * know instead of comparing whole lists, and a test that changes the company sets it back. Opening
 * a material is more than reading: it settles which of several equal ones a later save means and
 * marks a favourite as seen.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { startTestGateway } from '../testing'
import { md5, uploadFile } from '../testUploads'

const spread = 'tamsel.drovane.spread.'
const specimen = `${spread}material.specimen.`
const usermt = `${spread}material.usermt.`
const stats = `${spread}material.stats.`

/** Of an answer. */
type Row = { [name: string]: never }

let gateway: Awaited<ReturnType<typeof startTestGateway>>
const mobiles = {
  owner: '13800001001',
  customer: '13800001002',
  /** Of the sales department. */
  salesman: '13800001101',
  designer: '13800001106',
  administrator: '13800001115',
}
type Person = keyof typeof mobiles
/**
 * Filled before the tests run; the cast lets the object start empty.
 */
const sessions = {} as { [person in Person]: string }
const uids = {} as { [person in Person]: number }
let company: number
let sales: number

beforeAll(async () => {
  gateway = await startTestGateway()
  for (const person of Object.keys(mobiles) as Person[]) {
    sessions[person] = await gateway.signIn(mobiles[person])
    uids[person] = (
      await gateway.call(`${spread}manage.manager.get_by_uid`, { session: sessions[person] })
    ).data.uid
  }
  const tree = await gateway.call(`${spread}manage.authorize.get_employee_group`, {
    session: sessions.owner,
    owner_uid: uids.owner,
  })
  company = tree.data.id
  // Finds the department by name in the owner's tree. If it were missing, reading its id would
  // throw here, before any test starts.
  sales = tree.data.childrens.find(({ groupName }: Row) => groupName === '销售部').id
})
afterAll(() => gateway.close())

/**
 * The parameters come after the session, so a test could replace even that.
 */
const as = (person: Person, method: string, params: object = {}) =>
  gateway.call(method, { session: sessions[person], ...params })

/** Answers the envelope. */
async function save(person: Person, fields: object) {
  // A new material in the company by default. The given fields come last and win, such as an etag
  // that names the content to be replaced.
  const form = { session: sessions[person], etag: '', owner_gid: company, cover: '', ...fields }
  // A form carries texts only, so ids and attributes are turned into text here.
  const body = new URLSearchParams(Object.entries(form).map(([name, value]) => [name, String(value)]))
  return (await fetch(`${gateway.address}/drovane/file/gen/material`, { method: 'POST', body })).json()
}

/**
 * Yields undefined when the person may not see the material or it is gone, and many tests take
 * that as the refusal. The call also counts as opening, which the saves by digest depend on.
 */
const open = async (person: Person, id: number) => (await as(person, `${specimen}get_by_id`, { id })).data
const ids = ({ datalist }: { datalist: { id: number }[] }) => datalist.map(({ id }) => id)
const page = (text: string) => `<page><p>${text}</p></page>`

/**
 * Numbers both the name and the content. The etag of a material is the MD5 of its content, so
 * equal contents would make one stand for the other in lookups by etag.
 */
let count = 0
const newMaterial = async (person: Person = 'owner', fields = {}): Promise<number> =>
  (await save(person, { name: `样册${++count}.ol`, content: page(`第${count}本`), ...fields })).data

const noRight = { success: false, error_code: '403', errorMessage: '没有权限' }

describe('the rights on a material of a company', () => {
  // The rights are bits in one number: 127 sets the lowest seven, and 63 the same without 64.
  const all = 127
  const made = 63
  // 3 is 1 + 2 and 5 is 1 + 4, so staff and outsiders share the lowest bit and differ in the next
  // two. Undefined means that the material does not open at all.
  const [inside, outside, none] = [3, 5, undefined]

  // A row holds the scope, who is named as a reader, and the expected rights in the order of the
  // people listed further down.
  it.each([
    ['public', 1, 'nobody', [all, all, inside, inside, outside]],
    ['public on condition', 2, 'nobody', [all, all, inside, inside, outside]],
    ['for everybody inside', 3, 'nobody', [all, all, inside, inside, none]],
    ['for a department', 3, 'sales', [all, all, inside, none, none]],
    ['for a user from outside', 3, 'customer', [all, all, none, none, outside]],
    ['private', 4, 'nobody', [all, all, none, none, none]],
  ])('%s', async (_case, scope, named, expected) => {
    const id = await newMaterial()
    const authUids = named === 'customer' ? [uids.customer] : []
    const authRoleids = named === 'sales' ? [sales] : []
    // Every later save sends empty lists.
    for (const readers of [
      { authUids, authRoleids },
      { authUids: [], authRoleids: [] },
    ]) {
      // The second round names nobody, yet the expectations stay those of the first: an empty list
      // must not take away the readers named before.
      const answer = await as('owner', `${specimen}edit_scope`, { request: { id, scope, ...readers } })
      expect(answer).toMatchObject({ success: true })
    }

    const people: Person[] = ['owner', 'administrator', 'salesman', 'designer', 'customer']
    // One record, newest first: the material made a moment ago is that record for whoever may see
    // it.
    const query = { ownerGid: company, currentPage: 1, pageSize: 1, orderBy: 'id desc' }
    for (const [index, person] of people.entries()) {
      expect((await open(person, id))?.ipermission, person).toBe(expected[index])
      // What opens must be listed and what does not open must be missing, so both ways of reading
      // are held to the same rights.
      const listed = ids(await as(person, `${specimen}get_authorized_list`, { query })).includes(id)
      expect(listed, person).toBe(expected[index] !== undefined)
    }
  })

  it('belong to its maker, too, but for the management', async () => {
    const id = await newMaterial('salesman')
    // The salesman made it, but the company's owner is its manager, and the maker lacks the bit
    // 64.
    expect(await open('salesman', id)).toMatchObject({
      ipermission: made,
      managerUid: uids.owner,
      ownerGid: company,
    })
    expect((await open('designer', id)).ipermission).toBe(inside)
    // The form names the company by default, and the customer is no member of it.
    expect(await save('customer', { name: 'x.ol', content: page('x') })).toMatchObject(noRight)
  })

  it('end outside where the company shows its materials to members only', async () => {
    const id = await newMaterial()
    const edit = (attribute: number) =>
      as('owner', 'rzk.basic.user.group.edit', { id: company, request: { attribute } })
    // With this attribute the company keeps its materials to its members.
    await edit(2 ** 28)
    // Both answers are collected before the attribute is reset and compared only afterwards. A
    // failing expectation in between would leave the company closed for the tests that follow.
    const seen = [await open('customer', id), (await open('salesman', id)).ipermission]
    await edit(0)
    expect(seen).toEqual([undefined, inside])
  })

  it.each([
    ['edit', { request: { name: 'mine' } }],
    ['edit', { request: { attribute: 0 } }],
    ['reset_attribute', { attribute: 2 }],
    ['edit_scope', {}],
    ['delete_by_id', {}],
  ])('refuse strangers and plain members: %s', async (method, params) => {
    // Scope 4 gives plain members no rights, so the salesman is as much a stranger to this
    // material as the customer.
    const id = await newMaterial()
    await as('owner', `${specimen}edit_scope`, { request: { id, scope: 4 } })
    const before = await open('owner', id)
    for (const person of ['customer', 'salesman'] as const) {
      // The uid claims to be the owner's, which must not help. The request suits edit_scope, and
      // the parameters of a row replace it where the method needs something else.
      const given = { id, uid: uids.owner, request: { id, scope: 1 }, ...params }
      expect(await as(person, specimen + method, given)).toMatchObject(noRight)
    }
    // Refusing is not enough: the material must also be exactly as it was.
    expect(await open('owner', id)).toEqual(before)
  })
})

describe('saving a designed material', () => {
  it('again keeps the id, and nobody writes over what somebody else has saved', async () => {
    const [first, second, third] = ['一', '二', '三'].map(page)
    const { data: id } = await save('owner', { name: '新品.ol', content: first })
    // The etag is the digest of the content that the sender started from, and so names the version
    // he means to replace.
    const again = { name: '新品.ol', etag: md5(Buffer.from(first)) }
    expect(await save('owner', { ...again, content: second })).toEqual({ success: true, data: id })
    // The dot in "v1.2" must not be taken for the start of an extension: the name ends up as
    // "v1.2.ol".
    expect((await as('owner', `${specimen}edit`, { id, request: { name: '新品 v1.2' } })).data).toBe(id)

    const { etag: present } = await open('owner', id)
    // The salesman sends the current digest, so it is the missing right that stops him and not an
    // old version.
    expect(await save('salesman', { ...again, etag: present, content: third })).toMatchObject(noRight)
    // The digest is still that of the first content, which the second has replaced. The owner has
    // the right, but his version is out of date.
    expect(await save('owner', { ...again, content: third })).toMatchObject({
      success: false,
      errorMessage: '样册已被修改，请重新打开',
    })
    expect(await open('owner', id)).toMatchObject({ name: '新品 v1.2.ol', source: second, status: 1 })
  })

  it('finds the right one of two with the same content: by name, then by what was opened last', async () => {
    const content = page('同样的内容')
    const etag = md5(Buffer.from(content))
    const saved = async (name: string) => (await save('owner', { name, content })).data
    // Three materials share one digest, and two of them share their name as well, so neither
    // digest nor name alone tells them apart.
    const [spring, summer, other] = [await saved('春.ol'), await saved('夏.ol'), await saved('夏.ol')]

    expect((await save('owner', { name: '春.ol', etag, content: page('春') })).data).toBe(spring)
    // The name fits two, so the one opened last has to be taken.
    await open('owner', summer)
    expect((await save('owner', { name: '夏.ol', etag, content: page('夏') })).data).toBe(summer)
    await open('owner', other)
    // The first two hold other contents by now. The third is the one left with this digest, and a
    // new name must not keep the save from finding it.
    expect((await save('owner', { name: '改了名.ol', etag, content: page('秋') })).data).toBe(other)
  })

  it('never lands in another one with the same content when somebody else was faster', async () => {
    const content = page('两本空白')
    const etag = md5(Buffer.from(content))
    const saved = async (name: string) => (await save('owner', { name, content })).data
    const [mine, other] = [await saved('甲.ol'), await saved('乙.ol')]
    await open('owner', mine)
    // Both have opened the same one of the two equal materials, and the administrator saves first.
    await open('administrator', mine)
    expect((await save('administrator', { name: '甲.ol', etag, content: page('新') })).data).toBe(mine)
    // The digest now fits only the second material. Falling back to it would overwrite a piece
    // that the owner did not open, so the save has to fail.
    expect((await save('owner', { name: '甲.ol', etag, content: page('旧') })).success).toBe(false)
    expect((await open('owner', other)).source).toBe(content)
  })

  it('takes every form as it is, and counts its pages', async () => {
    // Each form comes with the pages expected of it: two children make two, one page element or a
    // list of one makes one, and broken or empty content none. The second mixes quotes, an entity,
    // a line break, a plus and a percent sign, which a careless decoding of the form would change.
    const contents = [
      [JSON.stringify({ children: [{ struct: {} }, { struct: {} }] }), 2],
      [`${page('“引号”&amp; \r\n 空格 +%')}<music src='https://a.example/b.mp3'/>`, 1],
      ['[{"type":"image","url":"video:1"}]', 1],
      ['{broken', 0],
      ['', 0],
    ] as const
    for (const [content, pages] of contents) {
      const id = await newMaterial('owner', { content })
      expect((await open('owner', id)).source).toBe(content)
      const { data } = await as('owner', `${stats}get_stats`, { id })
      // The figures hold one entry for each page, which makes the count visible from outside.
      expect(data.innerPageStats.subKeyList).toHaveLength(pages)
    }
  })

  it('is taken when it is large only if the address says who sends it', async () => {
    // Each of the 200,000 characters takes three bytes and, percent-encoded, nine characters, so
    // the body has about 1.8 million.
    const content = page('图'.repeat(200_000))
    const send = (address: string) => {
      const body = new URLSearchParams({ session: sessions.owner, name: '大.ol', content })
      return fetch(`${gateway.address}/drovane/file/gen/material${address}`, { method: 'POST', body })
    }
    // The session is in the body here as well, but for a body of this size that does not count.
    expect(await (await send('')).json()).toMatchObject({ error_code: '1088' })
    const { data } = await (await send(`?session=${sessions.owner}`)).json()
    expect((await open('owner', data)).source).toBe(content)
  })

  it('needs a content, unless it is live and may get its pages later', async () => {
    // The word itself, as a form holds it when an undefined value was turned into text. It must
    // count as no content.
    const content = 'undefined'
    expect(await save('owner', { name: '空.ol', content })).toMatchObject({
      errorMessage: '缺少参数 content',
    })
    // The attribute 2 ** 27 marks the material as live, and the same content is then stored as an
    // empty list of pages.
    const live = await save('owner', { name: '直播.ol', content, attribute: 2 ** 27 })
    expect((await open('owner', live.data)).source).toBe('[]')
  })
})

describe('the information of a material', () => {
  it('changes where it is given, and some of it can be cleared', async () => {
    const id = await newMaterial()
    const edit = (request: object) => as('owner', `${specimen}edit`, { id, request })
    // Five characters a thousand times: 5000 in all, which must come back uncut.
    const long = '很长的说明'.repeat(1000)
    const cover = `${gateway.address}/oss/cover/a.jpg`
    // The word is 8,606,711,808 and needs more than 32 bits. Bitwise operators of JavaScript would
    // cut it down to 2 ** 24.
    const word = 2 ** 33 + 2 ** 24
    await edit({
      name: '木材.',
      cover,
      tag: '实木,新品',
      attribute: word,
      description: long,
      startTime: 5,
      lat: 30.2,
    })
    // An empty name, an empty attribute and a cover from the device's own files change nothing,
    // while an empty description clears the old one.
    await edit({ name: '', cover: 'file:///a.jpg', attribute: '', description: '', location: '杭州' })
    // What is read afterwards comes from storage and not from the memory of the running gateway.
    await gateway.restart()

    // The name was sent with a trailing dot, which gives way to the extension. Tag, attribute and
    // latitude are from the first edit, description and location from the second.
    const expected = {
      name: '木材.ol',
      tag: '实木,新品',
      attribute: word,
      description: '',
      location: '杭州',
      lat: 30.2,
    }
    // The gateway has got another port meanwhile.
    expect(await open('owner', id)).toMatchObject({
      ...expected,
      cover: `${gateway.address}/oss/cover/a.jpg`,
    })
    // A zero clears the attribute, unlike the empty text before.
    await edit({ attribute: 0, description: long })
    expect(await open('owner', id)).toMatchObject({ attribute: 0, description: long })
    expect(await edit({ attribute: -1 })).toMatchObject({ errorMessage: '参数 request.attribute 有误' })
  })
})

describe('an uploaded file', () => {
  // Describes an upload as the helper takes it. The address is read at each use, because a restart
  // changes it.
  const file = (name: string, text: string, person: Person = 'owner') => ({
    address: gateway.address,
    session: sessions[person],
    name,
    content: Buffer.from(text),
  })

  it('goes to the group of the phone that signed the computer in, whatever the app in its browser shows', async () => {
    const codeAddress = `${gateway.address}/local/qr`
    const { data: code } = await (await fetch(codeAddress, { method: 'POST' })).json()
    // Puts a blank before the last four characters, so "abcdefgh" becomes "abcd efgh". The gateway
    // has to accept a token in this form.
    const scanned = { session: sessions.owner, qrToken: code.qrToken.replace(/(?=.{4}$)/, ' ') }
    // The cookie tells which group the phone is working in.
    const phone = { headers: { Cookie: `group=${company}` } }
    await gateway.call(`${spread}manage.passport.qrCodeLogining`, scanned, phone)
    await gateway.call(`${spread}manage.passport.confirmQRCodeLogin`, scanned, phone)
    const { data: computer } = await (await fetch(`${codeAddress}/${code.token}`)).json()

    const plan = { ...file('计划.docx', 'plan'), session: computer.session }
    // The computer claims group 0 in its cookie, both for the upload and for the update. The
    // material must still end up in the company, the group of the phone.
    await uploadFile(plan, {}, { Cookie: 'group=0' })
    const params = { session: computer.session, etag: md5(plan.content), specimen: {} }
    const { data: id } = await gateway.call(`${specimen}update`, params, { headers: { Cookie: 'group=0' } })
    expect(await open('owner', id)).toMatchObject({ name: '计划.docx', status: 1, ownerGid: company })
  })

  it('is a draft when it is asked for, and a material as soon as something is saved for it', async () => {
    const price = file('价目.xlsx', 'prices')
    const etag = md5(price.content)
    await uploadFile(price)
    // The customer has not uploaded this content, so he gets a success without data and no draft.
    expect(await as('customer', `${specimen}getByETag`, { etag, owner_gid: 0 })).toEqual({ success: true })

    const { data: draft } = await as('owner', `${specimen}getByETag`, { etag, owner_gid: 0 })
    // Status 0 is the draft. The size is that of the six bytes of "prices".
    expect(draft).toMatchObject({ name: '价目.xlsx', status: 0, ownerGid: 0, size: 6 })
    const list = async () =>
      ids(await as('owner', `${specimen}get_owner_list`, { query: { currentPage: 1, pageSize: 50 } }))
    expect(await list()).not.toContain(draft.id)

    // The name is given without an extension, and the one of the uploaded file is kept.
    const saved = await as('owner', `${specimen}update`, {
      uid: uids.owner,
      etag,
      specimen: { name: '春季价目' },
    })
    expect(saved.data).toBe(draft.id)
    // Saving turned the same record into a material; its id did not change.
    expect(await list()).toContain(draft.id)
    expect(await open('owner', draft.id)).toMatchObject({ name: '春季价目.xlsx', status: 1 })
  })

  it('takes the place of the one that it was made from', async () => {
    const [first, second] = [file('快编.qol', page('旧')), file('1.qol', page('新'))]
    await uploadFile(first)
    const etag = md5(first.content)
    const { data: id } = await as('owner', `${specimen}update`, { etag, specimen: { description: '相册' } })
    // The edit_etag names the content to be replaced. Id, name and description stay, and the new
    // file brings its digest and source.
    await uploadFile(second, { edit_etag: etag })
    expect(await open('owner', id)).toMatchObject({
      name: '快编.qol',
      etag: md5(second.content),
      source: page('新'),
      description: '相册',
    })
  })

  it('replaces nothing that somebody else has replaced meanwhile', async () => {
    const inCompany = { cookie: `group=${company}` }
    const first = file('报价单.xlsx', 'prices of March')
    const etag = md5(first.content)
    await uploadFile(first, {}, inCompany)
    const information = { etag, specimen: { description: '三月' } }
    const { data: id } = await gateway.call(
      `${specimen}update`,
      { session: sessions.owner, ...information },
      { headers: inCompany },
    )
    const [fast, slow] = [file('四月.xlsx', 'April', 'administrator'), file('五月.xlsx', 'May')]
    // Both open the material before either replaces it, so both uploads start from the same
    // version.
    await open('owner', id)
    await open('administrator', id)
    await uploadFile(fast, { edit_etag: etag }, inCompany)
    // The same upload once more, as after a lost answer. The digest that it replaces is gone by
    // now, but since the result stands already it must not fail.
    await uploadFile(fast, { edit_etag: etag }, inCompany)
    await expect(uploadFile(slow, { edit_etag: etag }, inCompany)).rejects.toThrow('样册已被修改，请重新打开')
    expect(await open('owner', id)).toMatchObject({ name: '报价单.xlsx', etag: md5(fast.content) })
    // Neither the content that was replaced nor the refused one may be left over as a material of
    // its own. A draft or no answer at all is allowed, hence the check against status 1.
    for (const { content } of [first, slow]) {
      const answer = await as('owner', `${specimen}getByETag`, { etag: md5(content), owner_gid: company })
      expect(answer.data?.status).not.toBe(1)
    }
  })

  it('replaces the one with its name among those with the same content', async () => {
    const [content, changed] = ['两份一样的', '改过的一份'].map(page)
    const [one] = [await newMaterial('owner', { name: '甲.ol', content })]
    const other = await newMaterial('owner', { name: '乙.ol', content })
    // Both materials have this digest, so the name of the uploaded file has to decide.
    await uploadFile(file('甲.ol', changed), { edit_etag: md5(Buffer.from(content)) })
    expect((await open('owner', one)).source).toBe(changed)
    expect((await open('owner', other)).source).toBe(content)
  })

  it('is renamed and deleted in whichever group it lies, by who may do so', async () => {
    const { etag, id } = await open('owner', await newMaterial('salesman'))
    // Names the material by its etag alone; no group is sent, so the gateway has to find it in the
    // company by itself.
    const edit = (person: Person, method: string) =>
      as(person, specimen + method, { uid: uids[person], etag, specimen: { name: '改名' } })
    // The designer may read the material but neither rename nor delete it. The refused deletion
    // comes before the administrator's changes, which need the material in place.
    for (const method of ['update', 'delete']) expect(await edit('designer', method)).toMatchObject(noRight)
    expect(await edit('administrator', 'update')).toEqual({ success: true, data: id })
    expect(await open('owner', id)).toMatchObject({ name: '改名.ol' })
    expect(await edit('administrator', 'delete')).toEqual({ success: true, data: true })
    expect(await open('owner', id)).toBeUndefined()
  })
})

describe('favourites and history', () => {
  // Reads one person's relations. With another uid, the person looks at the list of somebody else.
  const relations = (person: Person, relTypes: number[], uid = uids[person]) => {
    const query = {
      relTypes,
      checkUserRel: true,
      currentPage: 1,
      pageSize: 50,
      orderBy: 'rank desc ,edate desc',
    }
    return as(person, `${usermt}get_list`, { uid, query })
  }
  // Relation 1 is the favourite. The entry is undefined once the customer no longer has it.
  const find = async (id: number) =>
    (await relations('customer', [1])).datalist.find(({ mtid }: { mtid: number }) => mtid === id)

  it('tell what changed and what is gone', async () => {
    const id = await newMaterial()
    // The uid is the owner's, but the favourite must go to the customer, whose session it is.
    expect(await as('customer', `${specimen}favorite`, { uid: uids.owner, id })).toMatchObject({ data: true })
    // Repeated on purpose: the same person must be counted once.
    await as('customer', `${specimen}favorite`, { id })
    expect(await open('owner', id)).toMatchObject({ favoNum: 1 })
    const events = await fetch(`${gateway.address}/local/events?session=${sessions.owner}`)
    let received = ''
    // An event stream does not end by itself, so reading stops at the first data. The favourites
    // were set before the stream was opened, so the event must have been kept for the owner.
    for await (const chunk of events.body!) {
      received += new TextDecoder().decode(chunk)
      if (received.includes('data:')) break
    }
    expect(received).toContain('com.tamsel.selvane.specimen.favorite')
    expect(await find(id)).toMatchObject({
      invalid: false,
      updated: false,
      material: { id, userRelTypes: [1] },
    })

    await as('owner', `${specimen}edit`, { id, request: { name: '改过' } })
    // The favourite shows the new name and is marked as updated until the customer opens the
    // material.
    expect(await find(id)).toMatchObject({ updated: true, material: { name: '改过.ol' } })
    await open('customer', id)
    expect(await find(id)).toMatchObject({ updated: false })

    await as('owner', `${specimen}edit_scope`, { request: { id, scope: 4 } })
    // Renamed only after the customer has lost sight of it, so the new name must not reach him.
    await as('owner', `${specimen}edit`, { id, request: { name: '机密' } })
    const gone = await find(id)
    // The entry stays, marked as invalid, with the last name that he was able to see and without
    // the etag.
    expect(gone).toMatchObject({ invalid: true, updated: false, material: { id, name: '改过.ol' } })
    expect(gone.material).not.toHaveProperty('etag')
    const findBy = async (search: object) => {
      const query = { relTypes: [1], ...search }
      const { datalist } = await as('customer', `${usermt}get_list`, { uid: uids.customer, query })
      return datalist.map(({ mtid }: Row) => mtid)
    }
    await as('owner', `${specimen}edit`, { id, request: { description: '底价', tag: '内部' } })
    // A hit would betray what the hidden material says now, even if the entry itself showed
    // nothing of it. So neither the new description, name nor tag may find it.
    for (const search of [{ keywords: '底价' }, { keywords: '机密' }, { name: '机密' }, { tags: ['内部'] }]) {
      expect(await findBy(search), JSON.stringify(search)).not.toContain(id)
    }
    // The name that he saw last still finds the entry.
    expect(await findBy({ keywords: '改过' })).toContain(id)
    await as('owner', `${specimen}delete_by_id`, { id })
    // Deleting the material does not remove the entry either; that takes the customer's own call
    // below.
    expect(await find(id)).toMatchObject({ invalid: true })
    await as('customer', `${usermt}delete_by_mtid`, { mtid: id, rel_type: 1 })
    expect(await find(id)).toBeUndefined()
  })

  it('of others are shown as far as the reader may see the materials, their history never', async () => {
    const [shown, hidden] = [await newMaterial(), await newMaterial()]
    for (const id of [shown, hidden]) {
      await as('salesman', `${specimen}favorite`, { id })
      // Relation 3 is the history of views.
      await as('salesman', `${usermt}add`, { mtid: id, rel_type: 3 })
    }
    // From here on the customer cannot see the second material, though the salesman still can.
    await as('owner', `${specimen}edit_scope`, { request: { id: hidden, scope: 3 } })

    const favourites = (await relations('customer', [1], uids.salesman)).datalist
    // The salesman has two favourites, and the customer sees the one that he could open himself.
    expect(favourites.map(({ mtid }: Row) => mtid)).toEqual([shown])
    expect((await relations('customer', [3], uids.salesman)).datalist).toEqual([])
    const query = { relTypes: [1], checkUserId: uids.salesman }
    // With checkUserId the relations shown beside the material are those of the salesman, not of
    // the customer who reads the list.
    const { datalist } = await as('customer', `${usermt}get_list`, { uid: uids.salesman, query })
    expect(datalist[0].material.userRelTypes).toEqual([1])
  })

  it('do not take a view for a favourite, or protected materials would ask nobody for his number', async () => {
    const id = await newMaterial()
    const params = { mtid: id, uid: uids.customer }
    await as('customer', `${usermt}add`, { mtid: id, rel_type: 3 })
    // Only a view exists so far, and the answer must come without data, or the view would pass for
    // a favourite.
    expect(await as('customer', `${usermt}get`, params)).toEqual({ success: true })
    await as('customer', `${specimen}favorite`, { id })
    expect((await as('customer', `${usermt}get`, params)).data.id).toBeGreaterThan(0)

    const { datalist } = await as('owner', `${spread}material.cdrs.queryViewUser`, { materialId: id })
    // The view is not lost: the owner finds the customer among those who have looked at the
    // material.
    expect(datalist).toMatchObject([{ uid: uids.customer, name: '周雨桐' }])
  })
})

describe('lists', () => {
  // A row holds the method, the members of its query and the names it must yield, in this order.
  // The one with two weighted tags expects the tea room first, although its tag is named second.
  it.each([
    [
      'get_owner_list',
      { ownerGid: null, data: { relType: 0 }, noAttributes: [2 ** 27] },
      ['做木工的第二十年.ol'],
    ],
    ['get_owner_list', { ownerType: 1, noAttributes: [2 ** 27] }, ['做木工的第二十年.ol']],
    ['get_list_by_query', { attributes: [2 ** 22] }, ['2026春季新品手册.ol']],
    ['get_list_by_query', { fileName: '价目' }, ['2026春季价目表.xlsx']],
    ['get_for_discovery', { anyTags: ['首页推荐'] }, ['2026春季新品手册.ol']],
    ['get_for_discovery', { anyTags: ['新品^1', '茶室^5'] }, ['茶空间定制.ol', '2026春季新品手册.ol']],
    ['get_for_discovery', { tags: ['民宿', '案例'] }, ['莫干山民宿软装实录.ol']],
    ['get_for_discovery', { industryTags: ['民宿'] }, ['莫干山民宿软装实录.ol']],
    ['get_for_discovery', { keywords: '胡桃 餐桌' }, ['黑胡桃餐厅系列.ol']],
  ])('%s %o', async (method, members, expected) => {
    const query = { currentPage: 1, pageSize: 50, ...members }
    const { datalist } = await as('owner', specimen + method, { uid: uids.owner, query })
    const names = datalist.map(({ name }: Row) => name)
    // Other materials may stand in between, such as those of earlier tests; the expected ones must
    // all be there, in the right order.
    expect(names.filter((name: never) => expected.includes(name))).toEqual(expected)
    // Without this bound a filter that the gateway ignored could pass, since the full list holds
    // the expected names as well.
    expect(names.length).toBeLessThan(15)
  })

  it('page through everything once, count it, and refuse an unknown order', async () => {
    const list = (currentPage: number, orderBy: string) =>
      as('customer', `${specimen}get_for_discovery`, { query: { currentPage, pageSize: 7, orderBy } })
    const { total, aggsData } = await list(1, 'pv desc')
    // The number of pages is rounded up, so a total of 30 makes five pages of seven, the last with
    // two.
    const pages = await Promise.all(
      Array.from({ length: Math.ceil(total / 7) }, (_, index) => list(index + 1, 'pv desc')),
    )
    const found = pages.flatMap(({ datalist }) => datalist)
    // As many different ids as the total: no material is missing, and none is repeated in place of
    // another.
    expect(new Set(found.map(({ id }) => id)).size).toBe(total)
    // The sum reported with the first page covers the whole list and not just that page.
    expect(found.reduce((sum, { pv }) => sum + pv, 0)).toBe(aggsData.pv)
    // The order is to be taken from known names; a text that reaches the query as it stands must
    // be refused.
    expect(await list(1, 'id; DROP TABLE materials')).toMatchObject({
      errorMessage: '参数 query.orderBy 有误',
    })
  })
})

describe('figures', () => {
  const beacon = (event: string, uid: string, bizParams: object) => {
    // The parameters are JSON within the address, as a record that has texts alone requires.
    const record = { t: 'log', event: `orlith/material/${event}`, uid, bizParams: JSON.stringify(bizParams) }
    return fetch(`${gateway.address}/r.png?${new URLSearchParams(record)}`)
  }

  it('come from what the apps report', async () => {
    // Two pages, and so two entries in the figures per page.
    const id = await newMaterial('owner', { content: page('一') + page('二') })
    expect((await beacon('pv', 'uid_1', { key: id, val: 5000 })).status).toBe(200)
    // Together 5000 and 245,000 make 250,000, an average of 125,000 over two views.
    await beacon('pv', 'uid_2', { key: id, val: 245_000 })
    // Pages count from zero, so this is the second one. Its value of nine thousand million is
    // expected back as 1,000,000.
    await beacon('detail', 'uid_1', { key: id, sub_key: 1, val: 9e9 })
    // The material has no page 7, so this report must leave no trace in the figures.
    await beacon('detail', 'uid_1', { key: id, sub_key: 7, val: 1 })
    // No material has this id. The report must neither fail nor disturb the others.
    await beacon('pv', 'uid_1', { key: 999_999, val: 1 })
    // The other way of reporting: the event in the address and its parameters in the body, as JSON
    // within JSON.
    await fetch(`${gateway.address}/r.png?t=log&event=orlith/material/share&uid=uid_1&post_res=`, {
      method: 'POST',
      body: JSON.stringify({ bizParams: JSON.stringify({ key: id, val: 1 }) }),
    })

    expect((await as('salesman', `${stats}get_stats`, { id })).data).toEqual({
      pv: 2,
      uv: 2,
      shareNum: 1,
      avgViewTime: 125_000,
      innerPageStats: {
        subKeyList: [
          { valTotal: 0, docTotal: 1 },
          { valTotal: 1_000_000, docTotal: 1 },
        ],
      },
    })
    expect(await open('owner', id)).toMatchObject({ pv: 2 })
    // Having access to a material does not include its figures, which are for the members of the
    // company.
    expect(await as('customer', `${stats}get_stats`, { id })).toMatchObject(noRight)
  })

  it('are summed up for a group, for its members', async () => {
    const { data } = await as('salesman', `${stats}get_stats_report`, { owner_gid: company })
    expect(data.materialCount).toBeGreaterThan(20)
    const { datalist } = await as('owner', `${spread}manage.manager.get_root_group_list`, { type: 'owner' })
    // A group of type 2 that the owner holds himself. His own figures must equal those of this
    // group, without the company's.
    const own = datalist.find(({ type }: Row) => type === 2).id
    const { uv, pv } = (await as('owner', `${stats}get_stats_report`, { owner_gid: own })).data.dailyAll
    expect((await as('owner', `${stats}get_manager_stats`, { uid: uids.owner })).data).toEqual({ uv, pv })
    // The last seven days are part of all days and cannot exceed them.
    expect(data.dailyAll.pv).toBeGreaterThanOrEqual(data.daily7.pv)
    expect(data.daily7.pv).toBeGreaterThan(0)
    expect(await as('customer', `${stats}get_stats_report`, { owner_gid: company })).toMatchObject(noRight)
  })
})

describe('what stands around the materials', () => {
  it('gives templates by kind, set and tag', async () => {
    const list = async (query: object) =>
      (await as('owner', 'tamsel.shop.assistant.res.tpl.get_list', { style: 'underline', query })).datalist
    const [set] = await list({ attributes: [257] })
    expect(JSON.parse(set.content).size).toEqual({ width: 420, height: 594 })
    // The pages belong to the set found before and are asked for by its id.
    const pages = await list({ relId: set.id, attributes: [2] })
    expect(pages[0]).toMatchObject({ tpl_code: 'page-1-1', rel_id: set.id, tag: '封面' })
    for (const tag of ['推荐', 'A4', '全屏']) {
      expect((await list({ attributes: [1], tags: [tag] })).length).toBeGreaterThan(1)
    }
  })

  it('lists a stream before the film that players take', async () => {
    const query = { fileName: '一张餐桌的诞生', currentPage: 1, pageSize: 1 }
    // The film is found by its file name, and its etag serves as the video id.
    const [video] = (await as('owner', `${specimen}get_list_by_query`, { query })).datalist
    const { data } = await as('customer', `${specimen}getPlayInfo`, { videoId: video.etag })
    expect(data.playInfoList.map(({ format }: Row) => format)).toEqual(['m3u8', 'mp4'])
    // The addresses are fetched as well, so an entry that leads nowhere fails.
    for (const { playURL } of data.playInfoList) expect((await fetch(playURL)).status).toBe(200)
  })

  it('lets a customer and the staff talk about a material, and nobody else listen', async () => {
    const id = await newMaterial()
    // The uid names the customer whose conversation is read, whoever is asking.
    const list = async (person: Person) =>
      (await as(person, `${specimen}get_comment_list`, { uid: uids.customer, id, query: {} })).datalist
    await as('customer', `${specimen}reply_comment`, { id, content: '有现货吗？', dialog_id: 0 })
    const [question] = await list('customer')
    // The reply carries the id of the question, which puts it into the same dialogue.
    await as('salesman', `${specimen}reply_comment`, { id, content: '有', dialog_id: question.id })
    // The newest comes first. The text lies as JSON inside msg.
    expect((await list('owner')).map(({ msg }: Row) => JSON.parse(msg).content)).toEqual(['有', '有现货吗？'])

    const stranger = await gateway.signIn('13800001004')
    const call = (method: string, params: object) =>
      gateway.call(specimen + method, { session: stranger, ...params })
    // Reading gives the stranger an empty list, whereas deleting is refused outright.
    expect((await call('get_comment_list', { uid: uids.customer, id, query: {} })).datalist).toEqual([])
    expect(await call('del_comment', { ids: [question.id] })).toMatchObject(noRight)
  })

  it('keeps folders for their owner, and one material set aside', async () => {
    const folder = (person: Person, method: string, params = {}) =>
      as(person, `${spread}material.folder.${method}`, { user_id: uids[person], ...params })
    const { data } = await folder('owner', 'add', { name: '常用' })
    expect(await folder('customer', 'rename', { id: data.id, name: 'x' })).toMatchObject({ success: false })
    // The name is still the first one, so the refused renaming has changed nothing.
    expect((await folder('owner', 'get')).datalist).toEqual([{ id: data.id, name: '常用' }])

    const { etag, id } = await open('owner', await newMaterial())
    // One set of fields serves all three calls below; the address and the text matter to the
    // e-mail alone.
    const pick = { materialUid: uids.customer, etag, email: 'a@b.example', content: '请看' }
    await as('customer', `${specimen}projectPick`, pick)
    expect((await as('customer', `${specimen}getProjectPick`, pick)).data.id).toBe(id)
    await as('customer', `${specimen}createPickByEmail`, pick)
    // The e-mail is written to a file in the data folder, where the address of the material shows
    // up as its etag with the extension.
    expect(readFileSync(join(gateway.dataFolder, 'outbox.jsonl'), 'utf8')).toContain(`${etag}.ol`)
  })
})
