// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { designerConstants } from '@/constants'
import { DesignerMaterialService } from '@/designer/services/DesignerMaterialService'
import type { Material } from '@/framework/records'
import { registries } from '@/framework/registries'
import util from '@/utils'
import { MaterialService } from './MaterialService'
import { fakeGateway } from './testing'

/**
 * It lives through all the tests of the file, so its calls have to be cleared before each one.
 */
const alert = vi.fn(async () => undefined)
/**
 * User 1001 is a member here, under the owner 2002. In `OWN` below he is the owner himself.
 */
const COMPANY = { id: 30, ownerId: 2002, type: 1, groupName: '海天', shortName: '海天' }
const OWN = { ...COMPANY, id: 9, ownerId: 1001, type: 2 }

let gateway: ReturnType<typeof fakeGateway>
let service: MaterialService
let designer: DesignerMaterialService

// `service` is looked up after the gateway has been made anew, and not kept from the test before.
beforeEach(() => {
  const { dates, file, helper, spm } = util
  gateway = fakeGateway({ dates, file, helper, spm, ui: { alert }, native: { changeGroup() {} } })
  gateway.context.user({ id: 1001, name: '陈建国', mia: 'm1' })
  service = registries.service.material
  designer = new DesignerMaterialService()
  alert.mockClear()
})

/** The calls by their short names, without the field spelling that all of them ask for. */
const sent = () =>
  gateway
    .sent()
    .map(([method, { style: _style, ...params }]) => [method.replace('tamsel.drovane.spread.', ''), params])

/**
 * `filterData` writes into the record it is given, so the same object is returned for the checks.
 */
const decorated = (record: Partial<Material>) => {
  MaterialService.filterData(record)
  return record
}

describe('a record', () => {
  // An id of 0 counts as none: even the name is not taken apart.
  it('without an id stays as it is', () => {
    expect(decorated({ id: 0, name: 'a.pdf' })).toEqual({ id: 0, name: 'a.pdf' })
  })

  it('with an id alone is a designed material, seen as a customer', () => {
    // The rights are taken out of the record, so that it can be compared as a whole and the rights
    // by themselves.
    const { iPermissions, ...record } = decorated({ id: 5 })
    expect(record).toEqual({
      id: 5,
      fileName: 'x',
      fileType: 'ol',
      fileTypeView: '电子册',
      isFileTypeOl: true,
      isVideo: false,
      isLive: false,
      isScopePrivate: false,
      sizeStr: '0KB',
      dateStr: '',
      hasCollection: false,
    })
    expect(Object.entries(iPermissions!).filter(([, isAllowed]) => isAllowed)).toEqual([['consumer', true]])
  })

  // The last dot separates the type, which is put in lower case: 'demo.v2.MP4' gives 'demo.v2' and
  // 'mp4'. Without a dot the type is empty, and slashes or question marks stay in the name.
  it.each([
    ['Brochure.OL', 'Brochure', 'ol', false],
    ['demo.v2.MP4', 'demo.v2', 'mp4', true],
    ['notes', 'notes', '', false],
    ['2024/25目录?.ol', '2024/25目录?', 'ol', false],
  ])('named %s', (name, fileName, fileType, isVideo) => {
    const isFileTypeOl = fileType === 'ol'
    expect(decorated({ id: 1, name })).toMatchObject({ fileName, fileType, isFileTypeOl, isVideo })
    // A new object is needed, because the one decorated above already has `isVideo`, which the
    // designer's decorator must not add.
    const inDesigner = { id: 1, name }
    designer.decorator()(inDesigner)
    expect(inDesigner).not.toHaveProperty('isVideo')
  })

  // Each row gives the current group, the record and the rights that hold. An owner's id as text
  // matches the numeric user id. In the third row the current group belongs to 1001, so 2002 is a
  // stranger and the user a mere customer.
  it.each([
    ['his own, by text', undefined, { managerUid: '1001' }, ['owner']],
    ['of his company', COMPANY, { managerUid: 2002 }, ['employee']],
    ['of the company whose group he has left', OWN, { managerUid: 2002 }, ['consumer']],
    ['shared with customers', undefined, { ipermission: 5 }, ['read', 'share', 'consumer']],
    [
      'administered',
      undefined,
      { ipermission: 127 },
      ['read', 'share', 'editContent', 'editScope', 'del', 'root'],
    ],
  ])('gives the rights on a material %s', (_case, group, record, rights) => {
    // The group has to be set before the record is decorated, since the rights depend on it.
    gateway.context.setCurrentGroup(group)
    const { iPermissions } = decorated({ id: 1, ...record })
    // The names are compared as an ordered list, so the order of the keys in `iPermissions` counts
    // too.
    expect(Object.keys(iPermissions!).filter((right) => iPermissions![right as 'read'])).toEqual(rights)
  })

  it('knows its view, with flags above bit 31 too', () => {
    const { VIEW_3D, VIEW_ORIGIN, AUTO_CREATE } = registries.const.material.Attribute
    // The flags are added, because `|` would cut the word to 32 bits. This works as long as no
    // flag is added twice.
    const word = VIEW_3D.value() + AUTO_CREATE.value()
    expect(service.getViewTypeByAttr(word)).toBe('VIEW_3D')
    // With both flags set VIEW_ORIGIN wins, and a word without flags falls back to VIEW_A4.
    expect(service.getViewTypeByAttr(word + VIEW_ORIGIN.value())).toBe('VIEW_ORIGIN')
    expect(service.getViewTypeByAttr(0)).toBe('VIEW_A4')
  })
})

