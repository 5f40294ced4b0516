/*
 * Follows visitors without an account through the gateway: how they become guests, what they may
 * read, what they must leave behind for it, and when they disappear again. The tests share one
 * gateway with its demo data, in which the owner's materials are looked up by name once at the
 * start. Guests are made through plain form posts, and the sessions they get are then used in
 * ordinary calls. Changes to a material last, so the tests work on different ones where that
 * matters.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { makePdf } from './samplePdf'
import { openDatabase } from './store/database'
import { startTestGateway } from './testing'
import { md5, uploadFile } from './testUploads'

const { Attribute, Scope } = MaterialConstants

const spread = 'tamsel.drovane.spread.'
const specimen = `${spread}material.specimen.`
const usermt = `${spread}material.usermt.`

/**
 * These have to match the demo data to the letter, as ids are found by them. The first is open to
 * guests, the second asks for a contact, the third is closed to them.
 */
const PUBLIC = '莫干山民宿软装实录.ol'
const ASKING = '定制流程与报价申请.ol'
const PRIVATE = '内部价格与折扣表.ol'

let gateway: Awaited<ReturnType<typeof startTestGateway>>
let owner: string
const ids: Record<string, number> = {}

beforeAll(async () => {
  gateway = await startTestGateway()
  owner = await gateway.signIn('13800001001')
  // Tries the ids one by one with the owner's session; numbers without a material answer without
  // data and are passed over.
  for (let id = 1; id < 50; id++) {
    const { data } = await gateway.call(`${specimen}get_by_id`, { session: owner, id })
    if (data) ids[data.name] = id
  }
})
afterAll(() => gateway.close())

/**
 * The guest routes take a plain form and not a call with a method. URLSearchParams writes numbers
 * as text, which makes the cast harmless.
 */
async function post(path: string, fields: object) {
  const body = new URLSearchParams(fields as Record<string, string>)
  return (await fetch(`${gateway.address}/local/${path}`, { method: 'POST', body })).json()
}

/**
 * Undefined when the session may not read the material, as the answer then has no data.
 */
const read = async (session: string, name: string) =>
  (await gateway.call(`${specimen}get_by_id`, { session, id: ids[name] })).data

it('makes a guest only of who has something to read, and finds him again', async () => {
  for (const [name, message] of [
    [PRIVATE, '样册不存在或已删除'],
    ['none', '样册不存在或已删除'],
  ]) {
    // "none" has no id and becomes 9999. It gets the same sentence as the private material, so the
    // answer does not reveal that the latter exists.
    expect(await post('guest', { id: ids[name] ?? 9999 })).toMatchObject({
      success: false,
      errorMessage: message,
    })
  }
  const { data } = await post('guest', { id: ids[PUBLIC] })
  const { etag, source } = await read(data.session, PUBLIC)
  expect(source).toContain('<page>')
  // A guest who brings his session gets the same uid and session back, here with the etag in place
  // of the id.
  expect(await post('guest', { etag, session: data.session })).toEqual({ success: true, data })
  // The owner's session is no guest's, so a new guest is made and the account is not handed out.
  expect((await post('guest', { etag, session: owner })).data.uid).not.toBe(data.uid)
})

it('lets a guest read and be counted, and nothing else', async () => {
  const { session, uid } = (await post('guest', { id: ids[PUBLIC] })).data
  const id = ids[PUBLIC]
  expect(await read(session, PRIVATE)).toBeUndefined()
  // Reading methods stand here beside writing ones: being a guest opens neither the download nor
  // the lists. The code is that of a missing sign-in.
  for (const [method, params] of [
    [`${specimen}favorite`, { id }],
    [`${specimen}get_download_url`, { id }],
    [`${spread}manage.manager.get_by_uid`, {}],
    [`${spread}manage.manager.edit`, { editRequest: { name: '陈建国' } }],
    [`${usermt}get_list`, { query: {} }],
  ] as const) {
    // The second argument of expect names the method when one of them fails.
    expect(await gateway.call(method, { session, ...params }), method).toMatchObject({ error_code: '1088' })
  }
  expect(await (await fetch(`${gateway.address}/local/events?session=${session}`)).json()).toMatchObject({
    error_code: '1088',
  })

  // Records a view; the guest then turns up among the viewers that the owner sees, under a made-up
  // name with four digits.
  expect(await gateway.call(`${usermt}add`, { session, mtid: id, rel_type: 3 })).toMatchObject({ data: true })
  const viewers = await gateway.call(`${spread}material.cdrs.queryViewUser`, {
    session: owner,
    materialId: id,
  })
  const name = expect.stringMatching(/^访客\d{4}$/)
  expect(viewers.datalist).toContainEqual(expect.objectContaining({ uid, name }))
  const known = await gateway.call(`${spread}manage.manager.get_by_uid`, { session: owner, uid })
  expect(known.data).toMatchObject({ uid, name })
})

