/*
 * Files two exhibitors as contacts of the demo owner inside a group. The group is looked up by its
 * name among the owner's root groups, one contact group is created in it, and each exhibitor then
 * becomes a person, a saved contact and an entry of that contact group.
 */
import type { Database } from 'better-sqlite3'
import { createContactGroup, putIntoContactGroups } from '../store/contactGroups'
import { saveGroupContact } from '../store/groupContacts'
import { rootGroupsOf } from '../store/groups'
import { addPerson, demoUids } from './people'

const exhibitors = [
  {
    name: '潘国强',
    mobile: '13800001501',
    company: '湖州同心竹业有限公司',
    job: '总经理',
    remark: '3号馆A12展位',
  },
  {
    name: '田园',
    mobile: '13800001503',
    company: '苏州云锦布艺有限公司',
    job: '总经理',
    remark: '想和我们拼展位',
  },
]

/** Contacts that the demo owner keeps in the group of somebody else. */
export function addExhibitors(db: Database) {
  const { owner } = demoUids
  const group = rootGroupsOf(db, owner).find(({ groupName }) => groupName === '长三角家居展友会')
  // He may have left it by now.
  if (!group) return
  const remark = JSON.stringify({ color: '#F5A953' })
  const contactGroup = createContactGroup(db, group, { uid: owner, groupName: '参展商', remark })
  for (const { name, ...card } of exhibitors) {
    // Both mobiles also occur in addMarkets, as 13800001501 + 0 and 13800001501 + 2.
    const personId = addPerson(db, { name, mobile: card.mobile })
    saveGroupContact(
      db,
      { groupId: group.id, personId, addedBy: owner },
      { nickname: name, tag: '会展', card },
    )
    putIntoContactGroups(db, [contactGroup], [personId])
  }
}
