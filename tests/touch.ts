import type { Page } from 'playwright-core'

export interface Point {
  x: number
  y: number
}

const STEPS = 10

/** Moves one finger over the screen; the page scrolls and hears of it as on a phone. */
export async function drag(page: Page, from: Point, to: Point): Promise<void> {
  const browser = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Point[]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints })
  await touch('touchStart', [from])
  for (let step = 1; step <= STEPS; step++) {
    const at = (start: number, end: number) => start + ((end - start) * step) / STEPS
    await touch('touchMove', [{ x: at(from.x, to.x), y: at(from.y, to.y) }])
    await page.waitForTimeout(16)
  }
  await touch('touchEnd', [])
  await browser.detach()
}
