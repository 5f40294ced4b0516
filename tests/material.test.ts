/*
 * Reads materials as a customer on a phone page and checks what comes of it: view counts, reading
 * times, the question for a phone number, and music. The customer's page is shared by all tests,
 * and cards are looked for on the home list, so a test has to go back there before the next one
 * starts. Only the first test opens a page for the owner as well, and it asks the gateway directly
 * for the statistics.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, customer, owner, startApp } from './app'
import { drag } from './touch'

const CONDITIONAL = '定制流程与报价申请'
const READ = '办公空间实木方案'
const WITH_MUSIC = '栖木家居品牌故事'

let app: App
let reader: Page
beforeAll(async () => {
  app = await startApp()
  reader = await signIn(customer)
})
afterAll(() => app?.close())

async function signIn(person: typeof owner): Promise<Page> {
  const phone = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await phone.signIn(person)
  return phone.page
}

const card = (page: Page, name: string) => page.locator('.home-page__cards .material-card', { hasText: name })

/** Scrolls the list on until the card is there. */
async function findCard(page: Page, name: string) {
  const found = card(page, name).first()
  await page.locator('.home-page__cards').waitFor()
  // The wheel scrolls what lies under the mouse, so the mouse has to rest on the list first.
  await page.mouse.move(180, 400)
  // `isVisible` answers at once without waiting, hence the pause after each turn. After 40 turns
  // of 600 pixels the locator is returned even if nothing was found, and the caller's tap then
  // fails.
  for (let tries = 0; tries < 40 && !(await found.isVisible()); tries++) {
    await page.mouse.wheel(0, 600)
    await page.waitForTimeout(100)
  }
  return found
}

async function openMaterial(page: Page, name: string) {
  await (await findCard(page, name)).tap()
  await page.locator('.material-detail').waitFor()
}

const goBack = (page: Page) => page.getByRole('button', { name: '返回' }).tap()
const pages = (page: Page) => page.locator('.material-detail .material-page-content')

/**
 * Text that is blank or not a number counts as 0 views.
 */
const viewsOf = async (page: Page, name: string) =>
  Number((await (await findCard(page, name)).locator('.material-card__views').innerText()).trim() || 0)

/** How often each page has been left, and the milliseconds on it. */
async function pageVisits(name: string): Promise<{ docTotal: number; valTotal: number }[]> {
  const session = await app.gateway.signIn(owner.mobile)
  const call = (method: string, params: object) =>
    app.gateway.call(`tamsel.drovane.spread.material.${method}`, { session, ...params })
  // Takes the first material the query finds, and throws if it finds none.
  const { datalist } = await call('specimen.get_list_by_query', { query: { fileName: name } })
  return (await call('stats.get_stats', { id: datalist[0].id })).data.innerPageStats.subKeyList
}

it('counts what a customer reads: the view, and the time on each page', async () => {
  const seller = await signIn(owner)
  const views = await viewsOf(seller, READ)
  // Earlier visits stay in the totals, so only the difference to this state says what the reader
  // has just done.
  const before = await pageVisits(READ)

  await openMaterial(reader, READ)
  // The swipes leave pages 1 and 2, and going back leaves page 3. Page 4 is never reached, so its
  // time doesn't grow and its entry below is false.
  for (const page of [1, 2]) {
    await reader.getByText(`${page}/4`).waitFor()
    await drag(reader, { x: 300, y: 300 }, { x: 60, y: 300 })
  }
  await reader.getByText('3/4').waitFor()
  await goBack(reader)
  await reader.locator('.material-detail').waitFor({ state: 'detached' })

  const list = seller.locator('.home-page__list .vy-scroll__area')
  // Pulling down reloads the list only from its top; further down the same drag would just scroll.
  await list.evaluate((area) => area.scrollTo(0, 0))
  await drag(seller, { x: 180, y: 250 }, { x: 180, y: 600 })
  await expect.poll(() => viewsOf(seller, READ)).toBe(views + 1)

  const after = await pageVisits(READ)
  const times = after.map(({ valTotal }, page) => valTotal - before[page].valTotal)
  expect(times.map((time) => time > 0 && time < 10_000)).toEqual([true, true, true, false])
})

it('asks for the phone number before a conditional material shows, and never again', async () => {
  const dialog = reader.getByRole('dialog', { name: '提交个人信息' })
  const number = dialog.getByRole('textbox')

  await openMaterial(reader, CONDITIONAL)
  await dialog.waitFor()
  expect(await dialog.locator('label').allInnerTexts()).toEqual(['电话号码'])
  // The pages may already be in the document, but none may be seen before the number is given.
  expect(await pages(reader).filter({ visible: true }).count()).toBe(0)
  await dialog.getByRole('button', { name: '拒绝' }).tap()
  await reader.locator('.material-detail').waitFor({ state: 'detached' })

  await openMaterial(reader, CONDITIONAL)
  await number.fill(' ')
  await dialog.getByRole('button', { name: '允许' }).tap()
  await reader.getByText('请输入电话号码').waitFor()
  await number.fill('abc')
  await dialog.getByRole('button', { name: '允许' }).tap()
  await reader.getByText('请输入正确的手机号').waitFor()
  await number.fill('13900002222')
  await dialog.getByRole('button', { name: '允许' }).tap()
  await reader.getByText('1/4').waitFor()
  await dialog.waitFor({ state: 'detached' })
  await goBack(reader)
  await reader.locator('.material-detail').waitFor({ state: 'detached' })

  await openMaterial(reader, CONDITIONAL)
  // The page is awaited first, because `isVisible` doesn't wait and would also be false before
  // anything had opened.
  await pages(reader).first().waitFor()
  expect(await dialog.isVisible()).toBe(false)
  await goBack(reader)
})

it('plays music while its page is in front, and goes on when the reader returns', async () => {
  const found = await findCard(reader, WITH_MUSIC)
  // The choice among what is found is left to chance.
  await reader.route(/get_for_discovery/, async (route) => {
    const url = new URL(route.request().url())
    url.searchParams.set('query', JSON.stringify({ currentPage: 1, pageSize: 100 }))
    const answer = await (await route.fetch({ url: url.href })).json()
    const video = answer.datalist.find(({ name }: { name: string }) => name.endsWith('.mp4'))
    await route.fulfill({ json: { ...answer, datalist: Array(10).fill(video) } })
  })
  await found.tap()
  const music = () =>
    reader.evaluate(() => {
      // A missing player counts as not playing, so the same check holds after the material has
      // been closed and its player may be gone.
      const player = document.querySelector('audio')
      return { isPlaying: player?.paused === false, currentTime: player?.currentTime ?? 0 }
    })
  await expect.poll(music).toMatchObject({ isPlaying: true })

  const recommended = reader.locator('.recommend-page .material-card').first()
  while (!(await recommended.isVisible())) {
    await drag(reader, { x: 320, y: 300 }, { x: 40, y: 300 })
    await reader.waitForTimeout(400)
  }
  await recommended.tap()
  await expect.poll(music).toMatchObject({ isPlaying: false })
  // Read only once the music has stopped, so the position no longer moves. A player that began
  // anew would fall below it.
  const { currentTime } = await music()
  await reader.goBack()
  await expect.poll(music).toMatchObject({ isPlaying: true })
  expect((await music()).currentTime).toBeGreaterThanOrEqual(currentTime)

  await reader.goBack()
  await expect.poll(music).toMatchObject({ isPlaying: false })
})
