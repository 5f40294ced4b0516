/*
 * Drives search, sharing, markets, own files and downloads, each test in a fresh browser context
 * that is signed in beforehand and closed afterwards. Routes, the offline state and what the
 * browser has stored therefore end with a test, whereas the gateway is shared and keeps what a
 * test renames or deletes. The short helpers act on whatever `page` currently holds: `press` and
 * `see` want the exact name or text, `card` and `row` are content with a part of it.
 */
import type { Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, expect, it } from 'vitest'
import { type App, customer, type Phone, startApp } from './app'

let app: App
let page: Page
let signIn: Phone['signIn']
beforeAll(async () => {
  app = await startApp('trial')
})
beforeEach(async () => {
  const phone = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  ;({ page, signIn } = phone)
  await signIn()
})
afterEach(() => page?.context().close())
afterAll(() => app?.close())

/**
 * The path comes without a leading `#`, which the browser adds when the hash is set.
 */
const goTo = (path: string) => page.evaluate((path) => (location.hash = path), path)
/**
 * Without `exact`, 分享 would also match 小程序分享, and Playwright refuses to click when a locator has
 * two hits.
 */
const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
const see = (text: string) => page.getByText(text, { exact: true }).waitFor()
const field = () => page.getByRole('searchbox')
const card = (name: string) => page.locator('.material-card', { hasText: name })
const row = (name: string) => page.locator('.vy-list-item', { hasText: name })

it('leads from the recommendations to a search whose sections close before the page does', async () => {
  const companies = page.locator('.global-search .vy-list-item')
  await press('我的')
  await see('发现')
  await row('发现').click()
  await card('一张餐桌的诞生').waitFor()
  expect(await page.locator('.material-card').count()).toBe(5)
  await press('请输入关键字')
  // Typing goes to whichever input has the focus, so this also proves that opening the search puts
  // the cursor into its field.
  await page.locator('input:focus').pressSequentially('木')
  await see('共3条结果')
  await see('共16条结果')
  expect(await field().evaluate((input) => input === document.activeElement)).toBe(true)

  await field().fill('公司')
  await see('共5条结果')
  // Three of the five companies are shown until 更多 opens the section; `count` does not wait, so
  // the total is awaited first.
  expect(await companies.count()).toBe(3)
  await press('更多')
  await see('[企业名录]')
  await expect.poll(() => companies.count()).toBe(5)
  await field().fill('木')
  await expect.poll(() => companies.count()).toBe(3)
  // Going back has to close the opened section and leave the search standing, word and results
  // included. Leaving the search itself takes 取消.
  await page.goBack()
  await see('共16条结果')
  await press('取消')
  await card('一张餐桌的诞生').waitFor()
  expect(page.url()).toMatch(/footer\/Find$/)
})

it('drops late answers, and shows the half that was found when the other one fails', async () => {
  await goTo('/pages/search/search')
  let answer = () => {}
  const held = new Promise<void>((resolve) => (answer = resolve))
  // The quotes are part of the match, so 木 is found only as the entire word that was asked for,
  // not inside a longer one.
  const isAbout = (text: string) => (url: URL) =>
    url.href.includes('get_for_discovery') && decodeURIComponent(url.href).includes(`"${text}"`)
  await page.route(isAbout('木'), async (route) => {
    await held
    // The page may have given up the request by now, and `continue` then rejects; uncaught, that
    // would fail the test.
    await route.continue().catch(() => {})
  })
  // The wait is set up before the word is typed and awaited before the next one. Otherwise the
  // first word might be replaced before it was ever asked for.
  const asked = page.waitForRequest((request) => isAbout('木')(new URL(request.url())))
  await field().fill('木')
  await asked
  await field().fill('餐桌')
  await see('共3条结果')
  const late = page.waitForResponse((response) => isAbout('木')(new URL(response.url())))
  answer()
  await late
  // The answer for 木 has arrived by now and must not replace the three hits for 餐桌.
  await see('内容 3')

  // Only the materials fail here. The companies come from another call, so their five hits must
  // still appear once the message is confirmed.
  await page.route(/get_for_discovery/, (route) => route.abort())
  await field().fill('公司')
  await see('搜索失败，请检查网络')
  await press('确定')
  await see('共5条结果')
  expect(await field().inputValue()).toBe('公司')
  await page.unroute(/get_for_discovery/)
  await field().fill('收纳')
  await see('内容 3')

  // Blanks count as an empty field: the history is shown and no search is made of them.
  await field().fill('  ')
  await see('历史搜索')
  await field().fill('收纳')
  await see('内容 3')
  await press('清除')
  await see('历史搜索')
  const words = page.locator('.global-search__words').first().getByRole('button')
  // Newest first and without repeats: 收纳 was searched twice and stands once, at the front. 木 is
  // missing, as it was replaced before its answer came.
  expect(await words.allTextContents()).toEqual(['收纳', '公司', '餐桌'])
})

