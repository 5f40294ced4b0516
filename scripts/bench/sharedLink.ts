/*
 * Compares opening a shared link as a stranger with opening the home page as a signed-in user, by
 * time and by script loaded. One phone signs in first and hands over its stored state; then each
 * round opens both addresses in fresh browser contexts. The medians of the rounds' quotients are
 * returned.
 */
import type { BrowserContextOptions } from 'playwright-core'
import { type App, owner } from '../../tests/app'
import { countScript } from '../../tests/loadedScript'
import { makeDesign } from '../../tests/viewerPage'
import { median } from './median'
import type { Measurement } from './measurement'

const ROUNDS = 7
const SLOWER = 4

/** What a customer waits for who opens a shared link, beside what the app's own people wait for. */
export async function measureSharedLink(app: App): Promise<Measurement[]> {
  const { gateway, address, browser, openPhone } = app
  const phone = await openPhone()
  await phone.signIn()
  const storageState = await phone.page.context().storageState({ indexedDB: true })
  await phone.page.context().close()
  const id = await makeDesign(app, await gateway.signIn(owner.mobile), '<page><p>第一页</p></page>')

  /** In a browser that has kept nothing but what is given. */
  const open = async (url: string, ready: string, given: BrowserContextOptions = {}) => {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 }, ...given })
    const page = await context.newPage()
    // Counting and slowing are set up before the page goes anywhere, so that they cover the whole
    // load.
    const loaded = await countScript(page)
    const client = await context.newCDPSession(page)
    await client.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
    const start = performance.now()
    // Returns as soon as the answer begins; the wait for the visible element then decides when the
    // time ends.
    await page.goto(url, { waitUntil: 'commit' })
    await page.locator(ready).first().waitFor()
    const time = performance.now() - start
    const size = loaded()
    await context.close()
    return { time, size }
  }
  const times: number[] = []
  const sizes: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    const link = await open(`${address}/open/h5?id=${id}`, '.first-page p')
    const home = await open(`${address}/`, '.material-card', { storageState })
    // Divided within a round, so that a slow spell of the machine touches both: 600 ms against 800
    // ms gives 0.75.
    times.push(link.time / home.time)
    sizes.push(link.size / home.size)
  }
  return [
    {
      name: 'Shared link until its first page stands, against home: script on the wire',
      value: `${median(sizes).toFixed(2)} ×`,
    },
    { name: 'The same: time', value: `${median(times).toFixed(2)} ×` },
  ]
}
