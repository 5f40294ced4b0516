/*
 * Drags a picture in the designer's pad among 1,000 components and among 10, and reports the
 * median ratio of three rounds. One context that has signed in serves them all, while every figure
 * gets a page of its own, closed again afterwards.
 */
import type { BrowserContext } from 'playwright-core'
import type { App } from '../../tests/app'
import { bundle } from './bundle'
import { dragFrame } from './dragging'
import { median } from './median'
import type { Measurement } from './measurement'

const ROUNDS = 3

/** What it costs to drag a picture on a full page. Needs the build with the trial pages. */
export async function measurePad(app: App): Promise<Measurement[]> {
  const phone = await app.openPhone()
  await phone.signIn()
  const context = phone.page.context()
  const script = await bundle('framesInBrowser')
  const frameOf = (count: number) => medianFrame(app, context, script, count)
  const ratios: number[] = []
  // The second drag starts only when the first has ended and its page is closed, so the two never
  // compete.
  for (let round = 0; round < ROUNDS; round++) ratios.push((await frameOf(1000)) / (await frameOf(10)))
  await context.close()
  return [
    {
      name: 'Frame while a picture is dragged among 1,000 components, against 10',
      value: `${median(ratios).toFixed(2)} ×`,
    },
  ]
}

async function medianFrame(
  app: App,
  context: BrowserContext,
  script: string,
  count: number,
): Promise<number> {
  // A page of the same context shares its storage, so it needs no sign-in.
  const page = await context.newPage()
  await page.goto(`${app.address}/hybrid/html/index.html#/dev/pad?count=${count}`)
  const time = await dragFrame(page.locator('.design-oper.move'), script)
  await page.close()
  return time
}
