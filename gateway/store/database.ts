import { join } from 'node:path'
import Database from 'better-sqlite3'
import { migrations } from './migrations'

export function openDatabase(folder: string): Database.Database {
  const db = new Database(join(folder, 'gateway.sqlite'))
  db.pragma('journal_mode = WAL')
  db.pragma('foreign_keys = ON')
  db.transaction(() => {
    const done = db.pragma('user_version', { simple: true }) as number
    for (const migration of migrations.slice(done)) db.exec(migration)
    db.pragma(`user_version = ${Math.max(done, migrations.length)}`)
  }).immediate()
  return db
}
