/*
 * Checks in a browser that a step back takes away what lies on top before it leaves the page
 * beneath. The tests share one running app, and each opens a phone page and walks to the place it
 * needs. The path in the address bar tells whether a page was left, and texts on the trial page
 * tell how a question ended.
 */
import type { FrameLocator, Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import type { App } from 'vue'
import { type App as TestApp, startApp } from './app'
import { call, openPhonePage, reported, reportedValues } from './phonePage'

let app: TestApp
beforeAll(async () => {
  app = await startApp('trial')
})
afterAll(() => app.close())

/**
 * The route lives in the hash, so `#/pages/material/detail?id=5` gives `#/pages/material/detail`.
 * Parameters play no part in the comparisons.
 */
const pathOf = (page: Page) => new URL(page.url()).hash.split('?')[0]
const dialog = (place: Page | FrameLocator, text: string) =>
  place.getByRole('dialog').filter({ hasText: text })

async function openHome(): Promise<Page> {
  const { page, signIn } = await app.openPhone('', { viewport: { width: 375, height: 667 } })
  await signIn()
  await page.locator('.material-card').first().waitFor()
  return page
}

describe('the back key closes just what lies on top', () => {
  it('of home and of a material', async () => {
    const page = await openHome()
    // Two layers times two ways of closing make four rounds on one page. The path must stay the
    // same after each, or the step back has taken home away with the layer.
    for (const [opener, layer] of [
      ['切换身份', '.manage-slider__panel'],
      ['新建', '.publish-menu'],
    ]) {
      for (const close of [() => page.goBack(), () => page.keyboard.press('Escape')]) {
        await page.getByRole('button', { name: opener }).click()
        await page.locator(layer).waitFor()
        await close()
        // `detached` means out of the document, so the next round cannot take this layer for the
        // one it opens.
        await page.locator(layer).waitFor({ state: 'detached' })
        expect(pathOf(page)).toBe('#/pages/footer/FooterTab')
      }
    }

    await page.locator('.material-card').filter({ hasText: '黑胡桃餐厅系列' }).first().click()
    await page.getByRole('button', { name: '详情' }).click()
    await page.locator('.material-info').waitFor()
    await page.goBack()
    await page.locator('.material-info').waitFor({ state: 'hidden' })
    // It closes no page.
    await page.keyboard.press('Escape')
    expect(pathOf(page)).toBe('#/pages/material/detail')
    await page.goBack()
    // A trial click makes Playwright's checks without clicking: the button must be visible,
    // enabled and not covered. It passes when home is in front again.
    await page.getByRole('button', { name: '联系记录' }).click({ trial: true })
  })

  it('of the designer in its frame', async () => {
    const page = await openPhonePage(app)
    await page.evaluate(() => {
      const frame = document.createElement('iframe')
      // Frames share the session history of their page, so `page.goBack()` on the outer page also
      // undoes steps made inside the designer.
      frame.src = '/hybrid/html/index.html#/dev/phone'
      frame.style.cssText = 'position:absolute;inset:0;width:100%;height:100%;z-index:9999'
      document.querySelector('[data-page]:not([inert])')!.append(frame)
    })
    const designer = page.frameLocator('iframe')
    await call(designer, 'ui.confirm', '是否删除该页？')
    await dialog(designer, '是否删除该页？').waitFor()
    await page.goBack()
    // The question answers the step back with a failure, so its caller is not left waiting.
    await designer.getByText('失败', { exact: true }).waitFor()
    await dialog(designer, '是否删除该页？').waitFor({ state: 'detached' })

    const sheet = designer.locator('.designer-popup')
    await designer.locator('#app').evaluate((element) => {
      // Vue keeps the app on the element it is mounted to, which gives access to its global
      // properties from outside.
      const { __vue_app__: program } = element as unknown as { __vue_app__: App }
      void program.config.globalProperties.open.call({ $: { vnode: {} } } as never, '/dev/popup')
    })
    await sheet.waitFor()
    await page.goBack()
    await sheet.waitFor({ state: 'detached' })
    // The first step back closes the sheet and leaves this text in place; the second one takes the
    // text away.
    await designer.getByText('toggle false').waitFor()
    await page.goBack()
    await designer.getByText('toggle false').waitFor({ state: 'detached' })
    await designer.getByLabel('调用').click({ trial: true })
    // Four steps back were spent inside the frame, and the outer page has not moved. The next one
    // leaves it.
    expect(pathOf(page)).toBe('#/pages/dev/phone')
    await page.goBack()
    await page.getByRole('button', { name: '切换身份' }).waitFor()
  })
})

describe('a question', () => {
  it('is cancelled by the back key, and the next one waits for it', async () => {
    const page = await openPhonePage(app)
    await call(page, 'ui.alert', '第一')
    // A click made in the page itself skips the pointer checks, which would fail because the first
    // question covers the button.
    await page.getByRole('button', { name: '调用', exact: true }).evaluate((button) => {
      ;(button as HTMLElement).click()
    })
    await dialog(page, '第一').waitFor()
    await page.goBack()
    // One cancelled answer shows that the second question, which has the same text, is still open.
    // It is confirmed next.
    await expect.poll(() => page.getByText('"cancel": true').count()).toBe(1)
    await dialog(page, '第一').getByRole('button', { name: '确定' }).click()
    expect(await reported(page)).toEqual([{ confirm: true, cancel: false }])

    await call(page, 'ui.actionSheet', ['下载', '删除'])
    await page.getByText('下载', { exact: true }).waitFor()
    await page.goBack()
    expect(await reportedValues(page, '失败')).toEqual([[null]])
    expect(pathOf(page)).toBe('#/pages/dev/phone')
  })

  it('stays when its page closes in the same moment', async () => {
    const page = await openPhonePage(app)
    await page.getByLabel('调用').fill('ui.confirm')
    await page.getByLabel('参数').fill('["要继续吗？"]')
    const ask = await page.getByRole('button', { name: '调用', exact: true }).elementHandle()
    // Both clicks run in one call, so the question is asked before the browser can handle any
    // event that the first click leads to.
    await page.getByRole('button', { name: '返回' }).evaluate((back, button) => {
      ;(back as HTMLElement).click()
      ;(button as HTMLElement).click()
    }, ask)
    await dialog(page, '要继续吗？').waitFor()
    // Waiting for a state would pass at once here, because the dialog is already visible. The
    // pause gives a late closing time to show itself.
    await page.waitForTimeout(500)
    expect(await dialog(page, '要继续吗？').isVisible()).toBe(true)
    await page.goBack()
    await dialog(page, '要继续吗？').waitFor({ state: 'hidden' })
    await page.getByRole('button', { name: '切换身份' }).click({ trial: true })
  })
})

it('a new person leaves the app by two presses, and finds no shares of the former one', async () => {
  const { page, signIn } = await app.openPhone()
  await signIn()
  // Put there by hand so that there is something to clear. The check below wants `null`, the key
  // gone, and not an empty list.
  await page.evaluate(() => localStorage.setItem('shell:shares', '[]'))
  await page.getByRole('button', { name: '我的', exact: true }).click()
  await page.getByLabel('设置', { exact: true }).click()
  await page.getByRole('button', { name: '退出当前账号' }).click()
  await signIn()
  expect(await page.evaluate(() => localStorage.getItem('shell:shares'))).toBeNull()
  await page.goBack()
  await page.goBack()
  // A new tab starts at `about:blank`, so arriving there after two steps shows that no page of the
  // former person is left in between.
  await expect.poll(() => page.url()).toBe('about:blank')
})
