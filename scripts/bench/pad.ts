import type { BrowserContext } from 'playwright-core'
import type { App } from '../../tests/app'
import { bundle } from './bundle'
import { median } from './median'
import type { Measurement } from './measurement'

const ROUNDS = 3
const STEPS = 120
const SLOWER = 4

/** What it costs to drag a picture on a full page. Needs the build with the trial pages. */
export async function measurePad(app: App): Promise<Measurement[]> {
  const phone = await app.openPhone()
  await phone.signIn()
  const context = phone.page.context()
  const script = await bundle('padInBrowser')
  const frameOf = (count: number) => medianFrame(app, context, script, count)
  const ratios: number[] = []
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
  const page = await context.newPage()
  await page.goto(`${app.address}/hybrid/html/index.html#/dev/pad?count=${count}`)
  await page.evaluate(script)
  const box = (await page.locator('.design-oper.move').boundingBox())!
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  const client = await context.newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.evaluate('bench.noteFrames()')
  for (let step = 0; step < STEPS; step++) {
    const angle = (step / STEPS) * 4 * Math.PI
    await page.mouse.move(x + 40 * Math.sin(angle), y + 40 * Math.cos(angle) - 40)
  }
  const times = await page.evaluate<number[]>('bench.frameTimes()')
  await page.close()
  return median(times)
}
