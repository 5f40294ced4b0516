/*
 * Drives the home page: its lists and tabs, the drawer of groups, cards that grow into pages, the
 * start of a new material and behaviour on a poor network. Each test opens its own phone through
 * `openHome`, which returns once a card is there, and delays or refuses requests on that phone
 * alone. Late answers are produced by holding a route on a promise, acting meanwhile, then
 * releasing it and checking that nothing has moved. Favourites and other data stay in the shared
 * gateway, which is why the test that writes twenty extra ones straight into its database stands
 * last.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { openDatabase } from '../gateway/store/database'
import { addMaterialRelation, favourite } from '../gateway/store/materialRelations'
import { type App, customer, owner, startApp } from './app'
import { countScript } from './loadedScript'
import { drag } from './touch'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

async function openHome(person = owner): Promise<Page> {
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn(person)
  await cards(page).first().waitFor()
  return page
}

const cards = (page: Page) => page.locator('.home-page .material-card')
/**
 * The name may be a part of the card's text, so the ending of a file can be left out; the first
 * match is taken.
 */
const card = (page: Page, name: string) => cards(page).filter({ hasText: name }).first()
const listTab = (page: Page, name: string) => page.getByRole('tab', { name })
const groupBar = (page: Page) => page.getByRole('button', { name: '切换身份' })
const drawer = (page: Page) => page.locator('.manage-slider__panel')

async function chooseGroup(page: Page, name: string): Promise<void> {
  await groupBar(page).click()
  await page.getByRole('radio', { name }).click()
  // While the drawer is closing it still covers the page and would catch the next click.
  await drawer(page).waitFor({ state: 'detached' })
}

/** Nothing lies over the home page any more. */
async function expectHome(page: Page): Promise<void> {
  await page.locator('.card-zoom').waitFor({ state: 'detached' })
  // A trial click makes all of Playwright's checks, among them that nothing covers the button, but
  // does not press it, so the drawer stays shut.
  await groupBar(page).click({ trial: true })
}

it('stands after at most 100 KB of script', async () => {
  const page = await openHome()
  // Counting starts after the sign-in, so that its script is left out and the reload alone is
  // measured.
  const loaded = await countScript(page)
  await page.reload()
  await cards(page).first().waitFor()
  // A counter that saw nothing would meet the limit too.
  expect(loaded()).toBeGreaterThan(0)
  expect(loaded() / 1024).toBeLessThanOrEqual(100)
})

describe('the group', () => {
  it('decides what is listed, and whether the history is offered', async () => {
    const page = await openHome()
    await card(page, '黑胡桃餐厅系列').waitFor()
    await chooseGroup(page, '海川木业')
    expect(await groupBar(page).innerText()).toBe('海川木业')
    // The new group's card comes first; before it, the old list may still be standing and the
    // counts below would mean nothing.
    await card(page, '北美黑胡桃板材目录').waitFor()
    expect(await card(page, '黑胡桃餐厅系列').count()).toBe(0)
    expect(await listTab(page, '浏览').count()).toBe(0)

    await chooseGroup(page, '栖木家居')
    await card(page, '黑胡桃餐厅系列').waitFor()
    expect(await listTab(page, '浏览').count()).toBe(1)
  })

  it('is chosen in a drawer that closes when it is dragged away by more than 40 pixels', async () => {
    const page = await openHome()
    await groupBar(page).click()
    await drawer(page).waitFor()
    // The drawer has to come to rest first, as a drag during its own movement would not start from
    // a known place.
    await page.waitForTimeout(400)
    // From 150 to 110 is exactly 40 pixels, which is not more than 40: the drawer returns to x =
    // 0. The drag to 109 makes 41 and closes it.
    await drag(page, { x: 150, y: 400 }, { x: 110, y: 400 })
    await page.waitForTimeout(400)
    expect(await drawer(page).boundingBox()).toMatchObject({ x: 0 })
    await drag(page, { x: 150, y: 400 }, { x: 109, y: 400 })
    await drawer(page).waitFor({ state: 'detached' })
  })
})

