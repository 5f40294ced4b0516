/*
 * Drives the document page and the video page in one phone page signed in as the customer, while a
 * session of the owner asks the gateway directly for ids and view counts. That single page is
 * shared, so a test has to finish where the button 云媒体 shows, and a route stays in force for later
 * tests unless it is limited by `times` or taken off. View counts add up in the shared gateway, so
 * they are compared with figures read before the visit.
 */
import type { Page, Route } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, customer, owner, startApp } from './app'
import { drag } from './touch'

const SPECIMEN = 'tamsel.drovane.spread.material.specimen'
const STATS = 'tamsel.drovane.spread.material.stats'

let app: App
let session: string
let page: Page
beforeAll(async () => {
  app = await startApp()
  session = await app.gateway.signIn(owner.mobile)
  const phone = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await phone.signIn(customer)
  page = phone.page
})
afterAll(() => app?.close())

/** Of a demo material. */
async function idOf(name: string): Promise<number> {
  // Ids are asked one after the other from 1 to 49, and the first exact match wins, ending
  // included. An id without a material has no name to match and is passed over; running out of ids
  // throws, so that no test goes on with an undefined id.
  for (let id = 1; id < 50; id++) {
    const { data } = await app.gateway.call(`${SPECIMEN}.get_by_id`, { session, id })
    if (data?.name === name) return id
  }
  throw new Error(`there is no "${name}"`)
}

type Path = 'file-detail' | 'video-detail'

function goTo(path: Path, id: number) {
  const material = JSON.stringify({ id, iPermissions: { consumer: true } })
  const address = `#/pages/material/${path}?material=${encodeURIComponent(material)}`
  // A new hash changes the page without reloading it. The inner function runs in the browser,
  // where this module's variables do not exist, hence the argument.
  return page.evaluate((address) => (location.hash = address), address)
}

async function open(path: Path, id: number) {
  await goTo(path, id)
  // The share button stands for a page that is ready. Where a message or a form comes first, the
  // tests use `goTo` or set the hash themselves.
  await page.getByRole('button', { name: '分享' }).waitFor()
}

async function leave() {
  await page.getByRole('button', { name: '返回' }).click()
  await page.getByRole('button', { name: '云媒体' }).waitFor()
}

const viewsOf = async (id: number) => (await app.gateway.call(`${STATS}.get_stats`, { session, id })).data

it('shows a document page by page, tells which pages were read, and opens the file itself', async () => {
  const id = await idOf('餐桌系列产品单页.pdf')
  const before = await viewsOf(id)
  // The reader may be quicker than the first page.
  let showPages = () => {}
  // The promise runs its callback at once, so `showPages` is already the resolver when the route
  // below can first be asked.
  const held = new Promise<void>((resolve) => (showPages = resolve))
  await page.route('**/oss/view/**/1.png*', async (route) => {
    await held
    await route.continue()
  })
  await open('file-detail', id)
  await page.getByText('1/3').waitFor()
  const slider = (await page.locator('.vy-slider').boundingBox())!
  const y = slider.y + slider.height / 2
  // One pixel inside the left end to the full width takes the counter from 1/3 to 3/3, all while
  // the picture of page one is held back.
  await drag(page, { x: slider.x + 1, y }, { x: slider.x + slider.width, y })
  await page.getByText('3/3').waitFor()
  showPages()
  const topOf = async (name: string) => (await page.getByAltText(name).boundingBox())!.y
  // Page one gets its picture only after the jump. Page three must still settle with its top above
  // 333.5, half of the viewport's height.
  await expect.poll(() => topOf('第3页')).toBeLessThan(667 / 2)
  await drag(page, { x: slider.x + slider.width, y }, { x: slider.x, y })
  await page.getByText('1/3').waitFor()
  await expect.poll(() => topOf('第1页')).toBeGreaterThan(0)

  // Slow enough to see that the file is on its way.
  await page.route('**/oss/material/**', async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 500))
    await route.continue()
  })
  await page.getByRole('button', { name: '详情' }).click()
  await page.getByText('查看源文件').click()
  await page.getByText('正在为你准备文件').waitFor()
  await page.getByRole('heading', { name: '餐桌系列产品单页.pdf' }).waitFor()
  // The reader underneath has a picture of the same name, so the last one in the document is taken
  // for that of the opened file.
  await page.getByRole('img', { name: '第3页' }).last().waitFor()
  await page.getByRole('button', { name: '关闭' }).click()
  await leave()

  const read = (stats: typeof before) =>
    stats.innerPageStats.subKeyList.map(({ valTotal }: { valTotal: number }) => valTotal)
  // The view reaches the gateway some time after the page is left, so it is polled for before the
  // reading times are looked at.
  await expect.poll(async () => (await viewsOf(id)).pv).toBe(before.pv + 1)
  const times = read(await viewsOf(id))
  // Indexes 0 and 2 are pages one and three, where the reader stopped. Page two was merely passed,
  // so nothing is expected of it.
  for (const left of [0, 2]) expect(times[left]).toBeGreaterThan(read(before)[left])
})

