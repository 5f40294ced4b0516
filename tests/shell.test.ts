/*
 * Drives the app through signing in, session loss and page navigation, judging it by what the
 * screen, the address bar and local storage show. One app started in `beforeAll` serves the tests
 * in the describe blocks; the last test starts and closes another build of its own. Each test
 * opens its own phone and takes from it a `page` and a `signIn` helper, which has to finish before
 * the tabs can be used. Pages opened over a tab are undone with `goBack`, so a test must keep
 * count of how many it has opened.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { customer, owner, type Phone, startApp } from './app'

/**
 * Assigned in `beforeAll`, so it is still undefined while the describe blocks are collected; read
 * it inside tests and hooks.
 */
let app: Awaited<ReturnType<typeof startApp>>
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

/**
 * Without `exact`, a string name also matches any longer label that contains it, and a click on
 * two matches fails.
 */
const tab = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const title = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

/**
 * Needs the tabs in reach. It leaves two pages above the tab, settings and then version, so a
 * caller goes back once for settings and twice for the tab.
 */
async function openVersion(page: Page): Promise<void> {
  await tab(page, '我的').click()
  await page.getByLabel('设置', { exact: true }).click()
  await page.getByText('版本', { exact: true }).click()
  await title(page, '版本信息').waitFor()
}

describe('signing in', () => {
  it('tells a wrong password, then shows the tabs in their order and keeps the token out of the console', async () => {
    const { page, signIn } = await app.openPhone()
    // Listening starts before the first input, so messages printed during the failed attempt are
    // searched for the token too.
    const printed: string[] = []
    page.on('console', (message) => printed.push(message.text()))
    await page.getByLabel('手机号').fill(owner.mobile)
    await page.getByLabel('密码').fill('wrong')
    await page.getByRole('button', { name: '登录' }).click()
    await page.getByText('手机号或密码错误').waitFor()

    // Created before `signIn`, because `waitForRequest` does not report requests that have already
    // gone out; the promise is awaited further down.
    const firstCall = page.waitForRequest((request) => request.url().includes('get_root_group_list'))
    await signIn()
    const tabs = page.getByRole('navigation').getByRole('button')
    // Comparing the whole array checks the order and the number of the tabs, not just their
    // presence.
    expect((await tabs.allTextContents()).map((text) => text.trim())).toEqual([
      '云媒体',
      '联系记录',
      '通讯录',
      '我的',
    ])
    expect(await tabs.first().getAttribute('aria-current')).toBe('true')

    const request = await firstCall
    const { searchParams } = new URL(request.url())
    const session = searchParams.get('session')!
    expect(request.method()).toBe('GET')
    expect(searchParams.get('format')).toBe('jsonOnly')
    expect(searchParams.get('app_key')).toHaveLength(10)
    // The session travels in the query string. Serialising the headers searches their names and
    // values in one go, cookies and referrer included.
    expect(JSON.stringify(await request.allHeaders())).not.toContain(session)
    expect(printed.join()).not.toContain(session)
  })

  // The first column only fills `%s` in the test name; `group` is the text expected on the
  // person's own tab.
  it.each([
    ['the owner of a company sees it', owner, '管理员'],
    ['a person without a company is on his own', customer, '个人'],
  ])('%s', async (_case, person, group) => {
    const { page, signIn } = await app.openPhone()
    await signIn(person)
    await tab(page, '我的').click()
    await page.getByText(group).waitFor()
    await page.getByText(person.name).waitFor()
    await page.getByText(person.mobile).waitFor()
  })

  it('works on the same screen once the network is back', async () => {
    const { page, signIn } = await app.openPhone()
    await page.context().setOffline(true)
    await page.getByLabel('手机号').fill(owner.mobile)
    await page.getByLabel('密码').fill('anything')
    await page.getByRole('button', { name: '登录' }).click()
    await page.getByText('请求中断,请检查网络是否连接').waitFor()
    // The offline state belongs to the browser context and would last, so it is lifted before
    // `signIn` tries again on the same, unreloaded page.
    await page.context().setOffline(false)
    await signIn()
  })

  it('lasts over a reload and a restart of the gateway, until the person signs out', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    // The gateway must come back on the port it had, since the page reloads from the address it
    // already holds.
    await app.gateway.restart({ port: Number(new URL(app.address).port) })
    await page.reload()
    await openVersion(page)
    await page.goBack()
    await page.getByRole('button', { name: '退出当前账号' }).click()
    await page.getByRole('button', { name: '登录' }).waitFor()
    // The second reload shows that signing out also cleared what is stored; a leftover session
    // would skip the sign-in button.
    await page.reload()
    await page.getByRole('button', { name: '登录' }).waitFor()
    // The exact comparison makes any other leftover `shared:` key fail the test, `shared:session`
    // for example.
    const shared = await page.evaluate(() =>
      Object.keys(localStorage).filter((key) => key.startsWith('shared:')),
    )
    expect(shared).toEqual(['shared:application.setting'])
  })

  it('of another person in one tab takes the former one out of all others', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    // A page of the same context shares local storage, so the second tab is signed in without a
    // sign-in of its own.
    const other = await page.context().newPage()
    await other.goto(app.address)
    await other.getByRole('button', { name: '联系记录' }).click()
    // The other tab is left deep inside a conversation of the first person, so the change has to
    // clear an open page and not just the tabs.
    await other.locator('.message-box__row').first().click()
    await other.locator('.message-session__customer').waitFor()
    await page.getByRole('button', { name: '我的' }).click()
    await page.getByLabel('设置', { exact: true }).click()
    await page.getByRole('button', { name: '退出当前账号' }).click()
    await signIn(customer)
    // Nothing reloads or touches the other tab before this wait; it has to return to its home page
    // by itself.
    await other.locator('.home-page').waitFor()
    await other.getByRole('button', { name: '我的' }).click()
    await other.getByText(customer.name).waitFor()
  })

  it('is done from the start when a reload interrupted it', async () => {
    const { page, signIn } = await app.openPhone()
    // The handler neither continues nor answers the request, so it hangs and holds the sign-in
    // halfway until the reload.
    await page.route(/get_by_uid/, () => {})
    const isAsked = page.waitForRequest(/get_by_uid/)
    // This sign-in cannot finish, so it is not awaited. The empty `catch` takes the rejection that
    // would otherwise surface as unhandled once the test moves on.
    void signIn().catch(() => {})
    await isAsked
    await page.reload()
    await page.getByRole('button', { name: '登录' }).waitFor()
  })

  it('opens again, once, when the session has ended', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    await page.evaluate(() => {
      // Only `session` is replaced; the other stored fields stay as the sign-in left them, so the
      // reload starts with everything in place but a valid session.
      const shell = JSON.parse(localStorage.getItem('shell:session')!) as object
      localStorage.setItem('shell:session', JSON.stringify({ ...shell, session: 'ended' }))
    })
    await page.reload()
    await page.getByRole('button', { name: '登录' }).waitFor()
    await signIn()
    await tab(page, '我的').click()
    await page.getByText(owner.name).waitFor()
  })
})

