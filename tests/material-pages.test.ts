/*
 * Drives one signed-in phone page and checks how it draws material content, given either as
 * `<page>` markup or as a tree of structures. All tests share that page, so each one replaces the
 * content and display mode left by the one before. They go through the helper that fills the two
 * controls and returns the card, whose boxes and computed styles are then read. The last test also
 * writes a picture straight into the browser's IndexedDB.
 */
import type { Locator, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { startApp } from './app'

/**
 * Each script or handler in here would set `window.ran`, so a single look at that name covers them
 * all. The body style would show in the page's opacity, and the fixed box would fill the viewport
 * if the card didn't hold it.
 */
const foreign =
  `
  <div class="component" style="color: rgb(1, 2, 3)" editor="text"><p class="kept">正文</p></div>
  <img src="x" onerror="window.ran = 1"><svg onload="window.ran = 1"><style>* { color: red }</style></svg>
  <script>window.ran = 1</` +
  `script><a href="javascript:window.ran = 1">链接</a>
  <div title='&quot; onmouseover=window.ran=1 '>引号</div>
  <style>body { opacity: 0 }</style><form action="http://a.com"><input></form>
  <video src="video:1f3a" autoplay loop playsinline></video>
  <div popover id="cover">盖住</div><button popovertarget="cover">打开</button>
  <div class="fixed" style="position: fixed; inset: 0; z-index: 99999; pointer-events: none"></div>`

const albumPage = (src: string) => {
  const full = { left: 0, top: 0, bottom: 0, right: 0, position: 'absolute' }
  const image = { type: 'image', style: { backgroundSize: 'cover', ...full }, children: [], src }
  return { struct: { root: true, type: 'empty', style: full, children: [image] } }
}

let app: Awaited<ReturnType<typeof startApp>>
let page: Page
beforeAll(async () => {
  app = await startApp('trial')
  const phone = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await phone.signIn()
  page = phone.page
  await page.evaluate(() => (location.hash = '#/pages/dev/material-pages'))
})
afterAll(() => app?.close())

/**
 * The mode is chosen before the content goes in. A string is filled in as it is, an object as
 * JSON. The locator returned is lazy, so the card is looked up anew at each use.
 */
async function show(content: string | object, display = 'VIEW_A4') {
  await page.getByLabel('展示方式').selectOption(display)
  await page.getByLabel('内容').fill(typeof content === 'string' ? content : JSON.stringify(content))
  return page.locator('.material-page-content').first()
}

const boxOf = (element: Locator) =>
  element.evaluate((target) => {
    // The values of a DOMRect are getters on its prototype, which `Object.entries` doesn't see, so
    // they are copied into a plain object first.
    const { x, y, width, height } = target.getBoundingClientRect()
    const whole = { x, y, width, height }
    return Object.fromEntries(Object.entries(whole).map(([name, length]) => [name, Math.round(length)]))
  })

it.each([
  ['page markup', `<page>${foreign}</page>`],
  [
    'a text component',
    { children: [{ struct: { type: 'empty', children: [{ type: 'text', text: foreign }] } }] },
  ],
])('runs nothing from %s, and shows the rest', async (_form, content) => {
  const card = await show(content)
  await card.getByText('正文').waitFor()
  // The title holds an encoded quote followed by a handler. Written back unescaped it would become
  // a real `onmouseover`, which this hover would fire.
  await card.getByText('引号').hover()
  await card.getByText('打开').click()
  // That something doesn't happen can't be polled for, so late events such as the image's error
  // get time to fire.
  await page.waitForTimeout(200)

  expect(await page.evaluate(() => 'ran' in window)).toBe(false)
  expect(await page.evaluate(() => getComputedStyle(document.body).opacity)).toBe('1')
  expect(await card.locator('script, style, form, [autoplay], [popover], [href^=javascript]').count()).toBe(0)
  expect(await card.locator('.component .kept').evaluate((text) => getComputedStyle(text).color)).toBe(
    'rgb(1, 2, 3)',
  )
  expect(await card.locator('video').getAttribute('src')).toBe('video:1f3a')
  expect(await boxOf(card.locator('.fixed'))).toEqual(await boxOf(card))
})

// The first two sizes follow the A4 ratio: 375 × 297 / 210 is about 530, and 315 × 297 / 210 is
// 445.5, rounded to 446. The others fill the viewport of 375 by 667.
it.each([
  ['VIEW_A4', 375, 530],
  ['VIEW_3D', 315, 446],
  ['VIEW_FULL_SCREEN', 375, 667],
  ['VIEW_FULL_SCREEN_ANIMATION', 375, 667],
  ['VIEW_ORIGIN', 375, 667],
])('draws both forms alike in %s', async (display, width, height) => {
  const src = '/icon.svg'
  const markup = `<page><div><div class="cover" style="width: 100%; height: 100%; position: absolute; top: 0; left: 0"><div class="component" style="height: 100%; width: 100%; background-image: url(${src})"></div></div></div></page>`
  for (const content of [markup, { children: [albumPage(src)] }]) {
    const card = await show(content, display)
    const picture = card.locator('.component').last()
    // A change of the mode eases in.
    await expect.poll(() => boxOf(card), { timeout: 3000 }).toMatchObject({ width, height })
    await expect.poll(() => boxOf(picture), { timeout: 3000 }).toMatchObject({ width, height })
  }
})

it('draws pictures that lie on the phone, and a page whose picture is gone', async () => {
  const local = 'file:///_doc/1.gif'
  await (await show({ children: [albumPage(local)] })).locator('.component.image').waitFor()

  // The app has looked for the picture, and so made its store.
  await expect.poll(() => page.evaluate(async () => (await indexedDB.databases()).length)).toBe(1)
  // `indexedDB.open` without a version takes the database as it stands, and a transaction on a
  // store that doesn't exist throws. That is why the app must have made its store before this
  // runs.
  await page.evaluate(async () => {
    const request = indexedDB.open('phone')
    await new Promise((resolve) => (request.onsuccess = resolve))
    const content = new Blob(['GIF89a'], { type: 'image/gif' })
    const files = request.result.transaction('files', 'readwrite').objectStore('files')
    const put = files.put({ path: '_doc/1.gif', name: '1.gif', content, savedAt: 1, revision: '1' })
    await new Promise((resolve) => (put.onsuccess = resolve))
  })
  const styled = `<page><i class="component" style="background: url(&quot;${local}&quot;)"></i></page>`
  for (const content of [styled, { music: 'a.mp3', children: [albumPage(local)] }]) {
    const card = await show(content)
    const picture = () =>
      card
        .locator('.component')
        .last()
        .evaluate((element) => getComputedStyle(element).backgroundImage)
    // A blob URL shows that the `file:` path was replaced by the stored content, both in an inline
    // style and in an image's `src`.
    await expect.poll(picture).toMatch(/^url\("blob:/)
  }
})
