import { createHash, randomBytes } from 'node:crypto'
import type { Database } from 'better-sqlite3'

const lifetime = 90 * 24 * 60 * 60 * 1000

/** Answers the token. Only its digest is kept, so the data folder lets nobody in. */
export function startSession(db: Database, uid: number): string {
  const token = randomBytes(32).toString('base64url')
  db.prepare('DELETE FROM sessions WHERE expires <= ?').run(Date.now())
  db.prepare('INSERT INTO sessions (digest, uid, expires) VALUES (?, ?, ?)').run(
    digestToken(token),
    uid,
    Date.now() + lifetime,
  )
  return token
}

/** A guest is no user: see `findGuest`. */
export function findSessionUser(db: Database, token: string): number | undefined {
  return db
    .prepare(
      'SELECT uid FROM sessions WHERE digest = ? AND expires > ? AND uid NOT IN (SELECT uid FROM guests)',
    )
    .pluck()
    .get(digestToken(token), Date.now()) as number | undefined
}

/** Who reads shared links with this session. */
export function findGuest(db: Database, token: string): number | undefined {
  return db
    .prepare('SELECT uid FROM sessions JOIN guests USING (uid) WHERE digest = ? AND expires > ?')
    .pluck()
    .get(digestToken(token), Date.now()) as number | undefined
}

/** All but the one given. */
export function endSessions(db: Database, uid: number, except: string) {
  db.prepare('DELETE FROM sessions WHERE uid = ? AND digest != ?').run(uid, digestToken(except))
}

interface OpenedMaterial {
  id: number
  /** As it was then. */
  etag: string
}

export function noteOpenedMaterial(db: Database, token: string, { id, etag }: OpenedMaterial) {
  const update = db.prepare('UPDATE sessions SET openedMaterial = ?, openedEtag = ? WHERE digest = ?')
  update.run(id, etag, digestToken(token))
}

/** The last one that this session opened and may change. */
export function openedMaterial(db: Database, token: string): OpenedMaterial | undefined {
  const select = db.prepare(
    `SELECT openedMaterial AS id, openedEtag AS etag FROM sessions
     WHERE digest = ? AND openedMaterial IS NOT NULL`,
  )
  return select.get(digestToken(token)) as OpenedMaterial | undefined
}

export const digestToken = (token: string) => createHash('sha256').update(token).digest('hex')
