/*
 * Checks how layers and stacked pages behave over the kit page: closing by a pull, results handed
 * back, stacking order and keyboard focus. One app serves all tests, and each opens a fresh page
 * whose layer is often already showing, so a test first waits for it or closes it. Dialogs are
 * looked up from the page and not from the section, while their outcome is read in the section's
 * events or texts.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { startApp } from './app'
import { eventsOf, openKit } from './kit'
import { drag, type Point } from './touch'

let app: Awaited<ReturnType<typeof startApp>>
beforeAll(async () => {
  app = await startApp('trial')
})
afterAll(() => app?.close())

/**
 * Takes the same arguments as drag, so the sheet test can swap one for the other. The five steps
 * give the page moves in between, not one jump.
 */
async function dragMouse(page: Page, from: Point, to: Point): Promise<void> {
  await page.mouse.move(from.x, from.y)
  await page.mouse.down()
  await page.mouse.move(to.x, to.y, { steps: 5 })
  await page.mouse.up()
}

describe('a bottom sheet', () => {
  it.each([
    ['a finger', drag, {}],
    ['the mouse on a wide screen', dragMouse, { viewport: { width: 1280, height: 800 }, isMobile: false }],
  ])('follows %s down, and closes when it is let go far enough', async (_case, pull, options) => {
    const { page, section } = await openKit(app, 'vy-popup', options)
    const sheet = page.getByRole('dialog', { name: '选择分组' })
    await sheet.waitFor()
    // The sheet counts as visible while it still slides in. Its place is compared exactly later,
    // so it is measured only once it rests.
    await page.waitForTimeout(400)
    const place = (await sheet.boundingBox())!
    const start = { x: place.x + 60, y: place.y + 100 }
    const pullBy = (distance: number) => pull(page, start, { x: start.x, y: start.y + distance })

    // A pull upwards and one of 80 px both end with the sheet back in its place and no event; at
    // 81 px it closes. The limit is thus passed only beyond 80.
    for (const distance of [-60, 80]) {
      await pullBy(distance)
      await expect.poll(async () => (await sheet.boundingBox())?.y).toBe(place.y)
    }
    expect(await eventsOf(section)).toEqual([])

    await pullBy(81)
    expect(await eventsOf(section)).toEqual(['close'])
    await sheet.waitFor({ state: 'detached', timeout: 600 })
  })

  it('leaves movements inside it to its list until the list stands at its top', async () => {
    const { page } = await openKit(app, 'vy-header')
    await page.getByRole('button', { name: '可滚动的内容' }).tap()
    const sheet = page.getByRole('dialog', { name: '选择楼层' })
    const list = sheet.locator('.vy-popup__body')
    const pull = (distance: number) => drag(page, { x: 200, y: 500 }, { x: 200, y: 500 + distance })
    await page.waitForTimeout(400)
    // The finger moves up, so the list scrolls away from its top and the sheet stays.
    await pull(-200)
    await expect.poll(() => list.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(100)
    await pull(120)
    // That something does not close can't be polled for, so the test leaves time for a closing to
    // finish before it looks.
    await page.waitForTimeout(800)
    expect(await sheet.isVisible()).toBe(true)
    // With the list back at its top, the same 120 px that only scrolled before now pull the sheet
    // shut.
    await list.evaluate((body) => (body.scrollTop = 0))
    await pull(120)
    await sheet.waitFor({ state: 'detached' })
  })
})

it('the one-field editor resolves with an empty text too, and rejects when it is cancelled', async () => {
  const { page, section } = await openKit(app, 'vy-param-edit')
  const editor = page.getByRole('dialog')
  const field = editor.getByRole('textbox')
  await editor.getByRole('heading', { name: '修改服务窗名称' }).waitFor()
  expect(await field.inputValue()).toBe('滨江花园')
  await editor.getByRole('button', { name: '清空' }).tap()
  expect(await field.getAttribute('placeholder')).toBe('请输入服务窗名称')
  await editor.getByRole('button', { name: '确定' }).tap()
  // The quotes are empty: confirming a cleared field is an answer of its own, distinct from
  // cancelling, which shows 已取消.
  await section.getByText('已改为“”').waitFor()

  await section.getByRole('button', { name: '修改服务窗名称' }).tap()
  await editor.getByRole('button', { name: '取消' }).tap()
  await section.getByText('已取消').waitFor()
})

it('a page hands its result to the page below only when its header asks for it', async () => {
  const { page, section } = await openKit(app, 'second-page')
  const back = page.getByRole('button', { name: '返回', exact: true })
  const second = page.getByRole('heading', { name: '第二页', exact: true })
  for (const opener of ['不带结果的第二页', '带结果返回的第二页']) {
    await section.getByText(opener, { exact: true }).tap()
    await second.waitFor()
    // The pages below stay in the document with their own back buttons, so the last one belongs to
    // the page on top.
    await back.last().tap()
    await second.waitFor({ state: 'detached' })
  }
  // Both pages went back, but only one result is in the list, so the first handed over nothing.
  const results = (await eventsOf(section)).map((result) => JSON.parse(result))
  expect(results).toEqual([
    {
      refresh: true,
      backRouteName: 'pages/dev/kit/second',
      returnParams: { id: 1001, nickname: '林晓燕' },
    },
  ])
})

it('a layer goes under the page that is opened on top of it', async () => {
  const { page } = await openKit(app, 'vy-popup')
  await page.getByRole('dialog', { name: '选择分组' }).waitFor()
  await page.evaluate(() => (location.hash = '#/pages/Version'))
  const title = page.getByRole('heading', { name: '版本信息' })
  await title.waitFor()
  // A trial click does every check of a real one, also that the heading itself would receive it,
  // but doesn't press. A layer still lying over the page would make it time out.
  await title.click({ trial: true })
})

it('Tab stays in what lies in front, and the focus goes back to where it was', async () => {
  const { page, section } = await openKit(app, 'confirm-dialog', { hasTouch: false, isMobile: false })
  const dialog = page.getByRole('dialog')
  // An input has no text content, so its tag name stands for it.
  const focused = () =>
    page.evaluate(() => document.activeElement?.textContent || document.activeElement?.tagName)
  const walk = async (key: string) => {
    const places: unknown[] = []
    // The dialog has three stops; the fourth step shows that the focus wraps round. The walk back
    // starts at the input, where the first one ended, and so begins with 确定.
    for (let step = 0; step < 4; step++) {
      await page.keyboard.press(key)
      places.push(await focused())
    }
    return places
  }
  await dialog.getByRole('button', { name: '取消' }).click()
  await dialog.waitFor({ state: 'detached' })

  const opener = section.getByRole('button').first()
  // Pressing Enter focuses the opener first, which makes it the place the focus must return to
  // after Escape.
  await opener.press('Enter')
  await dialog.waitFor()
  expect(await walk('Tab')).toEqual(['INPUT', '取消', '确定', 'INPUT'])
  expect(await walk('Shift+Tab')).toEqual(['确定', '取消', 'INPUT', '确定'])
  await page.keyboard.press('Escape')
  await dialog.waitFor({ state: 'detached' })
  expect(await focused()).toBe(await opener.innerText())
})
