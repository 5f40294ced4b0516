import type { BrowserContext, Page } from 'playwright-core'
import type { App } from './app'

/** Keeps the text as a new designed material of the owner's and answers its id. */
export async function makeDesign(
  { gateway }: App,
  session: string,
  content: string | object,
): Promise<number> {
  const text = typeof content === 'string' ? content : JSON.stringify(content)
  const body = new URLSearchParams({ session, name: '样册.ol', content: text })
  const answer = await fetch(`${gateway.address}/drovane/file/gen/material`, { method: 'POST', body })
  const { data, errorMessage } = (await answer.json()) as { data?: number; errorMessage?: string }
  if (!data) throw new Error(errorMessage)
  return data
}

/** Opens the viewer's trial page in a tab of its own, in which the phone's person is signed in. */
export async function openViewer({ address }: App, phone: BrowserContext, id: number, mode = 'VIEW_A4') {
  const page = await phone.newPage()
  await page.goto(`${address}/#/pages/dev/viewer?id=${id}`)
  await page.getByLabel('展示方式').selectOption(mode)
  return page
}

/** Drags the slider from the first page to the last one. */
export async function leafToEnd(page: Page): Promise<void> {
  const thumb = (await page.locator('.vy-slider-btn').boundingBox())!
  await page.mouse.move(thumb.x + thumb.width / 2, thumb.y + thumb.height / 2)
  await page.mouse.down()
  await page.mouse.move(page.viewportSize()!.width - 1, thumb.y, { steps: 5 })
  await page.mouse.up()
}
