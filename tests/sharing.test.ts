/*
 * Shares materials from an owner's phone and reads them as a customer would. The owner's page is
 * opened once and used by most of the tests in turn, so a test that opens a material there has to
 * close the share sheet and leave again, or the next one starts in the wrong place. Customers come
 * in browser contexts of their own, without the owner's cookies or storage. Some tests skip the
 * owner's page and build the link from an id that the gateway gave them.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { openDatabase } from '../gateway/store/database'
import { saveMaterial } from '../gateway/store/materials'
import { type App, owner as person, startApp } from './app'
import { countScript } from './loadedScript'
import { makeDesign } from './viewerPage'

const LIST = 'tamsel.drovane.spread.material.specimen.get_list_by_query'
const SIZE = { viewport: { width: 375, height: 667 } }

let app: App
let owner: Page
beforeAll(async () => {
  app = await startApp()
  // The clipboard permissions are needed by copyLink, which both empties and reads it.
  const phone = await app.openPhone('', { ...SIZE, permissions: ['clipboard-read', 'clipboard-write'] })
  await phone.signIn()
  owner = phone.page
})
// app is still unset if starting it failed, and afterAll runs even then.
afterAll(() => app?.close())

/**
 * Looks the id up by file name, takes the first hit and hands the material over in the hash,
 * encoded because it is JSON. Changing only the hash keeps the owner's page loaded. The name must
 * match at least one material.
 */
async function openMaterial(name: string) {
  const session = await app.gateway.signIn(person.mobile)
  const query = { fileName: name }
  const { datalist } = await app.gateway.call(LIST, { session, query })
  const material = JSON.stringify({ id: datalist[0].id, iPermissions: { consumer: false } })
  const address = `#/pages/material/detail?material=${encodeURIComponent(material)}`
  await owner.evaluate((address) => (location.hash = address), address)
  await owner.getByRole('button', { name: '统计' }).waitFor()
}

const leave = () => owner.getByRole('button', { name: '返回' }).last().click()

/** Opens the report from the page of a material, and leaves it again. */
async function readFigures() {
  await owner.getByRole('button', { name: '统计' }).click()
  const figure = (name: string) => owner.locator('.card-item', { hasText: name }).locator('dd')
  // A zero can stand there before the figures arrive, so it is waited out. This works only for a
  // material that has been viewed before; with no views at all the poll would run into its time
  // limit.
  await expect.poll(() => figure('浏览次数').innerText()).not.toBe('0')
  const [views, viewers, shares] = await Promise.all(
    ['浏览次数', '浏览人数', '分享次数'].map(async (name) => Number(await figure(name).innerText())),
  )
  await leave()
  await owner.getByRole('button', { name: '统计' }).waitFor()
  return { views, viewers, shares }
}

/**
 * Empties the clipboard first, so whatever is read afterwards is the new link and not one from an
 * earlier test. The share sheet stays open, and the caller has to close it or go on from it.
 */
async function copyLink(): Promise<string> {
  const read = () => owner.evaluate(() => navigator.clipboard.readText())
  // The message about the link before may still be there.
  await owner.evaluate(() => navigator.clipboard.writeText(''))
  await owner.getByRole('button', { name: '分享' }).click()
  await owner.getByRole('button', { name: '复制链接' }).click()
  await expect.poll(read).not.toBe('')
  return read()
}

/**
 * The caller closes the context. With about:blank as the link, routes and scripts can be put in
 * place before the first real request.
 */
async function openAsCustomer(link: string): Promise<Page> {
  const context = await app.browser.newContext({ ...SIZE, hasTouch: true, isMobile: true })
  const page = await context.newPage()
  await page.goto(link)
  return page
}

