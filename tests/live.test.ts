/*
 * Follows a live display from publishing to deletion, as its owner and as a customer see it. Pages
 * drive the interface, while the owner's session asks the gateway directly what was really stored.
 * The tests share one app and its data, so each works with a display title of its own. Pages
 * opened by openAt stay open side by side, which lets a change made by one person be watched on
 * the screen of another.
 */
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, customer, owner, startApp } from './app'
import { photo } from './designerPage'
import { chooseFiles } from './phonePage'
import { drag } from './touch'

const MATERIAL = 'tamsel.drovane.spread.material.'
const film = {
  name: 'film.mp4',
  mimeType: 'video/mp4',
  buffer: readFileSync(new URL('../gateway/demo/media/workshop.mp4', import.meta.url)),
}

let app: App
let session: string
beforeAll(async () => {
  app = await startApp('trial')
  session = await app.gateway.signIn(owner.mobile)
})
afterAll(() => app.close())

/**
 * The name must match exactly, or 发布 would also find a button such as 发布演播厅.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const confirm = (page: Page) => page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
const stage = (page: Page) => page.getByRole('group', { name: '演播厅' })
const tiles = (page: Page) => page.locator('.picture-list__picture')
const windowOf = (page: Page, title: string) => page.locator('.vy-list', { hasText: title })

/**
 * Signs in first and only then sets the hash, so the target opens for the given person; the owner
 * is the default.
 */
async function openAt(path: string, person = owner): Promise<Page> {
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn(person)
  await page.evaluate((path) => (location.hash = path), path)
  return page
}

async function openSettings(): Promise<Page> {
  const page = await openAt('/pages/mine/set-program')
  await page.getByRole('switch', { name: '服务窗' }).click()
  await page.getByText('发布演播厅').waitFor()
  return page
}

/**
 * The button only offers the sources; the file chooser opens with the click on 相册, so that click
 * is what chooseFiles gets.
 */
async function pick(page: Page, button: string, ...files: Parameters<typeof chooseFiles>[2][]) {
  await press(page, button)
  await chooseFiles(page, () => page.getByText('相册', { exact: true }).click(), ...files)
}

/**
 * Asks the gateway, so a test can count stored displays whatever a page shows. Part of a title is
 * enough: 夏季新品 finds 夏季新品直播.
 */
async function findLive(title: string) {
  const query = { fileName: title }
  const answer = await app.gateway.call(`${MATERIAL}specimen.get_list_by_query`, { session, query })
  return answer.datalist as { id: number; name: string; source?: string }[]
}

/** A live display of one photo. */
async function makeLive(title: string): Promise<number> {
  const page = { type: 'image', url: `${app.address}/oss/rooms/dining-cover.jpg`, value: '' }
  // Form fields carry text, so the one-page content goes as JSON and the attribute, a single bit,
  // as the decimal 134217728.
  const body = new URLSearchParams({
    session,
    name: `${title}.ol`,
    content: JSON.stringify([page]),
    attribute: String(2 ** 27),
  })
  // Creates the display without the interface. The answer's data is its id, which openLive takes.
  const answer = await fetch(`${app.address}/drovane/file/gen/material`, { method: 'POST', body })
  return (await answer.json()).data
}

/**
 * The id travels as JSON inside a query, where braces and quotes have to be encoded.
 */
const openLive = (id: number, person = owner) =>
  openAt(`/pages/live/live?material=${encodeURIComponent(JSON.stringify({ id }))}`, person)

