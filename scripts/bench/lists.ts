/*
 * Gives one user 5,000 materials and two groups, of 5,000 and of 500 contacts, then times the
 * gateway's answers without any page. The rows are written under the uid that the gateway names
 * for the session, so the later calls of that session ask for these very rows. Two of the figures
 * are ratios of a large case to a small one; the third is the size of the largest answer.
 */
import { createAccount } from '../../gateway/store/accounts'
import { openDatabase } from '../../gateway/store/database'
import { saveGroupContact } from '../../gateway/store/groupContacts'
import { createGroup } from '../../gateway/store/groups'
import { type App, customer } from '../../tests/app'
import { type Call, timeOf } from './calls'
import type { Measurement } from './measurement'

const ROWS = 5000
const FEW_ROWS = 500
const PAGE = 20
const COMPANY = 1

/** The gateway's answers to somebody who keeps very much. */
export async function measureLists({ gateway }: App): Promise<Measurement[]> {
  const session = await gateway.signIn(customer.mobile)
  const { data: user } = await gateway.call('tamsel.drovane.spread.manage.manager.get_by_uid', { session })
  const db = openDatabase(gateway.dataFolder)
  const groups = db.transaction(() => {
    // The id is left to SQLite, and the other three are set by the INSERT itself. So any material
    // with status 1 can be the model, whoever it belongs to.
    const columns = (db.pragma('table_info(materials)') as { name: string }[])
      .map(({ name }) => name)
      .filter((name) => !['id', 'ownerGid', 'managerUid', 'creator'].includes(name))
    const copy = db.prepare(
      `INSERT INTO materials (ownerGid, managerUid, creator, ${columns})
       SELECT 0, @uid, @uid, ${columns} FROM materials WHERE status = 1 LIMIT 1`,
    )
    for (let row = 0; row < ROWS; row++) copy.run({ uid: user.uid })

    // The ids come back through the transaction in the order of the counts: groups[0] has 5,000
    // contacts, groups[1] has 500.
    return [ROWS, FEW_ROWS].map((count) => {
      const groupId = createGroup(db, { groupName: `${count}`, type: COMPANY, ownerId: user.uid })
      for (let row = 0; row < count; row++) {
        const personId = createAccount(db, { name: `王${row}` })
        saveGroupContact(db, { groupId, personId, addedBy: user.uid }, { nickname: `王${row}`, card: {} })
      }
      return groupId
    })
  })()
  db.close()

  // Only fixes the page. What it returns is the call itself, which timeOf gets to make.
  const ownerList =
    (currentPage: number): Call =>
    () =>
      gateway.call('tamsel.drovane.spread.material.specimen.get_owner_list', {
        session,
        uid: user.uid,
        query: { currentPage, pageSize: PAGE, orderBy: 'rank desc,id desc', ownerGid: null },
      })
  const byLetter =
    (owner_gid: number): Call =>
    () =>
      gateway.call('tamsel.drovane.spread.customer.get_group_contacts_grouped_by_letter', {
        session,
        owner_gid,
      })

  // 5,000 / 20 = page 250. The calls are timed one after the other, so they don't slow each other
  // down.
  const lastPage = (await timeOf(ownerList(ROWS / PAGE))) / (await timeOf(ownerList(1)))
  const contacts = (await timeOf(byLetter(groups[0]))) / (await timeOf(byLetter(groups[1])))
  const size = JSON.stringify(await byLetter(groups[0])()).length
  return [
    {
      name: 'Own list of 5,000 materials: its last page, against the first',
      value: `${lastPage.toFixed(2)} ×`,
    },
    { name: '5,000 contacts of a group by letter, against 500', value: `${contacts.toFixed(2)} ×` },
    { name: 'Size of that answer', value: `${(size / 1e6).toFixed(2)} MB` },
  ]
}
