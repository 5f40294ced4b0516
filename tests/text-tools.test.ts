/*
 * Exercises the text tools of the design pad: styling, dragging, editing, pasting and favourites.
 * Each test signs in, opens the pad and adds a text, which is then watched through `added` and
 * `styleOf` while handles are pulled by touch. Signing in comes before `openPad`, because the pad
 * is another document at the same address and relies on the session already stored.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, customer, startApp } from './app'
import { drag } from './touch'

let app: App
beforeAll(async () => {
  app = await startApp('trial')
})
afterAll(() => app.close())

async function openPad(page: Page): Promise<void> {
  await page.goto(`${app.address}/hybrid/html/index.html#/dev/pad?count=2`)
  await page.locator('.style-panel').waitFor()
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Takes the last text in document order, and the locator is resolved anew at each use, so it
 * points to another element once a further text follows.
 */
const added = (page: Page) => page.locator('#template-content .component.text').last()
/**
 * Reads inline styles, not computed ones: a property not set on the element itself gives an empty
 * string, and colours come back in `rgb()` form.
 */
const styleOf = (page: Page, ...properties: string[]) =>
  added(page).evaluate(
    (element, names) => names.map((name) => element.style.getPropertyValue(name)),
    properties,
  )

async function addText(page: Page): Promise<void> {
  await button(page, '新增文字').click()
  // The tools belong to a selected text, so the new one is tapped before waiting for them.
  await added(page).click()
  await page.locator('.text-oper').waitFor()
}

/**
 * Drags from the middle of the handle by a distance in pixels. The box is measured at each call
 * because handles move along with the text; the handle must be visible, or there is no box.
 */
async function pull(page: Page, handle: string, dx: number, dy: number): Promise<void> {
  const { x, y, width, height } = (await page.locator(handle).boundingBox())!
  const start = { x: x + width / 2, y: y + height / 2 }
  await drag(page, start, { x: start.x + dx, y: start.y + dy })
}

it('styles a text at once, where it stands', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  await openPad(page)
  await addText(page)
  for (const name of ['#A81D25', '加粗', '居中'])
    await page.locator('.text-oper').getByLabel(name).or(page.locator('.text-oper').getByText(name)).click()
  // One pressed button each for colour, weight and alignment, so no choice has undone another.
  expect(await page.locator('.text-oper__row [aria-pressed=true]').count()).toBe(3)
  await pull(page, '.design-oper.move', 40, 100)
  // Noted after the move, to show below that neither the new colour nor the new size shifts the
  // text.
  const place = await styleOf(page, 'left', 'top')
  await button(page, '#EC7330').click()
  await pull(page, '.text-oper .slider__handle', 90, 0)
  // #EC7330 is 236, 115 and 48 in decimal.
  await expect.poll(() => styleOf(page, 'color')).toEqual(['rgb(236, 115, 48)'])
  expect(await styleOf(page, 'left', 'top')).toEqual(place)
  const [size, line] = (await styleOf(page, 'font-size', 'line-height')).map(parseFloat)
  expect(size).toBeGreaterThan(30)
  // The line height must grow with the letters at 30 / 22, about 1.364: a size of 33px needs a
  // line of 45px. Two digits allow a deviation below 0.005.
  expect(line / size).toBeCloseTo(30 / 22, 2)
})

it('moves a line of text by its handle, and keeps it selected and on the page', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  await openPad(page)
  await addText(page)
  const place = async () => (await added(page).boundingBox())!
  await pull(page, '.design-oper.size', 0, -20)
  const { x, y } = await place()
  // Distances this short could be mistaken for taps, yet they must count in full. The taps on the
  // handles afterwards must add nothing, so the sum stays at 3 and 8.
  await pull(page, '.design-oper.move', 3, 0)
  await pull(page, '.design-oper.move', 0, 8)
  for (const handle of ['move', 'size']) await page.locator(`.design-oper.${handle}`).tap()
  const moved = await place()
  expect([moved.x - x, moved.y - y].map(Math.round)).toEqual([3, 8])

  await pull(page, '.design-oper.move', -500, 0)
  // Measures the words through a range, because the element's own box can be wider than its text
  // and would hide that the words had left the page.
  const endOfWords = await added(page).evaluate((element) => {
    const range = document.createRange()
    range.selectNodeContents(element)
    return range.getBoundingClientRect().right
  })
  // Although pulled 500px to the left, the text must keep more than 10px of its words inside the
  // canvas.
  expect(endOfWords).toBeGreaterThan((await page.locator('.page-canvas').boundingBox())!.x + 10)
})

it('takes new words with their look from the editor, and of pasted ones nothing that runs', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  await openPad(page)
  await addText(page)
  await page.locator('.design-oper.edit').click()
  const editor = page.getByRole('dialog', { name: '编辑文字' })
  await editor.getByRole('button', { name: '清空' }).click()
  await editor.getByRole('textbox').click()
  // A paste event sent by script inserts nothing by itself, so whatever appears was put there by
  // the app's own handler from this clipboard data.
  await editor.getByRole('textbox').evaluate((surface) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/html', '<b class="a" onclick="alert()">春季</b><style>*{color:red}</style>')
    surface.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  // Typed where the paste left the caret, which is why the result reads 春季上新 and not the reverse.
  await page.keyboard.type('上新')
  for (const name of ['斜体', '32']) await editor.getByRole('button', { name, exact: true }).click()
  await editor.getByRole('button', { name: '确定' }).click()
  await editor.waitFor({ state: 'detached' })
  expect(await added(page).innerText()).toBe('春季上新')
  // Harmless markup such as the class survives, so the cleaning does not simply reduce the paste
  // to plain text.
  expect(await added(page).innerHTML()).toContain('class="a"')
  expect(await added(page).innerHTML()).not.toMatch(/onclick|<style/)
  expect(await styleOf(page, 'font-style', 'font-size')).toEqual(['italic', '32px'])

  await page.locator('.design-oper.edit').click()
  // Clearing and then cancelling must leave the text on the page as it was confirmed before.
  await editor.getByRole('button', { name: '清空' }).click()
  await editor.getByRole('button', { name: '取消' }).click()
  await editor.waitFor({ state: 'detached' })
  expect(await added(page).innerText()).toBe('春季上新')
})

it('offers a favourite at once, and to nobody else', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  await openPad(page)
  await addText(page)
  await button(page, '收藏').click()
  await page.getByText('收藏成功！').waitFor()
  await button(page, '完成').click()
  const favorites = page.getByRole('button', { name: '收藏的文字' })
  await favorites.click()
  // Two matches: the text added first and the copy placed by tapping the favourite.
  expect(await page.locator('#template-content').getByText('新增文字').count()).toBe(2)

  // Removes the session but keeps the `designer:` entries. The favourites missing for the next
  // person are therefore withheld from him, not wiped by this step.
  await page.evaluate(() => {
    for (const key of Object.keys(localStorage))
      if (!key.startsWith('designer:')) localStorage.removeItem(key)
  })
  await page.goto(`${app.address}/#`)
  await page.reload()
  await signIn(customer)
  await openPad(page)
  expect(await favorites.count()).toBe(0)
})
