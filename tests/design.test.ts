/*
 * Follows albums from the first edit to the save, with what can go wrong between: lost answers, an
 * ended session, a closed app, and a second editor. The tests share one app and so what its
 * gateway has stored, while each opens its own phones. Where the order of events matters, a route
 * holds back, drops or replaces an answer of the gateway. The first test expects exactly one
 * unnamed album, so tests that save further ones have to come after it.
 */
import type { FrameLocator, Locator, Page, Route } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, owner, startApp } from './app'
import { addPhotos, editMaterial, openDesign, returnFromSettings, startDesign, tell } from './designerPage'

/**
 * The request by which a design is saved. Tests catch it to lose its answer, keep it waiting or
 * put another in its place.
 */
const GENERATION = '**/gen/material*'

let app: App
beforeAll(async () => {
  app = await startApp()
})
afterAll(() => app.close())

const title = (frame: FrameLocator) => frame.locator('#template-content .component.text').first()

/**
 * Rounded to whole pixels, so that places can be compared exactly in spite of fractions in the
 * layout.
 */
async function placeOf(element: Locator): Promise<number[]> {
  const { x, y } = (await element.boundingBox())!
  return [Math.round(x), Math.round(y)]
}

/** Moves the title of the first page, as a hand with a mouse does, and answers its place. */
async function moveTitle(page: Page, frame: FrameLocator, way = 80) {
  // The tile opens the pad, and the tap on the title selects it. Without a selection there is no
  // handle to pull.
  await frame.locator('.page-tile').first().click()
  await title(frame).click()
  const handle = frame.locator('.design-oper.move')
  const { x, y } = (await handle.boundingBox())!
  // Takes the handle 15 px inside its corner and ends at x + 45, which makes 30 px to the right
  // and `way` px down. The handle must have gone just as far, by default [30, 80].
  await page.mouse.move(x + 15, y + 15)
  await page.mouse.down()
  await page.mouse.move(x + 45, y + 15 + way, { steps: 5 })
  await page.mouse.up()
  const moved = (await handle.boundingBox())!
  expect([Math.round(moved.x - x), Math.round(moved.y - y)]).toEqual([30, way])
  // Answers the place of the title, not of the handle, since the title is what can be found again
  // after the album is reopened.
  return placeOf(title(frame))
}

it('makes one album of photos, though the answer to the first save never came', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const cards = page.locator('.material-card')
  await cards.first().waitFor()
  const frame = await startDesign(page)
  await frame.getByRole('button', { name: '保存' }).click()
  await tell(frame, '还没有内容！')
  await addPhotos(page, frame, 'red', 'green')

  await page.route(
    GENERATION,
    async (route: Route) => {
      // The gateway gets the save and carries it out, but the designer sees a failed request. This
      // happens once, so the next save goes through.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await frame.getByRole('button', { name: '保存' }).click()
  await tell(frame, '上传文件出错')
  // A failed save must leave both pages in the designer, or there would be nothing to save again.
  expect(await frame.locator('.page-tile').count()).toBe(2)
  await frame.getByRole('button', { name: '保存' }).click()
  await returnFromSettings(page)

  await frame.getByRole('button', { name: '返回' }).click()
  // Both saves reached the gateway, yet one card may appear: the second has to be taken as a
  // repeat of the first.
  await expect.poll(() => cards.filter({ hasText: '未命名' }).count()).toBe(1)

  // Nothing is left to go on with.
  await expect.poll(() => page.locator('iframe').count()).toBe(0)
  // `frame` still works here, since a frame locator looks for the iframe anew at each use. An
  // empty design shows that the finished work isn't offered again.
  await startDesign(page)
  await frame.getByRole('button', { name: '保存' }).click()
  await tell(frame, '还没有内容！')
})

it('makes no second album when somebody leaves while the first is being saved', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const unnamed = page.locator('.material-card', { hasText: '未命名' })
  // The first list goes once the group is known.
  await page.getByRole('button', { name: '切换身份 栖木家居' }).waitFor()
  await page.locator('.material-card').first().waitFor()
  // Counted only after the list has settled. Too low a number here would make the comparison at
  // the end fail.
  const before = await unnamed.count()
  let frame = await startDesign(page)
  await addPhotos(page, frame, 'orange')
  // Resolves once the gateway has answered. The route passes nothing on, so for the designer the
  // save is still under way when the person leaves.
  const hasArrived = new Promise<void>((resolve) => {
    void page.route(
      GENERATION,
      async (route: Route) => {
        await route.fetch()
        resolve()
      },
      { times: 1 },
    )
  })
  await frame.getByRole('button', { name: '保存' }).click()
  await hasArrived
  await page.goBack()
  await tell(frame, '您正在保存样册，是否确认离开？')
  await frame.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => page.locator('iframe').count()).toBe(0)

  // Going on with the draft and saving it must lead to the album that the gateway made already.
  frame = await startDesign(page)
  await tell(frame, '是否继续上次的编辑？')
  await frame.getByRole('button', { name: '确定' }).click()
  await frame.getByRole('button', { name: '保存' }).click()
  await returnFromSettings(page)
  // Loads the app anew, so that the cards come from what the gateway has stored. With 1 unnamed
  // album before, there must be 2 now, not 3.
  await page.reload()
  await expect.poll(() => unnamed.count()).toBe(before + 1)
})

