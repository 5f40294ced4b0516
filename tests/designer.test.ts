/*
 * Puts the designer into an iframe over a page of the main app and checks what passes between the
 * two. `openDesigner` prepares the host page, records its messages and hands back both sides.
 * `inComponent` then evaluates code in the designer with the global properties of its Vue app as
 * `this`, and waits if the code gives a promise. Tests thereby reach services as a component
 * would, without a component of their own.
 */
import type { Frame, Page } from 'playwright-core'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { type App, startApp } from './app'

let app: App
beforeAll(async () => {
  app = await startApp('trial')
})
afterAll(() => app.close())

/** The designer in a frame on the page in front, as the main app shows it. */
async function openDesigner(route: string, query = ''): Promise<{ page: Page; frame: Frame }> {
  const { page, signIn } = await app.openPhone()
  await signIn()
  await page.evaluate(() => (location.hash = '/pages/Version'))
  await page.getByRole('heading', { name: '版本信息' }).waitFor()
  await page.evaluate((address) => {
    const told: string[] = []
    Object.assign(window, { told })
    // Listens before the frame exists, so that its first message can't be missed.
    addEventListener('message', ({ data }) => told.push(String(data)))
    const frame = document.createElement('iframe')
    frame.src = address
    frame.style.cssText = 'position:absolute;inset:0;width:100%;height:100%;z-index:9999'
    // Of the pages in the document, the one that isn't inert is in front.
    document.querySelector('[data-page]:not([inert])')!.append(frame)
  }, `/hybrid/html/index.html${query}#${route}`)
  // The page itself counts as the first frame, so the designer is at index 1.
  await expect.poll(() => page.frames().length).toBe(2)
  const frame = page.frames()[1]
  await frame.waitForSelector('[data-page]')
  return { page, frame }
}

/** Runs with what every component has as `this`. */
const inComponent = <Answer>(frame: Frame, code: string): Promise<Answer> =>
  frame.evaluate(`(function () { return ${code} })
    .call(document.querySelector('#app').__vue_app__.config.globalProperties)`)

it('gives components of the designer what they have in the main app', async () => {
  const { page, frame } = await openDesigner('/dev/kit', '?id=7')
  const loaded = await page.evaluate(() => (window as unknown as { told: string[] }).told)
  // Exactly one message may have come by now. Messages travel as JSON text and are parsed for the
  // comparison.
  expect(loaded.map((message) => JSON.parse(message))).toEqual([
    { type: 'tell', messages: [{ type: 'loaded' }] },
  ])

  const record = page.waitForRequest((request) => request.url().includes('/r.png?'))
  // `void` keeps the result of the call out of the answer, so there is nothing to wait for or to
  // carry over.
  await inComponent(frame, `void this.frontendTrace.getInstance().bizLog('viewed', { id: 7 })`)
  // The record names the route without its leading slash, and without the `?id=7` of the address.
  expect(new URL((await record).url()).searchParams.get('page')).toBe('dev/kit')

  expect(await inComponent(frame, `this.service.customer.getCustomerByUid(1).then(() => 'answered')`)).toBe(
    'answered',
  )
  expect(await inComponent(frame, `[this.$ratio, this.const.design.filters.length]`)).toEqual([750 / 390, 22])
})

it('opens pages of the main app in front of the designer, and hears their results', async () => {
  const { page, frame } = await openDesigner('/dev/kit')
  await frame.getByText('带结果返回的第二页').click()
  await page.getByRole('heading', { name: '第二页' }).waitFor()
  await page.getByRole('button', { name: '返回' }).click()
  // The entry in the list is the result that the second page gave back when it closed.
  await frame.locator('#second-page li').first().waitFor()

  // Asked from inside the frame, the main app has to take the whole iframe away.
  await inComponent(frame, `this.leavePage()`)
  await expect.poll(() => page.locator('iframe').count()).toBe(0)
})
