/*
 * Keeps the named folders of a user. Renaming and removing match on uid as well as id, so an id
 * that belongs to somebody else changes nothing and raises no error.
 */
import type { Database } from 'better-sqlite3'

export function foldersOf(db: Database, uid: number): { id: number; name: string }[] {
  return db.prepare('SELECT id, name FROM folders WHERE uid = ? ORDER BY id').all(uid) as {
    id: number
    name: string
  }[]
}

export function addFolder(db: Database, uid: number, name: string): number {
  // The driver types a new row's id as number or bigint, hence the conversion.
  const { lastInsertRowid } = db.prepare('INSERT INTO folders (uid, name) VALUES (?, ?)').run(uid, name)
  return Number(lastInsertRowid)
}

/** Answers whether the user has such a folder. */
export function renameFolder(db: Database, uid: number, id: number, name: string): boolean {
  return db.prepare('UPDATE folders SET name = ? WHERE id = ? AND uid = ?').run(name, id, uid).changes > 0
}

export function removeFolder(db: Database, uid: number, id: number) {
  db.prepare('DELETE FROM folders WHERE id = ? AND uid = ?').run(id, uid)
}
