/*
 * Drives the material viewer with touches on a 375 by 667 screen and reads the outcome from
 * element boxes, the footer and the output text. A test stores a design through the gateway, opens
 * it in a new tab and swipes. The tabs share one signed-in browser context, so a route set on it
 * outlives its test unless it is removed. The helpers work on the shared variable page, which must
 * be assigned before they are called.
 */
import type { BrowserContext, Locator, Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, expect, it } from 'vitest'
import { openDatabase } from '../gateway/store/database'
import { type App, owner, startApp } from './app'
import { drag } from './touch'
import { leafToEnd, makeDesign, openViewer } from './viewerPage'

const full = { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0 }
const structs = (count: number) => ({
  children: Array.from({ length: count }, (_, page) => ({
    struct: {
      type: 'empty',
      style: { ...full, backgroundImage: '/icon.svg' },
      children: [{ type: 'text', text: `第${page + 1}页` }],
    },
  })),
})
/**
 * The same pages as structs makes, but as a string of markup. Both carry the text 第1页, 第2页 and so
 * on, so paper finds either form.
 */
const markup = (count: number) =>
  Array.from(
    { length: count },
    (_, page) =>
      `<page><div><div class="component" style="width: 100%; height: 100%; background-image: url(/icon.svg)">第${page + 1}页</div></div></page>`,
  ).join('')