describe('a card', () => {
  it('becomes the screen, and is back in its place after the back arrow and the back key', async () => {
    const page = await openHome()
    const leaveBy = [() => page.getByRole('button', { name: '返回' }).click(), () => page.goBack()]
    // Both ways run on the same phone, so the second round also shows that the card can be opened
    // again after the first.
    for (const leave of leaveBy) {
      await card(page, '黑胡桃餐厅系列').click()
      await page.waitForURL('**/#/pages/material/detail')
      await leave()
      await expectHome(page)
    }
  })

  it('is back in its place when there is nothing to open', async () => {
    const page = await openHome(customer)
    const message = '网络开小差了'
    await page.route(/get_by_id/, (route) =>
      route.fulfill({ json: { success: false, errorMessage: message } }),
    )
    await card(page, '一张餐桌的诞生').click()
    await page.getByText(message).waitFor()
    await expectHome(page)
  })

  it('goes back to its place when the back key is pressed before its page has come', async () => {
    const page = await openHome(customer)
    let answer = () => {}
    const waiting = new Promise<void>((resolve) => (answer = resolve))
    const isAsked = page.waitForRequest(/get_by_id/)
    await page.route(/get_by_id/, async (route) => {
      await waiting
      await route.continue()
    })
    await card(page, '一张餐桌的诞生').click()
    // Going back before the request is sent would not test an answer that arrives too late.
    await isAsked
    await page.goBack()
    await expectHome(page)
    const late = page.waitForResponse(/get_by_id/)
    answer()
    await (await late).finished()
    // A page that opened wrongly would need a moment to show, so the home page is checked again
    // after a pause.
    await page.waitForTimeout(300)
    await expectHome(page)
    expect(new URL(page.url()).hash).toBe('#/pages/footer/FooterTab')
  })

  it('is reached, opened and left by keyboard alone', async () => {
    const page = await openHome()
    const title = card(page, '黑胡桃餐厅系列').getByRole('button', { name: '黑胡桃餐厅系列' })
    const isFocused = () => title.evaluate((element) => element === document.activeElement)
    // Forty presses bound the search. If the title is never reached, Enter opens something else or
    // nothing, and the wait for the address fails.
    for (let presses = 0; presses < 40 && !(await isFocused()); presses++) await page.keyboard.press('Tab')
    await page.keyboard.press('Enter')
    await page.waitForURL('**/#/pages/material/detail')
    const back = page.getByRole('button', { name: '返回' })
    await back.waitFor()
    // A single Tab has to reach the back arrow, so the opened page must not leave the focus among
    // the cards behind it.
    await page.keyboard.press('Tab')
    expect(await back.evaluate((element) => element === document.activeElement)).toBe(true)
    await page.keyboard.press('Enter')
    await expectHome(page)
    // Back on the home page, the focus is on the card it started from, not at the top of the
    // document.
    expect(await isFocused()).toBe(true)
  })

  it('with a tapped heart stands among the favourites; one whose material is gone leaves them for good', async () => {
    const page = await openHome(customer)
    const name = '安静的卧室'
    await card(page, name).getByRole('button', { name: '收藏' }).click()
    await card(page, name).locator('.icon-love-red').waitFor()
    await listTab(page, '收藏').click()
    await card(page, name).waitFor()

    const gone = card(page, '秋季尾货清单')
    await gone.click()
    await gone.waitFor({ state: 'detached' })
    // The card has gone from the screen; the reload shows that the gateway has dropped the
    // favourite too.
    await page.reload()
    await listTab(page, '收藏').click()
    await card(page, name).waitFor()
    expect(await gone.count()).toBe(0)
  })
})

it('keeps the list of the tab that is in front when another one answers late', async () => {
  const page = await openHome()
  let answer = () => {}
  const waiting = new Promise<void>((resolve) => (answer = resolve))
  const isAsked = page.waitForRequest(/get_owner_list/)
  await page.route(/get_owner_list/, async (route) => {
    await waiting
    await route.continue()
  })
  await page.getByRole('button', { name: '云媒体' }).click()
  await isAsked
  await listTab(page, '收藏').click()
  await card(page, '周雨桐设计作品集').waitFor()
  const late = page.waitForResponse(/get_owner_list/)
  answer()
  await (await late).finished()
  // A wrong list would be drawn shortly after the answer, so the cards are counted after a pause.
  await page.waitForTimeout(100)
  expect(await card(page, '周雨桐设计作品集').count()).toBe(1)
  expect(await card(page, '黑胡桃餐厅系列').count()).toBe(0)
})

it('starts a new material from an empty list before the menu has come', async () => {
  const page = await openHome()
  // The menu's code never arrives in this test, so the designer has to open without it.
  await page.route('**/assets/PublishMenu*', (route) => route.abort())
  await page.route(/get_owner_list|get_recommend/, async (route) => {
    const response = await route.fetch()
    const answer = await response.json()
    // The real answer is passed on with its list emptied, so the rest keeps the form that the page
    // expects.
    await route.fulfill({ response, json: { ...answer, data: { ...answer.data, datalist: [] } } })
  })
  // The menu's code and the list may have been loaded before the routes were set, so the page has
  // to start afresh.
  await page.reload()
  await page.getByRole('button', { name: '制作电子册' }).click()
  await page.locator('iframe[title="设计器"]').waitFor()
})