it('takes the materials out of the rows of a list', () => {
  // A row either wraps its material or is one itself. Only a real `true` marks it invalid, so the
  // 1 is dropped, while a relation of 1 means collected both as a number and as text.
  const rows = [
    { material: { id: 1, name: 'a.ol', userRelTypes: ['1'] }, invalid: true },
    { material: { id: 2, userRelTypes: [3] }, invalid: 1 as unknown as boolean, updated: true },
    { id: 3, userRelTypes: [3, 1], invalid: true },
  ]
  const marks = ({ id, invalid, updated, isCollected }: Material) => [id, invalid, updated, isCollected]
  expect(service.dealMaterialList(rows).map(marks)).toEqual([
    [1, true, undefined, true],
    [2, undefined, true, false],
    [3, true, undefined, true],
  ])
})

describe('an edit', () => {
  // It mixes empty texts, zeros and real values, to show which of them each kind of edit sends.
  const info = { cover: '', description: '', attribute: 0, name: 'A', startTime: 0, lat: 0, lng: 113.2 }

  // The edits are functions because the table is built before `beforeEach` has assigned the
  // services. An edit by id drops empty texts and zeros except for `attribute`, unless the third
  // argument names the field: `description` and `endTime` are sent then, while the empty `tag` is
  // still left out.
  it.each<[string, () => Promise<unknown>, string, object]>([
    [
      'by id leaves out what is empty',
      () => service.update(7, info),
      'edit',
      { uid: '1001', id: '7', push_company: 'false', request: { name: 'A', attribute: 0, lng: 113.2 } },
    ],
    [
      'by id sends what the person has emptied',
      () =>
        service.update(7, { name: 'A', description: '', tag: '', endTime: 0 }, ['description', 'endTime']),
      'edit',
      { uid: '1001', id: '7', push_company: 'false', request: { name: 'A', description: '', endTime: 0 } },
    ],
    [
      'by etag keeps it',
      () => service.modifyMaterialInfo('e1', info, 0),
      'update',
      {
        uid: '2002',
        etag: 'e1',
        specimen: { cover: '', description: '', name: 'A', attribute: 0, startTime: 0, lng: 113.2, lat: 0 },
      },
    ],
    [
      'in the designer keeps it in both forms, but knows no places',
      () => designer.update(7, info),
      'edit',
      {
        uid: '1001',
        id: '7',
        push_company: 'false',
        request: { cover: '', description: '', name: 'A', attribute: 0, startTime: 0 },
      },
    ],
    [
      'of the scope names nobody by default',
      () => service.editScope(7, 3, 0),
      'edit_scope',
      { request: { id: 7, scope: 3, attribute: 0, authUids: [], authRoleids: [] } },
    ],
  ])('%s', async (_case, edit, method, params) => {
    // In this group the user and the owner differ, so the uid shows whom a call names: 1001 for an
    // edit by id, 2002 for one by etag.
    gateway.context.setCurrentGroup(COMPANY)
    await edit()
    expect(sent()).toEqual([[`material.specimen.${method}`, params]])
  })
})