it('publishes once what failed at first, shows it, and leads back to where it was begun', async () => {
  const page = await openSettings()
  await page.getByText('发布演播厅').click()
  await page.getByPlaceholder('请输入标题').fill('夏季新品直播')
  await pick(page, '视频/照片', await photo('red.jpg', 'red'), await photo('blue.jpg', 'blue'), film)
  await expect.poll(() => tiles(page).count()).toBe(3)

  // The film arrives, but nobody hears that the display is there.
  await page.route(
    '**/gen/material*',
    async (route) => {
      // The request is carried out on the server and only its answer is lost. As the route works
      // once, the second attempt goes through.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await press(page, '发布')
  await page.getByText('上传失败！').waitFor()
  await confirm(page)
  expect(await page.getByPlaceholder('请输入标题').inputValue()).toBe('夏季新品直播')
  // Changes the form between the attempts, so that the stored end time tells which of them had the
  // last word.
  await press(page, '清空下播时间')
  const sent: string[] = []
  // Listening starts after the first attempt, whose uploads went through. An empty list then
  // proves that the second one reuses the three files.
  page.on('request', (request) => request.method() === 'PUT' && sent.push(request.url()))
  await press(page, '发布')
  await stage(page).getByText('1/3').waitFor()
  expect(sent).toEqual([])
  // The first attempt had already stored a display. One entry means the second made no duplicate,
  // and an end time of 0 means its change was still applied.
  expect(await findLive('夏季新品')).toEqual([expect.objectContaining({ endTime: 0 })])

  await press(page, '关闭')
  await windowOf(page, '夏季新品直播').getByText('进入服务窗').click()
  await stage(page).getByText('1/3').waitFor()
  // While a page comes, it takes no touch.
  await page.locator('.page-stack__shield').waitFor({ state: 'hidden' })
  // The swipe to the left shows the second photo; the arrow key then leads to the film, known by
  // its play or pause button.
  await drag(page, { x: 300, y: 300 }, { x: 60, y: 300 })
  await stage(page).getByText('2/3').waitFor()
  await stage(page).press('ArrowRight')
  await stage(page)
    .getByRole('button', { name: /播放|暂停/ })
    .waitFor()

  const reader = await openAt('/pages/search/search', customer)
  await reader.locator('input').first().fill('夏季新品')
  await reader.keyboard.press('Enter')
  await press(reader, '夏季新品直播')
  await stage(reader).getByText('1/3').waitFor()
  // The customer finds the display by search but gets none of the owner's buttons.
  expect(await reader.getByRole('button', { name: /设置|添加|删除/ }).count()).toBe(0)
})

it('counts as published, though the new display can’t be read at once', async () => {
  const page = await openSettings()
  await page.getByText('发布演播厅').click()
  await page.getByPlaceholder('请输入标题').fill('没有内容的直播')
  // Only the first reading of a display fails. Publishing has succeeded by then, so it must appear
  // in the list, and be stored once.
  await page.route(/specimen\.get_by_id/, (route) => route.abort(), { times: 1 })
  await press(page, '发布')
  await windowOf(page, '没有内容的直播').waitFor()
  expect(await findLive('没有内容')).toHaveLength(1)
})

it('plays an added album until it is hidden, taken out or deleted, and stays open itself', async () => {
  const id = await makeLive('素材直播')
  const page = await openLive(id)
  // After publishing, the stage stands on the new album: 2/2 counts the photo from makeLive and
  // the album as one page each, though the album holds two photos.
  const add = async (title: string) => {
    await pick(page, '添加图片', await photo('red.jpg', 'red'), await photo('blue.jpg', 'blue'))
    await page.getByPlaceholder('标题').fill(title)
    await press(page, '发布')
    await stage(page).getByText(title).waitFor()
    await stage(page).getByText('2/2').waitFor()
  }
  await add('餐桌细节')
  const reader = await openLive(id, customer)
  await stage(reader).getByText('1/2').waitFor()
  await stage(reader).press('ArrowRight')
  await reader.getByRole('button', { name: '餐桌细节' }).click()
  await expect.poll(() => reader.locator('.material-page-content .image').count()).toBe(2)

  const [album] = await findLive('餐桌细节')
  const scope = { id: album.id, scope: 4 }
  // Changed through the gateway while the customer is inside the album, so his stage must drop it
  // when he comes back.
  await app.gateway.call(`${MATERIAL}specimen.edit_scope`, { session, request: scope })
  await reader.goBack()
  await stage(reader).getByText('餐桌细节').waitFor({ state: 'detached' })
  await press(page, '移除')
  await confirm(page)
  await stage(page).getByText('餐桌细节').waitFor({ state: 'detached' })
  // Removing takes the album out of the display only; the album itself is still stored.
  expect(await findLive('餐桌细节')).toHaveLength(1)

  await add('椅子细节')
  await press(page, '设置素材')
  // This time the album itself is deleted. The stage must survive and fall back to the first
  // photo.
  await page.locator('.material-settings__delete').click()
  await confirm(page)
  await stage(page).getByText('椅子细节').waitFor({ state: 'detached' })
  await page.getByAltText('第1张').waitFor()

  // Looks within the live component, so that the display is deleted and not something else with a
  // button of that name.
  await page.locator('.live-component').getByRole('button', { name: '删除' }).click()
  await confirm(page)
  await stage(page).waitFor({ state: 'detached' })
  expect(await findLive('素材直播')).toEqual([])
  // Who still has the link reads why there is nothing, and can leave.
  const late = await openLive(id, customer)
  await late.getByText('样册不存在或已删除').waitFor()
  await press(late, '关闭')
  await late.getByText('样册不存在或已删除').waitFor({ state: 'detached' })
})

it('begins with the trailer, also on a screen that is handed the display', async () => {
  const page = await openSettings()
  await windowOf(page, '春季新品直播').getByText('开播预告').click()
  await press(page, '一张餐桌的诞生')
  await page.getByText('设置开播预告成功！').waitFor()
  await confirm(page)
  await windowOf(page, '春季新品直播').getByText('进入服务窗').click()
  await stage(page).getByText('开播预告').waitFor()
  // Matches the whole text: the first page of a one-digit total, which is left open.
  await stage(page)
    .getByText(/^1\/\d$/)
    .waitFor()

  const [{ id }] = await findLive('春季新品直播')
  const screen = await openAt('/pages/dev/display')
  const frame = screen.frameLocator('iframe')
  // The id is handed over only after loadMaterial has appeared once on the outer page.
  await expect.poll(() => screen.getByText('loadMaterial').count()).toBe(1)
  await screen.getByLabel('材料编号').fill(String(id))
  await press(screen, '展示')
  await frame.getByText('开播预告').waitFor()
  // A readyState of 4 means the browser has enough data to play on, so the trailer has really
  // loaded within the frame.
  await expect
    .poll(() => frame.locator('video').evaluate((video: HTMLVideoElement) => video.readyState))
    .toBe(4)
})