describe('a session that ends in the midst of a form', () => {
  const field = (page: Page) => page.locator('.message-remark').getByRole('textbox')
  const add = (page: Page) => page.locator('.message-remark').getByRole('button', { name: '添加' })

  // Returns a phone on the sign-in screen, with a remark typed by the first person but refused by
  // the gateway. The going back after the notice is part of the case: it must not throw the typed
  // text away.
  async function loseSession(): Promise<Phone> {
    const phone = await app.openPhone()
    const { page, signIn } = phone
    await signIn()
    await tab(page, '联系记录').click()
    await page.locator('.message-box__row').first().click()
    await page.getByRole('tab', { name: '跟踪消息' }).click()
    await page.getByRole('button', { name: '添加跟踪记录' }).click()
    await field(page).fill('周三再联系')
    // The session is swapped without a reload, so the open form stays in memory and its next call
    // is the first to meet the ended session.
    await page.evaluate(() => localStorage.setItem('shared:session', 'ended'))
    await add(page).click()
    await page.getByText('登录已失效，重新登录后可继续').waitFor()
    await page.goBack()
    return phone
  }

  it('gives the form back to the same person', async () => {
    const { page } = await loseSession()
    await page.getByLabel('手机号').fill(owner.mobile)
    await page.getByLabel('密码').fill(app.gateway.password)
    await page.getByRole('button', { name: '登录' }).click()
    // The text was typed before the session ended, so finding it proves that the same form came
    // back and not an empty one.
    expect(await field(page).inputValue()).toBe('周三再联系')
    await add(page).click()
    await page.locator('.logs').getByText('周三再联系').waitFor()
    // One step back has to uncover the tabs, so signing in again may leave no further page in
    // between.
    await page.goBack()
    await tab(page, '我的').click()
  })

  it('shows nothing of it to another one', async () => {
    const { page, signIn } = await loseSession()
    await signIn(customer)
    // `count()` reads the page as it is, without waiting, so it means something only after
    // `signIn` has resolved.
    expect(await page.locator('.message-session').count()).toBe(0)
  })
})

