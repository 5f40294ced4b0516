import type { Database } from 'better-sqlite3'

/** Keeps what happened for a user while none of his devices is connected. */
export function keepEvent(db: Database, uid: number, event: unknown) {
  db.prepare('INSERT INTO waitingEvents (uid, event) VALUES (?, ?)').run(uid, JSON.stringify(event))
}

/** Hands the events over, oldest first: they are not kept any longer. */
export function takeEvents(db: Database, uid: number): unknown[] {
  return db
    .prepare('DELETE FROM waitingEvents WHERE uid = ? RETURNING id, event')
    .all(uid)
    .map((row) => row as { id: number; event: string })
    .sort((one, other) => one.id - other.id)
    .map(({ event }) => JSON.parse(event))
}
