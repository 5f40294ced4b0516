/*
 * Measures how the address book copes with 5,000 contacts against 50. `addBooks` writes two
 * companies into the gateway's database; then, for each, a new phone signs in, switches to the
 * company, times the opening of the book, flings through it and counts the gateway calls of the
 * page of tags. Opening is given as a ratio of the two, the other figures side by side.
 */
import type { Page, Request } from 'playwright-core'
import { createAccount } from '../../gateway/store/accounts'
import { openDatabase } from '../../gateway/store/database'
import { saveGroupContact } from '../../gateway/store/groupContacts'
import { createGroup } from '../../gateway/store/groups'
import { type App, customer } from '../../tests/app'
import { bundle } from './bundle'
import type { Measurement } from './measurement'

const COMPANY = 1
/**
 * The large book must stay first: the results keep this order and are taken apart as `many` and
 * `few`.
 */
const books = [
  { name: '大公司', contacts: 5000, tags: 200 },
  { name: '小公司', contacts: 50, tags: 5 },
]

/** Companies with many contacts and with few, each with as many under every tag. */
async function addBooks({ gateway }: App): Promise<void> {
  const session = await gateway.signIn(customer.mobile)
  const { data: user } = await gateway.call('tamsel.drovane.spread.manage.manager.get_by_uid', { session })
  const db = openDatabase(gateway.dataFolder)
  // A single transaction spares SQLite a commit for every one of the thousands of inserts.
  db.transaction(() => {
    for (const { name, contacts, tags } of books) {
      const groupId = createGroup(db, { groupName: name, type: COMPANY, ownerId: user.uid })
      for (let index = 0; index < contacts; index++) {
        // Ten surnames with different pinyin initials take turns, so the contacts spread over ten
        // letters; index 12 gives 蔡12. The index keeps the names within a book distinct.
        const nickname = `${'安白蔡邓方高胡江李马'[index % 10]}${index}`
        const personId = createAccount(db, { name: nickname })
        // Tags are dealt out in turn: 5000 / 200 makes 25 contacts a tag in the large book, 50 / 5
        // makes 10 in the small one.
        const contact = { nickname, tag: `标签${index % tags}`, card: {} }
        saveGroupContact(db, { groupId, personId, addedBy: user.uid }, contact)
      }
    }
  })()
  db.close()
}

/**
 * Opens the page of tags twice and counts only from the end of the first visit, so what is fetched
 * just once stays out. Calls made by going back do count.
 */
async function countCalls(page: Page): Promise<number> {
  let calls = 0
  const count = (request: Request) => (calls += Number(request.url().includes('/gateway/api')))
  await page.getByText('标签', { exact: true }).click()
  await page.getByText(/^标签0 /).waitFor()
  page.on('request', count)
  await page.goBack()
  await page.getByText('标签', { exact: true }).click()
  await page.getByText(/^标签0 /).waitFor()
  // The first tag may stand before the last call has gone out, so the count waits until the
  // network is quiet.
  await page.waitForLoadState('networkidle')
  page.off('request', count)
  return calls
}

export async function measureContacts(app: App): Promise<Measurement[]> {
  await addBooks(app)
  const results: { time: number; slowFrames: number; calls: number }[] = []
  for (const { name } of books) {
    const { page, signIn } = await app.openPhone()
    await signIn(customer)
    await page.getByRole('button', { name: '切换身份' }).click()
    await page.getByRole('radio', { name, exact: true }).click()
    // Wait until the button itself names the company, or the measurement could begin under the
    // former identity.
    await page.getByRole('button', { name: '切换身份' }).filter({ hasText: name }).waitFor()
    await page.evaluate(await bundle('contactsInBrowser'))
    const time = await page.evaluate<number>('bench.timeToOpen()')
    const { slowFrames } = await page.evaluate<{ slowFrames: number }>(
      "bench.fling('.address-book', '.vy-list-item')",
    )
    results.push({ time, slowFrames, calls: await countCalls(page) })
    // The next book gets a new context, without the storage and cache of this one.
    await page.context().close()
  }
  const [many, few] = results
  const percent = (share: number) => `${(share * 100).toFixed(1)} %`
  return [
    {
      name: 'Address book of 5,000 contacts: from the tap until its rows stand, against 50',
      value: `${(many.time / few.time).toFixed(2)} ×`,
    },
    {
      name: 'Address book of 5,000 contacts: frames over 50 ms while scrolling',
      value: percent(many.slowFrames),
    },
    { name: 'The same with 50 contacts', value: percent(few.slowFrames) },
    { name: 'Gateway calls for a page of 200 tags, and of 5', value: `${many.calls}, ${few.calls}` },
  ]
}
