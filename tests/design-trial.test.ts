/*
 * Tries the design components on the development pages of the trial app, on a small phone. All
 * tests share one page that is signed in once, and they build on each other: the second and third
 * work on the design page that the first has opened, and the last moves on to the pad. Run alone,
 * those two would not find their sections.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, startApp } from './app'
import { drag } from './touch'

let app: App
let page: Page
beforeAll(async () => {
  app = await startApp('trial')
  const phone = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await phone.signIn()
  page = phone.page
})
afterAll(() => app.close())

const open = (path: string) => page.goto(`${app.address}/hybrid/html/index.html#/dev/${path}`)

it('draws a page whose components follow the finger and go with a tap', async () => {
  await open('design')
  const section = page.locator('#page-renderer')
  await section.scrollIntoViewIfNeeded()
  const box = section.locator('[movable]')
  const { x, y } = (await box.boundingBox())!
  // The finger goes 21 px to the right and 19 px down. The check reads the inline style, so the
  // component has to write its new place there.
  await drag(page, { x: x + 20, y: y + 20 }, { x: x + 41, y: y + 39 })
  await expect.poll(() => box.evaluate(({ style }) => [style.left, style.top])).toEqual(['48px', '40px'])
  await section.locator('[deletable]').tap()
  expect(await section.locator('[deletable]').count()).toBe(0)
})

it('gives markup back without the marks of editing', async () => {
  const section = page.locator('#template-parser')
  // The marked element goes with its content, not just its mark: the `x` disappears and `早` stays.
  await section.getByLabel('标记').fill('<p>早<b oper>x</b></p>')
  await expect.poll(() => section.locator('pre').first().textContent()).toBe('<p>早</p>')
})

it('says so when a page of the main app can not be opened from here', async () => {
  await page.locator('#settings-panel').getByLabel('可见范围').click()
  await page.getByText('该功能暂未开放').waitFor()
})

it('shows the page of the pad as its readers get it', async () => {
  await open('pad')
  await page.locator('#template-content .component.text').first().waitFor()
  await page.getByRole('button', { name: '预览' }).click()
  // The pad holds texts of the same class, so the search below is bound to the dialog.
  const preview = page.getByRole('dialog', { name: '活动预览' })
  await preview.locator('.component.text').first().waitFor()
  await preview.getByLabel('关闭').click()
  await preview.waitFor({ state: 'detached' })
})
