/*
 * Creates, reads and updates popcorns, each with a random code and an expiry in milliseconds. The
 * queries share one column list, which renames value and params to the interface's field names.
 * Creation reads the new row back by its id, so the caller also gets the generated code and
 * creation time.
 */
import { randomInt } from 'node:crypto'
import type { Database } from 'better-sqlite3'

export const homeShare = 100
export const coupon = 80

export interface Popcorn {
  id: number
  type: number
  ownerId: number
  /** The group whose shared space a home share opens. */
  groupId: number | null
  popcornValue: string
  /** JSON text. */
  popcornParams: string
  cdate: number
  abateTime: number
}

const columns = `id, type, ownerId, groupId, value AS popcornValue, params AS popcornParams, cdate, abateTime`

type NewPopcorn = Pick<Popcorn, 'type' | 'ownerId' | 'popcornParams' | 'abateTime'> & { groupId?: number }

export function createPopcorn(db: Database, popcorn: NewPopcorn): Popcorn {
  // groupId starts as null because better-sqlite3 throws when a named parameter is missing.
  const { lastInsertRowid } = db
    .prepare(
      `INSERT INTO popcorns (type, ownerId, groupId, value, params, cdate, abateTime)
       VALUES (@type, @ownerId, @groupId, @value, @popcornParams, @cdate, @abateTime)`,
    )
    .run({ groupId: null, ...popcorn, value: newCode(), cdate: Date.now() })
  return findPopcorn(db, Number(lastInsertRowid))!
}

export function findPopcorn(db: Database, id: number): Popcorn | undefined {
  return db.prepare(`SELECT ${columns} FROM popcorns WHERE id = ?`).get(id) as Popcorn | undefined
}

export function savePopcorn(
  db: Database,
  { id, popcornParams, abateTime }: Pick<Popcorn, 'id' | 'popcornParams' | 'abateTime'>,
) {
  db.prepare('UPDATE popcorns SET params = ?, abateTime = ? WHERE id = ?').run(popcornParams, abateTime, id)
}

/** Newest first: the app takes the first one of a group. */
export function validPopcorns(db: Database, ownerIds: number[], type: number): Popcorn[] {
  // The ids travel as one JSON array, so the SQL stays the same for a list of any length, and an
  // empty list matches nothing.
  return db
    .prepare(
      `SELECT ${columns} FROM popcorns
       WHERE ownerId IN (SELECT value FROM json_each(@ownerIds)) AND type = @type AND abateTime > @now
       ORDER BY id DESC`,
    )
    .all({ ownerIds: JSON.stringify(ownerIds), type, now: Date.now() }) as Popcorn[]
}

/** People pass the code on by hand, so it has no characters that look alike. */
function newCode(): string {
  const characters = '23456789ABCDEFGHJKLMNPQRSTUVWXYZ'
  return Array.from({ length: 8 }, () => characters[randomInt(characters.length)]).join('')
}
