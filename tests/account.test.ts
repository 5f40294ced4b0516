/*
 * Drives the built app in a browser through the account pages: binding a number, passwords, legal
 * texts, service window, home page and records. One app and gateway serve all tests, so what a
 * test changes there stays for those after it. A test usually begins with openAt, which opens a
 * fresh browser profile, signs in and goes to a page. The small helpers then press, slide and
 * close alerts, and each waits for visible text before the next step.
 */
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { findGap, readLastCode } from '../gateway/testCodes'
import { type App, customer, owner, startApp } from './app'
import { drag } from './touch'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

/**
 * Signs in on the start page first, and only then changes the part behind the "#". The clipboard
 * permissions are needed by the test that reads copied code.
 */
async function openAt(path: string, person = owner): Promise<Page> {
  const { page, signIn } = await app.openPhone('', {
    viewport: { width: 375, height: 667 },
    permissions: ['clipboard-read', 'clipboard-write'],
  })
  await signIn(person)
  await page.goto(`${app.address}/#${path}`)
  return page
}

/**
 * Without exact, a name would also match any longer one that contains it, as 绑定 does 绑定手机.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const row = (page: Page, name: string) => page.locator('.vy-list-item', { hasText: name }).first()

/** What lies under it can be reached once it has faded. */
async function closeAlert(page: Page) {
  await page.locator('.van-dialog').getByRole('button', { name: '确定' }).click()
  await page.locator('.van-overlay').waitFor({ state: 'hidden' })
}

const lastCode = (mobile: string) => readLastCode(app.gateway.dataFolder, mobile)

async function slide(page: Page, distance: number) {
  const { x, y } = (await page.getByRole('slider').boundingBox())!
  await drag(page, { x: x + 20, y: y + 20 }, { x: x + 20 + distance, y: y + 20 })
}

type Puzzle = Record<'bg_base64' | 'icon_base64' | 'y', string>

/** Asks for a code, before which a puzzle stands. Answers it as the gateway sent it. */
async function askForCode(page: Page, mobile: string, change = async (puzzle: Puzzle) => puzzle) {
  // Set by the handler below before change is applied, so the caller gets the gateway's own
  // puzzle. Waiting for the slider makes sure that the answer has come before the return.
  let puzzle!: Puzzle
  await page.route('**/*getImgCaptcha*', async (route) => {
    const envelope = await (await route.fetch()).json()
    puzzle = envelope.data
    await route.fulfill({ json: { ...envelope, data: await change(puzzle) } })
  })
  await page.getByLabel('手机号码').fill(mobile)
  await press(page, '获取验证码')
  await page.getByRole('slider').waitFor()
  return puzzle
}

// Signs in as the customer, since it changes that account's number and password for good; the
// other tests sign in as the owner.
it('binds another number for a solved puzzle, and then signs in with the password chosen last', async () => {
  const page = await openAt('/pages/mine/MeSetting', customer)
  const mobile = '13900001234'
  await row(page, '绑定手机').click()
  // The gap is measured at its middle and the piece is 40 pixels wide, so the slide is 20 shorter:
  // a gap at 150 needs 130.
  const way = (await findGap(await askForCode(page, '+86139 0000 1234'))) - 20
  // Misses by 60 on purpose, towards the side with more room: 130 becomes 70, and 90 becomes 150.
  // The right slide after it uses the same way, so it counts on the same puzzle still standing.
  await slide(page, way > 120 ? way - 60 : way + 60)
  await page.getByText('拼图没有对齐').waitFor()
  await closeAlert(page)
  await slide(page, way)
  await page.getByText(`发送验证码至${mobile}`).waitFor()
  await closeAlert(page)
  // The wait before another code can be asked for has begun to count down; any value from 50s to
  // 59s will do.
  await page.getByText(/^5\ds$/).waitFor()
  await page.getByLabel('验证码', { exact: true }).fill(lastCode(mobile))
  await press(page, '绑定')
  await row(page, mobile).waitFor()

  await row(page, '修改密码').click()
  await press(page, '获取验证码')
  await page.getByText('验证码已发送').waitFor()
  await page.getByLabel('验证码').fill(lastCode(mobile))
  await page.getByLabel('新密码').fill('chosen last')
  await press(page, '确定')
  await page.getByText('密码修改成功').waitFor()
  await press(page, '退出当前账号')
  await page.getByLabel('手机号').fill(mobile)
  // The old password must fail first. That leaves the form standing, so the number is filled in
  // only once.
  for (const [password, answer] of [
    [app.gateway.password, '手机号或密码错误'],
    ['chosen last', '云媒体'],
  ]) {
    await page.getByLabel('密码').fill(password)
    await press(page, '登录')
    await page.getByText(answer).first().waitFor()
  }
})