it('offers work that was never saved, though the phone ended the app', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  let frame = await openDesign(page, '黑胡桃餐厅系列')
  const place = await moveTitle(page, frame)
  // Gives the designer a moment to keep the change. The page is then left at once for a blank one,
  // without the way back through the designer's own buttons.
  await page.waitForTimeout(1000)
  await page.goto('about:blank')
  await page.goto(app.address)
  frame = await openDesign(page, '黑胡桃餐厅系列')
  await tell(frame, '是否继续上次的编辑？')
  // Who turns back has decided nothing.
  await page.goBack()
  await page.locator('iframe').waitFor({ state: 'detached' })
  // The question was left open by going back, so it has to come again and the draft must still
  // exist.
  frame = await editMaterial(page)
  await tell(frame, '是否继续上次的编辑？')
  // Answers by keyboard: two steps have to reach the button that goes on with the work, as the
  // moved title shows below.
  for (const key of ['Tab', 'Tab', 'Enter']) await page.keyboard.press(key)
  await frame.locator('.page-tile').first().click()
  await expect.poll(() => placeOf(title(frame))).toEqual(place)

  // The phone's back key closes the pad, then the designer.
  await page.goBack()
  await expect.poll(() => frame.locator('.design-pad').count()).toBe(0)
  await page.goBack()
  await expect.poll(() => page.locator('iframe').count()).toBe(0)
})

it('lets somebody whose session has ended sign in, and goes on with his work', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await addPhotos(page, frame, 'purple')
  // Replaces a single answer by the code for an ended session. The gateway never sees this save,
  // so it has to be sent again after signing in.
  await page.route(GENERATION, (route) => route.fulfill({ json: { error_code: '1088' } }), { times: 1 })
  await frame.getByRole('button', { name: '保存' }).click()
  // The form belongs to the main app and is looked up on `page`. The designer stays in its frame
  // beneath, with the photo that isn't saved yet.
  await page.getByLabel('密码').fill(app.gateway.password)
  await page.getByLabel('手机号').fill(owner.mobile)
  await page.getByRole('button', { name: '登录' }).click()
  await frame.getByRole('button', { name: '保存' }).click()
  await returnFromSettings(page)
})

it('ends the selection by the back key, then leaves the pad, and asks before new words are lost', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await addPhotos(page, frame, 'red')
  await frame.locator('.page-tile').click()
  await frame.getByText('新增文字').click()
  await frame.getByLabel('编辑文字').click()
  const editor = frame.getByRole('dialog', { name: '编辑文字' })
  await editor.getByRole('textbox').click()
  await page.keyboard.type('上新')
  await page.goBack()
  await tell(frame, '您正在编辑，是否确认离开？')
  // This step back closes the question, not the editor: its button is still there to take over the
  // new words.
  await page.goBack()
  await editor.getByRole('button', { name: '确定' }).click()
  await editor.waitFor({ state: 'detached' })
  // From here each step back undoes one layer: first the selection, then the pad. The text on the
  // tile shows that the words went along.
  await page.goBack()
  await frame.locator('.selection-frame').waitFor({ state: 'detached' })
  await page.goBack()
  await frame.locator('.page-tile .component.text', { hasText: '上新' }).waitFor()
})

it('opens the settings once for many taps', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await addPhotos(page, frame, 'red')
  const save = frame.getByRole('button', { name: '保存' })
  const settings = page.getByPlaceholder('描述文件名')
  await save.click()
  // Goes on tapping until the settings are there. A tap may fail because they already cover the
  // button, so it gives up after 300 ms and its error is dropped.
  while ((await settings.count()) === 0) await save.click({ timeout: 300 }).catch(() => {})
  await returnFromSettings(page)
  // Had the taps opened the settings several times, another one would still be here after the
  // return.
  expect(await settings.count()).toBe(0)
})

