// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { DesignerTplInsService } from '@/designer/services/DesignerTplInsService'
import { registries } from '@/framework/registries'
import { fakeGateway } from './testing'
import type { TplInsService } from './TplInsService'

let gateway: ReturnType<typeof fakeGateway>
let service: TplInsService

// A new gateway for each test keeps answers and recorded calls apart.
beforeEach(() => {
  gateway = fakeGateway()
  service = registries.service.tplIns
})
afterEach(() => void vi.useRealTimers())

/**
 * Asking also empties the record, so a second call shows only the queries made since the first.
 */
const queries = () => gateway.sent().map(([, { query }]) => query)

it('orders templates by the number at the end of their code', async () => {
  // Positions are compared as numbers: "09" is 9 and stands before 10. "b-2" and "c-2" tie and
  // keep the order in which they came, as the sort is stable. "a" has no number and goes last.
  const codes = ['a-10', 'a', 'a-09', 'b-2', 'c-2']
  gateway.answer({ success: true, datalist: codes.map((tpl_code) => ({ tpl_code })) })
  expect((await service.getTemplateList({})).map(({ tpl_code }) => tpl_code)).toEqual([
    'b-2',
    'c-2',
    'a-09',
    'a-10',
    'a',
  ])
})

it('asks for tags, of which "all" is none', async () => {
  const tags = ['全部', '推荐']
  await service.getTemplateListByTags(1, 20, tags)
  await service.getTemplateListByTags()
  await service.getSubjectListByTags(1, 10, 'A4')
  await service.getSubjectListByTags(1, 10, '')
  // The service removes the word for "all" from the caller's own array. An empty text, like
  // missing tags, leaves `tags` out of the query altogether.
  expect(tags).toEqual(['推荐'])
  expect(queries()).toEqual([
    { currentPage: 1, pageSize: 20, tags: ['推荐'], attributes: [2] },
    { currentPage: 1, pageSize: 20, attributes: [2] },
    { attributes: [1], currentPage: 1, pageSize: 10, orderBy: 'edate desc', tags: ['A4'] },
    { attributes: [1], currentPage: 1, pageSize: 10, orderBy: 'edate desc' },
  ])
})

it('gives every set a page size', async () => {
  const size = { width: 420, height: 747 }
  // A content with a size, one without, and an empty one, which must not reach JSON.parse. The
  // last two get the A4 size from the configuration.
  const contents = [JSON.stringify({ size }), '{}', '']
  gateway.answer({ success: true, datalist: contents.map((content) => ({ content })) })
  const heights = (await service.getSubjectListByTags()).map((set) => set.size.height)
  expect(heights).toEqual([747, 594, 594])
})

it('reads the pages of a set anew after half an hour', async () => {
  // Fakes the date alone, so real timers go on working while the calls are awaited.
  vi.useFakeTimers({ toFake: ['Date'] })
  gateway.answer({ success: true, datalist: [] })
  await service.getTemplateListBySubjectId(5)
  // Exactly half an hour is still within the lifetime, and an empty list counts as stored. So the
  // two reads make one query, and one millisecond more brings the next.
  vi.setSystemTime(Date.now() + 1_800_000)
  expect(await service.getTemplateListBySubjectId(5)).toEqual([])
  expect(queries()).toEqual([{ relId: 5, attributes: [2] }])
  vi.setSystemTime(Date.now() + 1)
  await service.getTemplateListBySubjectId(5)
  expect(queries()).toHaveLength(1)
})

it('starts a design from the default set', async () => {
  // The same answer serves both requests, for the set and for its pages, so the set's content
  // turns up as the markup of a page.
  gateway.answer({ success: true, datalist: [{ id: 3, tpl_code: 'a-1', content: '<p>' }] })
  expect(await service.getDefaultSubjectWithPages()).toMatchObject({ subject: { id: 3 }, pages: ['<p>'] })
  gateway.answer({ success: true, datalist: [] })
  expect(await service.getDefaultSubjectWithPages()).toEqual({ subject: {} })
  // A failed read gives no subject at all, unlike an empty library, which gives an empty one. The
  // designer's service passes the failure on instead.
  gateway.answer({ success: false })
  expect(await service.getDefaultSubjectWithPages()).toEqual({})
  await expect(new DesignerTplInsService().getDefaultSubjectWithPages()).rejects.toEqual({ success: false })
})
