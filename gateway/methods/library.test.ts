/*
 * Tests the picture library through a running gateway: its time buckets, search, tags, uploads,
 * rights and faces. Four people are signed in once, and short helpers send the calls in the name
 * of one of them. Pictures go in through the upload address as a form, and the tests then look at
 * them through the library calls. The tests share one store, so uploads and the closing of the
 * group stay in force for those that follow.
 */
import sharp from 'sharp'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { startTestGateway } from '../testing'

/**
 * A field of type never fits wherever a value is expected, so rows can be taken apart without
 * describing them.
 */
type Row = Record<string, never> & { id: number }

let gateway: Awaited<ReturnType<typeof startTestGateway>>
/** Sessions by name. */
const people = { owner: '', customer: '', salesman: '', stranger: '' }
const companyId = 4
const company = { ownerGid: companyId }
const customerSpace = { ownerUid: 1002, ownerType: 1 }

beforeAll(async () => {
  gateway = await startTestGateway()
  // The numbers are the last four digits of the mobiles that sign in.
  const mobiles = { owner: 1001, customer: 1002, salesman: 1101, stranger: 1003 }
  for (const [name, end] of Object.entries(mobiles)) {
    people[name as keyof typeof people] = await gateway.signIn(`1380000${end}`)
  }
})
afterAll(() => gateway.close())

type Person = keyof typeof people

const call = (person: Person, method: string, params: object) =>
  gateway.call(`tamsel.shop.assistant.res.${method}`, { session: people[person], style: 'camel', ...params })

/**
 * The page is large enough for the tests to count records without paging; a query can set a
 * smaller one.
 */
const list = (person: Person, query: object) =>
  call(person, 'repository.searchList', { query: { pageSize: 500, currentPage: 1, ...query } })

/**
 * The filter and its paging belong in repositoryQuery, while `more` is spread beside it and can
 * replace the order or ask for full lists.
 */
const buckets = (person: Person, timeType: string, repositoryQuery: object, more: object = {}) =>
  call(person, 'repositoryAnalyse.getRepositoryListByTime', {
    timeType,
    timeOrderType: 'desc',
    fullRepositoryList: false,
    repositoryQuery,
    ...more,
  })

/**
 * Raised with every upload, so that each generated picture has other bytes than the one before.
 * Equal bytes would be taken for the same picture.
 */
let colour = 0
/** A picture that nobody has yet, unless `content` is given. */
async function upload(person: Person, groupId: number, fields: Record<string, string>, content?: Buffer) {
  const background = { r: ++colour, g: 9, b: 9 }
  content ??= await sharp({ create: { width: 8, height: 8, channels: 3, background } })
    .png()
    .toBuffer()
  const form = new FormData()
  // A field given by the test wins over the default, so isSaveToResource can be switched off.
  for (const [name, value] of Object.entries({ isSaveToResource: '1', ...fields })) form.append(name, value)
  form.append('file', new Blob([new Uint8Array(content)]), 'a.png')
  // An upload is a multipart form, so it goes by fetch and not by gateway.call. The cookie says
  // into which space it goes, with 0 for the user's own.
  const response = await fetch(`${gateway.address}/drovane/file/upload/cover?session=${people[person]}`, {
    method: 'POST',
    body: form,
    headers: { cookie: `group=${groupId}` },
  })
  return { content, answer: await response.json() }
}

/**
 * A text with a time but no zone is read as local time, whereas a date alone would be read as UTC.
 * Hence the T00:00 in the tests.
 */
const dateOf = (text: string) => new Date(text).getTime()

