// @vitest-environment happy-dom
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { DesignerMaterialService } from '@/designer/services/DesignerMaterialService'
import type { Material } from '@/framework/records'
import { registries } from '@/framework/registries'
import { WXLogger } from '@/trace/WXLogger'
import type { MaterialService } from './MaterialService'
import { localGateway } from './testing'
import { md5, uploadFile } from '../../gateway/testUploads'

// Runs the material service against a local gateway and checks what its users would see. One
// gateway and one service are shared by all the tests, and gateway.enter decides who is asking and
// in which group, so each test enters as the person it needs before calling. Materials made by one
// test are still there in the next, which is why most checks look for an id instead of comparing
// whole lists.
vi.stubGlobal('__APP_VERSION__', '1.2.3')

const OWNER = '13800001001'
const SALESMAN = '13800001101'
const CUSTOMER = '13800001002'
const COMPANY = '杭州栖木家居有限公司'

let gateway: Awaited<ReturnType<typeof localGateway>>
let service: MaterialService

beforeAll(async () => {
  gateway = await localGateway()
  // The service is read from the registries only after the gateway has been started.
  service = registries.service.material
})
afterAll(() => gateway.close())

/**
 * A design's text with as many equal pages as asked for. The figures test needs two of them to
 * tell the page times apart.
 */
const pages = (text: string, count = 1) => `<page><div>${text}</div></page>`.repeat(count)

/** A new design of the owner's own. */
async function design(name: string, text = pages(name)) {
  // Leaves the owner entered under his own name, so whatever follows runs as him until the next
  // enter.
  await gateway.enter(OWNER, '陈建国')
  return service.uploadOl(`${name}.ol`, '', text)
}

describe('a design', () => {
  it('keeps its id when it is saved again, and is not overwritten by who has an older one open', async () => {
    const id = await design('春季样册')
    const { etag } = await service.getById(id)
    // The save with the current etag succeeds and changes the source, so the etag held here is out
    // of date from now on. The later save with the same etag must be refused for that reason.
    expect(await service.uploadOl('春季样册', etag, pages('二'))).toBe(id)
    const description = '山'.repeat(5000)
    expect(await service.update(id, { name: '春季样册2.0', description })).toBe(id)
    await expect(service.uploadOl('春季样册', etag, pages('三'))).rejects.toMatchObject({
      errorMessage: '样册已被修改，请重新打开',
    })
    // The source is still the second one, so the refused save left nothing behind, and the long
    // description comes back whole.
    expect(await service.getById(id)).toMatchObject({
      fileName: '春季样册2.0',
      isFileTypeOl: true,
      source: pages('二'),
      description,
    })
    // Two saves and an update must still leave a single row in the owner's list.
    const list = await service.getOwnerList(registries.context.userId()!, undefined, 1)
    expect(list.filter((material) => material.id === id)).toHaveLength(1)
  })

  it('is made from pictures, with its place and its flags above bit 31', async () => {
    await gateway.enter(OWNER, '陈建国')
    const { AUTO_CREATE, VIEW_ORIGIN, VIEW_3D } = registries.const.material.Attribute
    const pictures = [{ type: 'image', url: 'https://a.com/1.jpg' }]
    // Flags are joined through addAttr and removeAttr, because JavaScript's own bitwise operators
    // cut numbers down to 32 bits.
    const attribute = VIEW_ORIGIN.addAttr(AUTO_CREATE.value())
    const made = { title: '相册', pages: pictures, attribute, address: '杭州', lat: 30.2, lng: 120.1 }
    const id = await service.genMaterial(made, false, 'image')
    // VIEW_ORIGIN is taken out before VIEW_3D is put in, so the view type changes while
    // AUTO_CREATE, set at the start, has to survive the edit.
    await service.editAttribute(id, VIEW_3D.addAttr(VIEW_ORIGIN.removeAttr(attribute)))
    const material = await service.getById(id)
    // The title comes back with ".ol" added to it.
    expect(material).toMatchObject({ name: '相册.ol', location: '杭州', lat: 30.2, lng: 120.1 })
    expect(service.getViewTypeByAttr(material.attribute)).toBe('VIEW_3D')
    expect(AUTO_CREATE.isAttrIn(material.attribute)).toBe(true)
  })

  it('is changed by nobody but those who may', async () => {
    const id = await design('报价')
    // Has to be read before the customer enters, since the context then answers with the
    // customer's id.
    const ownerUid = registries.context.userId()!
    await gateway.enter(CUSTOMER)
    const refused = { errorMessage: '没有权限' }
    await expect(service.deleteMaterialById(id)).rejects.toMatchObject(refused)
    await expect(service.update(id, { name: 'x' })).rejects.toMatchObject(refused)
    // The customer may still read the design. The unchanged name shows that the refused update had
    // no effect, and the refused deletion left the record in place.
    expect(await service.getById(id)).toMatchObject({
      fileName: '报价',
      managerUid: ownerUid,
      iPermissions: { consumer: true, share: true, editContent: false },
    })
  })
})

