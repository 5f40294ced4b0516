/*
 * Lets the owner and a customer write to each other from separate phone pages of one running app.
 * The helpers walk from home to the contact records and on to the message tab, where messages are
 * sent and read back as bubbles. Messages outlive the test that sent them, so tests look at the
 * newest ones or put the time into a text to make it unique. Phones are closed after each test,
 * because a chat left open would read messages that a later test wants unread.
 */
import type { Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, describe, expect, it } from 'vitest'
import { type App, customer, owner, startApp } from './app'
import { drag } from './touch'

const COMPANY = '杭州栖木家居有限公司'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())
// An open chat reads whatever arrives.
afterEach(() => Promise.all(app.browser.contexts().map((context) => context.close())))

/**
 * Returns once the first row is drawn, so callers can count or tap rows at once. A person without
 * conversations would make it time out.
 */
async function openRecords(person = owner): Promise<Page> {
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn(person)
  await page.getByRole('button', { name: '联系记录' }).click()
  await rows(page).first().waitFor()
  return page
}
const rows = (page: Page) => page.locator('.message-box__row')
const row = (page: Page, name: string) => rows(page).filter({ hasText: name })
const dot = (page: Page, name: string) => row(page, name).getByRole('img', { name: '未读' })
const tab = (page: Page, name: string) => page.getByRole('tab', { name })

/**
 * The person is compared by identity: just the `owner` object looks for the customer's row, and
 * anyone else is taken for a customer and looks for the company's. The conversation must hold at
 * least one message, since the last bubble is waited for.
 */
async function openChat(person = owner): Promise<Page> {
  const page = await openRecords(person)
  await row(page, person === owner ? customer.name : COMPANY).click()
  await tab(page, '留言消息').click()
  await bubbles(page).last().waitFor()
  return page
}
const bubbles = (page: Page) => page.locator('.customer-message-item')
/** The newest one: a test that runs again finds the messages of its former run. */
const bubble = (page: Page, text: string) =>
  bubbles(page)
    .filter({ has: page.getByText(text, { exact: true }) })
    .last()
const field = (page: Page) => page.getByRole('textbox', { name: '消息' })

/**
 * Returns as soon as the key is pressed and does not wait for delivery. Callers wait for the
 * bubble on the side that matters to them.
 */
async function say(page: Page, text: string): Promise<void> {
  await field(page).fill(text)
  await field(page).press('Enter')
}
/**
 * The last six texts as they stand on the page. A material card is not among them, which is why
 * the comparison below ends with 三 although a card was sent after it.
 */
const texts = async (page: Page) => (await page.locator('.say').allInnerTexts()).slice(-6)

