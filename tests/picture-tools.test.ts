/*
 * Exercises the bar of picture tools on the pad page, in a browser that acts as a phone, against
 * one app shared by the tests. Each test starts with openPad, which signs in and loads the pad
 * anew, so a change to a picture, a text or the page ground is judged from the same start. The
 * outcome is read back from the styles of the changed element with styleOf, mostly by polling,
 * since the pad may apply a choice a moment after the click.
 */
import type { Locator, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, startApp } from './app'
import { drag } from './touch'

let app: App
beforeAll(async () => {
  app = await startApp('trial')
})
afterAll(() => app.close())

/** The pad on a page that is empty but for its left edge and a picture. */
async function openPad(): Promise<{ page: Page; pictures: Locator; bars: Locator }> {
  const { page, signIn } = await app.openPhone()
  await signIn()
  await page.goto(`${app.address}/hybrid/html/index.html#/dev/pad?count=2`)
  return { page, pictures: page.locator('#template-content .image'), bars: page.locator('.pic-bar') }
}

/**
 * Reads the inline style, not the computed one, so a property that was never set or was taken away
 * comes back as ''. The pattern keeps what stands between the last slash and the question mark:
 * url("/a/b-2.jpg?v=1") gives b-2.jpg. An address without a query would give '' as well.
 */
const styleOf = (element: Locator) =>
  element.evaluate(({ style: { backgroundImage, backgroundColor, opacity } }: HTMLElement) => ({
    picture: /[^/]*(?=\?)/.exec(backgroundImage)?.[0] ?? '',
    color: backgroundColor,
    opacity,
  }))

/**
 * The finger comes down in the middle of the slider's box, wherever the value stands, and dx is in
 * pixels, negative to the left. The bar must be on screen, as boundingBox gives null for a hidden
 * element.
 */
async function pullOpacity(page: Page, bar: Locator, dx: number): Promise<void> {
  const { x, y, width, height } = (await bar.getByRole('slider').boundingBox())!
  const start = { x: x + width / 2, y: y + height / 2 }
  await drag(page, start, { x: start.x + dx, y: start.y + 3 })
}

it('changes the tapped picture at once, and adds one when none is selected', async () => {
  const { page, pictures, bars } = await openPad()
  const bar = bars.first()
  // One button bears both names, 换图 while a picture is selected and 新增 while none is, so the
  // locator has to accept either.
  const label = bar.getByRole('button', { name: /^(新增|换图)$/ })
  await pictures.click()
  expect(await label.innerText()).toBe('换图')
  await bar.getByLabel('图片2', { exact: true }).click()
  await bar.getByText('滤镜').click()
  await bar.getByRole('button', { name: '黑白' }).click()
  await pullOpacity(page, bar, -100)
  // Another tab would have taken the bar away.
  expect(await bar.getByRole('slider').getAttribute('aria-valuenow')).toMatch(/^[4-7]\d$/)
  // The slider may end between 40 and 79, hence an opacity below 0.8 whatever the exact pixel was.
  const { picture, opacity } = await styleOf(pictures)
  expect(picture).toBe('template-background-2.jpg')
  expect(Number(opacity)).toBeLessThan(0.8)
  expect(await pictures.getAttribute('class')).toContain('inkwell')

  // Beyond its end the slider stays where the finger left it.
  await pullOpacity(page, bar, 500)
  expect(Number(await bar.getByRole('slider').getAttribute('aria-valuenow'))).toBeGreaterThan(60)

  await page.locator('#template-content').click({ position: { x: 200, y: 350 } })
  expect(await label.innerText()).toBe('新增')
  expect(await bar.getByRole('button', { pressed: true }).allInnerTexts()).toEqual(['原图'])
  expect(await bar.getByRole('slider').getAttribute('aria-valuenow')).toBe('100')
  await label.click()
  await bar.getByLabel('图片1', { exact: true }).click()
  await expect.poll(() => pictures.count()).toBe(2)

  // A colour takes the place of the picture for good.
  await bar.getByLabel('#E02D1F').click()
  // E0, 2D and 1F are 224, 45 and 31. The opacity is '' because nobody has pulled the slider for
  // this second picture, and the count stays at two because the colour changes it instead of
  // adding a third.
  await expect
    .poll(() => styleOf(pictures.last()))
    .toEqual({ picture: '', color: 'rgb(224, 45, 31)', opacity: '' })
  expect(await pictures.count()).toBe(2)
})

it('fills the box of a new text, and says so', async () => {
  const { page, pictures, bars } = await openPad()
  await page.getByRole('button', { name: '新增文字' }).click()
  await page.locator('.style-panel__tab', { hasText: '图片' }).click()
  await bars.first().getByRole('button', { name: '背景' }).waitFor()
  const row = bars.first().locator('.pic-bar__row').first()
  // Waits until the panel has come up.
  await row.hover()
  const { x, y } = (await row.boundingBox())!
  // Pulls the row 200 pixels to the left in steps, as a drag needs moves in between. Asking for
  // more than 100 leaves room for the distance that passes before scrolling sets in.
  await page.mouse.move(x + 300, y + 20)
  await page.mouse.down()
  await page.mouse.move(x + 100, y + 20, { steps: 5 })
  await page.mouse.up()
  expect(await row.evaluate(({ scrollLeft }) => scrollLeft)).toBeGreaterThan(100)
  await bars.first().getByLabel('图片1', { exact: true }).click()
  const text = page.locator('#template-content .component.text').last()
  await expect.poll(() => styleOf(text)).toMatchObject({ picture: 'template-background-1.jpg' })
  expect(await pictures.count()).toBe(1)
})

it('gives the page itself a picture, then a colour', async () => {
  const { page, bars } = await openPad()
  const ground = page.locator('#template-content .component').first()
  await page.getByRole('button', { name: '背景' }).click()
  await bars.last().getByLabel('图片2', { exact: true }).click()
  await expect
    .poll(() => styleOf(ground))
    .toEqual({ picture: 'template-background-2.jpg', color: '', opacity: '' })
  await bars.last().getByLabel('#7CD196').click()
  await expect.poll(() => styleOf(ground)).toEqual({ picture: '', color: 'rgb(124, 209, 150)', opacity: '' })
})
