/*
 * Opens the trial page of the kit with a given number of rows and takes five figures from its
 * scroll list and its indexed list. The first page loads the scroll list to its end before the
 * fling over it, which thereby passes all 5,000 rows. The check mark is timed on two fresh pages,
 * so the earlier scrolling has no part in it.
 */
import type { Page } from 'playwright-core'
import type { App } from '../../tests/app'
import { bundle } from './bundle'
import type { Measurement } from './measurement'

const ROWS = 5000
const FEW_ROWS = 100
const PAGE = 20

async function openKit(app: App, rows: number): Promise<Page> {
  const { page, signIn } = await app.openPhone()
  await signIn()
  // The address goes in as an argument, because the function runs in the browser and can't see the
  // variable rows.
  await page.evaluate((address) => (location.hash = address), `#/pages/dev/kit?rows=${rows}`)
  // nth counts from 0, so this waits for row 20, the last of the first page.
  await page
    .locator('#vy-scroll .kit-list .vy-list-item')
    .nth(PAGE - 1)
    .waitFor()
  await page.evaluate(await bundle('kitInBrowser'))
  return page
}

const percent = (share: number) => `${(share * 100).toFixed(1)} %`

/** Long lists of the component kit. Needs the build with the trial pages. */
export async function measureKit(app: App): Promise<Measurement[]> {
  const page = await openKit(app, ROWS)
  // 5,000 / 20 = 250 pages. pageGrowth throws if the list ends with another number of rows, so one
  // that stops early can't pass for a fast one.
  const growth = await page.evaluate<number>(`bench.pageGrowth(${ROWS / PAGE})`)
  type Fling = { mostRows: number; slowFrames: number }
  const scroll = await page.evaluate<Fling>(`bench.fling('#vy-scroll', '.vy-list-item')`)
  const indexed = await page.evaluate<Fling>(
    `bench.fling('#vy-indexed-list-inner', '.vy-indexed-list__line')`,
  )
  const fullPage = await openKit(app, ROWS)
  const shortPage = await openKit(app, FEW_ROWS)
  const check = await fullPage.evaluate<number>('bench.checkTime()')
  const shortCheck = await shortPage.evaluate<number>('bench.checkTime()')
  for (const opened of [page, fullPage, shortPage]) await opened.context().close()
  return [
    {
      name: 'Scroll list: showing the last page of 5,000 rows, against the tenth',
      value: `${growth.toFixed(2)} ×`,
    },
    { name: 'Scroll list: frames over 50 ms while scrolling', value: percent(scroll.slowFrames) },
    { name: 'Indexed list: most of 5,000 rows in the document', value: String(indexed.mostRows) },
    { name: 'Indexed list: a check mark, against 100 rows', value: `${(check / shortCheck).toFixed(2)} ×` },
    { name: 'Indexed list: frames over 50 ms while scrolling', value: percent(indexed.slowFrames) },
  ]
}
