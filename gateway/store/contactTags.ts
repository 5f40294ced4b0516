import type { Database } from 'better-sqlite3'

/** Personal contacts are relations of a user, those of a company or social group rows of the group. */
export interface AddressBook {
  table: 'relations' | 'groupContacts'
  ownerColumn: 'userId' | 'groupId'
  ownerId: number
}

export const personalBook = (uid: number): AddressBook => ({
  table: 'relations',
  ownerColumn: 'userId',
  ownerId: uid,
})
export const groupBook = (groupId: number): AddressBook => ({
  table: 'groupContacts',
  ownerColumn: 'groupId',
  ownerId: groupId,
})

export const splitTags = (tag: string) => tag.split(',').filter((word) => word.trim())

/** A word that holds a comma becomes two. */
export const joinTags = (tags: string[]) => [...new Set(tags.flatMap(splitTags))].join(',')

/** Changes the tags of the contacts with these row ids, or of all. */
export function changeTags(
  db: Database,
  book: AddressBook,
  change: (tags: string[]) => string[],
  ids?: number[],
) {
  db.transaction(() => {
    const rows = db
      .prepare(
        `SELECT id, tag FROM ${book.table} WHERE ${book.ownerColumn} = @ownerId
         AND ${ids ? 'id IN (SELECT value FROM json_each(@ids))' : `tag != ''`}`,
      )
      .all({ ownerId: book.ownerId, ids: JSON.stringify(ids ?? []) }) as { id: number; tag: string }[]
    const update = db.prepare(`UPDATE ${book.table} SET tag = ?, edate = ? WHERE id = ?`)
    for (const { id, tag } of rows) {
      const changed = joinTags(change(splitTags(tag)))
      if (changed !== tag) update.run(changed, Date.now(), id)
    }
  })()
}

export function countTags(db: Database, book: AddressBook): { tag: string; count: number }[] {
  const texts = db
    .prepare(`SELECT tag FROM ${book.table} WHERE ${book.ownerColumn} = ? AND tag != ''`)
    .pluck()
    .all(book.ownerId) as string[]
  const counts = new Map<string, number>()
  for (const tag of texts.flatMap(splitTags)) counts.set(tag, (counts.get(tag) ?? 0) + 1)
  return [...counts].map(([tag, count]) => ({ tag, count })).sort((a, b) => b.count - a.count)
}