describe('a material made of pictures and videos', () => {
  const picture = { type: 'image', url: 'https://a.com/1.jpg?w=1&h=2' }
  const video = { type: 'video', url: 'video:v1', value: { thumbnail: 'https://a.com/v.jpg' } }
  const time = { time: 0, startTime: 5 }

  it('has one page block an item', () => {
    // The first item gives the cover, the title gets the ending '.ol', and without a current group
    // the owner is null.
    const { content, ...record } = service.createMaterial({ title: 'T', pages: [picture, video], ...time })
    expect(record).toEqual({
      etag: '',
      name: 'T.ol',
      cover: picture.url,
      location: '',
      owner_gid: null,
      tag: '',
      lat: 0,
      lng: 0,
      start_time: 5,
    })
    expect(util.file.parseMaterialContent(content).pages).toHaveLength(2)
    // The `&` of an ordinary query has to reach the content unchanged.
    expect(content).toContain('background-image: url(https://a.com/1.jpg?w=1&h=2);')
    expect(content).toContain('src="video:v1"')
  })

  it('lets no address out of its place', () => {
    // The address tries to close the bracket, the attribute and the page. It also holds character
    // references, a backslash and `$&`, which in a replacement text would stand for the whole
    // match.
    const url = 'a b.jpg)"></page>&quot;&#34;$&\\&copy=1'
    const { content } = service.createMaterial({ pages: [{ type: 'image', url }] })
    // An `&` is escaped only where it begins a reference closed by a semicolon, so `&quot;`
    // becomes `%26quot;` while `&copy=1` stays.
    expect(content).toContain('url(a%20b.jpg%29%22%3E%3C/page%3E%26quot;%26#34;$&%5C&copy=1)')
  })

  // A list for the live display takes the thumbnail of a video as its cover. The album takes the
  // address of the video itself.
  it('is a list of its items on the live display, a document of pictures as an album', () => {
    expect(service.createMaterial({ pages: [video] }, true)).toMatchObject({
      content: JSON.stringify([video]),
      cover: 'https://a.com/v.jpg',
    })
    // This piece occurs twice in the album and includes the brace that closes the style. The
    // content is compared as text, so the order of the keys matters.
    const full = '"left":0,"top":0,"bottom":0,"right":0,"position":"absolute"}'
    expect(service.createMaterial({ pages: [video] }, true, 'image')).toMatchObject({
      content:
        `{"type":"image","size":"","children":[{"struct":{"root":true,"style":{${full},"type":"empty","children":` +
        `[{"root":false,"style":{"backgroundSize":"cover","backgroundPosition":"center",${full},"type":"image","children":[],"src":"video:v1"}]}}]}`,
      cover: 'video:v1',
    })
    // Without pages a document is an empty text, but the live display still gets a list that can
    // be parsed.
    expect(
      [service.createMaterial({}), service.createMaterial({}, true)].map(({ content }) => content),
    ).toEqual(['', '[]'])
  })

  it('belongs to the group named, 0 included, in the designer always to the current one', async () => {
    // The designer's constants have to be in the registries before its service makes a material.
    Object.assign(registries, { const: designerConstants })
    gateway.context.setCurrentGroup(COMPANY)
    // Each service is tried with 0 and then null, so the four results are the ordinary service's
    // two, then the designer's. Only the ordinary one keeps the 0; null gives way to the current
    // group 30.
    const owners = [service, designer].flatMap((each) =>
      [0, null].map((ownerGid) => each.createMaterial({ ownerGid }).owner_gid),
    )
    expect(owners).toEqual([0, 30, 30, 30])
    await designer.genMaterial({ title: 'T', pages: [] })
    expect(sent()).toEqual([
      ['/drovane/file/gen/material', { etag: '', name: 'T.ol', content: '', owner_gid: '30' }],
    ])
  })
})

