import type { Locator } from 'playwright-core'
import { median } from './median'

const STEPS = 120
const SLOWER = 4

/** The median time between frames, in ms, while the mouse drags something in circles on a slow phone. `script` notes them. */
export async function dragFrame(handle: Locator, script: string, hold = 0): Promise<number> {
  const page = handle.page()
  await page.evaluate(script)
  await handle.scrollIntoViewIfNeeded()
  const box = (await handle.boundingBox())!
  const [x, y] = [box.x + box.width / 2, box.y + box.height / 2]
  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  await page.mouse.move(x, y)
  await page.mouse.down()
  await page.waitForTimeout(hold)
  await page.evaluate('bench.noteFrames()')
  for (let step = 0; step < STEPS; step++) {
    const angle = (step / STEPS) * 4 * Math.PI
    await page.mouse.move(x + 40 * Math.sin(angle), y + 40 * Math.cos(angle) - 40)
  }
  const times = await page.evaluate<number[]>('bench.frameTimes()')
  await page.mouse.up()
  return median(times)
}