describe('two people in a conversation', () => {
  it('read each other at once, and the same after a reload', async () => {
    const [staff, guest] = [await openChat(), await openChat(customer)]
    // Choosing a word of the input method sends nothing.
    await field(staff).fill('你好')
    // Browsers set `isComposing` on keys that belong to an input method. `press` makes a plain
    // key, so the event is built by hand.
    const choosing = { key: 'Enter', isComposing: true, bubbles: true, cancelable: true }
    await field(staff).dispatchEvent('keydown', choosing)
    expect(await field(staff).inputValue()).toBe('你好')
    await field(staff).press('Enter')
    // The same message is drawn as one's own on the sender's side and under 客服 on the customer's.
    expect(await bubble(staff, '你好').getAttribute('class')).toContain('--myself')
    await bubble(guest, '你好').getByText('客服').waitFor()
    await say(guest, '早上好')
    await bubble(staff, '早上好').waitFor()
    // Each is on its way when the next one is sent.
    for (const text of ['一', '二', '三']) await say(staff, text)
    await bubble(guest, '三').waitFor()

    await staff.getByRole('button', { name: '电子册' }).click()
    await staff.getByRole('dialog').getByRole('button', { name: '黑胡桃餐厅系列' }).click()
    const card = bubbles(guest).last().getByRole('button', { name: '黑胡桃餐厅系列' })
    await card.waitFor()
    // The newest bubble must be scrolled clear of the input bar: a card at 400 with a height of
    // 150 ends at 550 and passes if the bar starts at 560. It is polled because scrolling follows
    // the arrival.
    await expect
      .poll(async () => {
        const [box, bar] = [await card.boundingBox(), await guest.locator('.input-bar').boundingBox()]
        return box!.y + box!.height <= bar!.y
      })
      .toBe(true)

    const seen = await texts(guest)
    expect(seen.slice(-5)).toEqual(['你好', '早上好', '一', '二', '三'])
    for (const page of [staff, guest]) {
      // A reload drops what the page held in memory, so the order seen live is compared with the
      // one that is loaded afresh.
      await page.reload()
      await tab(page, '留言消息').click()
      await bubbles(page).last().waitFor()
      expect(await texts(page)).toEqual(seen)
    }
    // A locator is looked up again at each use, so `card` works on the reloaded page too.
    await card.click()
    await guest.locator('.material-detail').waitFor()
    expect(await field(guest).isVisible()).toBe(false)
  })

  it('miss nothing while one is away, and get a message once whose answer was lost', async () => {
    const [staff, guest] = [await openChat(), await openChat(customer)]
    await guest.context().setOffline(true)
    for (const text of ['甲', '乙']) await say(staff, text)

    // Kept in a constant because `unroute` must get the same function that `route` got. It matches
    // the sending call alone, so the other requests go on.
    const isSend = (url: URL) => url.searchParams.get('method') === 'rzk.basic.im.send'
    await staff.route(isSend, async (route) => {
      // The request really reaches the gateway and then its answer is thrown away. The message is
      // stored while its sender sees a failure.
      await route.fetch()
      await route.abort()
    })
    await say(staff, '丙')
    await bubble(staff, '丙').getByText('发送失败').waitFor()
    await staff.unroute(isSend)
    await bubble(staff, '丙').getByText('发送失败').click()
    await bubble(staff, '丙').getByText('发送失败').waitFor({ state: 'detached' })

    // The other kind of failure: this time nothing leaves the phone, so the second try is the
    // first to arrive.
    await staff.context().setOffline(true)
    await say(staff, '丁')
    const failed = bubble(staff, '丁').getByText('发送失败')
    await failed.waitFor()
    await staff.context().setOffline(false)
    await failed.click()
    await failed.waitFor({ state: 'detached' })

    await guest.context().setOffline(false)
    await bubble(guest, '丁').waitFor()
    // Sending 丙 twice must leave one copy. With two, the last four would be 乙, 丙, 丙, 丁 and the
    // comparison would fail. The same line shows that the customer got what was sent while he was
    // offline, in order.
    for (const page of [staff, guest]) expect((await texts(page)).slice(-4)).toEqual(['甲', '乙', '丙', '丁'])
  })

  it('keep what could not be sent, until it is sent or deleted', async () => {
    const page = await openChat()
    const failed = (text: string) => bubble(page, text).getByText('发送失败')
    // Leaves the chat and comes in again, so the bubbles have to be drawn anew from what was kept.
    const openAgain = async () => {
      await page.goBack()
      // A reload leads back to the first tab.
      await page.getByRole('button', { name: '联系记录' }).click()
      await rows(page).first().click()
      await tab(page, '留言消息').click()
    }
    // The time makes both texts new in each run, which the exact counts at the end rely on.
    const [text, other] = [`晚点见 ${Date.now()}`, `不用了 ${Date.now()}`]
    await page.context().setOffline(true)
    for (const words of [text, other]) {
      await say(page, words)
      await failed(words).waitFor()
    }
    // Still offline, so a failed message that shows up again can come from the phone alone.
    await openAgain()
    await failed(text).waitFor()
    await bubble(page, other).getByRole('button', { name: '删除' }).click()
    await bubble(page, other).waitFor({ state: 'detached' })

    await page.context().setOffline(false)
    await page.reload()
    await tab(page, '留言消息').click()
    // The mark is still there after the reload with a network: the message waits for the tap.
    await failed(text).click()
    await failed(text).waitFor({ state: 'detached' })
    await openAgain()
    await bubble(page, text).waitFor()
    // Once sent, the kept copy and the stored message must show as one bubble. The deleted text
    // must not come back either.
    expect(await bubbles(page).getByText(text, { exact: true }).count()).toBe(1)
    expect(await page.getByText(other).count()).toBe(0)
  })

  it('read a message once in each of many tabs', async () => {
    const [staff, guest] = [await openChat(), await openChat(customer)]
    const tabs = [guest]
    // The guest's own page is the first of the eight, so seven are opened and `tabs[7]` is the
    // last of them. They share one context, and with it the sign-in.
    while (tabs.length < 8) {
      const page = await guest.context().newPage()
      await page.goto(app.address)
      await page.locator('.home-page .material-card').first().waitFor()
      tabs.push(page)
    }
    const second = tabs[7]
    await second.getByRole('button', { name: '联系记录' }).click()
    await row(second, COMPANY).click()
    await tab(second, '留言消息').click()
    await bubbles(second).last().waitFor()
    const text = `八个窗口 ${Date.now()}`
    await say(staff, text)
    // The first and the last tab both have the chat open, and each must draw the message exactly
    // once.
    for (const page of [guest, second]) {
      await bubble(page, text).waitFor()
      expect(await bubbles(page).getByText(text, { exact: true }).count()).toBe(1)
    }
  })
})

it('a chat opens at its newest message, and older ones come above the one that is read', async () => {
  const page = await openChat()
  const area = page.locator('.logs .vy-scroll__area').last()
  // What is left to scroll: 1500 high, scrolled by 900, with 600 visible gives 0. Less than 2 is
  // accepted, as scroll positions may be fractions.
  const below = () => area.evaluate((box) => box.scrollHeight - box.scrollTop - box.clientHeight)
  await field(page).waitFor()
  await expect.poll(below).toBeLessThan(2)
  await area.evaluate((element) => element.scrollTo(0, 0))
  const first = page.locator('.say').first()
  // Text, count and place are noted before older messages load, because `first` will then point to
  // another bubble.
  const text = await first.innerText()
  const count = await bubbles(page).count()
  const { y } = (await first.boundingBox())!
  await drag(page, { x: 180, y: 250 }, { x: 180, y: 420 })
  // Pulling down at the top brings twelve older messages, so the conversation must have at least
  // that many more.
  await expect.poll(() => bubbles(page).count()).toBe(count + 12)
  const place = async () => (await page.getByText(text, { exact: true }).last().boundingBox())!.y
  // The message is found by its text and must stay within 60 pixels of its old place, instead of
  // being pushed down by the height of twelve bubbles.
  await expect.poll(async () => Math.abs((await place()) - y)).toBeLessThan(60)
})

