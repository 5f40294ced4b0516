import { randomBytes } from 'node:crypto'
import type { Database } from 'better-sqlite3'

export interface Activity {
  id: number
  ownerId: number
  name: string
  description: string
  startTime: number
  endTime: number
  /** JSON text with pictures and the place. */
  data: string
}

export function createActivity(db: Database, activity: Omit<Activity, 'id'>) {
  db.prepare(
    `INSERT INTO activities (ownerId, name, description, startTime, endTime, data)
     VALUES (@ownerId, @name, @description, @startTime, @endTime, @data)`,
  ).run(activity)
}

export function findActivity(db: Database, id: number): Activity | undefined {
  return db.prepare('SELECT * FROM activities WHERE id = ?').get(id) as Activity | undefined
}

/** The token stands in the links that a user shares with one customer, so it stays the same for the two. */
export function invitationToken(db: Database, uid: number, inviteeUid: number): string {
  db.prepare('INSERT OR IGNORE INTO invitations (uid, inviteeUid, token) VALUES (?, ?, ?)').run(
    uid,
    inviteeUid,
    randomBytes(12).toString('hex'),
  )
  const select = db.prepare('SELECT token FROM invitations WHERE uid = ? AND inviteeUid = ?')
  return select.pluck().get(uid, inviteeUid) as string
}
