import { afterFrame, frame } from './frames'
import { median } from './median'

export { fling } from './kitInBrowser'

// Runs in the browser, on home.

const ROUNDS = 9
const ROW = '.company-staff-list .vy-list-item'

/** In ms, until the rows are drawn. The first round, which fetches the page's code, doesn't count. Leaves it open. */
export async function timeToOpen(): Promise<number> {
  const times: number[] = []
  for (let round = 0; round <= ROUNDS; round++) {
    if (round > 0) history.back()
    while (document.querySelector(ROW)) await frame()
    await new Promise((resolve) => setTimeout(resolve, 500))
    const start = performance.now()
    location.hash = '#/pages/address-book/company/company-group'
    while (!document.querySelector(ROW)) await frame()
    await afterFrame()
    times.push(performance.now() - start)
  }
  return median(times.slice(1))
}
