/*
 * Reads and writes the contacts that a group has in common, each joined with the account of the
 * person. The column list, the search conditions and the reading of rows come from the cards
 * module. Saving looks up the stored contact through that same search, so a change to how rows are
 * read also reaches what is written back.
 */
import type { Database } from 'better-sqlite3'
import { findAccount } from './accounts'
import {
  type Contact,
  type ContactChanges,
  type ContactRow,
  type ContactSearch,
  cardText,
  contactColumns,
  contactConditions,
  publicCard,
  readContact,
  where,
} from './cards'

export interface GroupContact extends Contact {
  addedBy: number
}

const conditions = contactConditions('groupContacts')

/** The contacts that a company or social group has in common, newest first. */
export function groupContactsOf(db: Database, groupId: number, search: ContactSearch = {}): GroupContact[] {
  const rows = db
    .prepare(
      `SELECT ${contactColumns('groupContacts')}, groupContacts.addedBy
       FROM groupContacts JOIN accounts ON accounts.uid = groupContacts.personId
       WHERE groupContacts.groupId = @groupId AND ${where(conditions, search)}
       ORDER BY groupContacts.id DESC`,
    )
    .all({ groupId, ...search }) as ContactRow<GroupContact>[]
  return rows.map((row) => readContact(row))
}

/** Adds the person to the group's contacts, or changes what is noted about him. */
export function saveGroupContact(
  db: Database,
  { groupId, personId, addedBy }: { groupId: number; personId: number; addedBy: number },
  changes: ContactChanges,
) {
  db.transaction(() => {
    // The card is merged here and not in SQL, so the read and the write share one transaction.
    const [former] = groupContactsOf(db, groupId, { personId })
    // A new contact starts from the person's public card. The account must exist, as the result is
    // used unchecked.
    const card = former?.card ?? publicCard(findAccount(db, personId)!)
    // Null means not given: a new row then gets '', a stored one keeps its value. With tag 'A'
    // stored, a change of only the nickname leaves 'A', while a tag of '' clears it. The update
    // leaves addedBy out, so whoever added the contact first stays.
    db.prepare(
      `INSERT INTO groupContacts (groupId, personId, addedBy, nickname, tag, card, edate)
       VALUES (@groupId, @personId, @addedBy, coalesce(@nickname, ''), coalesce(@tag, ''), @card, @edate)
       ON CONFLICT DO UPDATE SET
         nickname = coalesce(@nickname, nickname), tag = coalesce(@tag, tag), card = @card, edate = @edate`,
    ).run({
      groupId,
      personId,
      addedBy,
      nickname: changes.nickname ?? null,
      tag: changes.tag ?? null,
      card: cardText({ ...card, ...changes.card }),
      edate: Date.now(),
    })
  })()
}

export function removeGroupContact(db: Database, groupId: number, personId: number) {
  db.prepare('DELETE FROM groupContacts WHERE groupId = ? AND personId = ?').run(groupId, personId)
}

/** The groups to which these rows belong: callers that change tags name no group. */
export function groupsOfContacts(db: Database, ids: number[]): number[] {
  // The ids travel as one JSON array, so a single placeholder takes a list of any length.
  return db
    .prepare('SELECT DISTINCT groupId FROM groupContacts WHERE id IN (SELECT value FROM json_each(?))')
    .pluck()
    .all(JSON.stringify(ids)) as number[]
}