let app: App
let session: string
let phone: BrowserContext
let page: Page
beforeAll(async () => {
  app = await startApp('trial')
  session = await app.gateway.signIn(owner.mobile)
  const { page: first, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn()
  // Later tabs are opened in this context and so are signed in already. The session above serves
  // the direct gateway calls instead.
  phone = first.context()
})
afterEach(() => page?.close())
afterAll(() => app?.close())

const open = async (content: string | object, mode?: string) =>
  (page = await openViewer(app, phone, await makeDesign(app, session, content), mode))

/**
 * The closing 页 keeps page 1 apart from pages 10 and 100, as the text matches any part of the
 * content.
 */
const paper = (text: string) => page.locator('.material-page-content', { hasText: text })
const boxOf = async (element: Locator) => {
  const { x, y, width, height } = (await element.boundingBox())!
  // Sizes are rounded to compare with whole numbers, while the edges keep their fractions.
  return { width: Math.round(width), height: Math.round(height), right: x + width, bottom: y + height, x, y }
}
/**
 * The drag is centred on x = 187: swipe(-200) runs from 287 to 87, which leafs forward.
 */
const swipe = (dx: number, dy = 0) =>
  drag(page, { x: 187 - dx / 2, y: 300 }, { x: 187 + dx / 2, y: 300 + dy })

// The first and last heights follow from A4's 297 to 210: 375 wide gives 530.36, so 530, and 315
// wide gives 445.5, so 446.
it.each([
  ['VIEW_A4', 375, 530],
  ['VIEW_FULL_SCREEN', 375, 667],
  ['VIEW_3D', 315, 446],
])('shows a page of either form whole in %s', async (mode, width, height) => {
  for (const content of [structs(2), markup(2)]) {
    await open(content, mode)
    await expect.poll(() => boxOf(paper('第1页')), { timeout: 3000 }).toMatchObject({ width, height })
    const { x, y, right, bottom } = await boxOf(paper('第1页'))
    // The smallest of the four margins to the screen's edges. Anything above -1 passes, so a
    // fraction of a pixel does no harm.
    expect(Math.min(x, y, 375 - right, 667 - bottom)).toBeGreaterThan(-1)
    // afterEach only knows the last page, so each round closes its own.
    await page.close()
  }
})

it('shows the whole picture in its original proportions', async () => {
  await open(structs(1), 'VIEW_ORIGIN')
  const { x, y, right, bottom } = await boxOf(paper('第1页'))
  expect(Math.min(x, y, 375 - right, 667 - bottom)).toBeGreaterThan(-1)
  const size = (element: Element) => getComputedStyle(element).backgroundSize
  expect(await paper('第1页').locator('.component').first().evaluate(size)).toBe('contain')
})

// 90 of 375 pixels is too short to turn and 150 is enough. At 150, a drop of 40 still counts as
// sideways, a drop of 60 does not.
it.each([
  ['a short swipe', -90, 0, '1/3'],
  ['a slanted one', -150, 60, '1/3'],
  ['a swipe to the left', -150, 40, '2/3'],
])('turns the book: %s', async (_case, dx, dy, expected) => {
  await open(structs(3), 'VIEW_3D')
  await paper('第1页').waitFor()
  await swipe(dx, dy)
  // Two cases expect no change. Polling for 1/3 would succeed at once, before a wrong turn could
  // show.
  await page.waitForTimeout(100)
  expect(await page.locator('footer').textContent()).toContain(expected)
})

it('goes on by itself in the slideshow, and begins again after the last page', async () => {
  await open(structs(2), 'VIEW_FULL_SCREEN_ANIMATION')
  const number = () => page.locator('output').textContent()
  await expect.poll(number, { timeout: 5000 }).toMatch(/^2/)
  // Only after 2 has been seen does a 1 prove that the show began again.
  await expect.poll(number, { timeout: 5000 }).toMatch(/^1/)
})

it('draws only the pages near the current one, and reports how long each was looked at', async () => {
  const id = await makeDesign(app, session, structs(200))
  page = await openViewer(app, phone, id)
  await paper('第1页').first().waitFor()
  await page.waitForTimeout(1100)
  await swipe(-200)
  await page.locator('footer').getByText('2/200').waitFor()
  await leafToEnd(page)
  await paper('第200页').waitFor()
  expect(await page.locator('.material-page-card').count()).toBeLessThan(5)

  const seen = async () => {
    const { data } = await app.gateway.call('tamsel.drovane.spread.material.stats.get_stats', { session, id })
    // Gives the zero-based indexes of pages with any time recorded. The expected [0, 1] are pages
    // 1 and 2; those the slider rushed past must be absent.
    return data.innerPageStats.subKeyList.flatMap(({ valTotal }: { valTotal: number }, index: number) =>
      valTotal ? [index] : [],
    )
  }
  await expect.poll(seen, { timeout: 5000 }).toEqual([0, 1])
})

it('tells of the pull back from the first page', async () => {
  await open(structs(2))
  await paper('第1页').waitFor()
  // There is no page before the first, so a pull to the right turns nothing. 70 pixels must stay
  // unreported, 150 must be told.
  await swipe(70)
  expect(await page.locator('output').textContent()).not.toContain('begin-bounce-end')
  await swipe(150)
  expect(await page.locator('output').textContent()).toContain('begin-bounce-end')
})

it('plays the video of the current page only', async () => {
  const db = openDatabase(app.gateway.dataFolder)
  // Needs a stored mp4 with status 1. Without one, get returns undefined and the test stops here.
  const { etag } = db.prepare(`SELECT etag FROM materials WHERE name LIKE '%.mp4' AND status = 1`).get() as {
    etag: string
  }
  db.close()
  await open(`${markup(1)}<page><video src="video:${etag}" autoplay loop></video></page>`)
  const video = page.locator('video')
  const isPlaying = () =>
    video.evaluate((element: HTMLVideoElement) => !element.paused && element.currentTime > 0)
  await video.waitFor({ state: 'attached' })
  // Gives a video that wrongly starts by itself the time to do so; otherwise the check below would
  // prove little.
  await page.waitForTimeout(300)
  expect(await isPlaying()).toBe(false)
  await swipe(-200)
  await expect.poll(isPlaying, { timeout: 5000 }).toBe(true)
  await swipe(200)
  await expect.poll(isPlaying).toBe(false)
})

it('offers to load again when the material can not be had', async () => {
  const id = await makeDesign(app, session, structs(1))
  let isRefused = true
  await phone.route('**/gateway/api?*', async (route) => {
    const url = route.request().url()
    if (url.includes('get_download_url') && isRefused) {
      return route.fulfill({ json: { success: false, errorMessage: '文件暂时取不到' } })
    }
    if (!url.includes('get_by_id')) return route.continue()
    const response = await route.fetch()
    // Without source in the answer, the viewer has to ask for a download address, which the branch
    // above refuses.
    const { source: _source, ...data } = (await response.json()).data
    return route.fulfill({ response, json: { success: true, data } })
  })
  page = await openViewer(app, phone, id)
  await page.getByText('文件暂时取不到').waitFor()
  await page.getByRole('button', { name: '确定' }).click()
  // Must change before the click, or the new attempt is refused as well.
  isRefused = false
  await page.getByRole('button', { name: '点击重新加载' }).click()
  await paper('第1页').waitFor()
  await phone.unroute('**/gateway/api?*')
})

it('fetches a damaged file anew', async () => {
  const id = await makeDesign(app, session, structs(5))
  await phone.route('**/gateway/api?*get_by_id*', async (route) => {
    const response = await route.fetch()
    const { source: _source, ...data } = (await response.json()).data
    await route.fulfill({ response, json: { success: true, data } })
  })
  // JSON cut off in the middle, which can not be parsed.
  await phone.route('**/*.ol', (route) => route.fulfill({ body: '{"children":[' }))
  page = await openViewer(app, phone, id)
  const reload = page.getByRole('button', { name: '点击重新加载' })
  await reload.waitFor()
  // The other route stays, so the reload still gets no source and has to fetch the file again.
  await phone.unroute('**/*.ol')
  await reload.click()
  await paper('第1页').waitFor()
  await phone.unroute('**/gateway/api?*get_by_id*')
})

it('turns pages in the designer, too', async () => {
  const id = await makeDesign(app, session, structs(3))
  // Assigned by hand, since openViewer only opens the trial page. swipe and afterEach rely on it.
  page = await phone.newPage()
  await page.goto(`${app.address}/hybrid/html/index.html?id=${id}#/dev/viewer`)
  await page.getByText('1/3').waitFor()
  await swipe(-200)
  await page.getByText('2/3').waitFor()
  await leafToEnd(page)
  await page.getByText('3/3').waitFor()
})

it('shows the current page over the whole screen until it is tapped, and follows it there', async () => {
  await open(structs(3), 'VIEW_FULL_SCREEN')
  await paper('第1页').waitFor()
  await page.getByRole('button', { name: '全屏' }).click()
  const layer = page.getByRole('dialog', { name: '全屏查看' })
  await layer.getByText('1/3').waitFor()
  await swipe(-200)
  await layer.getByText('2/3').waitFor()
  // Looks inside the layer only, as the viewer beneath may hold the same page.
  await expect.poll(() => boxOf(layer.locator(paper('第2页')))).toMatchObject({ width: 375, height: 667 })
  await page.touchscreen.tap(187, 300)
  await layer.waitFor({ state: 'detached' })
  // The footer belongs to the viewer itself, so it must have moved along with the layer.
  await page.locator('footer').getByText('2/3').waitFor()
})
