/*
 * Creates a company of 2,000 people and one of 20 for the same customer, then opens the
 * organisation page of each on a phone of its own. Both are written before the first phone signs
 * in, so they are there to choose from. The times to open are reported as a ratio, the shares of
 * slow frames side by side.
 */
import { createAccount } from '../../gateway/store/accounts'
import { openDatabase } from '../../gateway/store/database'
import { addMember, createGroup } from '../../gateway/store/groups'
import { type App, customer } from '../../tests/app'
import { bundle } from './bundle'
import type { Measurement } from './measurement'

const COMPANY = 1
const companies = [
  { name: '大公司', size: 2000 },
  { name: '小公司', size: 20 },
]

/** The organisation page of a large company and of a small one. */
export async function measureOrganisation({ gateway, openPhone }: App): Promise<Measurement[]> {
  const session = await gateway.signIn(customer.mobile)
  const { data: user } = await gateway.call('tamsel.drovane.spread.manage.manager.get_by_uid', { session })
  const db = openDatabase(gateway.dataFolder)
  db.transaction(() => {
    for (const { name, size } of companies) {
      const groupId = createGroup(db, { groupName: name, type: COMPANY, ownerId: user.uid })
      // Starts at 1 because the owner counts as one of the size: for 20 people, 19 are added.
      for (let index = 1; index < size; index++) {
        addMember(db, groupId, createAccount(db, { name: `王${index}` }))
      }
    }
  })()
  db.close()

  const results: { time: number; slowFrames: number }[] = []
  for (const { name } of companies) {
    const { page, signIn } = await openPhone()
    await signIn(customer)
    await page.getByRole('button', { name: '切换身份' }).click()
    await page.getByRole('radio', { name, exact: true }).click()
    // The button bears the company's name once the switch has come through; before that, the page
    // could still open for the former identity.
    await page.getByRole('button', { name: '切换身份' }).filter({ hasText: name }).waitFor()
    await page.evaluate(await bundle('organisationInBrowser'))
    // Has to come before the fling: it leaves the organisation page open, and the fling scrolls
    // the list on it.
    const time = await page.evaluate<number>('bench.timeToOpen()')
    const { slowFrames } = await page.evaluate<{ slowFrames: number }>(
      "bench.fling('.batch-page', '.vy-list-item')",
    )
    results.push({ time, slowFrames })
    await page.context().close()
  }
  // Same order as in companies, where the large one comes first.
  const [many, few] = results
  const percent = (share: number) => `${(share * 100).toFixed(1)} %`
  return [
    {
      name: 'Organisation of 2,000 people: until its rows stand, against 20',
      value: `${(many.time / few.time).toFixed(2)} ×`,
    },
    {
      name: 'Organisation of 2,000 people: frames over 50 ms while scrolling',
      value: percent(many.slowFrames),
    },
    { name: 'The same with 20 people', value: percent(few.slowFrames) },
  ]
}
