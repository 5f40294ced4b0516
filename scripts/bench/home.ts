/*
 * Fills the database until one customer has at least 1,000 materials, then signs that customer in
 * on a phone page and takes two figures from home: the script loaded until the first card stands,
 * and the time to add the last pages of the list against that for the second and those after it.
 * The rows go in before the sign-in, so the page meets the full list. The growth is timed by
 * bundled code in the browser.
 */
import { openDatabase } from '../../gateway/store/database'
import { type App, customer } from '../../tests/app'
import { countScript } from '../../tests/loadedScript'
import { bundle } from './bundle'
import type { Measurement } from './measurement'

const MATERIALS = 1000
const PAGE = 10

/** The home list of somebody who keeps very much. */
export async function measureHome({ gateway, openPhone }: App): Promise<Measurement[]> {
  const db = openDatabase(gateway.dataFolder)
  // Without the id, SQLite gives each copy one of its own. The array turns into a comma separated
  // list inside the template string.
  const columns = (db.pragma('table_info(materials)') as { name: string }[])
    .map(({ name }) => name)
    .filter((name) => name !== 'id')
  const own = `FROM materials WHERE ownerGid = 0 AND status = 1
    AND managerUid = (SELECT uid FROM accounts WHERE mobile = @mobile)`
  const copy = db.prepare(`INSERT INTO materials (${columns}) SELECT ${columns} ${own} LIMIT 1`)
  const { count } = db.prepare(`SELECT COUNT(*) AS count ${own}`).get(customer) as { count: number }
  db.transaction(() => {
    // Counts on from the rows already there: 3 of them make 997 copies, 1,000 or more make none.
    for (let row = count; row < MATERIALS; row++) copy.run(customer)
  })()
  db.close()

  const { page, signIn } = await openPhone()
  await signIn(customer)
  const firstCard = page.locator('.material-card').first()
  await firstCard.waitFor()
  const loaded = await countScript(page)
  await page.reload()
  await firstCard.waitFor()
  const size = loaded() / 1024
  await page.waitForTimeout(1000)
  await page.evaluate(await bundle('homeInBrowser'))
  // 1,000 / 10 = 100 pages; the browser's loop begins at page 2, as the first is there already.
  const growth = await page.evaluate<number>(`bench.homeGrowth(${MATERIALS / PAGE})`)
  await page.context().close()
  return [
    { name: 'Home: script on the wire until it stands', value: `${size.toFixed(1)} KB` },
    {
      name: 'Home list: adding the last page of 1,000 materials, against the second',
      value: `${growth.toFixed(2)} ×`,
    },
  ]
}