describe('a library', () => {
  it('answers its days, months and years, each once and with what was taken then', async () => {
    const { datalist: days } = await buckets(
      'customer',
      'DAY',
      { ...customerSpace, pageSize: 40 },
      { fullRepositoryList: true },
    )
    expect(days.map(({ repositoryDOList }: Row) => (repositoryDOList as Row[]).length)).toEqual(
      Array(12).fill(1),
    )
    expect(new Date(days[0].repositoryDOList[0].nativeDate).getHours()).toBe(12)

    const year = new Date().getFullYear() - 1
    const query = {
      ...company,
      nativeDateMin: dateOf(`${year}-05-12T00:00`),
      nativeDateMax: dateOf(`${year}-05-12T23:59`),
    }
    const [month] = (await buckets('owner', 'MONTH', query)).datalist
    // The query covers one day, yet the bucket gives the bounds of its whole month, up to the last
    // millisecond before June.
    expect(month).toMatchObject({
      time: `${year}-05-01`,
      timeStampMin: dateOf(`${year}-05-01T00:00`),
      timeStampMax: dateOf(`${year}-06-01T00:00`) - 1,
    })
    // Without the full list a bucket shows one record; with it, the same day shows all 12.
    expect(month.repositoryDOList).toHaveLength(1)
    const { datalist } = await buckets('owner', 'DAY', query, { fullRepositoryList: true })
    expect(datalist[0].repositoryDOList).toHaveLength(12)
    expect(datalist[0].repositoryDOList[0].locationTagList).toEqual([{ name: '莫干山' }])
  })

  it('pages through buckets in both directions', async () => {
    const times = async (order: string, currentPage: number) =>
      (
        await buckets('owner', 'YEAR', { ...company, currentPage, pageSize: 2 }, { timeOrderType: order })
      ).datalist.map(({ time }: Row) => time)
    const years = [...(await times('desc', 1)), ...(await times('desc', 2))]
    // More than two years means that the second page was not empty. Two pages of two hold four
    // years at most, so the comparison below works only while the library spans no more than that.
    expect(years.length).toBeGreaterThan(2)
    expect([...(await times('asc', 1)), ...(await times('asc', 2))]).toEqual(years.reverse())
  })

  it('finds by words of every kind, each record once, and narrows by a tag', async () => {
    const search = async (query: object) =>
      (await call('owner', 'repositoryAnalyse.search', { query: { ...company, ...query } })).data
    const found = await search({ tagName: '莫干山', isNeedAgg: true, pageSize: 8 })
    // The total and the number at the tag count all 12 matches, although the page holds 8.
    expect([found.total, found.repositorys.length, found.locationTags[0].repositoryNum]).toEqual([12, 8, 12])
    const all = await search({ tagName: '样' })
    expect(all.total).toBe(12)

    const rooms = await search({ tagName: '展', isNeedAgg: true })
    // The id of the face comes from a search for its name. Word and tag must both apply, so the
    // result is smaller than that of the word alone, but not empty.
    const both = await search({
      tagName: '展',
      faceTag: (await search({ tagName: '陈建国', isNeedAgg: true })).faceTags[0].id,
    })
    expect(both.total).toBeGreaterThan(0)
    expect(both.total).toBeLessThan(rooms.total)
    expect(both.repositorys.every(({ faceTag }: { faceTag: string }) => faceTag.includes('陈建国'))).toBe(
      true,
    )
    // Without isNeedAgg the answer has no tag lists, which the exact comparison checks.
    expect(await search({ tagName: '没有这个' })).toEqual({ total: 0, repositorys: [] })
  })

  it('shows tags by their newest picture, and a face by where it is', async () => {
    const { data } = await call('owner', 'repositoryAnalyse.aggTagsByQuery', {
      repositoryQuery: { ...company, pageSize: 0 },
      aggTypes: ['FACE', 'MOMENT', 'CREATOR'],
    })
    expect(Object.keys(data)).toEqual(['FACE', 'MOMENT', 'CREATOR'])
    expect(JSON.parse(data.FACE[0].ext).groupCoverFace.faceBoundary.width).toBeGreaterThan(0)
    expect(JSON.parse(data.MOMENT[0].ext).queryIns.result.total).toBe(12)
    const { value, repositoryNum } = data.CREATOR.find(({ name }: { name: string }) => name === '陈建国')
    // The value of a creator tag works as a filter, and it has to find as many records as the tag
    // claims.
    expect((await list('owner', { ...company, creator: value })).datalist).toHaveLength(repositoryNum)
  })
})