it('an uploaded file is a material once its information is saved', async () => {
  await gateway.enter(OWNER, '陈建国')
  const { config, context } = registries
  const file = { name: '说明.docx', content: Buffer.from('说明') }
  await uploadFile({ ...file, address: config.url.uploadService, session: context.session() })
  // The uploaded file is found again by the MD5 of its content, so the test works out the same
  // etag from the same bytes.
  const etag = md5(file.content)
  const { id } = (await service.getByEtag(etag))!
  // The new name replaces the one given at the upload, and the record then has status 1.
  await service.modifyMaterialInfo(etag, { name: '安装说明.docx', description: '' }, 0)
  expect(await service.getById(id!)).toMatchObject({ name: '安装说明.docx', status: 1 })
  expect(await service.download(undefined, etag, id)).toMatch(/\.docx$/)
})

it('favourites and views are lists of materials that tell of their fate', async () => {
  const id = await design('夏季样册')
  await gateway.enter(CUSTOMER)
  await service.viewMaterial(id)
  // Viewing alone must not make a favourite. The relation appears only after submitPickAuthInfo.
  expect((await service.getFavoriteRelation(id))?.id).toBeUndefined()
  await service.submitPickAuthInfo({ id }, { mobile: '13800001002' })
  expect((await service.getFavoriteRelation(id))?.id).toBeGreaterThan(0)
  // Fetches the list anew on every call and gives undefined when the design is not in it, so the
  // same helper serves after the deletion and after the cancelling.
  const favourite = async () => (await service.getFavoriteMaterialList(1, 50)).find((row) => row.id === id)
  expect(await favourite()).toMatchObject({ invalid: false, updated: false, hasCollection: true })

  await gateway.enter(OWNER, '陈建国')
  await service.deleteMaterialById(id)
  await gateway.enter(CUSTOMER)
  // A deleted design stays in the customer's favourites, marked as invalid, and also in his
  // history. It leaves the favourites only when he cancels it himself.
  expect(await favourite()).toMatchObject({ invalid: true })
  expect((await service.getHistoryList(1, 50)).map((row) => row.id)).toContain(id)
  await service.cancelFavoriteMaterial(id)
  expect(await favourite()).toBeUndefined()
})

