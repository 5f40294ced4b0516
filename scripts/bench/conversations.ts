/*
 * Takes two ratios: what an older page costs at the far end of a chat of 2,000 messages against
 * its beginning, and how long the first page of conversations takes in a company with 100,000
 * entries against one with 1,000. All data goes straight into the gateway's database, which is
 * closed before anything is timed. The conversations are timed here through gateway calls, the
 * chat in a browser by `timesOfPages`.
 */
import { createAccount } from '../../gateway/store/accounts'
import { addMessage } from '../../gateway/store/conversations'
import { openDatabase } from '../../gateway/store/database'
import { createGroup, rootGroupsOf } from '../../gateway/store/groups'
import { addTrack } from '../../gateway/store/tracks'
import { type App, customer, owner } from '../../tests/app'
import { bundle } from './bundle'
import type { Measurement } from './measurement'
import { median } from './median'

const MESSAGES = 2000
const MANY = 100_000
const FEW = 1000
/** Messages and tracks of one customer. */
const EACH = 50
const ROUNDS = 25
const COMPANY = 1

export async function measureConversations(app: App): Promise<Measurement[]> {
  const { gateway } = app
  const session = await gateway.signIn(owner.mobile)
  const user = async (token: string) =>
    (await gateway.call('tamsel.drovane.spread.manage.manager.get_by_uid', { session: token })).data
      .uid as number
  const [ownerId, customerId] = [await user(session), await user(await gateway.signIn(customer.mobile))]

  const db = openDatabase(gateway.dataFolder)
  const companies = db.transaction(() => {
    // Entries lie 10 ms apart, so the largest set spans 100,000 × 10 ms and its last entry falls
    // 10 ms before now. No date is in the future, and a higher index is always newer.
    const start = Date.now() - 10 * MANY
    // The long chat goes into a company the owner already has. The two that are compared are
    // created below, so its messages don't weigh on them.
    const { id: gid } = rootGroupsOf(db, ownerId).find(({ type }) => type === COMPANY)!
    for (let index = 0; index < MESSAGES; index++) {
      const content = {
        author: ownerId,
        eventCode: 'chat',
        content: `第${index}条`,
        cdate: start + index * 10,
      }
      // A company stands as a `gid` with `uid` 0, a person as a `uid` with `gid` 0.
      addMessage(db, { gid, uid: 0 }, { gid: 0, uid: customerId }, content)
    }
    return [MANY, FEW].map((count) => {
      const groupId = createGroup(db, { groupName: `${count}`, type: COMPANY, ownerId })
      for (let index = 0, personId = 0; index < count; index++) {
        // A new customer every 50 entries makes 2,000 conversations in the large company and 1,000
        // / 50 = 20 in the small one. That is just the full page which the timing below insists
        // on, so `FEW` can't shrink without `EACH`.
        if (index % EACH === 0) personId = createAccount(db, { name: `王${index}` })
        const content = { eventCode: 'chat', content: `第${index}条`, cdate: start + index * 10 }
        const [company, person] = [
          { gid: groupId, uid: 0 },
          { gid: 0, uid: personId },
        ]
        // Odd entries are messages from the customer, even ones are views noted as tracks, so each
        // customer has 25 of both.
        if (index % 2) addMessage(db, person, company, { ...content, author: personId })
        else {
          const subject = { bizType: 30, bizId: index }
          addTrack(db, {
            ...content,
            ...subject,
            uid: ownerId,
            groupId,
            personId,
            eventCode: 'specimen.view',
          })
        }
      }
      return groupId
    })
  })()
  db.close()

  const query = { currentPage: 1, pageSize: 20, orderBy: 'cdate desc' }
  const times: number[][] = companies.map(() => [])
  for (let round = 0; round < ROUNDS; round++) {
    // The companies take turns within a round, so a machine that grows slower or faster affects
    // both alike.
    for (const [index, user_gid] of companies.entries()) {
      const start = performance.now()
      const { datalist } = await gateway.call('rzk.basic.im.get_session_list', { session, user_gid, query })
      times[index].push(performance.now() - start)
      // A short page would make the call look cheap.
      if (datalist.length !== 20) throw new Error('The gateway did not answer a page.')
    }
  }
  const [many, few] = times.map(median)
  return [
    {
      name: 'Chat of 2,000 messages read back: adding the last older page, against the second',
      value: `${(await readBack(app)).toFixed(2)} ×`,
    },
    {
      name: 'First page of conversations with 100,000 messages and events, against 1,000',
      value: `${(many / few).toFixed(2)} ×`,
    },
  ]
}

async function readBack({ openPhone }: App): Promise<number> {
  const { page, signIn } = await openPhone()
  await signIn()
  await page.getByRole('button', { name: '联系记录' }).click()
  await page.locator('.message-box__row').filter({ hasText: customer.name }).click()
  await page.getByRole('tab', { name: '留言消息' }).click()
  await page.locator('.customer-message-item').last().waitFor()
  await page.evaluate(await bundle('conversationsInBrowser'))
  // The loop behind these times ends with a load that added no height, so the last value is
  // dropped. The five before it, the oldest pages, are set against the first five.
  const times = await page.evaluate<number[]>("bench.timesOfPages('CustomerMessageList')")
  await page.close()
  // A single page takes too short to tell.
  return median(times.slice(-6, -1)) / median(times.slice(0, 5))
}