it('keeps the piece of a wide puzzle under the finger and inside the picture', async () => {
  const page = await openAt('/pages/mine/bind-mobile')
  await askForCode(page, '13900005678', async (puzzle) => {
    const picture = Buffer.from(puzzle.bg_base64.split(',')[1], 'base64')
    // At 640 pixels the picture is shown at half its size, so distances on the screen and in the
    // picture differ.
    const wide = await sharp(picture).resize({ width: 640 }).toBuffer()
    return { ...puzzle, bg_base64: wide.toString('base64') }
  })
  const positions: number[] = []
  await page.route('**/*sendDefaultCaptcha*', (route) => {
    positions.push(Number(new URL(route.request().url()).searchParams.get('imgCaptcha')))
    // The position is read from the request, which then fails. The alert this brings up is closed
    // before the next slide.
    return route.abort()
  })
  // A slide of 100 puts the middle at 120, which is 240 in the picture. One of 340 would leave the
  // shown width of 320, so the piece stops at 280: its middle is 300, or 600 in the picture.
  for (const way of [100, 340]) {
    await slide(page, way)
    await closeAlert(page)
  }
  // The middle of a piece of 40 pixels, twice as far in the picture itself.
  expect(positions).toEqual([240, 600])
})

it('shows the legal texts down to their last line without a network', async () => {
  const page = await openAt('/pages/mine/MeSetting')
  await row(page, '用户协议').waitFor()
  // Going offline sooner could cut off what the app is still loading.
  await page.waitForLoadState('networkidle')
  await page.context().setOffline(true)
  for (const [name, end] of [
    ['用户协议', '未经运营者书面同意'],
    ['隐私政策', '请您妥善保护自己的个人信息'],
  ]) {
    await row(page, name).click()
    await page.getByText(end).scrollIntoViewIfNeeded()
    await page.goBack()
  }
})

it('leads from a pasted button to the pictures and films of a service window, without a sign-in', async () => {
  const page = await openAt('/pages/mine/set-program')
  await page.getByRole('switch', { name: '服务窗' }).click()
  await row(page, '春季新品直播').click()
  const field = page.getByRole('textbox', { name: '服务窗名称' })
  await field.fill('夏季<b>直播')
  // Only the first save fails; the second press reaches the gateway. The tags in the name must
  // appear as plain text everywhere, or the later lookups by name would find nothing.
  await page.route('**/*specimen.edit*', (route) => route.abort(), { times: 1 })
  await press(page, '确定')
  await closeAlert(page)
  // What was typed is still there.
  await field.waitFor()
  expect(await field.inputValue()).toBe('夏季<b>直播')
  await press(page, '确定')
  const window = page.locator('.vy-list', { hasText: '夏季<b>直播' })
  await window.getByText('开播预告').click()
  await press(page, '一张餐桌的诞生')
  await page.getByText('设置开播预告成功！').waitFor()
  await closeAlert(page)
  await window.getByText('一张餐桌的诞生.mp4').waitFor()

  await window.getByText('分享/集成').click()
  await page.getByRole('button', { name: '复制代码' }).first().click()
  await page.getByText('复制成功').waitFor()
  const code = await page.evaluate(() => navigator.clipboard.readText())
  // A new context shares no storage with the signed-in page, so the window has to open for
  // somebody without a session.
  const stranger = await (await app.browser.newContext()).newPage()
  await stranger.setContent(code)
  // Listens before the click, since a popup that opens earlier would be missed.
  const opened = stranger.waitForEvent('popup')
  await stranger.getByRole('link', { name: '夏季<b>直播' }).click()
  const shown = await opened
  await shown.getByText('开播预告').waitFor()
  await shown.locator('video').waitFor()
  await shown.getByRole('group', { name: '演播厅' }).press('ArrowRight')
  await shown.getByAltText('第2张').waitFor()
})

it('shows the chosen background behind the name of the home page', async () => {
  const page = await openAt('/pages/mine/set-home')
  await page.getByRole('switch', { name: '主页' }).click()
  await row(page, '主页背景').click()
  await press(page, '背景图3')
  await press(page, '确定')
  await row(page, '查看').click()
  const head = page.locator('.mini-home__head', { hasText: '栖木家居' })
  // Polls because the background may be set only after the head has appeared.
  await expect
    .poll(() => head.evaluate((element) => getComputedStyle(element).backgroundImage))
    .toContain('home_0010_3.jpg')
  await page.goBack()
  await head.waitFor({ state: 'detached' })
})

it('writes the name of the group so that it can be read once the figures above the records are off', async () => {
  const page = await openAt('')
  await press(page, '我的')
  await row(page, '数据分析').click()
  await page.getByRole('switch', { name: '数据分析' }).click()
  await page.goBack()
  await press(page, '联系记录')
  // The colour below is read once, without retries, so the records must be there first.
  await page.locator('.message-box__row').first().waitFor()
  const name = page.locator('.manage-select').getByText('栖木家居')
  expect(await name.evaluate((element) => getComputedStyle(element).color)).not.toBe('rgb(255, 255, 255)')
})
