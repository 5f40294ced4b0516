/*
 * Goes through the settings of a material with their sub-pages for tags, place, display and
 * privacy, and checks what is kept, refused and saved. The tests share one app but sign in on a
 * phone of their own, and those that change an existing material pick different ones. Small
 * helpers name the recurring moves: a sub-page is entered through its row and left with 确定, and
 * only 保存 on the main page sends the whole.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, startApp } from './app'
import { addPhotos, startDesign } from './designerPage'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

const title = (page: Page) => page.getByPlaceholder('描述文件名')
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * Looks inside the dialog only, since the sub-page beneath can have a 确定 of its own.
 */
const closeAlert = (page: Page) => page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
const row = (page: Page, name: string) => page.locator('.vy-list-item', { hasText: name })

/**
 * The event is sent straight to the button, without the checks for visibility and position that an
 * ordinary click makes, so it works even while the header is out of sight.
 */
async function openSettings(page: Page, name: string): Promise<void> {
  await page.locator('.material-card', { hasText: name }).first().click()
  // The header may have made room for the material by now.
  await page.getByLabel('设置', { exact: true }).dispatchEvent('click')
  await title(page).waitFor()
}

it('offers the place of the phone, and misses no other where that is the one', async () => {
  const geolocation = { longitude: 120.142, latitude: 30.245 }
  const { page, signIn } = await app.openPhone('', { permissions: ['geolocation'], geolocation })
  await signIn()
  await page.goto(`${app.address}/#/pages/editor/editor-position`)
  const field = page.getByLabel('搜索地址')
  const missing = page.getByText('没有匹配的地址')
  await page.getByRole('button', { name: '浙江省杭州市西湖区' }).waitFor()
  // An address that cannot match brings the message up first. Without that, waiting for it to go
  // away would succeed at once and say nothing about the next search.
  await field.fill('火星')
  await missing.waitFor()
  await field.fill('杭州市西湖区')
  await missing.waitFor({ state: 'detached' })
  await field.fill('杭州市')
  await page.getByText('城市·浙江省-杭州市', { exact: true }).waitFor()
})

it('keeps what was typed over all sub-pages and a failure, and then saves all of it', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  await openSettings(page, '莫干山民宿软装实录')
  await title(page).fill('山居 v1.2')
  // The field's own style came after the first screen's, which rings whatever has the focus.
  expect(await title(page).evaluate((field) => getComputedStyle(field).outlineStyle)).toBe('none')
  // An emptied description must be saved too; it shows up as 暂无描述 at the end.
  await page.getByPlaceholder('描述文件内容').fill('')

  await row(page, '标签设置').click()
  await press(page, '旅行')
  await page.getByLabel('添加自定义标签').fill('山居,民宿')
  await press(page, '确定')
  await row(page, '所在位置').click()
  await page.getByLabel('搜索地址').fill('西湖风景')
  await press(page, '确定')
  await row(page, '展示方式').click()
  await page.getByRole('radio', { name: 'A4平铺' }).click()
  await press(page, '确定')
  await row(page, '隐私设置').click()
  await page.getByRole('radio', { name: '有条件公开' }).click()
  // Refused, as neither phone nor mail is chosen yet. The sub-page stays open behind the alert, so
  // the switch can be set and 确定 pressed again.
  await press(page, '确定')
  await page.getByText('有条件公开必须选择手机或邮箱！').waitFor()
  await closeAlert(page)
  await page.getByRole('switch', { name: '手机' }).click()
  await press(page, '确定')
  await row(page, '隐私设置').getByText('有条件公开').waitFor()

  // Breaks the first saving only. The title must still be in its field afterwards, and the second
  // press sends everything.
  await page.route('**/*specimen.edit*', (route) => route.abort(), { times: 1 })
  await press(page, '保存')
  await closeAlert(page)
  expect(await title(page).inputValue()).toBe('山居 v1.2')
  await press(page, '保存')
  await title(page).waitFor({ state: 'detached' })

  // After the reload nothing typed is left in memory, so the drawer can only show what was really
  // stored.
  await page.reload()
  await page.getByLabel('详情', { exact: true }).dispatchEvent('click')
  const drawer = page.locator('.material-info')
  for (const text of ['山居 v1.2', '旅行', '龙井路1号', '有条件公开', '暂无描述']) {
    await drawer.getByText(text, { exact: true }).waitFor()
  }
})

it('asks for the title of a new design and before that is thrown away, and then leads back to where the designer was opened', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await addPhotos(page, frame, 'red', 'green')
  await frame.getByRole('button', { name: '保存' }).click()
  await title(page).waitFor()
  expect(await title(page).inputValue()).toBe('')
  await press(page, '保存')
  await page.getByText('你还没有填写样册名称').waitFor()
  await closeAlert(page)
  await title(page).fill('两页')
  for (const leave of [() => press(page, '返回'), () => page.goBack()]) {
    await leave()
    await page.getByText('您正在编辑，是否确认离开？').waitFor()
    await press(page, '取消')
    await page.getByText('您正在编辑，是否确认离开？').waitFor({ state: 'hidden' })
  }
  await press(page, '保存')
  await page.locator('.material-card', { hasText: '两页' }).waitFor()
  // The designer lives in an iframe; none left means that it was closed along with the settings.
  expect(await page.locator('iframe').count()).toBe(0)
})

it('leaves the own tags alone that it could not read', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const written: string[] = []
  // Set before the settings open, so no request escapes. Address and body are joined because the
  // name of a call may stand in either; a request without a body has null there.
  page.on('request', (request) => written.push(request.url() + (request.postData() ?? '')))
  await page.route(/get_user_cust_tags/, (route) => route.abort())
  await openSettings(page, '黑胡桃餐厅系列')
  await row(page, '标签设置').click()
  await page.getByLabel('添加自定义标签').fill('岛台')
  await press(page, '确定')
  await row(page, '标签设置').getByText('岛台').waitFor()
  // The tag is on the material, but the person's own list is not written: its former content is
  // unknown here, and writing would replace it with 岛台 alone.
  expect(written.filter((call) => call.includes('set_user_cust_tags'))).toEqual([])
})