describe('the contact data that a protected material asks for', () => {
  const submit = () => service.submitPickAuthInfo({ id: 7 }, { mobile: '139' })
  const names = () => sent().map(([method]) => method)

  it('are left together with a favourite', async () => {
    gateway.answer({ success: true, data: true })
    expect(await submit()).toEqual([true, undefined])
    // The contact data go first and the favourite follows.
    expect(names()).toEqual(['manage.manager.edit', 'material.specimen.favorite'])
  })

  it('are asked for again when they could not be left, and a favourite stays one', async () => {
    // Only the request that carries the contact data fails. A favourite would succeed, so the
    // single call in the list shows that it isn't sent after a failure.
    gateway.answer((params) => ({ success: !params.editRequest, errorMessage: 'no' }))
    await expect(submit()).rejects.toMatchObject({ errorMessage: 'no' })
    expect(names()).toEqual(['manage.manager.edit'])
  })
})

it('remembers how far each user has read', () => {
  expect(service.getLocalMaterial()).toEqual({ material: {}, percent: 0 })
  // The first of four pages counts as read, which makes 25 percent. The next call has a total of
  // 0, so it changes the material but leaves the percentage.
  service.setLocalMaterial({ id: 7, name: 'a.pdf' }, 0, 4)
  service.setLocalMaterial({ id: 8, name: 'b.pdf' }, 2, 0)
  expect(service.getLocalMaterial()).toMatchObject({ material: { id: 8, fileType: 'pdf' }, percent: 25 })
  // The place is kept for each user apart: user 5 finds nothing, and 1001 has to be back before
  // his own entry can be removed.
  gateway.context.user({ id: 5 })
  expect(service.getLocalPercentInfo()).toBe('')
  gateway.context.user({ id: 1001 })
  service.removeLocalMaterial()
  expect(service.getLocalMaterial()).toEqual({ material: {}, percent: 0 })
})

it('reads comments, the unreadable ones too', async () => {
  // Built from local parts, where month 2 is March, so the formatted text is the same in every
  // time zone.
  const cdate = new Date(2024, 2, 5, 9, 7).getTime()
  gateway.answer({
    success: true,
    datalist: [
      { id: 1, replys: { 4: { firstDialog: { cdate, msg: '{"text":"hi"}' }, dialogs: [{ msg: '{' }] } } },
    ],
  })
  // A message that is no valid JSON becomes an empty object and doesn't spoil the other comments.
  // A dialog without a date gets none.
  expect((await service.getCommentedFeedsList(8))[0].replys).toEqual({
    4: { firstDialog: { cdate: '03月05日 09:07', msg: { text: 'hi' } }, dialogs: [{ msg: {} }] },
  })
})

describe('the figures', () => {
  it('give the average time on each page', async () => {
    // Milliseconds become whole seconds, rounded down: 6250 / 2 = 3125 gives 3, and 59,999 gives
    // 59. A page without readers gives 0 instead of a division by zero.
    const subKeyList = [
      { valTotal: 6250, docTotal: 2 },
      { valTotal: 59_999, docTotal: 1 },
      { valTotal: 5, docTotal: 0 },
    ]
    gateway.answer({ success: true, data: { pv: 2, avgViewTime: 125_000, innerPageStats: { subKeyList } } })
    expect(await service.getStats(7)).toMatchObject({ avgViewTime: '2分5秒', pageTimeArr: [3, 59, 0] })
  })

  it('are those of the company or the user', async () => {
    gateway.answer({ success: true, data: { pv: 7, more: 1 } })
    // A figure that is missing becomes 0, and one that isn't asked for, like `more`, is left out.
    expect(await service.getManagerStats()).toEqual({ uv: 0, pv: 7 })
    gateway.context.setCurrentGroup(COMPANY)
    await service.getManagerStats()
    // With a current group the request names the group in place of the user.
    expect(sent().map(([, params]) => params)).toEqual([{ uid: '1001' }, { owner_gid: '30' }])
  })
})

