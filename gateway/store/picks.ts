/*
 * Stores a user's picked material and reads it back as a bare id, undefined when the user has no
 * row.
 */
import type { Database } from 'better-sqlite3'

export function pickMaterial(db: Database, uid: number, materialId: number) {
  db.prepare('INSERT OR REPLACE INTO picks (uid, materialId) VALUES (?, ?)').run(uid, materialId)
}

export function pickedMaterial(db: Database, uid: number): number | undefined {
  return db.prepare('SELECT materialId FROM picks WHERE uid = ?').pluck().get(uid) as number | undefined
}
