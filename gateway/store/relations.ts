import type { Database } from 'better-sqlite3'
import { UserRelationConstants } from '@/constants/UserRelationConstants'
import { type Page, wholeList } from '../lists'
import { isKnown, readProfile } from './accounts'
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

const contact = UserRelationConstants.Attribute.CONTACT.numberValue()
const customer = UserRelationConstants.Attribute.CUSTOMER.numberValue()

export interface Relation extends Contact {
  /** Bits that the user holds towards the person. */
  attribute: number
  /** Bits that the person holds towards the user. */
  toAttribute: number
}

export interface RelationSearch extends ContactSearch {
  /** Bits that the user holds, all of them. */
  attribute?: number
  /** Bits of which he holds at least one. */
  anyAttribute?: number
  noAttribute?: number
  /** Bits that the person holds. */
  toAttribute?: number
  /** Earliest time of the last change. */
  edateMin?: number
  /** Only people of whom this user may know. */
  knownTo?: number
}

const conditions = {
  ...contactConditions('own'),
  attribute: 'own.attribute & @attribute = @attribute',
  anyAttribute: 'own.attribute & @anyAttribute != 0',
  noAttribute: 'own.attribute & @noAttribute = 0',
  toAttribute: 'back.attribute & @toAttribute = @toAttribute',
  edateMin: 'own.edate >= @edateMin',
  knownTo: isKnown,
}

const from = `FROM relations own
  JOIN relations back ON back.userId = own.personId AND back.personId = own.userId
  JOIN accounts ON accounts.uid = own.personId`

export const relationOrder = { id: 'own.id', edate: 'own.edate' }

export function relationsOf(
  db: Database,
  userId: number,
  search: RelationSearch,
  { order = 'own.id DESC', page = wholeList }: { order?: string; page?: Page } = {},
): Relation[] {
  // Two people who no longer have to do with each other keep their rows, for the next time.
  const rows = db
    .prepare(
      `SELECT ${contactColumns('own')}, own.attribute, back.attribute AS toAttribute, accounts.mobile, accounts.profile
       ${from} WHERE own.userId = @userId AND (own.attribute | back.attribute) != 0 AND ${where(conditions, search)}
       ORDER BY ${order} LIMIT @limit OFFSET @offset`,
    )
    .all({ userId, ...search, ...page }) as RelationRow[]
  return rows.map(readRelation)
}

export function countRelations(db: Database, userId: number, search: RelationSearch): number {
  return db
    .prepare(`SELECT count(*) ${from} WHERE own.userId = @userId AND ${where(conditions, search)}`)
    .pluck()
    .get({ userId, ...search }) as number
}

/** What a user holds of a person. Makes the relation when there is none: following goes by its id. */
export function relationTo(db: Database, userId: number, personId: number): Relation {
  changeRelation(db, userId, personId, {})
  const select = db.prepare(
    `SELECT ${contactColumns('own')}, own.attribute, back.attribute AS toAttribute, accounts.mobile, accounts.profile
     ${from} WHERE own.userId = ? AND own.personId = ?`,
  )
  return readRelation(select.get(userId, personId) as RelationRow)
}

export function personOfRelation(db: Database, userId: number, id: number): number | undefined {
  const select = db.prepare('SELECT personId FROM relations WHERE id = ? AND userId = ?')
  return select.pluck().get(id, userId) as number | undefined
}

/** Sets and clears bits that the user holds. Both directions get a row, or the other could not follow back. */
export function changeRelation(
  db: Database,
  userId: number,
  personId: number,
  { add = 0, remove = 0 }: { add?: number; remove?: number },
) {
  db.transaction(() => {
    const edate = Date.now()
    const insert = db.prepare('INSERT OR IGNORE INTO relations (userId, personId, edate) VALUES (?, ?, ?)')
    insert.run(userId, personId, edate)
    insert.run(personId, userId, edate)
    if (!add && !remove) return
    db.prepare(
      `UPDATE relations SET edate = @edate,
         attribute = iif(userId = @userId, (attribute | @add) & ~@remove, attribute)
       WHERE (userId, personId) IN (VALUES (@userId, @personId), (@personId, @userId))`,
    ).run({ userId, personId, add, remove, edate })
  })()
}

/** Adds the person to the user's contacts, or changes what is noted about him. */
export function saveContact(db: Database, userId: number, personId: number, changes: ContactChanges) {
  db.transaction(() => {
    // Who was no contact yet starts with his public card, which the relation shows until then.
    const { card } = relationTo(db, userId, personId)
    db.prepare(
      `UPDATE relations SET nickname = coalesce(@nickname, nickname), tag = coalesce(@tag, tag), card = @card
       WHERE userId = @userId AND personId = @personId`,
    ).run({
      userId,
      personId,
      nickname: changes.nickname ?? null,
      tag: changes.tag ?? null,
      card: cardText({ ...card, ...changes.card }),
    })
    changeRelation(db, userId, personId, { add: contact })
  })()
}

/** What was noted about the person goes, following him stays. */
export function removeContact(db: Database, userId: number, personId: number) {
  db.transaction(() => {
    changeRelation(db, userId, personId, { remove: contact + customer })
    db.prepare(
      `UPDATE relations SET nickname = '', tag = '', card = '{}' WHERE userId = ? AND personId = ?`,
    ).run(userId, personId)
  })()
}

type RelationRow = ContactRow<Relation> & { mobile: string | null; profile: string }

function readRelation({ mobile, profile, ...row }: RelationRow): Relation {
  const relation = readContact<Relation>(row)
  if (relation.attribute & contact) return relation
  return { ...relation, card: publicCard({ mobile, profile: readProfile(profile) }) }
}