describe('an event', () => {
  const bizLog = vi.fn()
  const material = { id: 7, name: 'a.ol', managerUid: 2002 }
  // `toEqual` treats a field that is undefined like one that is missing, so the last two may be
  // either.
  const traced = {
    key: 7,
    key_title: 'a.ol',
    company_uid: 2002,
    owner_gid: 0,
    carrier_uid: undefined,
    sharer_uid: undefined,
  }
  // `void` keeps the mock from being returned, as Vitest would call a returned function as a
  // cleanup after the test.
  beforeEach(() => void bizLog.mockClear())

  it('tells of the material and of the link that led to it', () => {
    // The parts between the colons end up in the event: '35' as product, 'web' as channel and 'm1'
    // as the code of the sharer.
    gateway.context.setSpm('35.0.0.0:web:m1.0.0')
    service.sendPv({ bizLog }, material, 0)
    service.sendMaterialShareStat({ bizLog }, material)
    const link = { channel_name: 'web', product: '35', sharer_code: 'm1' }
    // The later `channel_name` overrides the one from the link: a share is reported under 'mpa',
    // not 'web'.
    expect(bizLog.mock.calls).toEqual([
      ['orlith/material/pv', { ...traced, ...link, val: 1, action: 'view' }],
      ['orlith/material/share', { ...traced, ...link, val: 1, action: 'share', channel_name: 'mpa' }],
    ])
  })

  // Exactly 1,000,000 ms still counts and one more doesn't. The last row puts the start close to
  // time 0, which is far too long ago.
  it.each([
    [1_000_000, 1],
    [1_000_001, 0],
    [Date.now(), 0],
  ])('of a page that was open for %d ms counts %d times', (duration, times) => {
    // The clock must stand still, or a millisecond passing before the service reads it would push
    // the first row over the limit.
    vi.useFakeTimers()
    service.sendMaterialDetailPv({ bizLog }, material, 0, Date.now() - duration)
    vi.useRealTimers()
    expect(bizLog).toHaveBeenCalledTimes(times)
  })
})

describe('a video', () => {
  const play = (...playInfoList: object[]) => gateway.answer({ success: true, data: { playInfoList } })

  it('plays the last stream that every phone can play', async () => {
    // The m3u8 stream comes last but is passed over, so the second mp4 is taken. The designer's
    // method returns its address alone.
    play({ format: 'mp4', playURL: '1' }, { format: 'mp4', playURL: '2' }, { format: 'm3u8', playURL: '3' })
    expect(await service.getDefaultPlayInfo('v1')).toEqual({ format: 'mp4', playURL: '2' })
    expect(await designer.getDefaultPlayInfo('v1')).toBe('2')
    // Having no suitable stream is no failure: the result is null and nobody is alerted.
    play({ format: 'm3u8' })
    expect(await service.getDefaultPlayInfo('v1')).toBeNull()
    expect(alert).not.toHaveBeenCalled()
  })

  it('says why it can’t be played', async () => {
    gateway.answer({ success: false, errorMessage: '视频不存在' })
    // The rejection is the bare message, not an Error. `getDefaultPlayInfo` catches it, shows it
    // and resolves with null.
    await expect(service.getPlayInfo('v1')).rejects.toBe('视频不存在')
    expect(await service.getDefaultPlayInfo('v1')).toBeNull()
    expect(alert).toHaveBeenCalledWith('视频不存在')
  })
})

it('finds the coupons of the user and his suppliers', async () => {
  // One answer serves both kinds of request. A search for suppliers gets 5 and the relation it
  // asked for, and the search for coupons gets its own `owner_ids` back in a row, so the result
  // shows what was sent.
  gateway.answer(({ relationAttr, owner_ids }) => {
    if (relationAttr) return { success: true, datalist: [{ uid: 5 }, { uid: Number(relationAttr) }] }
    const popcorn_params = JSON.stringify({ startTime: new Date(2024, 0, 2).getTime() })
    return { success: true, datalist: [{ owner_ids, popcorn_params }, {}] }
  })
  const startTime = new Date(2024, 0, 2).getTime()
  // The suppliers of relation 8 come before those of relation 4, and the user is last. The 5 found
  // twice stays twice, and a row without parameters does no harm.
  expect(await service.getCoupon()).toMatchObject([
    {
      owner_ids: '[5,8,5,4,1001]',
      popcornParams: { startTime, startTimeStr: '2024/01/02', endTimeStr: '' },
    },
    {},
  ])
})
