import { chmodSync, closeSync, existsSync, openSync } from 'node:fs'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { migrations } from './migrations'

export function openDatabase(folder: string): Database.Database {
  const path = join(folder, 'gateway.sqlite')
  keepPrivate(folder, path)
  const db = new Database(path)
  db.pragma('journal_mode = WAL')
  db.pragma('foreign_keys = ON')
  db.transaction(() => {
    const done = db.pragma('user_version', { simple: true }) as number
    for (const migration of migrations.slice(done)) db.exec(migration)
    db.pragma(`user_version = ${Math.max(done, migrations.length)}`)
  }).immediate()
  return db
}

/** Only the owner of the data may read them, also where an earlier version has let others. */
function keepPrivate(folder: string, path: string) {
  // The files that the database makes beside this one get its rights.
  closeSync(openSync(path, 'a', 0o600))
  try {
    chmodSync(folder, 0o700)
    for (const file of [path, `${path}-wal`, `${path}-shm`]) if (existsSync(file)) chmodSync(file, 0o600)
  } catch (error) {
    // Some file systems know no rights, and a folder may be somebody else's.
    console.error(`Others may be able to read the data: ${(error as Error).message}`)
  }
}
