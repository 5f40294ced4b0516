/*
 * Plays the host of a display: it hands over materials by number through `loadMaterialForOrigin`
 * and records what the display tells it by `phone:instruction` events. One phone is signed in for
 * all tests, and each test opens a fresh page in it, which is closed afterwards. The session is
 * for direct calls to the gateway, which make the designs and read their statistics.
 */
import type { BrowserContext, Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, expect, it } from 'vitest'
import { type App, owner, startApp } from './app'
import { drag } from './touch'
import { makeDesign } from './viewerPage'

interface Told {
  type: string
  value?: unknown
}

interface PageStats {
  valTotal: number
}

let app: App
let session: string
let phone: BrowserContext
let page: Page
beforeAll(async () => {
  app = await startApp()
  session = await app.gateway.signIn(owner.mobile)
  const { page: first, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn()
  // The context carries the sign-in, so later pages opened in it need none.
  phone = first.context()
})
afterEach(() => page?.close())
afterAll(() => app?.close())

/** The host may hand over a material before the page is there. */
async function openDisplay(early = '') {
  page = await phone.newPage()
  // Runs before the scripts of the page, so that even the first instruction is recorded.
  await page.addInitScript(() => {
    const told: unknown[] = []
    Object.assign(window, { told })
    addEventListener('phone:instruction', (event) => told.push((event as CustomEvent).detail))
  })
  await page.route('**/handOver.js', async (route) => {
    const response = await route.fetch()
    // The script stays as it is and gets one call added at its end, so the material is handed over
    // as soon as the script has run.
    await route.fulfill({ response, body: `${await response.text()};loadMaterialForOrigin('${early}')` })
  })
  await page.goto(`${app.address}/hybrid/html/index.html#/material_scanner`)
  // With this instruction the display asks for a material. Tests hand theirs over after it.
  await expect.poll(told).toContainEqual({ type: 'loadMaterial' })
}
const told = () => page.evaluate(() => (window as unknown as { told: Told[] }).told)
const handOver = (...ids: number[]) =>
  page.evaluate((ids) => ids.forEach((id) => window.loadMaterialForOrigin(id)), ids)

/**
 * Repeats one page `count` times, so a text stands on each page of the album.
 */
const design = (text: string, count = 1) =>
  makeDesign(app, session, `<page><p>${text}</p></page>`.repeat(count))

it('shows the material that is handed over, and tells its host of each new page', async () => {
  await openDisplay(String(await design('早到的样册', 2)))
  await page.getByText('早到的样册').first().waitFor()
  await drag(page, { x: 300, y: 300 }, { x: 60, y: 300 })
  // Pages are counted from 0 here, so the second one is reported as 1.
  await expect.poll(told).toContainEqual({ type: 'toPage', value: 1 })
})

it('reports how long each page was looked at, also when the host closes the display, but no view', async () => {
  await openDisplay()
  const [album, next] = [await design('看过的', 3), await design('下一本')]
  const stats = async (id: number) => {
    const { data } = await app.gateway.call('tamsel.drovane.spread.material.stats.get_stats', { session, id })
    // Turns the times into yes or no, since their exact length differs from run to run.
    return {
      pv: data.pv,
      pages: data.innerPageStats.subKeyList.map(({ valTotal }: PageStats) => valTotal > 0),
    }
  }
  await handOver(album)
  await page.getByText('1/3').waitFor()
  await drag(page, { x: 300, y: 300 }, { x: 60, y: 300 })
  await page.getByText('2/3').waitFor()
  // Another material ends the look at the album. Two of its three pages were seen, hence [true,
  // true, false], and `pv` stays 0.
  await handOver(next)
  await expect.poll(() => stats(album)).toEqual({ pv: 0, pages: [true, true, false] })
  await page.getByText('下一本').waitFor()
  // Leaving for a blank page stands for the host that closes the display. The time of the last
  // page must still arrive.
  await page.goto('about:blank')
  await expect.poll(() => stats(next)).toEqual({ pv: 0, pages: [true] })
})

it('names the address at which a video plays', async () => {
  await openDisplay()
  const { datalist } = await app.gateway.call('tamsel.drovane.spread.material.specimen.get_list_by_query', {
    session,
    query: { fileName: '一张餐桌的诞生' },
  })
  await handOver(datalist[0].id)
  const video = { url: expect.stringMatching(/\.mp4$/), cover: expect.stringContaining('/oss/') }
  await expect.poll(told).toContainEqual({ type: 'playVideo', value: video })
})

it('keeps to what was handed over last, and says when that is not there', async () => {
  await openDisplay()
  const [slow, wanted] = [await design('慢的'), await design('要看的')]
  // Delays this one material by a second. The end of the pattern keeps a number such as 12 from
  // also matching 123.
  await page.route(new RegExp(`get_by_id.*[?&]id=${slow}(&|$)`), async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    await route.continue()
  })
  // Both are handed over in one go, the slow one first, so its answer comes after the wanted one.
  await handOver(slow, wanted)
  await page.getByText('要看的').waitFor()
  // Longer than the delay of 1000 ms, so the late answer is in by now and must not have replaced
  // the wanted material.
  await page.waitForTimeout(1500)
  expect(await page.getByText('要看的').isVisible()).toBe(true)

  await handOver(99999)
  await page.getByText('样册不存在或已删除').waitFor()
  // The message takes the place of the former material, which may not stay in sight.
  expect(await page.getByText('要看的').isVisible()).toBe(false)
})