describe('an upload', () => {
  // Relies on the list giving the newest record first.
  const newest = async (person: Person, query: object) =>
    (await list(person, { ...query, pageSize: 1 })).datalist[0]

  it('is a record once, and on purpose brings tags and returns what was deleted', async () => {
    const { content } = await upload('customer', 0, { isForLibrary: '1', tag: '会议,新品' })
    const record = await newest('customer', customerSpace)
    expect(record.tag).toBe('会议,新品')
    // Status -1 deletes the record: it can no longer be fetched by its id.
    await call('customer', 'repository.update_status', { id: record.id, status: -1 })
    expect((await call('customer', 'repository.getDTOById', { id: record.id })).success).toBe(false)

    // The same bytes without isForLibrary do not bring the deleted record back. With it, the old
    // id returns and the tags are joined, the shared one kept once: two and two make three.
    await upload('customer', 0, {}, content)
    expect((await newest('customer', customerSpace)).id).not.toBe(record.id)
    await upload('customer', 0, { isForLibrary: '1', tag: '新品,展会' }, content)
    expect(await newest('customer', customerSpace)).toMatchObject({ id: record.id, tag: '会议,新品,展会' })
  })

  it('stands at the time when it was taken, or else at the date of its file, alone at its millisecond', async () => {
    const exif = { IFD2: { DateTimeOriginal: '2024:03:05 10:20:30' } }
    const create = { width: 9, height: 9, channels: 3 as const, background: '#123' }
    const photo = await sharp({ create }).withExif(exif).jpeg().toBuffer()
    // The photo is sent with this date too, but its EXIF time has to win. The plain pictures have
    // no such time and fall back on the date.
    const fileDate = String(dateOf('2024-02-01T08:00'))
    await upload('customer', 0, { isForLibrary: '1', fileDate }, photo)
    // One after the other, as the three ask for the same millisecond and each must move on to the
    // next free one: +0, +1, +2. The list is newest first, hence 2, 1, 0.
    for (let count = 0; count < 3; count++) await upload('customer', 0, { isForLibrary: '1', fileDate })
    const { datalist } = await list('customer', { ...customerSpace, nativeDateMax: '2024-12-31' })
    expect(datalist.map(({ nativeDate }: Row) => nativeDate)).toEqual([
      dateOf('2024-03-05T10:20:30'),
      ...[2, 1, 0].map((more) => Number(fileDate) + more),
    ])
  })

  it('into a group takes the right to it, which a cover does not need', async () => {
    const before = await newest('owner', company)
    const { answer } = await upload('salesman', companyId, { isForLibrary: '1' })
    expect(answer).toMatchObject({ success: false, errorMessage: '没有上传到共享空间的权限' })
    expect((await upload('salesman', companyId, {})).answer.success).toBe(true)
    // The cover of the salesman was accepted, yet the owner sees no new record in the library.
    expect(await newest('owner', company)).toEqual(before)
    // The grant for a video upload must refuse for the same reason, before any file is sent.
    const grant = await gateway.call(
      'tamsel.drovane.spread.material.specimen.createUploadVideo',
      {
        session: people.salesman,
        filename: 'a.mp4',
        size: 9,
        is_for_library: true,
      },
      { headers: { cookie: `group=${companyId}` } },
    )
    expect(grant.errorMessage).toBe('没有上传到共享空间的权限')
  })

  it('that only passed through is not for strangers', async () => {
    await upload('owner', companyId, {})
    const passing = await newest('owner', company)
    // The owner sees his passing upload as the newest, while the stranger gets the one that he may
    // read. Asking by id must give the same answer as the list.
    const seen = await newest('stranger', company)
    expect(seen.id).not.toBe(passing.id)
    expect((await call('stranger', 'repository.getDTOById', { id: passing.id })).success).toBe(false)
    expect((await call('stranger', 'repository.getDTOById', { id: seen.id })).success).toBe(true)
  })
})

describe('somebody else', () => {
  it('deletes nothing, reads no tags, and nothing at all where only members may', async () => {
    const { datalist } = await list('owner', { ...company, pageSize: 2 })
    const ids = datalist.map(({ id }: Row) => id)
    const remove = (person: Person) => call(person, 'repository.update_status_batch', { ids, status: -1 })
    const refused = { success: false, errorMessage: '没有权限' }
    for (const person of ['stranger', 'salesman'] as const)
      expect(await remove(person)).toMatchObject(refused)
    // The refused calls must have changed nothing, so the list is compared with the one taken
    // before.
    expect((await list('owner', { ...company, pageSize: 2 })).datalist).toEqual(datalist)
    expect(
      await call('stranger', 'repositoryAnalyse.search', { query: { ...company, tagName: '莫' } }),
    ).toMatchObject(refused)

    // After this edit a stranger can no longer list the library, but a member can. It is not
    // undone, so a test placed after it must read as a member.
    const group = { session: people.owner, id: companyId, request: { id: companyId, attribute: 2 ** 19 } }
    expect((await gateway.call('rzk.basic.user.group.edit', group)).errorMessage).toBeUndefined()
    expect(await list('stranger', company)).toMatchObject(refused)
    expect((await list('salesman', company)).datalist.length).toBeGreaterThan(90)
  })
})

it('knows who is on a picture that it has itself', async () => {
  const { datalist } = await list('owner', company)
  // A picture with two faces, one with a name and one tagged only Group1. The first should be
  // recognised, the second should give an empty list.
  const shown = datalist.find(({ faceTag }: { faceTag: string }) => faceTag === '陈建国,Group1')
  const content = Buffer.from(await (await fetch(shown.outResource)).arrayBuffer())
  // Uploaded again as a mere cover, outside the library, so that the faces have to be found by way
  // of the address of this file.
  const { answer } = await upload('owner', companyId, { isSaveToResource: '0', folder: 'cover' }, content)
  const look = (person: Person) =>
    call(person, 'repositoryAnalyse.getSimilarFaces', {
      imageUri: `oss://bucket/${answer.data}`,
      style: 'underline',
    })
  const [known, unknown] = (await look('owner')).datalist
  expect(known.similar_list).toEqual([{ face_name: '陈建国' }])
  expect(known.face_attributes.face_boundary.width).toBeGreaterThan(0)
  expect(unknown.similar_list).toEqual([])
})
