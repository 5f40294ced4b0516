/*
 * Publishes photos, videos and albums through the pages as a person would, and breaks or delays
 * chosen requests on the way. Two apps run side by side: the plain one for what starts at home,
 * and the trial one for editors that are opened from a page under /pages/dev. The usual course is
 * to pick files, let a request fail, try again and then look at the cards at home, where one card
 * must stand for one piece of work. Routes are set just before the step they disturb and are
 * limited to one use or taken off before the retry.
 */
import { randomBytes } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { Locator, Page, Route } from 'playwright-core'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, startApp } from './app'
import { photo } from './designerPage'
import { chooseFiles } from './phonePage'

let app: App
let trial: App
beforeAll(async () => {
  ;[app, trial] = await Promise.all([startApp(), startApp('trial')])
})
afterAll(() => Promise.all([app, trial].map((each) => each.close())))

async function openHome(): Promise<Page> {
  const { page, signIn } = await app.openPhone()
  await signIn()
  return page
}

async function openTrialPage(entry: string): Promise<Page> {
  const { page, signIn } = await trial.openPhone()
  await signIn()
  await page.evaluate(() => (location.hash = '/pages/dev/uploads'))
  await page.getByText(entry, { exact: true }).click()
  return page
}

const openAlbum = (page: Page) => page.getByText('相册', { exact: true }).click()
const tilesOf = (page: Page) => page.locator('.album-strip .page-tile')

/**
 * Stops once the files are picked; nothing is saved until the test presses the button for it. The
 * album is opened inside the callback because chooseFiles must be listening for the file chooser
 * before the click that raises it.
 */
async function publish(page: Page, entry: string, ...files: Parameters<typeof chooseFiles>[2][]) {
  await page.getByRole('button', { name: '新建' }).click()
  await page.getByText(entry).click()
  await chooseFiles(page, () => openAlbum(page), ...files)
}

const cards = (page: Page, title: string) => page.locator('.material-card', { hasText: title })

/** A video of four parts: players skip what stands behind it. */
function longVideo(name: string) {
  // The filling is one MP4 box: four bytes with its own length, big-endian, then the type 'free',
  // which tells readers to pass over the rest. Random bytes make each call yield a different file,
  // so one test's video is not taken for another's.
  const filling = randomBytes(3_000_000)
  filling.writeUInt32BE(filling.length)
  filling.write('free', 4)
  const video = readFileSync(new URL('../gateway/demo/media/workshop.mp4', import.meta.url))
  return { name, mimeType: 'video/mp4', buffer: Buffer.concat([video, filling]) }
}

