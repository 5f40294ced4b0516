/*
 * Checks how a designed page is drawn while its content changes, and which references in its
 * markup survive. Both tests use one signed-in page of the trial app and choose their example by
 * the hash, which sets the number of the example through `count`. The first watches the picture in
 * each animation frame while a text is typed, because a short flicker would be over before an
 * ordinary check looked.
 */
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, startApp } from './app'
import { chooseFiles } from './phonePage'

let app: App
let page: Page
beforeAll(async () => {
  app = await startApp('trial')
  const phone = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  page = phone.page
  await phone.signIn()
})
afterAll(() => app?.close())

const show = (path: string) => page.evaluate((address) => (location.hash = address), path)

/** Whether the picture is drawn in each frame until the text is there. */
const watchPicture = (text: string) =>
  page.evaluate(async (expected) => {
    const isDrawn = () =>
      getComputedStyle(document.querySelector('.component.image')!).backgroundImage.includes('blob:')
    const frames = []
    while (!document.querySelector('.designed-page')!.textContent!.includes(expected)) {
      frames.push(isDrawn())
      await new Promise(requestAnimationFrame)
    }
    // The last reading belongs to the moment when the text has appeared, which the loop itself no
    // longer records.
    return [...frames, isDrawn()]
  }, text)

it('keeps a picked picture in sight while a text changes, whether in the same tree or in a new one', async () => {
  await show('/pages/dev/design?count=12')
  await page.getByRole('button', { name: '图片' }).click()
  const content = { create: { width: 30, height: 30, channels: 3, background: 'red' } } as const
  const buffer = await sharp(content).png().toBuffer()
  await chooseFiles(page, () => page.getByRole('button', { name: '相册' }).click(), { name: 'a.png', buffer })
  const picture = page.locator('.component.image')
  await picture.waitFor()

  for (const text of ['同一棵树', '新的树']) {
    if (text === '新的树') await page.getByRole('checkbox').check()
    // Taken before the change, to find out below whether this very element is still in the
    // document or was replaced by an equal one.
    const element = await picture.elementHandle()
    // Not awaited yet: the watch ends only when the text arrives, and that is filled in on the
    // next line.
    const frames = watchPicture(text)
    await page.getByLabel('文字').fill(text)
    // A single frame without the picture would add `false` to the set.
    expect(new Set(await frames)).toEqual(new Set([true]))
    expect(await element!.evaluate((drawn) => drawn.isConnected)).toBe(true)
  }
})

it('draws the shapes that a photo frame repeats, but none of another file', async () => {
  await show('/pages/dev/design?count=1')
  const addresses = ['#shape', 'https://a.cn/b.svg#shape', ' data:image/svg+xml,#shape']
  // Three addresses, each in both spellings of the attribute, make six elements.
  const uses = addresses.flatMap((address) => [`<use href="${address}"/>`, `<use xlink:href="${address}"/>`])
  await page.getByLabel('文字').fill(`<svg><mask id="m">${uses.join('')}</mask></svg>`)
  const drawn = page.locator('.designed-page use')
  await expect.poll(() => drawn.count()).toBe(uses.length)
  const kept = await drawn.evaluateAll((all) =>
    all.flatMap((use) => [...use.attributes].map(({ value }) => value)),
  )
  // All six elements stay, but only the two references into the same document keep their address.
  // The blank before `data:` must not help that one through.
  expect(kept).toEqual(['#shape', '#shape'])
})
