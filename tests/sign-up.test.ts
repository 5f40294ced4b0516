/*
 * Tests registration, password reset and proof of a phone number, mostly by losing one request on
 * the way and trying again. `fillForm` stops before the final tap so that a test can first install
 * a route that breaks a call; `confirm` then makes that tap. Codes are read from the data folder
 * of the gateway that all these tests share, so a number registered in one test stays registered
 * for the next.
 */
import type { Page, Route } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { readLastCode } from '../gateway/testCodes'
import { type App, customer, owner, startApp } from './app'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

const openPhone = async () => (await app.openPhone('', { viewport: { width: 375, height: 667 } })).page
const form = (page: Page) => page.getByRole('dialog')
/**
 * `first()` is needed because waiting on a text found twice would fail.
 */
const says = (page: Page, text: string) => page.getByText(text).first().waitFor()
const home = (page: Page) => page.getByRole('button', { name: '云媒体' })

/** All but the last tap. */
async function fillForm(page: Page, name: string, mobile: string, password: string) {
  // The number is typed on the sign-in screen before the dialog opens, and the dialog takes it
  // over; no step here enters it again.
  await page.getByLabel('手机号').fill(mobile)
  await page.getByRole('button', { name, exact: true }).click()
  await form(page).getByRole('button', { name: '获取验证码' }).click()
  await says(page, '验证码已发送')
  // Has to follow the notice that the code was sent, or there might be no code yet for this
  // number.
  await form(page).getByLabel('验证码').fill(readLastCode(app.gateway.dataFolder, mobile))
  await form(page).getByLabel('密码').fill(password)
}

const confirm = (page: Page, name: string) => form(page).getByRole('button', { name, exact: true }).click()

/**
 * Two ways to lose a request. Aborting at once keeps it from the gateway; fetching first lets the
 * gateway act, while the page still sees a failure. The second way makes the repeated tap meet
 * work that is already done.
 */
const fates: Record<string, (route: Route) => Promise<void>> = {
  'the call': (route) => route.abort(),
  'the answer': async (route) => {
    await route.fetch()
    await route.abort()
  },
}

// Each row uses a different number, since a registration that went through would change the
// outcome for the next row.
it.each([
  ['注册', '注册', 'the call', 'manager.signIn', '13900001001'],
  ['注册', '注册', 'the answer', 'manager.signIn', '13900001002'],
  ['忘记密码', '确定', 'the answer', 'manager.resetPassword', customer.mobile],
])('%s: a second "%s" leads in when %s of the first was lost', async (name, button, lost, method, mobile) => {
  const page = await openPhone()
  await fillForm(page, name, mobile, 'chosen')
  // `times: 1` breaks the first call only, so the second tap gets through.
  await page.route(`**/*${method}*`, fates[lost], { times: 1 })
  await confirm(page, button)
  // The notice about the sent code may still be showing, so it is filtered out and the wait ends
  // on the message about the failure.
  await page.locator('.van-toast').filter({ hasNotText: '已发送' }).waitFor()
  expect(await form(page).getByLabel('密码').inputValue()).toBe('chosen')
  await confirm(page, button)
  await home(page).waitFor()
})

it('leaves the sign-in screen filled in when only that step fails', async () => {
  const page = await openPhone()
  await fillForm(page, '注册', '13900001003', 'chosen')
  // Registration itself succeeds here and only the sign-in after it is lost. The dialog closes,
  // and a plain tap on the sign-in button must do, with nothing typed again.
  await page.route('**/*passport.login*', fates['the call'], { times: 1 })
  await confirm(page, '注册')
  await form(page).waitFor({ state: 'detached' })
  await page.getByRole('button', { name: '登录' }).click()
  await home(page).waitFor()
})

it('leads somebody who has an account on to it', async () => {
  const page = await openPhone()
  await fillForm(page, '注册', owner.mobile, 'chosen')
  await confirm(page, '注册')
  await says(page, '该手机号已注册')
  await confirm(page, '忘记密码')
  expect(await form(page).getByLabel('手机号').inputValue()).toBe(owner.mobile)
  // Going back closes the dialog without losing the number on the screen below.
  await page.goBack()
  await form(page).waitFor({ state: 'detached' })
  expect(await page.getByLabel('手机号').inputValue()).toBe(owner.mobile)
})

it('lets nobody found a group in the account of a number that he has not proved', async () => {
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn({ mobile: '13800001101' })
  await page.getByRole('button', { name: '切换身份' }).click()
  await page.getByText('新建群组').click()
  await page.locator('.vy-list-item', { hasText: '名称' }).click()
  await page.getByPlaceholder('请输入组织名称').fill('工作室')
  await page.getByRole('button', { name: '确定' }).click()
  // Tapped twice: the first time leads to setting a password with a code, the second time founds
  // the group with the name entered before.
  const found = () => page.getByRole('button', { name: '完成' }).click()
  await found()
  await page.getByRole('dialog').getByRole('button', { name: '修改密码' }).click()

  await form(page).getByRole('button', { name: '获取验证码' }).click()
  await says(page, '验证码已发送')
  await form(page).getByLabel('验证码').fill(readLastCode(app.gateway.dataFolder, '13800001101'))
  await form(page).getByLabel('密码').fill('chosen')
  await confirm(page, '确定')
  await form(page).waitFor({ state: 'detached' })
  await found()
  await page.locator('.manage-slider__group', { hasText: '工作室' }).waitFor()
})