it('makes one album of photos, though the answer never came and the person has changed it since', async () => {
  const page = await openHome()
  await publish(page, '图片画册', await photo('red.jpg', 'red'))
  await page.getByRole('button', { name: '添加图片' }).click()
  await chooseFiles(
    page,
    () => page.getByText('相册', { exact: true }).click(),
    await photo('blue.jpg', 'blue'),
  )
  for (const name of ['第1张图片', '第2张图片']) await page.getByAltText(name, { exact: true }).waitFor()
  await page.getByPlaceholder('标题').fill('夏季')
  // Both ways out, the browser's and the page's own button, must ask first. The question has to be
  // gone before the next round, or that round would find the old one and prove nothing.
  for (const leave of [() => page.goBack(), () => page.getByRole('button', { name: '返回' }).click()]) {
    await leave()
    await page.getByText('您正在编辑，是否确认离开？').waitFor()
    await page.getByText('取消', { exact: true }).click()
    await page.getByText('您正在编辑，是否确认离开？').waitFor({ state: 'hidden' })
  }
  await page.route(
    '**/gen/material*',
    async (route: Route) => {
      // The request does reach the server and is carried out; only the answer is withheld. The
      // page therefore reports a failure although the material exists, and with times: 1 the
      // second attempt goes through untouched.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await page.getByRole('button', { name: '发布' }).click()
  await page.getByText('创建样册失败').waitFor()
  await page.getByText('确定', { exact: true }).click()

  await page
    .locator('.picture-list__picture')
    .first()
    .click({ position: { x: 100, y: 10 } })
  await page.getByPlaceholder('标题').fill('秋季')
  await page.getByRole('button', { name: '发布' }).click()
  await page.getByText('发布成功！').waitFor()
  await page.getByText('确定', { exact: true }).click()
  await cards(page, '秋季').waitFor()
  // No card with the first title and one with the second: publishing again changed the material
  // that the first attempt had made.
  expect([await cards(page, '夏季').count(), await cards(page, '秋季').count()]).toEqual([0, 1])
  await cards(page, '秋季').click()
  await expect.poll(() => page.locator('.material-page-content .image').count()).toBe(1)
})

it('goes on with a video where the network failed, and makes one material of it', async () => {
  const page = await openHome()
  await publish(page, '视频影像', longVideo('clip.v2.mp4'))
  // Only the last extension is cut off, so clip.v2.mp4 becomes clip.v2.
  expect(await page.getByPlaceholder('描述文件名').inputValue()).toBe('clip.v2')
  await page.getByPlaceholder('描述文件内容').fill('工坊')
  await page.goBack()
  await page.getByText('您正在编辑，是否确认离开？').waitFor()
  await page.getByText('取消', { exact: true }).click()
  await page.getByLabel('视频预览').waitFor()
  let parts = 0
  const PARTS = '**/local/video/*/*'
  // Counts the requests for parts: the first two pass, and from the third on they break off.
  await page.route(PARTS, (route) => (++parts > 2 ? route.abort() : route.continue()))
  await page.getByRole('button', { name: '保存' }).click()
  await page.getByText('请求中断').waitFor()
  expect(await page.getByPlaceholder('描述文件内容').inputValue()).toBe('工坊')

  await page.unroute(PARTS)
  const sent: string[] = []
  // Listens only from here on, so the parts of the first attempt are not counted. Of four parts
  // two had arrived, which leaves two to send; four would mean that the upload began anew.
  page.on('request', (request) => request.method() === 'PUT' && sent.push(request.url()))
  await page.getByRole('button', { name: '保存' }).click()
  await cards(page, 'clip.v2').waitFor()
  expect(await cards(page, 'clip.v2').count()).toBe(1)
  expect(sent).toHaveLength(2)
})

it('goes on saving for somebody who has left, and closes no other page', async () => {
  const page = await openHome()
  await publish(page, '视频影像', longVideo('later.mp4'))
  await page.getByPlaceholder('描述文件名').waitFor()
  let letGo = () => {}
  // The function given to a promise runs at once, so letGo already holds the real resolve when the
  // route below is set.
  const isAway = new Promise<void>((resolve) => (letGo = resolve))
  // Holds back one part, so that the upload is surely unfinished while the person leaves and opens
  // another material.
  await page.route('**/local/video/*/3', (route) => isAway.then(() => route.continue()))
  await page.getByRole('button', { name: '保存' }).click()
  await page.getByText('上传中').waitFor()
  await page.goBack()
  await page.locator('.material-card').first().click()
  await expect.poll(() => page.locator('[data-page]').count()).toBe(2)
  letGo()
  await page.getByText('上传成功！').waitFor()
  // Still the list and the material on top of it. Had the end of the upload gone back a page, as
  // it would for somebody still waiting, one of them would be gone.
  expect(await page.locator('[data-page]').count()).toBe(2)
  await page.goBack()
  await cards(page, 'later').waitFor()
})

it('brings an album back that was left, and saves it once with its title', async () => {
  const page = await openTrialPage('快速编辑')
  await chooseFiles(
    page,
    () => openAlbum(page),
    await photo('red.jpg', 'red'),
    await photo('blue.jpg', 'blue'),
  )
  await expect.poll(() => tilesOf(page).count()).toBe(2)
  await page.waitForTimeout(1000)
  await page.goBack()
  await page.getByText('您正在编辑，是否确认离开？').waitFor()
  await page.getByText('确定', { exact: true }).click()

  await page.getByText('快速编辑').click()
  await page.getByText('是否继续上次的编辑？').waitFor()
  await page.getByText('确定', { exact: true }).click()
  await expect.poll(() => tilesOf(page).count()).toBe(2)
  // The picker, not the question that is just going.
  await page.getByLabel('选择图片或视频').getByText('取消').click()

  // With all uploads broken, the cover and the pictures each raise an alert, one after the other,
  // and each must be confirmed before the editor can be used again.
  await page.route('**/file/upload/**', (route) => route.abort())
  await page.getByRole('button', { name: '保存' }).click()
  await page.getByText('上传封面出错！').waitFor()
  await page.getByText('确定', { exact: true }).click()
  await page.getByText('上传图片失败').waitFor()
  await page.getByText('确定', { exact: true }).click()
  await page.unroute('**/file/upload/**')

  // The file arrives, but nobody hears of it.
  await page.route('**/gateway/api?*getByETag*', (route) => route.abort(), { times: 1 })
  // This attempt fails at the lookup that follows the upload. The next press finds the lookup
  // working again and gets as far as the settings.
  await page.getByRole('button', { name: '保存' }).click()
  await page.getByText('上传文件出错').waitFor()
  await page.getByRole('button', { name: '保存' }).click()
  await page.locator('.vy-list-item', { hasText: '隐私设置' }).click()
  await page.getByRole('radio', { name: '私有' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.locator('.material-settings').getByRole('button', { name: '返回' }).click()
  await page.getByLabel('可见范围').getByText('仅自己可见').waitFor()
  await page.getByRole('button', { name: '描述' }).click()
  await page.getByPlaceholder('描述文件名').fill('冬季')
  await page.getByRole('button', { name: '保存' }).last().click()
  await page.getByPlaceholder('描述文件名').waitFor({ state: 'detached' })
  // Two steps back: from the editor to the list of trial pages, and from there to home, where the
  // cards are.
  await page.goBack()
  await page.goBack()
  await cards(page, '冬季').click()
  await page.getByText('1/2').waitFor()
})

it('spreads photos over copies of theme pages, in the order in which they were picked', async () => {
  const page = await openTrialPage('画册编辑')
  await page.getByRole('tab', { name: 'A4' }).click()
  const themes = page.getByRole('group', { name: '主题模板' })
  await themes.getByText('客户案例').waitFor()
  await themes.press('ArrowLeft')
  // The first two pages of this theme have a place for one picture each.
  const pages = page.locator('.subject-card__page')
  await pages.nth(0).click()
  await pages.nth(1).click()
  await expect.poll(() => tilesOf(page).count()).toBe(2)

  await page.getByLabel('添加图片').click()
  const shades = [0, 40, 80, 120, 160, 200, 240]
  const photos = shades.map((shade) => photo(`${shade}.jpg`, `rgb(${shade}, ${shade}, ${shade})`))
  // Promise.all keeps the order of the shades whichever photo is drawn first, and that order is
  // what the tiles are held against.
  await chooseFiles(page, () => openAlbum(page), ...(await Promise.all(photos)))
  // Two pages with one place each cannot hold seven photos, so they are repeated until there are
  // seven pages.
  await expect.poll(() => tilesOf(page).count()).toBe(7)

  // Takes one pixel of a screenshot of the tile. The photos are grey, so the red value alone tells
  // the shade, and rounding to the nearest 40 evens out losses from compression and scaling: 117 /
  // 40 is 2.9, which gives 3 and thus 120.
  const shadeOf = async (tile: Locator) => {
    await tile.evaluate((element) => element.scrollIntoView({ inline: 'center', behavior: 'instant' }))
    const dot = sharp(await tile.screenshot()).extract({ left: 20, top: 20, width: 1, height: 1 })
    const [red] = await dot.raw().toBuffer()
    return Math.round(red / 40) * 40
  }
  for (const [index, shade] of shades.entries()) {
    // Polled, because a tile can stand there before its picture is drawn.
    await expect.poll(() => shadeOf(tilesOf(page).nth(index))).toBe(shade)
  }
})
