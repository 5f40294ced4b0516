/*
 * Compares how many elements the viewer's document holds after leafing to the end of a material of
 * 200 pages and of one of 10, both in the normal view and in full screen. A quotient near 1 means
 * that the count hardly grows with the length.
 */
import type { App } from '../../tests/app'
import { owner } from '../../tests/app'
import { leafToEnd, makeDesign, openViewer } from '../../tests/viewerPage'
import type { Measurement } from './measurement'

const PAGES = 200
const FEW_PAGES = 10

/**
 * Each page carries its own number, by which the measurement can tell that the first and the last
 * page stand.
 */
const textOf = (pages: number) =>
  Array.from(
    { length: pages },
    (_, page) => `<page><div class="component"><p>第${page + 1}页</p></div></page>`,
  ).join('')

/** What long materials cost. Needs the build with the trial pages. */
export async function measureViewer(app: App): Promise<Measurement[]> {
  const session = await app.gateway.signIn(owner.mobile)
  const phone = await app.openPhone()
  await phone.signIn()
  const elementsAtEnd = async (pages: number, isFullScreen = false) => {
    const id = await makeDesign(app, session, textOf(pages))
    const page = await openViewer(app, phone.page.context(), id)
    await page.getByText('第1页').waitFor()
    await leafToEnd(page)
    await page.getByText(`第${pages}页`).waitFor()
    if (isFullScreen) {
      await page.getByRole('button', { name: '全屏' }).click()
      // Looked for within the dialog, since the page behind it may show the same text.
      await page.getByRole('dialog').getByText(`第${pages}页`).waitFor()
    }
    const count = await page.locator('*').count()
    await page.close()
    return count
  }
  const ratio = (await elementsAtEnd(PAGES)) / (await elementsAtEnd(FEW_PAGES))
  // Each count makes a material and opens a viewer of its own, so nothing carries over from the
  // normal view.
  const fullScreenRatio = (await elementsAtEnd(PAGES, true)) / (await elementsAtEnd(FEW_PAGES, true))
  await phone.page.context().close()
  return [
    {
      name: 'Document elements of a material of 200 pages, leafed to its end, against 10 pages',
      value: `${ratio.toFixed(2)} ×`,
    },
    { name: 'The same in full screen', value: `${fullScreenRatio.toFixed(2)} ×` },
  ]
}
