// @vitest-environment happy-dom
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { registries } from '@/framework/registries'
import { localGateway } from './testing'

vi.stubGlobal('__APP_VERSION__', '1.2.3')

const OWNER = '13800001001'
const CUSTOMER = '13800001002'

let gateway: Awaited<ReturnType<typeof localGateway>>

beforeAll(async () => {
  gateway = await localGateway()
})
afterAll(() => gateway.close())

it('keeps what a shop makes of templates: drafts for itself, changes by nobody else', async () => {
  const { tplIns, materialTemplate } = registries.service
  await gateway.enter(OWNER)
  const uid = registries.context.userId()!
  const { code } = await tplIns.deploy('首页', { pageSize: 3 })
  await tplIns.saveAsDraft(5, 2, '草稿', 'text')
  await tplIns.update(code, '店铺首页', { pageSize: 4 })
  expect((await tplIns.getListByOwnerUid()).map(({ name }) => name).sort()).toEqual(['店铺首页', '草稿'])

  await gateway.enter(CUSTOMER)
  const shown = async () => (await tplIns.getListByUids([uid], [4, 5])) ?? []
  expect(await shown()).toMatchObject([{ name: '店铺首页', content: '{"pageSize":4}', status: 1 }])
  await expect(tplIns.modify(code, 'x', '')).rejects.toMatchObject({ errorMessage: '没有权限' })
  await expect(tplIns.deleteByCode(code)).rejects.toMatchObject({ errorMessage: '没有权限' })

  await gateway.enter(OWNER)
  await tplIns.saveAsDraftByCode(code)
  await gateway.enter(CUSTOMER)
  expect(await shown()).toEqual([])
  expect(await materialTemplate.getTemplatePagesByStyle()).toEqual([])
})

it('offers music for every mood', async () => {
  const { resource } = registries.service
  for (const tag of [10, 11, 12, 13, 14, 15]) {
    const pieces = await resource.getSystemResourceList({ tag }, 2)
    expect(pieces.length, String(tag)).toBeGreaterThan(1)
    for (const { name, ext } of pieces) {
      expect(name).toMatch(/\.mp3$/)
      expect(JSON.parse(ext!).cover).toMatch(/^\/oss\//)
    }
  }
  const [piece] = await resource.getSystemResourceList({}, 2)
  const response = await fetch(new URL(piece.out_resource, location.origin))
  expect(response.headers.get('content-type')).toMatch(/^audio\//)
})

it('offers themes under every tab, each with a cover and pages of its size', async () => {
  const { tplIns } = registries.service
  for (const tab of ['推荐', '全屏', 'A4', '商务', '产品', '课程', '活动']) {
    const sets = await tplIns.getSubjectListByTags(1, 50, tab)
    expect(sets.length, tab).toBeGreaterThanOrEqual(4)
  }
  const [set] = await tplIns.getSubjectListByTags(1, 1, '课程')
  const cover = await fetch(set.cover!)
  expect(cover.headers.get('content-type')).toBe('image/jpeg')
  const pages = await tplIns.getTemplateListBySubjectId(set.id)
  expect(pages.map(({ tag = '' }) => tag.split(',')[0])).toEqual(
    expect.arrayContaining(['封面', '内页', '封底']),
  )
})