const setHidden = (page: Page, isHidden: boolean) =>
  page.evaluate((value) => {
    // An own property hides the getter that document inherits. It must be configurable, since the
    // second call, from true to false, defines it again and would otherwise throw.
    Object.defineProperty(document, 'hidden', { value, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, isHidden)

it('a customer reads what was shared with him, and the report counts one view of one more reader', async () => {
  await openMaterial('办公空间实木方案')
  const before = await readFigures()
  const link = await copyLink()
  await owner.getByRole('button', { name: '微信好友' }).click()
  await owner.getByText('分享成功').waitFor()

  const customer = await openAsCustomer(link)
  await customer.getByText('1/4').waitFor()
  expect(await customer.getByRole('button', { name: /收藏|分享|登录|添加/ }).count()).toBe(0)
  await customer.getByRole('group', { name: '样册' }).press('ArrowRight')
  await customer.getByText('2/4').waitFor()
  // He looks at another tab in between.
  for (const isHidden of [true, false]) await setHidden(customer, isHidden)
  await customer.close()

  const { views, viewers, shares } = before
  // Polled, as the view may be reported late; each round opens the report afresh. Looking at
  // another tab adds no second view, and copying the link and sending it to a friend make one
  // share together.
  await expect.poll(readFigures).toEqual({ views: views + 1, viewers: viewers + 1, shares: shares + 1 })

  // In the browser in which the owner is signed in, it is a customer's page as well.
  const kept = () =>
    owner.evaluate(() => [
      document.cookie,
      Object.entries(localStorage).filter(([key]) => !key.startsWith('customer:')),
    ])
  // Cookies and storage belong to the whole context, so the customer's page beside could overwrite
  // the owner's sign-in. Keys that begin with customer: are left out, as that page may write
  // those.
  const former = await kept()
  const beside = await owner.context().newPage()
  await beside.goto(link)
  await beside.getByText('1/4').waitFor()
  await beside.close()
  expect(await kept()).toEqual(former)
  await leave()
})

it('a shared link shows its first page after no more script than the app needs for home', async () => {
  await openMaterial('办公空间实木方案')
  const link = await copyLink()
  const { page: home, signIn } = await app.openPhone('', SIZE)
  await signIn()
  const customer = await openAsCustomer('about:blank')
  const openings = [
    { page: home, address: app.address, firstSight: '.home-page .material-card' },
    { page: customer, address: link, firstSight: '.material-page-card' },
  ]
  const [forHome, forLink] = await Promise.all(
    openings.map(async ({ page, address, firstSight }) => {
      // Counting starts before the page is loaded, and the sum is taken as soon as the first sight
      // is there.
      const loaded = await countScript(page)
      await page.goto(address)
      await page.locator(firstSight).first().waitFor()
      return loaded()
    }),
  )
  // Guards the comparison below, which a counter that saw nothing would pass with 0.
  expect(forLink).toBeGreaterThan(0)
  expect(forLink).toBeLessThanOrEqual(forHome)
  await Promise.all([home.context().close(), customer.context().close()])
  await owner.getByRole('button', { name: '取消' }).click()
  await leave()
})

it('a material that asks for contact data opens once they are there, also after a reload', async () => {
  await openMaterial('定制流程与报价申请')
  const customer = await openAsCustomer(await copyLink())
  await owner.getByRole('button', { name: '取消' }).click()
  await leave()
  await customer.getByLabel('电话号码').fill('13912345678')
  // Typing a number is not enough; the material stays shut until 允许 is pressed.
  expect(await customer.locator('.material-view').count()).toBe(0)
  await customer.getByRole('button', { name: '允许' }).click()
  await customer.getByText('1/4').waitFor()
  await customer.reload()
  await customer.getByText('1/4').waitFor()
  expect(await customer.getByRole('dialog').count()).toBe(0)
  await customer.context().close()
})

it('the first page of a book stands where the book comes to lie', async () => {
  await openMaterial('黑胡桃餐厅系列')
  const link = await copyLink()
  await owner.getByRole('button', { name: '取消' }).click()
  await leave()
  const customer = await openAsCustomer('about:blank')
  let showBook = () => {}
  const isRead = new Promise<void>((resolve) => (showBook = resolve))
  // Holds back the script that brings the book, so the first page can be measured while it stands
  // alone. The book is measured once the script is let through.
  await customer.route('**/MaterialView-*.js', async (route) => {
    await isRead
    await route.continue()
  })
  await customer.goto(link)
  const first = (await customer.locator('.first-page .material-page-card').boundingBox())!
  showBook()
  const book = (await customer.locator('.material3d-book').boundingBox())!
  // With 0 digits the two may differ by less than half a pixel.
  for (const side of ['x', 'y', 'width', 'height'] as const) expect(first[side]).toBeCloseTo(book[side], 0)
  await customer.context().close()
})

it('a visitor stands in the contact records, with the name that he gets as a contact', async () => {
  await openMaterial('办公空间实木方案')
  const visitor = await openAsCustomer(await copyLink())
  await owner.getByRole('button', { name: '取消' }).click()
  await leave()
  await visitor.getByText('1/4').waitFor()
  await visitor.context().close()

  await owner.getByRole('button', { name: '联系记录' }).click()
  await owner
    .locator('.message-box__row', { hasText: /访客.*办公空间实木方案/ })
    .first()
    .click()
  const header = owner.locator('.message-session__customer')
  await header.click()
  await owner.getByText('备注', { exact: true }).click()
  await owner.getByPlaceholder('输入备注信息').fill('林女士')
  await owner.getByRole('button', { name: '确定' }).press('Enter')
  await owner.getByRole('button', { name: '添加到联系人' }).click()
  await header.getByText('林女士', { exact: true }).waitFor()
  await leave()
})

it('an album of photos can be read from its link, too', async () => {
  const session = await app.gateway.signIn(person.mobile)
  const id = await makeDesign(app, session, '<page><p>第一页</p></page><page><p>第二页</p></page>')
  // Writes straight into the gateway's database to give the design a name, and closes it before
  // the customer comes.
  const db = openDatabase(app.gateway.dataFolder)
  // As the editor for photos names its albums.
  saveMaterial(db, id, { name: '照片.qol' })
  db.close()
  const customer = await openAsCustomer(`${app.address}/open/h5?id=${id}`)
  await customer.getByText('第一页').waitFor()
  await customer.getByText('1/2').waitFor()
  await customer.context().close()
})

it('a document whose pages are slow to come shows that they are on their way', async () => {
  const session = await app.gateway.signIn(person.mobile)
  const query = { fileName: '餐桌系列产品单页' }
  const { datalist } = await app.gateway.call(LIST, { session, query })
  const customer = await openAsCustomer('about:blank')
  let showPages = () => {}
  const isSlow = new Promise<void>((resolve) => (showPages = resolve))
  await customer.route('**/oss/view/**', async (route) => {
    await isSlow
    await route.continue()
  })
  await customer.goto(`${app.address}/open/h5?id=${datalist[0].id}`)
  await customer.getByText('1/3').waitFor()
  // isVisible and count look once and do not wait. The page number before and the picture after
  // are therefore waited for, so that each look falls in the right phase.
  expect(await customer.getByRole('status', { name: '加载中' }).isVisible()).toBe(true)
  showPages()
  await customer.getByAltText('第1页').waitFor()
  expect(await customer.getByRole('status', { name: '加载中' }).count()).toBe(0)
  await customer.context().close()
})

it('opens where the browser refuses to store anything, and shows the card behind a printed code', async () => {
  const session = await app.gateway.signIn(person.mobile)
  const id = await makeDesign(app, session, '<page><p>第一页</p></page><page><p>第二页</p></page>')
  const customer = await openAsCustomer('about:blank')
  // Runs before the page's own scripts on both visits below. The getter throws on the mere mention
  // of localStorage, so a guard around reading or writing alone would not be enough.
  await customer.addInitScript(() =>
    Object.defineProperty(window, 'localStorage', {
      get() {
        throw new DOMException('', 'SecurityError')
      },
    }),
  )
  await customer.goto(`${app.address}/open/h5?id=${id}`)
  await customer.getByText('1/2').waitFor()
  await customer.goto(`${app.address}/open/ostrane/app/proxy?uid=1001&path=linkDetail`)
  await customer.getByRole('heading', { name: '陈建国' }).waitFor()
  await customer.context().close()
})

it('says before sharing that customers can see nothing, and leads to where that is changed', async () => {
  await openMaterial('内部价格与折扣表')
  await owner.getByRole('button', { name: '分享' }).click()
  await owner.getByRole('button', { name: '修改可见范围' }).click()
  await owner.getByRole('radio', { name: /所有人可见/ }).click()
  await owner.getByRole('button', { name: '确定' }).click()
  // The share sheet comes back by itself once the material is open to everybody. That change stays
  // in the shared app for whatever runs after it.
  await owner.getByRole('button', { name: '复制链接' }).waitFor()
  await owner.getByRole('button', { name: '取消' }).click()
  await leave()
})
