import { randomInt } from 'node:crypto'
import type { Database } from 'better-sqlite3'
import { createAccount } from './accounts'

/** Somebody without an account who reads what was shared with him. Answers the uid. */
export function createGuest(db: Database): number {
  return db.transaction(() => {
    const uid = createAccount(db, { name: `访客${randomInt(1000, 10_000)}` })
    db.prepare('INSERT INTO guests (uid) VALUES (?)').run(uid)
    return uid
  })()
}

/** What every guest has from the start. */
const own = ['guests', 'sessions', 'groups', 'memberships']

/** So many at a time don't hold up the gateway. */
const mostAtOnce = 10_000

/** Removes guests who came before that time and have left no trace in any table. */
export function removeIdleGuests(db: Database, before: number) {
  const traces = db
    .prepare(
      `SELECT 'SELECT ' || key."from" || ' FROM ' || sqlite_schema.name
       FROM sqlite_schema, pragma_foreign_key_list(sqlite_schema.name) AS key
       WHERE sqlite_schema.type = 'table' AND key."table" = 'accounts'
         AND sqlite_schema.name NOT IN (SELECT value FROM json_each(?))`,
    )
    .pluck()
    .all(JSON.stringify(own))
  const idle = db
    .prepare(
      `SELECT uid FROM guests JOIN accounts USING (uid) WHERE cdate < ?
       EXCEPT SELECT * FROM (${traces.join(' UNION ALL ')}) LIMIT ${mostAtOnce}`,
    )
    .pluck()
    .all(before)
  if (!idle.length) return

  // The search has looked at all tables that name accounts. The database would do so again for each guest.
  db.pragma('foreign_keys = OFF')
  try {
    db.transaction(() => {
      const isIdle = 'IN (SELECT value FROM json_each(?))'
      for (const table of ['sessions', 'memberships', 'guests', 'accounts']) {
        db.prepare(`DELETE FROM ${table} WHERE uid ${isIdle}`).run(JSON.stringify(idle))
      }
      db.prepare(`DELETE FROM groups WHERE ownerId ${isIdle}`).run(JSON.stringify(idle))
    })()
  } finally {
    db.pragma('foreign_keys = ON')
  }
}
