import { randomBytes } from 'node:crypto'
import type { Database } from 'better-sqlite3'
import { digestToken, startSession } from './sessions'

export interface Device {
  clientId: string
  /** JSON text that tells the device what to play. */
  control: string
}

/** Signs a screen or browser in and answers its session. It is listed as long as that lasts. */
export function addDevice(db: Database, uid: number, groupId: number): { clientId: string; session: string } {
  return db.transaction(() => {
    const session = startSession(db, uid)
    const clientId = randomBytes(6).toString('hex')
    db.prepare('INSERT INTO devices (clientId, session, uid, groupId) VALUES (?, ?, ?, ?)').run(
      clientId,
      digestToken(session),
      uid,
      groupId,
    )
    return { clientId, session }
  })()
}

export function devicesOf(db: Database, uid: number, clientId?: string): Device[] {
  return db
    .prepare(
      `SELECT clientId, control FROM devices JOIN sessions ON sessions.digest = devices.session
       WHERE devices.uid = @uid AND sessions.expires > @now AND (@clientId IS NULL OR clientId = @clientId)
       ORDER BY sessions.expires DESC`,
    )
    .all({ uid, now: Date.now(), clientId: clientId ?? null }) as Device[]
}

/** The group in which the device with this session works; none for the session of an app. */
export function deviceGroup(db: Database, session: string): number | undefined {
  const select = db.prepare('SELECT groupId FROM devices WHERE session = ?').pluck()
  return select.get(digestToken(session)) as number | undefined
}

export function controlDevice(db: Database, clientId: string, control: string) {
  db.prepare('UPDATE devices SET control = ? WHERE clientId = ?').run(control, clientId)
}