it('starts one material for two quick taps on its entry, and says where the network is missing', async () => {
  const page = await openHome()
  const designers = page.locator('iframe[title="设计器"]')
  const start = async () => {
    await page.getByRole('button', { name: '新建' }).click()
    await page.getByRole('button', { name: '模板画册' }).dblclick({ delay: 30 })
    // `first` matters if two designers have opened: the wait would otherwise fail on two matches
    // before the count could tell.
    await designers.first().waitFor()
  }
  await start()
  await page.goBack()
  await designers.waitFor({ state: 'detached' })
  // Its code is there now, so that nothing takes time.
  await start()
  // A second designer could come a little later than the first, so it gets time to appear before
  // they are counted.
  await page.waitForTimeout(300)
  expect(await designers.count()).toBe(1)
  await page.goBack()

  await page.context().setOffline(true)
  await start()
  await page.getByText('设计器加载失败，请检查网络是否连接').waitFor()
  await page.context().setOffline(false)
  await page.getByRole('button', { name: '重新加载' }).click()
  // The designer runs in a frame of its own; its save button proves that the retry loaded it and
  // did not just remove the message.
  await page.frameLocator('iframe').getByRole('button', { name: '保存' }).waitFor()
})

it('opens the drawer as soon as its code can be had', async () => {
  const page = await openHome()
  const code = '**/assets/ManageSelectSlider*'
  await page.route(code, (route) => route.abort())
  const missed = page.waitForEvent('requestfailed')
  await groupBar(page).click()
  await missed
  // No second click follows: the tap that missed the code has to be remembered and carried out
  // once the code can be fetched.
  await page.unroute(code)
  await drawer(page).waitFor()
})

it('keeps the cards of a tab that can not be loaded again', async () => {
  const page = await openHome()
  // The first list goes once the group is known.
  await page.getByRole('button', { name: '切换身份 栖木家居' }).waitFor()
  await card(page, '黑胡桃餐厅系列').waitFor()
  // Another tab comes to the front first, so that returning to 制作 asks the gateway for its list
  // again.
  await listTab(page, '收藏').click()
  await card(page, '周雨桐设计作品集').waitFor()
  await page.route(/gateway/, (route) => route.abort())
  const refused = page.waitForEvent('requestfailed', (request) => request.url().includes('get_owner_list'))
  await listTab(page, '制作').click()
  await refused
  await page.waitForTimeout(100)
  expect(await card(page, '黑胡桃餐厅系列').count()).toBe(1)
})

it('keeps its cards without a network while another tab is shown, and loads fresh ones once it is back', async () => {
  const page = await openHome()
  await page.getByRole('button', { name: '切换身份 栖木家居' }).waitFor()
  await card(page, '黑胡桃餐厅系列').waitFor()
  await page.getByRole('button', { name: '我的' }).click()
  await page.getByText('订阅服务').waitFor()
  await page.context().setOffline(true)
  await page.getByRole('button', { name: '云媒体' }).click()
  await page.getByText('请求中断').waitFor()
  expect(await card(page, '黑胡桃餐厅系列').count()).toBe(1)

  // The wait begins before the network returns, as the list must be asked for without any tap and
  // could otherwise be missed.
  const isLoaded = page.waitForResponse(/get_owner_list/)
  await page.context().setOffline(false)
  await isLoaded
})

it('skips no favourite after one whose material is gone has left the list', async () => {
  const names = Array.from({ length: 20 }, (_, index) => `收藏${index + 1}号`)
  const db = openDatabase(app.gateway.dataFolder)
  const { uid } = db.prepare('SELECT uid FROM accounts WHERE mobile = ?').get(owner.mobile) as { uid: number }
  // The column names are read from the table, so the copies stay complete if it gains a column.
  // `id` is assigned by the database, and `name` is given for each copy.
  const columns = (db.pragma('table_info(materials)') as { name: string }[])
    .map(({ name }) => name)
    .filter((name) => name !== 'id' && name !== 'name')
  const copy = db.prepare(
    `INSERT INTO materials (name, ${columns}) SELECT ?, ${columns} FROM materials
     WHERE managerUid = ? AND status = 1 LIMIT 1`,
  )
  for (const name of names) {
    const { lastInsertRowid } = copy.run(`${name}.ol`, uid)
    // Older than the others, so that the one that is gone stands on the first page.
    addMaterialRelation(db, uid, Number(lastInsertRowid), favourite, 1)
  }
  // The gateway is running on the same data, so this second connection is closed before the phone
  // asks for anything.
  db.close()

  const page = await openHome()
  await listTab(page, '收藏').click()
  const gone = card(page, '秋季尾货清单')
  await gone.click()
  // One entry less moves the later ones up by one. If the next page were still counted from the
  // old length, one favourite would be skipped.
  await gone.waitFor({ state: 'detached' })
  const shown = () => cards(page).locator('.material-card__name').allInnerTexts()
  // Each round focuses the last card and presses End, which scrolls down and brings further cards,
  // until the twenty names are there. Sorting leaves their order out of the comparison, but a name
  // that is missing or listed twice still fails it.
  await expect
    .poll(async () => {
      await cards(page).last().getByRole('button').first().focus()
      await page.keyboard.press('End')
      return (await shown()).filter((name) => names.includes(name)).sort()
    })
    .toEqual([...names].sort())
})
