/*
 * Counts the elements in the home document when the server is asked for ten themes and when it is
 * asked for one, and returns the quotient. Both counts use pages of the same signed-in context,
 * with the request for themes rewritten on its way.
 */
import type { BrowserContext } from 'playwright-core'
import type { App } from '../../tests/app'
import type { Measurement } from './measurement'

/** What the designer's carousel of themes puts on the page. */
export async function measureThemes({ address, openPhone }: App): Promise<Measurement[]> {
  const phone = await openPhone()
  await phone.signIn()
  const context = phone.page.context()
  const ratio = (await countElements(context, address, 10)) / (await countElements(context, address, 1))
  await context.close()
  return [
    { name: "Carousel of ten themes: the document's elements, against one", value: `${ratio.toFixed(2)} ×` },
  ]
}

async function countElements(context: BrowserContext, address: string, themes: number): Promise<number> {
  const page = await context.newPage()
  // Must stand before the page is opened, or the first request would pass unchanged.
  await page.route('**/gateway/api?*res.tpl.get_list*', (route) => {
    const url = new URL(route.request().url())
    const query = JSON.parse(url.searchParams.get('query')!)
    if (query.pageSize) url.searchParams.set('query', JSON.stringify({ ...query, pageSize: themes }))
    return route.continue({ url: url.href })
  })
  await page.goto(`${address}/hybrid/html/index.html#/`)
  await page.locator('.subject-card__page .component').first().waitFor()
  // The first component may stand before the others; the pause gives them time to appear.
  await page.waitForTimeout(500)
  const count = await page.locator('*').count()
  await page.close()
  return count
}
