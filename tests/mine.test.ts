/*
 * Edits a person's and an organisation's details on the page opened from the "我的" tab and checks
 * what is shown afterwards. Each test signs in on a phone page of its own, but they share one
 * running app, so a change stored by one person can be read by the next. Failures are staged by
 * going offline or by holding a request back.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, startApp } from './app'
import { photo } from './designerPage'
import { chooseFiles } from './phonePage'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const title = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })
/**
 * Matches any part of the row's text, so a row can be found by its label as well as by the value
 * it shows.
 */
const row = (page: Page, name: string) => page.locator('.vy-list-item', { hasText: name })
/**
 * Playwright refuses to act on more than one match, so this works only while a single editor is
 * open.
 */
const field = (page: Page) => page.getByRole('textbox')

async function openMine(person?: { mobile: string }): Promise<Page> {
  const { page, signIn } = await app.openPhone()
  await signIn(person)
  await press(page, '我的')
  await page.getByText('订阅服务').waitFor()
  return page
}

it('who changes his own name and picture goes on working as himself', async () => {
  const page = await openMine()
  await page.getByLabel('切换身份').click()
  await page.getByRole('radio', { name: '我', exact: true }).click()
  const card = page.locator('.mine__card')
  await card.getByText('个人', { exact: true }).waitFor()
  expect(await row(page, '组织信息').count()).toBe(0)

  const former = await page.getByAltText('头像').getAttribute('src')
  await card.click()
  await row(page, '头像').click()
  await chooseFiles(page, () => page.getByText('相册').click(), await photo('face.jpg', 'teal'))
  await page.getByText('头像修改成功！').waitFor()
  await row(page, '名称').click()
  await field(page).fill('陈建国先生')
  await press(page, '确定')
  await title(page, '修改名称').waitFor({ state: 'detached' })
  const toast = page.getByText('名称修改成功')
  // The signature is the last row. With its top at 300 and a height of 50, the toast would have to
  // start below 350.
  const lastRow = (await row(page, '签名').boundingBox())!
  await expect
    .poll(async () => (await toast.boundingBox())?.y, { message: 'the toast covers no row' })
    .toBeGreaterThan(lastRow.y + lastRow.height)
  await page.goBack()

  await card.getByText('陈建国先生').waitFor()
  await expect.poll(() => page.getByAltText('头像').getAttribute('src')).not.toBe(former)
  // A late answer could still bring back the former identity, so the checks wait until the network
  // is quiet.
  await page.waitForLoadState('networkidle')
  expect(await page.getByLabel('切换身份').textContent()).toBe('我')
  expect(await card.getByText('个人', { exact: true }).count()).toBe(1)
})

it('an organisation keeps what is refused in the editor until it can be stored; others only read', async () => {
  const page = await openMine()
  await row(page, '组织信息').click()
  await row(page, '联系电话').click()
  await field(page).fill('12345')
  await press(page, '确定')
  await page.getByText('号码格式错误！').waitFor()

  await field(page).fill('0571-88001002')
  await page.context().setOffline(true)
  await press(page, '确定')
  await page.getByText('请求中断,请检查网络是否连接').waitFor()
  // What was typed must survive the failed request, so that pressing again is enough once the
  // network is back.
  expect(await field(page).inputValue()).toBe('0571-88001002')
  await page.context().setOffline(false)
  await press(page, '确定')
  await row(page, '联系电话').getByText('0571-88001002').waitFor()
  await title(page, '修改联系电话').waitFor({ state: 'detached' })

  const colleague = await openMine({ mobile: '13800001101' })
  await row(colleague, '组织信息').click()
  await row(colleague, '联系电话').getByText('0571-88001002').waitFor()
  // The rows must have settled first, otherwise the arrows and the text field could be absent
  // merely because loading isn't done.
  await colleague.waitForLoadState('networkidle')
  await row(colleague, '联系电话').click()
  expect(await colleague.locator('.vy-list-item__arrow').locator('visible=true').count()).toBe(0)
  expect(await field(colleague).count()).toBe(0)
})

it('shows what was stored after the person had left the editor', async () => {
  const page = await openMine()
  await page.locator('.mine__card').click()
  await row(page, '签名').click()
  await field(page).fill('一木一生')
  let letGo = () => {}
  // The promise runs its function at once, so `letGo` is already the real resolver when the route
  // is set up.
  const held = new Promise<void>((resolve) => (letGo = resolve))
  await page.route('**/*manager.edit*', async (route) => {
    await held
    await route.continue()
  })
  // Starts listening before the press, as the request could otherwise go out unnoticed. The person
  // then leaves while it is held, and the answer comes only after the editor has closed.
  const asked = page.waitForRequest('**/*manager.edit*')
  await press(page, '确定')
  await asked
  await page.goBack()
  await title(page, '修改签名').waitFor({ state: 'detached' })
  letGo()
  await row(page, '一木一生').waitFor()
})