it('asks readers for their number still, when the album is saved again', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await addPhotos(page, frame, 'red')
  await frame.getByRole('button', { name: '保存' }).click()
  await page.getByText('隐私设置').click()
  await page.getByRole('radio', { name: '有条件公开' }).click()
  await page.getByRole('switch', { name: '手机' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByText('展示方式').click()
  await page.getByRole('radio', { name: '原图展示' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  // Waits until the choice is shown in the settings before leaving them.
  await page.getByText('原图展示').waitFor()
  await page.getByRole('button', { name: '返回' }).click()

  await addPhotos(page, frame, 'green')
  await frame.getByRole('button', { name: '保存' }).click()
  // The earlier choice must be back before the privacy page is opened, because the state of the
  // switch is read just once below.
  await page.getByText('原图展示').waitFor()
  await page.getByText('隐私设置').click()
  expect(await page.getByRole('switch', { name: '手机' }).isChecked()).toBe(true)
})

it('refuses to save over what somebody else has saved, and keeps the work for the newer edition', async () => {
  const phones = await Promise.all([app.openPhone(), app.openPhone()])
  for (const phone of phones) await phone.signIn()
  // Both phones open the album before either saves, so both start from the same edition.
  const [first, second] = await Promise.all(phones.map(({ page }) => openDesign(page, '2026春季新品手册')))
  await moveTitle(phones[0].page, first)
  // Another distance than on the first phone, so the two designs really differ.
  await moveTitle(phones[1].page, second, 120)
  for (const frame of [first, second]) {
    // Closes the pad and keeps the change. The save button is used once the pad is gone.
    await frame.getByRole('button', { name: '确定' }).click()
    await frame.locator('.design-pad').waitFor({ state: 'detached' })
    await frame.getByRole('button', { name: '保存' }).click()
    // The first save makes a newer edition. The second still rests on the old one and must be
    // refused.
    if (frame === first) await phones[0].page.getByText('保存成功！').waitFor()
    else await tell(frame, '样册已被修改，请重新打开')
  }
  const { page } = phones[1]
  await second.getByRole('button', { name: '返回' }).click()
  await page.locator('iframe').waitFor({ state: 'detached' })
  await editMaterial(page)
  // The refused work was kept, and the question now also says that the album has changed since.
  await tell(second, '样册已被修改，是否继续上次的编辑？')
})

it('asks before a save that would lose the video of a page', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await openDesign(page, '莫干山民宿软装实录')
  let hasWritten = false
  // Stays true once any request to save has been seen, whatever follows.
  page.on('request', (request) => (hasWritten ||= request.url().includes('/gen/material')))
  await frame.getByRole('button', { name: '保存' }).click()
  await tell(frame, '视频等内容保存后会丢失，是否继续？')
  await frame.getByRole('button', { name: '取消' }).click()
  // Waits until the button is no longer busy, so that a request sent after the refusal would have
  // been noticed.
  await frame.locator('.design-manage__save[aria-busy=false]').waitFor()
  expect(hasWritten).toBe(false)
})

it('saves nothing over the pages of a live display, which it can’t show', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  await page.locator('.material-card', { hasText: '黑胡桃餐厅系列' }).first().click()
  await page.getByLabel('编辑', { exact: true }).waitFor()
  // Set after the material is on the screen, so the changed answer is for the designer that opens
  // next.
  await page.route('**/gateway/api?*get_by_id*', async (route) => {
    const response = await route.fetch()
    const answer = await response.json()
    // Only the pages are replaced, by a list in the form of a live display. The rest of the answer
    // stays as the gateway gave it.
    answer.data.source = '[{"type":"image","url":"a.jpg"}]'
    await route.fulfill({ response, json: answer })
  })
  const frame = await editMaterial(page)
  await tell(frame, '直播内容不能在这里编辑')
  await frame.getByRole('button', { name: '保存' }).click()
  await tell(frame, '直播内容不能在这里编辑')
})

it('takes along a page that is held, and opens none that is let go again', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  const frame = await startDesign(page)
  await addPhotos(page, frame, 'red', 'green', 'blue')
  const tiles = frame.locator('.page-tile')
  // The background pictures in the order of the tiles, by which each photo can be told from the
  // others.
  const pictures = () =>
    tiles
      .locator('.image')
      .evaluateAll((images) => images.map((image) => (image as HTMLElement).style.backgroundImage))
  const [first, second, third] = await pictures()
  const hold = async (index: number, to?: { x: number; y: number }) => {
    const { x, y, width, height } = (await tiles.nth(index).boundingBox())!
    await page.mouse.move(x + width / 2, y + height / 2)
    await page.mouse.down()
    // The pause makes a hold of the press before any movement begins. The second pause lets the
    // tiles settle before the release.
    await page.waitForTimeout(400)
    if (to) await page.mouse.move(to.x, to.y, { steps: 10 })
    await page.waitForTimeout(400)
    await page.mouse.up()
  }
  // Held and let go on the spot. This must not open the pad, which is checked at the end.
  await hold(0)
  const { x, y, width, height } = (await tiles.last().boundingBox())!
  // Goes to the middle of the last tile: from [first, second, third] the order becomes [second,
  // third, first].
  await hold(0, { x: x + width / 2, y: y + height / 2 })
  await expect.poll(pictures).toEqual([second, third, first])
  // The tile at index 1 is now the third photo. Let go near the top of the screen it is removed,
  // which leaves [second, first].
  await hold(1, { x: 190, y: 20 })
  await expect.poll(pictures).toEqual([second, first])
  expect(await frame.locator('.design-pad').count()).toBe(0)
})