it('removes guests after a day who did nothing', async () => {
  // Three cases: idle is old and has done nothing, reader is old but has left a view, latest has
  // done nothing but is new. Just the first may go.
  const [idle, reader, latest] = await Promise.all(
    [1, 2, 3].map(async () => (await post('guest', { id: ids[PUBLIC] })).data),
  )
  await gateway.call(`${usermt}add`, { session: reader.session, mtid: ids[PUBLIC], rel_type: 3 })
  const db = openDatabase(gateway.dataFolder)
  // 25 hours, one more than the day that guests are granted.
  const yesterday = Date.now() - 25 * 60 * 60 * 1000
  db.prepare('UPDATE accounts SET cdate = ? WHERE uid IN (?, ?)').run(yesterday, idle.uid, reader.uid)
  // The effect is looked for after a restart, so the guests need no real day to pass.
  await gateway.restart()

  const known = db.prepare('SELECT uid FROM accounts JOIN guests USING (uid) WHERE uid >= ?').pluck()
  // Leaves out guests with lower uids, made by the tests before.
  const first = Math.min(idle.uid, reader.uid, latest.uid)
  expect(known.all(first)).toEqual([reader.uid, latest.uid].sort())
  // Lists rows that point to a missing one; an empty list means that nothing of the removed guest
  // is left dangling.
  expect(db.pragma('foreign_key_check')).toEqual([])
  db.close()
  for (const { session } of [reader, latest]) expect(await read(session, PUBLIC)).toHaveProperty('source')
  expect(
    await gateway.call(`${specimen}get_by_id`, { session: idle.session, id: ids[PUBLIC] }),
  ).toMatchObject({
    error_code: '1088',
  })
})

it('shows the card of who has published something, and of nobody else', async () => {
  const { manager } = await read(owner, PUBLIC)
  const { uid, name, mobile, avatar } = manager
  // toEqual allows no further field, so anything added to the card by accident fails here.
  expect((await post('guest/card', { uid })).data).toEqual({ uid, name, mobile, avatar })
  const guest = (await post('guest', { id: ids[PUBLIC] })).data
  // A guest and a uid that nobody has get the same answer, without data.
  for (const other of [guest.uid, 99999]) {
    expect(await post('guest/card', { uid: other })).toEqual({ success: true })
  }
})

it('hands out title and cover alone until the guest has left what the material asks for', async () => {
  const id = ids[ASKING]
  const { session, uid } = (await post('guest', { id })).data
  // The keys are compared in full, since one more, such as source or etag, would give the material
  // away.
  expect(Object.keys(await read(session, ASKING)).sort()).toEqual(
    ['attribute', 'cover', 'id', 'ipermission', 'name', 'scope'].sort(),
  )
  // Neither a missing number nor an unreadable one unlocks anything, which the next reading
  // confirms.
  expect(await post('guest/contact', { session, id })).toMatchObject({ success: false })
  expect(await post('guest/contact', { session, id, mobile: 'abc' })).toMatchObject({ success: false })
  expect(await read(session, ASKING)).not.toHaveProperty('etag')

  // The number of somebody who has an account: the guest stays who he is.
  expect(await post('guest/contact', { session, id, mobile: '+86 138-0000-1002' })).toMatchObject({
    success: true,
  })
  expect(await read(session, ASKING)).toHaveProperty('source')
  expect((await post('guest', { id, session })).data.uid).toBe(uid)
  // Leaving the number of an account has not changed that account: its owner still signs in as
  // before.
  expect(await gateway.signIn('13800001002')).toBeTruthy()
  // What one guest has left counts for him alone.
  const other = (await post('guest', { id })).data.session
  expect(await read(other, ASKING)).not.toHaveProperty('source')
})

it('shows the first page of a document as its cover, but no way to the others', async () => {
  const name = '餐桌系列产品单页.pdf'
  const { etag } = await read(owner, name)
  const request = {
    id: ids[name],
    scope: Scope.PROTECTED.value(),
    attribute: Attribute.EXTRACT_MOBILE.value(),
  }
  // From here on the document asks guests for a mobile number, so the guest below sees title and
  // cover alone.
  expect(await gateway.call(`${specimen}edit_scope`, { session: owner, request })).toMatchObject({
    data: true,
  })

  const { session } = (await post('guest', { id: ids[name] })).data
  const record = await read(session, name)
  // The etag would lead to the document itself, so it may not be hidden in an address either.
  expect(JSON.stringify(record)).not.toContain(etag)
  const cover = await fetch(record.cover)
  expect([cover.status, cover.headers.get('content-type')]).toEqual([200, 'image/png'])
  // The cover's address ends in the id of the material. Putting in the id of the private one must
  // not show that one's cover.
  const other = await fetch(record.cover.replace(/\d+$/, String(ids[PRIVATE])))
  expect(other.status).toBe(404)

  // Neither does a page of the former file remain when the document is replaced.
  const content = makePdf(['新价格'])
  const file = { address: gateway.address, session: owner, name, content }
  await uploadFile(file, { edit_etag: etag })
  // The owner's cover address carries the digest of the new content, while the guest's names just
  // the id and stays the same.
  expect((await read(owner, name)).cover).toContain(md5(content))
  expect((await read(session, name)).cover).toBe(record.cover)

  // The owner may name any address as the cover.
  const elsewhere = `${gateway.address}/oss/../local/guest/cover/${ids[name]}`
  // Through the dots this address leads back to the guest cover itself. Asking for it has to end
  // in 404 and not go round in circles.
  await gateway.call(`${specimen}edit`, { session: owner, id: ids[name], request: { cover: elsewhere } })
  expect((await fetch(record.cover)).status).toBe(404)
})

it('lets an office open a link together, but nobody make guests without end', async () => {
  // All 400 come from one address, as from an office behind a shared connection. More than 200
  // must succeed and at least one must be refused. This uses up what a sender may make, so tests
  // that need a guest belong before it.
  const answers = await Promise.all(Array.from({ length: 400 }, () => post('guest', { id: ids[PUBLIC] })))
  const made = answers.filter(({ success }) => success).length
  expect(made).toBeGreaterThan(200)
  expect(made).toBeLessThan(400)
})
