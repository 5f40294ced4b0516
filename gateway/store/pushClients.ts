import type { Database } from 'better-sqlite3'

/** A phone gets the notifications of the account that used it last. */
export function bindPushClient(db: Database, clientId: string, uid: number) {
  db.prepare('INSERT OR REPLACE INTO pushClients (clientId, uid, edate) VALUES (?, ?, ?)').run(
    clientId,
    uid,
    Date.now(),
  )
}
