import { type DBSchema, type IDBPDatabase, openDB } from 'idb'
import type { DownloadTask } from './downloader'
import type { StoredFile } from './files'

export interface PhoneDatabase extends DBSchema {
  files: { key: string; value: StoredFile }
  downloads: { key: number; value: DownloadTask }
}

let database: Promise<IDBPDatabase<PhoneDatabase>> | undefined

/** What the phone keeps besides small texts. Both programs open the same one. */
export function openDatabase(): Promise<IDBPDatabase<PhoneDatabase>> {
  database ??= openDB<PhoneDatabase>('phone', 1, {
    upgrade(db) {
      db.createObjectStore('files', { keyPath: 'path' })
      db.createObjectStore('downloads', { keyPath: 'id', autoIncrement: true })
    },
    terminated: () => (database = undefined),
  }).catch((error) => {
    database = undefined
    throw error
  })
  return database
}
