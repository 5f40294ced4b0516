/*
 * Opens the app on a plain page without signing in, lets the bundled code work out one ratio
 * there, and returns it as a single row.
 */
import type { App } from '../../tests/app'
import { bundle } from './bundle'
import type { Measurement } from './measurement'

export async function measureRecords({ browser, address }: App): Promise<Measurement[]> {
  const page = await browser.newPage()
  await page.goto(address)
  await page.evaluate(await bundle('recordsInBrowser'))
  const cost = await page.evaluate('bench.decorationCost()')
  await page.close()
  return [
    {
      name: 'Decorating 5,000 materials, against reading their JSON text',
      value: `${(cost as number).toFixed(2)} ×`,
    },
  ]
}
