/*
 * Opens the app's address in a blank browser context, loads the bundled benchmark into that page
 * and returns the quotient that its eventCost works out there.
 */
import type { App } from '../../tests/app'
import { bundle } from './bundle'
import type { Measurement } from './measurement'

export async function measureTrace({ browser, address }: App): Promise<Measurement[]> {
  const page = await browser.newPage()
  await page.goto(address)
  await page.evaluate(await bundle('traceInBrowser'))
  const cost = await page.evaluate<number>('bench.eventCost()')
  await page.close()
  return [
    { name: 'Time for one of 1,000 events reported at once, against 100', value: `${cost.toFixed(2)} ×` },
  ]
}