describe('the contact records', () => {
  it('come as soon as the network is back', async () => {
    const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
    await signIn()
    // Just the script of this page is blocked, so the rest of the app works and the page itself
    // fails to load.
    await page.route('**/MessageBox-*.js', (route) => route.abort())
    await page.getByRole('button', { name: '联系记录' }).click()
    await page.getByText('加载失败，请检查网络是否连接').waitFor()
    await page.unroute('**/MessageBox-*.js')
    // Nothing is tapped after the block is lifted: the page has to try again by itself.
    await rows(page).first().waitFor()
  })

  it('show what is unread, until it is read, and only those of the group', async () => {
    // The owner stays in the list here, since an open chat would read the message at once.
    const [page, guest] = [await openRecords(), await openChat(customer)]
    await say(guest, '还在吗')
    await drag(page, { x: 180, y: 250 }, { x: 180, y: 420 })
    // The conversation with the newest message moves to the top, so the first row is the
    // customer's when it is tapped.
    await rows(page).first().getByText('还在吗').waitFor()
    await dot(page, customer.name).waitFor()
    await rows(page).first().click()
    await bubble(page, '还在吗').waitFor()
    // No tab was tapped: with something unread, the chat opens at the messages.
    expect(await tab(page, '留言消息').getAttribute('aria-selected')).toBe('true')
    await page.goBack()
    await dot(page, customer.name).waitFor({ state: 'detached' })

    await page.getByRole('button', { name: '切换身份' }).click()
    await page.getByRole('radio', { name: '我' }).click()
    // `count` does not wait, so a row of the other group must be there before the customer's
    // absence means anything.
    await row(page, '何志远').waitFor()
    expect(await row(page, customer.name).count()).toBe(0)
  })

  it('lead to what a customer did, and to remarks and tags of the user', async () => {
    const guest = await openChat(customer)
    await say(guest, '我看看')
    const page = await openChat()
    await tab(page, '跟踪消息').click()
    await page.getByRole('button', { name: '添加跟踪记录' }).click()
    const sheet = page.locator('.message-remark')
    await sheet.getByRole('textbox').fill('回访')
    await sheet.getByRole('button', { name: '添加' }).click()
    await page.getByText('添加成功').waitFor()
    await sheet.waitFor({ state: 'detached' })
    const remark = page.locator('.logs .swipe-row').filter({ hasText: '我的备注' })
    await remark.getByText('回访').waitFor()
    // This row belongs to the records page behind the chat, so it is waited for as `attached` and
    // not as visible.
    const latest = row(page, customer.name).getByText('回访')
    await latest.waitFor({ state: 'attached' })

    await page.getByRole('button', { name: '添加跟踪记录' }).click()
    const tag = sheet.getByRole('button', { name: '室内设计' })
    await tag.click()
    await page.getByText('更新标签成功！').waitFor()
    // The customer has this tag from the start, so the tap takes it away.
    expect(await tag.getAttribute('aria-pressed')).toBe('false')
    await sheet.getByRole('button', { name: '关闭' }).click()
    await sheet.waitFor({ state: 'detached' })

    await page.getByRole('button', { name: '标签', exact: true }).click()
    await page.getByRole('button', { name: '意向客户' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await page.getByRole('button', { name: '添加跟踪记录' }).click()
    // The tag was set in another place, and the sheet must show it as pressed when it opens again.
    await sheet.getByRole('button', { name: '意向客户', pressed: true }).waitFor()
    await sheet.getByRole('button', { name: '关闭' }).click()
    await sheet.waitFor({ state: 'detached' })

    const box = (await remark.boundingBox())!
    const y = box.y + box.height / 2
    // A swipe of 180 pixels to the left along the middle of the row. It must uncover the row's
    // button and not change the tab, which is checked next.
    await drag(page, { x: 300, y }, { x: 120, y })
    expect(await tab(page, '跟踪消息').getAttribute('aria-selected')).toBe('true')
    await remark.getByRole('button', { name: '删除' }).click()
    await remark.waitFor({ state: 'detached' })
    await latest.waitFor({ state: 'detached' })
    await page.reload()
    await tab(page, '跟踪消息').click()
    // Either text shows that the list has loaded. Without this wait, a count of 0 would pass on a
    // page that is still empty.
    await page.locator('.logs').getByText('还没有客户跟踪记录').or(page.getByText('共查看')).first().waitFor()
    expect(await remark.count()).toBe(0)
  })
})
