/*
 * Drives the designer's side panels as a finger would: page themes, music, and the preview. One
 * app serves the whole file, but each test opens a phone of its own and signs in before it enters
 * the designer. From then on `page` takes touches, swipes and the back key, while buttons and
 * tiles are looked up through the frame of the designer. The helpers below take that frame as an
 * argument, because a test may get a new one when it opens an album again.
 */
import type { FrameLocator, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, startApp } from './app'
import { addPhotos, editMaterial, openDesign, returnFromSettings, startDesign, tell } from './designerPage'
import { drag } from './touch'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

const tiles = (frame: FrameLocator) => frame.locator('.page-tile')
const themePages = (frame: FrameLocator) => frame.locator('.subject-card__page')
const tracks = (frame: FrameLocator) => frame.locator('.music-pad .track-card')
const heightOf = async (frame: FrameLocator) => (await tiles(frame).first().boundingBox())!.height

/** The music that sounds, if any. */
const playing = (frame: FrameLocator) =>
  frame.locator('audio').evaluateAll((players) => {
    // Gives the address of the first player that isn't paused, or an empty string if all are
    // paused or there is none, so that silence can be compared like any other answer.
    const player = (players as HTMLAudioElement[]).find(({ paused }) => !paused)
    return player?.getAttribute('src') ?? ''
  })

/**
 * Comes back only after the settings have opened and closed again, so the designer is in front
 * when the next step runs.
 */
async function save(page: Page, frame: FrameLocator): Promise<void> {
  await frame.getByRole('button', { name: '保存' }).click()
  await returnFromSettings(page)
}

it('adds single pages and whole themes, of which all have one size', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await addPhotos(page, frame, 'red')
  // Measured before the switch to A4, as the height that the last check comes back to.
  const full = await heightOf(frame)
  await frame.getByRole('tab', { name: 'A4' }).click()
  await expect.poll(() => heightOf(frame)).toBeLessThan(full)
  await frame.getByRole('tab', { name: '全屏' }).click()

  // One photo and one page of the theme make two tiles, the base of the counts below.
  await themePages(frame).first().click()
  await expect.poll(() => tiles(frame).count()).toBe(2)
  const count = await themePages(frame).count()
  // Cancelling must leave the two tiles. Agreeing adds every page of the theme, also the one taken
  // singly before: with a theme of 5 pages, 2 + 5 = 7.
  for (const [answer, expected] of [
    ['取消', 2],
    ['确定', 2 + count],
  ] as const) {
    await frame.getByRole('button', { name: '全选' }).click()
    await tell(frame, '将该主题的模板全部加入到样册中？')
    await frame.getByRole('button', { name: answer }).click()
    await expect.poll(() => tiles(frame).count()).toBe(expected)
  }
  // With pages of a theme in the album the size is no longer free: the tap on A4 is answered by a
  // message, and the tiles keep their height to within half a pixel.
  await frame.getByRole('tab', { name: 'A4' }).click()
  await tell(frame, '与当前模板尺寸不同')
  expect(await heightOf(frame)).toBeCloseTo(full, 0)
})

it('has a theme in front however far the cards are swiped, and takes one from the library after a look', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await themePages(frame).first().waitFor()
  const { x, y, width } = (await frame.locator('.subject-bar__cards').boundingBox())!
  // A point 8 px inside the right edge of the cards, so that each tap falls on whatever peeks out
  // there.
  const right = { x: x + width - 8, y: y + 90 }
  for (let tap = 0; tap < 12; tap++) await page.touchscreen.tap(right.x, right.y)
  // Each swipe goes 120 px to the left. After 12 taps and 3 swipes a theme must still show its
  // pages, so the row may not run out at its end.
  for (let swipe = 0; swipe < 3; swipe++) await drag(page, { x: 200, y: right.y }, { x: 80, y: right.y })
  await themePages(frame).first().waitFor()

  await frame.getByRole('button', { name: '更多' }).click()
  await frame.locator('.subject-list__tab', { hasText: '商务' }).click()
  await frame.locator('.subject-list__tile').first().click()
  await frame.getByRole('button', { name: '应用' }).click()
  await tell(frame, '将该主题的模板全部加入到样册中？')
  await frame.getByRole('button', { name: '确定' }).click()
  // The second tile appears only if more than one page of the theme was taken over.
  await tiles(frame).nth(1).waitFor()
})