describe('lists', () => {
  const ids = (list: { id?: number }[]) => list.map(({ id }) => id)

  it('keep live materials apart until the user has his service window on', async () => {
    await gateway.enter(OWNER, COMPANY)
    const { context } = registries
    // The fixed tuple type lets the arguments be spread into getOwnerList.
    const own = [context.userId()!, context.getCurrentGroupId(), 1, 100] as const
    const hasLive = async (asked = service) => (await asked.getOwnerList(...own)).some(({ isLive }) => isLive)
    // With the setting still off, the ordinary service leaves live materials out, while the
    // designer's service lists them for the same arguments.
    expect([await hasLive(), await hasLive(new DesignerMaterialService())]).toEqual([false, true])
    context.setting('service', true)
    expect(await hasLive()).toBe(true)
  })

  it('are those of the group, for its owner and its staff, and leave out the person’s own', async () => {
    const ownId = await design('个人样册')
    // This etag belongs to the personal design. It is looked up twice below: from the company,
    // where it must not be found, and from the owner's own group, where it must.
    const { etag } = await service.getById(ownId)
    await gateway.enter(OWNER, COMPANY)
    const companyId = await service.uploadOl('公司样册.ol', '', pages('公司'))
    const groupId = registries.context.getCurrentGroupId()!
    const ownerUid = registries.context.userId()!
    expect(await service.getByEtag(etag!)).toBeUndefined()
    // The list for sharing is the exception: it holds the personal design as well as the
    // company's.
    expect(ids(await service.getForShare(1, 100))).toEqual(expect.arrayContaining([ownId, companyId]))

    // The owner made both designs, so his turn shows that the group decides what is listed, not
    // the maker. The salesman's turn shows that staff get the company's design too.
    for (const person of [OWNER, SALESMAN]) {
      await gateway.enter(person, COMPANY)
      for (const list of [
        await service.getList4CurrentGroup(groupId, String(ownerUid), 1, 100),
        await service.getCompanyMaterialList(null, 1, 100),
      ]) {
        expect(ids(list)).toContain(companyId)
        expect(ids(list)).not.toContain(ownId)
      }
    }
    await gateway.enter(OWNER, '陈建国')
    expect(await service.getByEtag(etag!)).toMatchObject({ id: ownId })
  })

  it('of somebody’s favourites tell which are the reader’s own', async () => {
    const id = await design('收藏样册')
    await service.favoriteMaterial({ id })
    const fan = registries.context.userId()!
    await gateway.enter(CUSTOMER)
    // Both calls read the same person's favourites as another reader. The first tells whether the
    // reader has collected the design, which he has not, and the second gives true for the same
    // row. Taking the first row relies on the newest favourite coming first.
    const [seen] = await service.getFavoriteMaterialListByUid(fan, 1, 20)
    const [theirs] = await service.getFavoriteMaterialList(1, 20, fan)
    expect([seen, theirs]).toMatchObject([
      { id, hasCollection: false },
      { id, hasCollection: true },
    ])
  })

  it('take the choice of all tags for none', async () => {
    await gateway.enter(CUSTOMER)
    const tagged = async (...tags: string[]) => ids((await service.getMktList(1, 50, { tags })) as Material[])
    const all = await tagged()
    // Guards the comparison below, which two empty lists would pass as well.
    expect(all).not.toHaveLength(0)
    expect(await tagged('全部')).toEqual(all)
  })
})

it('figures are counted from what the reporter sends', async () => {
  const id = await design('秋季样册', pages('秋', 2))
  const { context, config } = registries
  const reporter = new WXLogger({
    pid: 'orlith-trace-001',
    imgUrl: config.url.traceUrl,
    // Asked for through a function, so the one reporter sends the owner's id at first and the
    // customer's after the switch.
    userId: () => context.userId(),
  })
  service.sendPv(reporter.getInstance(), { id }, 5000)
  // Too long for an address.
  service.sendMaterialDetailPv(reporter, { id, name: '秋'.repeat(4000) }, 1, Date.now() - 7000)
  reporter.clear()
  await gateway.enter(CUSTOMER)
  service.sendPv(reporter, { id }, 245_000)
  await gateway.enter(OWNER, '陈建国')
  // The two views last 5 and 245 seconds: 250 seconds over 2 views make 125 seconds, which is 2
  // minutes 5. They come from two people, hence a uv of 2. The detail report adds 7 seconds to the
  // page at index 1 and does not raise pv.
  const expected = { pv: 2, uv: 2, avgViewTime: '2分5秒', pageTimeArr: [0, 7] }
  // The reports are sent without being awaited, so the figures are asked for again until they
  // match or the wait times out.
  await vi.waitFor(async () => expect(await service.getStats(id)).toMatchObject(expected))
})