describe('pages', () => {
  it('go back with the browser, and come back after a reload', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    await openVersion(page)
    expect(new URL(page.url()).hash).toBe('#/pages/Version')
    // The reload drops everything in memory, so both the version page and the settings page below
    // it must be rebuilt.
    await page.reload()
    await title(page, '版本信息').waitFor()
    await page.goBack()
    await title(page, '设置').waitFor()
    await page.goForward()
    // Going forward does not reopen the closed version page: the address settles on settings
    // again. It may differ for a moment, hence the polling.
    await expect.poll(() => new URL(page.url()).hash).toBe('#/pages/mine/MeSetting')
    await page.getByText('版本', { exact: true }).click()
    await title(page, '版本信息').waitFor()
    await page.goBack()
    await page.goBack()
    await tab(page, '我的').waitFor()
  })

  it('keep the tab below and are out of reach of the Tab key while covered', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    await openVersion(page)
    for (let presses = 0; presses < 5; presses++) {
      await page.keyboard.press('Tab')
      // `closest` also tests the focused element itself. With nothing focused the expression is
      // true as well, so only focus inside an inert, covered page fails.
      const isOnTop = await page.evaluate(() => !document.activeElement?.closest('[inert]'))
      expect(isOnTop).toBe(true)
    }
    await page.goBack()
    await title(page, '设置').waitFor()
    await page.goBack()
    expect(await tab(page, '我的').getAttribute('aria-current')).toBe('true')
  })

  it('stay open when they are opened while the browser still goes back', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    await tab(page, '我的').click()
    const settings = page.getByLabel('设置', { exact: true }).first()
    await settings.click()
    await title(page, '设置').waitFor()
    const row = await settings.elementHandle()
    // Both clicks run in one script, so the second comes before the browser has carried out the
    // step back. The handle and the DOM `click()` are needed because Playwright's own click would
    // wait until the covered opener could be reached.
    await page.getByRole('button', { name: '返回' }).evaluate((back, opener) => {
      ;(back as HTMLElement).click()
      ;(opener as HTMLElement).click()
    }, row)
    // Gives the pending step back time to arrive. Checked at once, the page could still look open
    // and be closed a moment later.
    await page.waitForTimeout(300)
    await title(page, '设置').waitFor()
    expect(new URL(page.url()).hash).toBe('#/pages/mine/MeSetting')
    await page.goBack()
    await tab(page, '我的').waitFor()
  })

  it('take only the first tap of a double one', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    await tab(page, '我的').click()
    await page.getByLabel('设置', { exact: true }).click()
    // The position is measured once, because the second tap must hit the same spot after the back
    // button has gone from it.
    const { x, y } = (await page.getByRole('button', { name: '返回' }).boundingBox())!
    await page.waitForTimeout(400)
    await page.touchscreen.tap(x + 15, y + 15)
    await page.waitForTimeout(100)
    await page.touchscreen.tap(x + 15, y + 15)
    await page.waitForTimeout(400)
    // With `trial`, Playwright makes its checks but does not click: the button must be visible and
    // uncovered, which it would not be had the second tap opened a page over it.
    await page.getByRole('button', { name: '切换身份' }).click({ trial: true })
  })

  it('stand without marked text after a double click', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    await tab(page, '我的').click()
    await page.getByLabel('设置', { exact: true }).dblclick()
    await title(page, '设置').waitFor()
    // A double click normally selects a word, which gives the type `Range`; `None` and `Caret`
    // both pass.
    expect(await page.evaluate(() => getSelection()!.type)).not.toBe('Range')
  })

  it('open above the entry page when their address is typed', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    // The lone `%` at the end is not valid percent-encoding, and `decodeURIComponent` throws on
    // it; the page has to open all the same.
    await page.evaluate(() => (location.hash = '#/pages/Version?from=100%'))
    await title(page, '版本信息').waitFor()
    await page.getByRole('button', { name: '返回' }).click()
    await tab(page, '云媒体').waitFor()
  })

  it('leave the app on the second press of the back key only', async () => {
    const { page, signIn } = await app.openPhone()
    await signIn()
    const before = await page.evaluate(() => history.length)
    await page.goBack()
    // Pressing a tab after the first step back shows that the app is still there and still reacts.
    await tab(page, '联系记录').click()
    expect(await tab(page, '联系记录').getAttribute('aria-current')).toBe('true')
    expect(before).toBeGreaterThan(1)
    // The pause sets the earlier press apart from the two that follow; without it, the next one
    // could count as its second.
    await page.waitForTimeout(2100)
    await page.goBack()
    await page.goBack()
    await expect.poll(() => page.url()).toBe('about:blank')
  })
})

it('shows no address book in a build without a company', async () => {
  const personal = await startApp('personal')
  try {
    const { page, signIn } = await personal.openPhone()
    await signIn()
    // Finding this tab first proves that the tab bar is drawn, so the zero on the next line cannot
    // come from a page that is still empty.
    expect(await tab(page, '我的').count()).toBe(1)
    expect(await tab(page, '通讯录').count()).toBe(0)
  } finally {
    // Runs after a failed expectation too, so this second app does not outlive its test.
    await personal.close()
  }
})
