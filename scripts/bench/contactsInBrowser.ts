import { afterFrame, frame } from './frames'
import { median } from './median'

export { fling } from './kitInBrowser'

// Runs in the browser, on home.

const ROUNDS = 9
const ROW = '.linkman-list .vy-indexed-list .vy-list-item'

const press = (tab: string) =>
  [...document.querySelectorAll<HTMLElement>('.footer-tab__bar > *')]
    .find(({ textContent }) => textContent?.includes(tab))!
    .click()

/** In ms, from the tap on the tab until its rows are drawn. The first round, which fetches its code, doesn't count. */
export async function timeToOpen(): Promise<number> {
  const times: number[] = []
  for (let round = 0; round <= ROUNDS; round++) {
    press('我的')
    while (document.querySelector(ROW)) await frame()
    await new Promise((resolve) => setTimeout(resolve, 200))
    const start = performance.now()
    press('通讯录')
    while (!document.querySelector(ROW)) await frame()
    await afterFrame()
    times.push(performance.now() - start)
  }
  return median(times.slice(1))
}