it('plays the music of an album and keeps it with the album', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  let frame = await openDesign(page, '2026春季新品手册')
  // Reads `frame` at the time of the call, so it also works on the frame that `reopen` puts there.
  const openMusic = () => frame.getByRole('tab', { name: '音乐' }).click()
  await openMusic()
  const bin = frame.getByRole('button', { name: '删除音乐' })
  await frame.locator('.music-pad--active').waitFor()
  const { x, y } = (await tracks(frame).nth(3).boundingBox())!
  // A swipe to the left that begins on the fourth track. It must not count as a tap, so nothing
  // may sound afterwards.
  await drag(page, { x: x + 20, y: y + 20 }, { x: 20, y: y + 20 })
  expect(await playing(frame)).toBe('')

  // The filter works before `nth`, so this is the third of the tracks that remain without that
  // name.
  const chosen = tracks(frame).filter({ hasNotText: '清晨' }).nth(2)
  const name = await chosen.innerText()
  await chosen.click()
  await expect.poll(() => playing(frame)).not.toBe('')
  // Taps on one track start and stop it in turn. The third tap leaves it sounding, so that the
  // save can show that the music ends there.
  await chosen.click()
  await expect.poll(() => playing(frame)).toBe('')
  await chosen.click()
  await save(page, frame)
  expect(await playing(frame)).toBe('')

  const reopen = async () => {
    await frame.getByRole('button', { name: '返回' }).click()
    // The old frame must be gone first, or the locator for the next designer would find it and go
    // on in the closed one.
    await page.locator('iframe').waitFor({ state: 'detached' })
    frame = await editMaterial(page)
    await openMusic()
  }
  await reopen()
  await expect.poll(() => frame.locator('.music-pad__title').innerText()).toBe(name)
  // Removing the music has to be saved as well: the reopened album offers to add some instead of
  // naming the old track.
  await bin.click()
  await save(page, frame)
  await reopen()
  await frame.getByText('添加音乐').waitFor()
})

it('moves the list of all music from its rows, too', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await frame.getByRole('tab', { name: '音乐' }).click()
  await frame.getByRole('button', { name: '更多' }).click()
  const card = frame.locator('.music-list__row .track-card').nth(2)
  const { x, y } = (await card.boundingBox())!
  // Starts inside the third row and goes up by 200 px. The row has to follow by more than 100 px,
  // polled because the list may still be moving.
  await drag(page, { x: x + 20, y: y + 20 }, { x: x + 20, y: y - 180 })
  await expect.poll(async () => (await card.boundingBox())!.y).toBeLessThan(y - 100)
})

it('shows unsaved pages as readers will see them, and the tapped one over the whole screen', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await addPhotos(page, frame, 'red', 'green', 'blue')
  await frame.getByRole('button', { name: '预览' }).click()
  await frame.getByText('1/3').waitFor()
  for (const count of ['2/3', '3/3']) {
    // The counter is awaited after each swipe, so the next one doesn't begin while the pages still
    // move.
    await drag(page, { x: 300, y: 300 }, { x: 60, y: 300 })
    await frame.getByText(count).waitFor()
  }
  await page.touchscreen.tap(180, 300)
  const wholeScreen = frame.getByRole('dialog', { name: '全屏查看' })
  await expect.poll(() => wholeScreen.innerText()).toBe('3/3')
  // The first step back closes the whole screen, the second the preview beneath it.
  await page.goBack()
  await wholeScreen.waitFor({ state: 'detached' })
  await page.goBack()
  await expect.poll(() => frame.getByRole('dialog').count()).toBe(0)
  // Looking at the pages has changed none of them: the three photos are still there.
  expect(await tiles(frame).count()).toBe(3)
})

it('keeps the music on the screen while the gateway is away', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  // Its code comes late, too.
  const code = '**/assets/MusicPad*'
  await page.route(code, (route) => route.abort())
  // Listens before the tap, since the request could fail before a later listener is there.
  const missed = page.waitForEvent('requestfailed')
  await frame.getByRole('tab', { name: '音乐' }).click()
  await missed
  await page.unroute(code)
  // Nobody taps again after the code can be loaded, so the panel has to try once more by itself.
  await tracks(frame).first().waitFor()
  const count = await tracks(frame).count()
  const calls = '**/gateway/api?*res.repository.getList*'
  await page.route(calls, (route) => route.abort())
  const mood = frame.getByRole('tab', { name: '史诗' })
  await mood.click()
  // Leaves time for the failed call to be dealt with. The tracks shown before must outlast it,
  // rather than give way to an empty list.
  await page.waitForTimeout(300)
  expect(await tracks(frame).count()).toBe(count)
  await page.unroute(calls)
  // The same mood is tapped again and must ask again, though it was chosen already. Fewer tracks
  // than before show that its own list has come.
  await mood.click()
  await expect.poll(() => tracks(frame).count()).toBeLessThan(count)
})