it('searches once for a tag, and shares the search without a web page', async () => {
  const searches: string[] = []
  page.on('request', (request) => {
    // One search makes one such request, so the length of this list at the end tells whether
    // opening the share sheet searched again.
    if (request.url().includes('getShopList')) searches.push(request.url())
  })
  await goTo(`/pages/search/search?tag=${encodeURIComponent('"餐桌"')}`)
  await see('共3条结果')
  await press('分享')
  const sheet = page.getByRole('dialog', { name: '分享' })
  await sheet.getByText('##餐桌##').first().waitFor()
  expect(await sheet.getByText('复制链接').count()).toBe(0)
  await sheet.getByText('分享数据').click()
  await sheet.getByText('search/search?tag=%23餐桌%23&spm=').waitFor()
  expect(searches).toHaveLength(1)
})

it('sends one material to a customer, together with the invitation that it waits for', async () => {
  await page.route(/create_invitation_token/, async (route) => {
    // The delay leaves the invitation outstanding while a material is being chosen; the shared
    // path must nevertheless carry a token.
    await new Promise((resolve) => setTimeout(resolve, 800))
    await route.continue()
  })
  await goTo('/pages/dev/message')
  await press('电子册')
  await page.getByRole('heading', { name: '电子册分享' }).waitFor()
  await press('小程序分享')
  await see('请选择样册')
  const ticks = page.getByRole('checkbox')
  await ticks.nth(0).click()
  await ticks.nth(1).click()
  // The second tick takes the place of the first, so one material can be chosen at a time.
  expect(await page.getByRole('checkbox', { checked: true }).count()).toBe(1)
  await page.getByAltText('二维码').waitFor()
  await press('小程序分享')
  await page.getByText('分享数据').click()
  await page.getByText(/^material-detail\/material-detail\?id=\d+&token=\w+$/).waitFor()
  await press('微信好友')
  await see('分享成功')
  await page.getByRole('heading', { name: '电子册分享' }).waitFor({ state: 'detached' })
})

it('enters a market only when the gateway agrees, and hands it back', async () => {
  await goTo('/pages/dev/find')
  await page.getByText('行业市场').click()
  await expect.poll(() => page.locator('.market-list__market').count()).toBe(3)
  // Only the first attempt fails. It must leave the list standing, so that the same button can be
  // clicked a second time.
  await page.route(/initPartnerXBiz/, (route) => route.abort(), { times: 1 })
  const market = page.getByRole('button', { name: /华东家居产业市场/ })
  await market.click()
  await page.locator('.van-toast').waitFor()
  await market.click()
  await page.getByRole('heading', { name: '发现与查找' }).waitFor()
  await page.getByText(/^\d{4}$/).waitFor()
})

it('renames and deletes an own file, which keeps its ending', async () => {
  await goTo('/pages/FileSearch')
  await field().fill('餐桌')
  await row('餐桌系列产品单页.pdf').click()
  const choose = async (action: string) => {
    await press('更多')
    await press(action)
  }
  await choose('重命名')
  await page.getByPlaceholder('输入名称').fill(' ')
  await press('确定')
  await see('请输入名称')
  // The name is typed without an ending, and the row awaited below has `.pdf` again.
  await page.getByPlaceholder('输入名称').fill('餐桌单页')
  await press('确定')
  await row('餐桌单页.pdf').waitFor()
  await choose('删除')
  const warning = page.getByRole('dialog', { name: '警告' })
  await warning.getByText('是否确认删除餐桌单页.pdf?').waitFor()
  await warning.getByRole('button', { name: '删除' }).click()
  await row('餐桌单页.pdf').waitFor({ state: 'detached' })
  await page.reload()
  await field().fill('餐桌')
  // Another hit is awaited first, since a count of 0 would also be true of a list that has not
  // loaded yet.
  await row('一张餐桌的诞生.mp4').waitFor()
  expect(await row('餐桌单页').count()).toBe(0)
})

