/*
 * Keeps the groups into which members sort contacts, and the pairs of group and person in
 * groupedContacts. The groups lie two levels below a root: the root holds a container, and the
 * container holds the groups. Creating a group makes the container when it is missing, while
 * listing and clearing by root find groups through that container. Changes to several rows run in
 * one transaction, so they take effect together or not at all.
 */
import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { UserXGroupConstants } from '@/constants/UserXGroupConstants'
import { createGroup, type Group, isIndividualGroup } from './groups'

const { CONTACT, CUSTOMER, INDIVIDUAL_CONTACT } = UserGroupConstants.Type
const { ADMIN } = UserXGroupConstants.Type

export type ContactGroup = Group & { memberNum: number }

/**
 * A subquery counts instead of a join, so that a group without contacts still comes, with
 * memberNum 0.
 */
const columns = `groups.*, (SELECT count(*) FROM groupedContacts WHERE groupId = groups.id) AS memberNum`

/** Those that a member administers inside a company, a social group or his individual group. */
export function contactGroupsOf(
  db: Database,
  rootId: number,
  uid: number,
  personId?: number,
): ContactGroup[] {
  // The container's parent is compared with the root, so a group placed directly under the root
  // would not be found. A null personId switches the last condition off and lists the groups
  // whoever is in them.
  return db
    .prepare(
      `SELECT ${columns} FROM groups JOIN groups AS container ON container.id = groups.parentId
       WHERE container.parentId = @rootId AND groups.type = @type
         AND EXISTS (SELECT 1 FROM memberships WHERE groupId = groups.id AND uid = @uid AND type = @admin)
         AND (@personId IS NULL OR EXISTS (
           SELECT 1 FROM groupedContacts WHERE groupId = groups.id AND personId = @personId))
       ORDER BY groups.id`,
    )
    .all({
      rootId,
      uid,
      type: CUSTOMER.value(),
      admin: ADMIN.value(),
      personId: personId ?? null,
    }) as ContactGroup[]
}

/** Contact groups lie in a container of their own: the app hides those right under the current group. */
export function createContactGroup(
  db: Database,
  root: Group,
  { uid, groupName, remark }: { uid: number; groupName: string; remark: string },
): number {
  const type = (isIndividualGroup(root) ? INDIVIDUAL_CONTACT : CONTACT).value()
  return db.transaction(() => {
    const find = db.prepare('SELECT id FROM groups WHERE parentId = ? AND type = ?')
    // The container is made with the first group and found again by its type for later ones.
    // Lookup and both inserts share the transaction, so a failure leaves no empty container
    // behind.
    const container =
      (find.pluck().get(root.id, type) as number | undefined) ??
      createGroup(db, { type, ownerId: root.ownerId, parentId: root.id, groupName: '联系人' })
    return createGroup(db, {
      type: CUSTOMER.value(),
      ownerId: uid,
      parentId: container,
      groupName,
      remark,
    })
  })()
}

export function putIntoContactGroups(db: Database, groupIds: number[], personIds: number[]) {
  // Tries each pair, so 2 groups and 3 persons give 6 inserts. OR IGNORE skips a pair that a
  // unique key already holds instead of failing the whole batch.
  const insert = db.prepare('INSERT OR IGNORE INTO groupedContacts (groupId, personId) VALUES (?, ?)')
  db.transaction(() => {
    for (const groupId of groupIds) for (const personId of personIds) insert.run(groupId, personId)
  })()
}

export function takeFromContactGroup(db: Database, groupId: number, personIds: number[]) {
  const remove = db.prepare('DELETE FROM groupedContacts WHERE groupId = ? AND personId = ?')
  db.transaction(() => {
    for (const personId of personIds) remove.run(groupId, personId)
  })()
}

/** For somebody who is no contact of that company, social group or user any more. */
export function takeFromAllContactGroups(db: Database, rootId: number, personId: number) {
  // Covers the groups of all members under this root, whoever administers them; groups under other
  // roots keep the person.
  db.prepare(
    `DELETE FROM groupedContacts WHERE personId = @personId AND groupId IN (
       SELECT groups.id FROM groups JOIN groups AS container ON container.id = groups.parentId
       WHERE container.parentId = @rootId)`,
  ).run({ rootId, personId })
}

export function countGroupedContacts(db: Database, groupId: number): number {
  return db.prepare('SELECT count(*) FROM groupedContacts WHERE groupId = ?').pluck().get(groupId) as number
}
