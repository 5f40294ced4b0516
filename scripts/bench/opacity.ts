/*
 * Times a step of the opacity slider on four pages of the designer: a pad and an album, each with
 * 100 parts and with 5. The pages share the context of a phone that has signed in, and stay open
 * through all rounds. Each pair becomes one row of the table.
 */
import type { Page } from 'playwright-core'
import type { App } from '../../tests/app'
import { bundle } from './bundle'
import { median } from './median'
import type { Measurement } from './measurement'

const ROUNDS = 5
/**
 * Encoded because it goes into a query, where commas part one picture from the next.
 */
const PICTURE = encodeURIComponent('/assets/img/error.png')

/** What a step of the opacity slider costs. Needs the build with the trial pages. */
export async function measureOpacity(app: App): Promise<Measurement[]> {
  const phone = await app.openPhone()
  await phone.signIn()
  const context = phone.page.context()
  const script = await bundle('opacityInBrowser')

  // Brings a page to the state that stepTime needs, with the slider in the document. selectPicture
  // has to run before the tab is clicked; the pad does without it.
  const open = async (address: string, selectPicture?: (page: Page) => Promise<void>) => {
    const page = await context.newPage()
    await page.goto(`${app.address}/hybrid/html/index.html${address}`)
    await selectPicture?.(page)
    await page.locator('.style-panel__tab', { hasText: '图片' }).click()
    await page.getByText('滤镜', { exact: true }).first().click()
    await page.evaluate(script)
    return page
  }
  const openPage = (count: number) => open(`#/dev/pad?count=${count}`)
  const openAlbum = (count: number) =>
    open(`?images=${Array(count).fill(PICTURE).join()}`, async (page) => {
      await page.locator('.page-tile').first().click()
      await page.locator('#template-content .image').click()
    })

  const pairs = {
    'on a page of 100 components, against 5': [await openPage(100), await openPage(5)],
    'in an album of 100 pages, against 5': [await openAlbum(100), await openAlbum(5)],
  }
  const rows: Measurement[] = []
  for (const [name, [many, few]] of Object.entries(pairs)) {
    const ratios: number[] = []
    // Both pages are timed within the same round: 30 ms against 20 gives 1.5, and the median of
    // five such ratios is reported.
    for (let round = 0; round < ROUNDS; round++) ratios.push((await stepTime(many)) / (await stepTime(few)))
    rows.push({ name: `Step of the opacity slider ${name}`, value: `${median(ratios).toFixed(2)} ×` })
  }
  await context.close()
  return rows
}

async function stepTime(page: Page): Promise<number> {
  // Browsers hold back the animation frames of a page in the background, and each step waits for
  // one.
  await page.bringToFront()
  return page.evaluate<number>('bench.stepTime()')
}