it('counts the pages of a landscape document as they scroll by, and fetches a lost one again', async () => {
  // With `times: 1` the second request goes through, so a picture with a natural width further
  // down proves that it was fetched again.
  await page.route('**/oss/view/**/2.png*', (route) => route.abort(), { times: 1 })
  await open('file-detail', await idOf('民宿项目案例汇报.pdf'))
  await page.getByText('1/4').waitFor()
  const pages = page.locator('.document-pages')
  await pages.evaluate((area) => area.scrollTo(0, 400))
  await page.getByText('3/4').waitFor()
  await pages.evaluate((area) => area.scrollTo(0, area.scrollHeight))
  await page.getByText('4/4').waitFor()
  await page.getByText('没有更多了～').waitFor()
  const lost = page.getByAltText('第2页')
  await expect
    .poll(() => lost.evaluate((picture: HTMLImageElement) => picture.naturalWidth))
    .toBeGreaterThan(0)
  await leave()
})

it('counts the only page of a document, however far its reader scrolls into what follows', async () => {
  await open('file-detail', await idOf('展馆布置示意.pdf'))
  await page.getByText('为你推荐').waitFor()
  await page.locator('.document-pages').evaluate((area) => area.scrollTo(0, area.scrollHeight))
  // The counter is expected not to change, which gives nothing to wait for; checked at once, it
  // could pass before a wrong change shows.
  await page.waitForTimeout(300)
  expect(await page.getByText('1/1').isVisible()).toBe(true)
  await leave()
})

it('gives the heart back its look when the gateway refuses, and counts no favourite', async () => {
  const sent: string[] = []
  page.on('request', (request) => sent.push(decodeURIComponent(request.url())))
  // The refusal is an ordinary HTTP answer whose body says `success: false`, not a broken
  // connection.
  const refuse = (route: Route) => route.fulfill({ json: { success: false, errorMessage: '暂时不能收藏' } })
  await page.route(/specimen\.favorite/, refuse)
  await open('file-detail', await idOf('2026春季价目表.xlsx'))
  await page.getByRole('button', { name: '收藏', exact: true }).click()
  await page.getByText('暂时不能收藏').waitFor()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '收藏', exact: true }).waitFor()
  await leave()
  await page.unroute(/specimen\.favorite/)
  expect(sent.filter((address) => address.includes('orlith/material/favorite'))).toEqual([])
})

it('plays a video once it is converted, and counts the view', async () => {
  const id = await idOf('一张餐桌的诞生.mp4')
  const { pv } = await viewsOf(id)
  let status = 0
  // `status` is read anew at each request, so setting it to 1 further down changes the next
  // answer; the rest of the answer is the gateway's own.
  await page.route(/specimen\.get_by_id/, async (route) => {
    const answer = await (await route.fetch()).json()
    await route.fulfill({ json: { ...answer, data: { ...answer.data, status } } })
  })
  await open('video-detail', id)
  await page.getByText('视频正在转换...').waitFor()
  expect(await page.locator('video').count()).toBe(0)

  status = 1
  await page.route(/getPlayInfo/, (route) => route.abort(), { times: 1 })
  await page.getByRole('button', { name: '重新加载' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  // Set before the first retry, because that retry may already ask for the film. Each of the two
  // retries thus meets one failure at most.
  await page.route('**/*.mp4*', (route) => route.abort(), { times: 1 })
  // First its address was lost, then the film itself.
  await page.getByRole('button', { name: '点击重新加载' }).click()
  await page.getByRole('button', { name: '点击重新加载' }).click()
  const played = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime)
  // A playing time beyond 0.2 seconds shows that the film runs and has not merely been loaded.
  await expect.poll(played).toBeGreaterThan(0.2)
  await page.unroute(/specimen\.get_by_id/)
  await leave()
  await expect.poll(async () => (await viewsOf(id)).pv).toBe(pv + 1)
})

it.each(['file-detail', 'video-detail'] as const)(
  'says on %s that a material is gone, and leaves',
  async (path) => {
    const material = encodeURIComponent(JSON.stringify({ id: 99999 }))
    await page.evaluate(
      (address) => (location.hash = address),
      `#/pages/material/${path}?material=${material}`,
    )
    await page.getByText('样册不存在或已删除').waitFor()
    await page.getByRole('button', { name: '确定' }).click()
    // Confirming the message leads back by itself, so `leave` is not called.
    await page.getByRole('button', { name: '云媒体' }).waitFor()
  },
)

it('asks for contact data before a video that wants them, and tells its owner who saw it', async () => {
  const id = await idOf('一张餐桌的诞生.mp4')
  const request = { id, scope: 2, attribute: 2 }
  // The gateway keeps this setting. The test above opens the same video without a form, so this
  // one has to come after it.
  await app.gateway.call(`${SPECIMEN}.edit_scope`, { session, request })
  await goTo('video-detail', id)
  await page.getByLabel('电话号码').fill('13800001002')
  expect(await page.locator('video').count()).toBe(0)
  await page.getByRole('button', { name: '允许' }).click()
  const played = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime)
  await expect.poll(played).toBeGreaterThan(0.2)
  await leave()
  const viewers = await app.gateway.call('tamsel.drovane.spread.material.cdrs.queryViewUser', {
    session,
    materialId: id,
  })
  expect(viewers.datalist).toContainEqual(expect.objectContaining({ name: '周雨桐' }))
})