it('lets a failed download go, and follows the next one until it is there, as one file', async () => {
  let finish = () => {}
  const held = new Promise<void>((resolve) => (finish = resolve))
  await page.route(/\/oss\/.*\.mp4/, async (route) => {
    await held
    await route.continue()
  })
  // Playwright asks the route added last first. The first request is thus aborted, and later ones
  // fall to the route above, which holds them until `finish`.
  await page.route(/\/oss\/.*\.mp4/, (route) => route.abort(), { times: 1 })
  const fetched = page.locator('.download-list .vy-list-item')
  const download = async () => {
    await press('更多')
    await press('下载')
    await page.getByRole('heading', { name: '下载列表' }).waitFor()
  }
  await goTo('/pages/FileSearch')
  await field().fill('诞生')
  await row('一张餐桌的诞生.mp4').click()
  await download()
  await see('下载失败')
  await see('空空如也')
  await page.goBack()
  await download()
  await page.getByRole('tab', { name: '正在下载' }).click()
  await fetched.getByText('一张餐桌的诞生').waitFor()
  finish()
  await see('空空如也')
  await page.getByRole('tab', { name: '已下载' }).click()
  await row('一张餐桌的诞生')
    .getByText(/^[\d.]+KB$/)
    .waitFor()

  // Without a network the film can only come from what the download has stored on the phone.
  await page.context().setOffline(true)
  await fetched.click()
  await page.locator('.document-viewer video').waitFor()
  await page.goBack()
  await page.context().setOffline(false)

  await page.goBack()
  await download()
  await fetched.getByText('一张餐桌的诞生').waitFor()
  // The same film was fetched twice with success and must still be one entry.
  expect(await fetched.count()).toBe(1)
})

it('shows nobody the downloads and searches of who was signed in before him', async () => {
  // Called without a person, this signs in the same default user as `beforeEach`, which the last
  // comparison relies on.
  const signInAs = async (person?: typeof customer) => {
    await press('我的')
    await page.getByLabel('设置', { exact: true }).click()
    await press('退出当前账号')
    await signIn(person)
  }
  const readLists = async () => {
    const found: string[] = []
    await goTo('/pages/DownloadList')
    await page.getByRole('tab', { name: '已下载' }).waitFor()
    // Either a row or the mark of an empty list has to be there; reading earlier would take a list
    // that is still loading for an empty one.
    await page.locator('.download-list :is(.vy-list-item, .vy-no-content)').first().waitFor()
    found.push(...(await page.locator('.download-list .vy-list-item__title').allInnerTexts()))
    await page.goBack()
    await goTo('/pages/search/search')
    await see('历史搜索')
    found.push(
      ...(await page.locator('.global-search__start .global-search__words').first().innerText()).split('\n'),
    )
    await page.goBack()
    return found
  }

  await goTo('/pages/FileSearch')
  await field().fill('随手拍')
  await row('工坊随手拍.mp4').click()
  await press('更多')
  await press('下载')
  // The size appears once the download is complete, and going back before that could leave nothing
  // to list.
  await row('工坊随手拍')
    .getByText(/^[\d.]+KB$/)
    .waitFor()
  await page.goBack()
  await page.goBack()
  await goTo('/pages/search/search')
  await field().fill('诞生')
  await card('一张餐桌的诞生').waitFor()
  await page.goBack()
  const own = await readLists()
  expect(own).toEqual(expect.arrayContaining(['工坊随手拍', '诞生']))
  await signInAs(customer)
  for (const text of ['工坊随手拍', '诞生']) expect(await readLists()).not.toContain(text)
  await signInAs()
  // The lists are kept apart for each person and not wiped at sign-out: the first user finds the
  // same entries in the same order.
  expect(await readLists()).toEqual(own)
})
