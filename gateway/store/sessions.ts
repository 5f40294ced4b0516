import { createHash, randomBytes } from 'node:crypto'
import type { Database } from 'better-sqlite3'

const lifetime = 90 * 24 * 60 * 60 * 1000

/** Answers the token. Only its digest is kept, so the data folder lets nobody in. */
export function startSession(db: Database, uid: number): string {
  const token = randomBytes(32).toString('base64url')
  db.prepare('DELETE FROM sessions WHERE expires <= ?').run(Date.now())
  db.prepare('INSERT INTO sessions (digest, uid, expires) VALUES (?, ?, ?)').run(
    digest(token),
    uid,
    Date.now() + lifetime,
  )
  return token
}

export function findSessionUser(db: Database, token: string): number | undefined {
  return db
    .prepare('SELECT uid FROM sessions WHERE digest = ? AND expires > ?')
    .pluck()
    .get(digest(token), Date.now()) as number | undefined
}

const digest = (token: string) => createHash('sha256').update(token).digest('hex')