it('a design starts from the library', async () => {
  const { tplIns } = registries.service
  const { subject, pages } = await tplIns.getDefaultSubjectWithPages()
  expect(subject).toMatchObject({ tpl_name: expect.any(String) })
  expect(pages!.every((page) => page.includes('<div'))).toBe(true)
  const [set] = await tplIns.getSubjectListByTags(1, 10, '全屏')
  expect(set.size).toEqual({ width: 420, height: 747 })
  // Each template points back to its set through rel_id.
  expect((await tplIns.getTemplateListBySubjectId(set.id))[0].rel_id).toBe(set.id)
  expect(await tplIns.getCoverTemplates()).not.toHaveLength(0)
})

it('the gateway understands every other question', async () => {
  const id = await design('冬季样册')
  const uid = registries.context.userId()!
  const { etag } = await service.getById(id)
  // Earlier tests leave their own designs behind, so the lists are only searched for this one.
  const isThere = (list: { id?: number }[]) => list.some((material) => material.id === id)

  expect(isThere(await service.getList(1, { name: '冬季样册.ol' }))).toBe(true)
  expect(isThere(await service.getListByQuery(1, 20, '冬季'))).toBe(true)
  expect(await service.getListByQuery()).not.toHaveLength(0)
  expect(isThere(await service.getList4CurrentUser(1))).toBe(true)
  expect(isThere(await service.getForShare(1))).toBe(true)
  expect(isThere(await service.getMaterialForHome(uid))).toBe(true)
  const found = await service.getDiscoveryList(['首页推荐', '展会^3'], '', 1, 10, true, '')
  expect(found.total).toBeGreaterThan(0)
  // An array given to toMatchObject must match in length too, so this design has to be the only
  // hit.
  expect(await service.getDiscoveryList([], '冬季', 1, 20, false, 'pv desc')).toMatchObject([{ id }])
  expect(await service.getAggs(uid)).toBeGreaterThanOrEqual(0)
  // Calls without an expectation still check something: the test fails if the gateway refuses one
  // and the promise rejects.
  await service.getRecommendMaterials()
  await service.getMktList(1, 5, { tags: '全部' }, undefined, true)
  await service.getCoupon()
  await service.getCommentedFeedsList(uid)
  expect(await service.getCommentList(id, uid, 1, 10)).toEqual([])
  expect(await service.getManagerStats()).toMatchObject({ pv: expect.any(Number) })
  expect((await service.getSearchKeywords(1000)).hotKeywords).not.toHaveLength(0)
  expect(await service.queryViewUser(id)).toEqual([])
  await service.query4Stats(id)
  await service.createCdrs(id)
  expect(await service.listClient()).toEqual([])
  const { uid: customerUid } = (await registries.service.manager.getByMobile(CUSTOMER))!
  expect(await service.createInvitationToken(customerUid)).toMatch(/^[A-Za-z\d]+$/)
  await service.projectPick(etag!)
  await service.getProjectPick()
  await service.createPickByEmail(uid, etag!, 'a@example.com', '请查收', {})
  await service.upload(etag!, '冬季样册.ol', 5)
  await service.resetAttribute(id, 0)
  await service.editScope(id, 4, 0)
  // Reads the material again, since the new scope must show in the stored record.
  expect((await service.getById(id)).isScopePrivate).toBe(true)

  const folder = await service.addFolder('展会')
  await service.renameFolder(folder.id, '春季展会')
  // The length must match here too: the renamed folder is the only one, and after the deletion the
  // list is empty.
  expect(await service.getFolderList()).toMatchObject([{ id: folder.id, name: '春季展会' }])
  await service.delete(folder.id)
  expect(await service.getFolderList()).toEqual([])

  // Enters without a group name this time. The company's list and the live materials below are
  // asked for from there.
  await gateway.enter(OWNER)
  expect(await service.getCompanyMaterialList(null, 1)).not.toHaveLength(0)
  const live = await service.getLiveMaterials()
  expect(live[0]).toMatchObject({ isLive: true, iPermissions: { root: true } })
  expect((await service.getDefaultMaterialByGid())?.isLive).toBe(true)
  expect(await service.getMaterialStatistic()).toMatchObject({ dailyAll: { pv: expect.any(Number) } })
})
