/*
 * Runs both checks of `frameworkInBrowser` in a page of the app and turns their figures into rows.
 * The bundled script brings its own copies of the framework's modules, so it counts the listeners
 * on its own bus, while the elements are those of the whole document. For listeners and elements,
 * 1.00 × means that closed pages left nothing behind.
 */
import type { App } from '../../tests/app'
import { bundle } from './bundle'
import type { Measurement } from './measurement'

export async function measureFramework({ browser, address }: App): Promise<Measurement[]> {
  const page = await browser.newPage()
  await page.goto(address)
  await page.evaluate(await bundle('frameworkInBrowser'))
  const cost = await page.evaluate('bench.mixinCost()')
  const { listeners, elements } = await page.evaluate<{ listeners: number; elements: number }>(
    'bench.leftBehind()',
  )
  await page.close()
  return [
    {
      name: 'Mounting 5,000 components with the page mixin, against without',
      value: `${(cost as number).toFixed(2)} ×`,
    },
    {
      name: 'Event listeners after opening and closing a page 500 times',
      value: `${listeners.toFixed(2)} ×`,
    },
    { name: 'Document elements after the same', value: `${elements.toFixed(2)} ×` },
  ]
}
