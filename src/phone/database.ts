import type { DBSchema, IDBPDatabase } from 'idb'
import type { DownloadTask } from './downloader'
import type { StoredFile } from './files'

export interface PhoneDatabase extends DBSchema {
  files: { key: string; value: StoredFile }
  downloads: { key: number; value: DownloadTask }
  /** Parts of unsaved work, by the draft's key and the part's name. */
  drafts: { key: [draft: string, part: string]; value: unknown }
}

let database: Promise<IDBPDatabase<PhoneDatabase>> | undefined

/** What the phone keeps besides small texts. Both programs open the same one. */
export function openDatabase(): Promise<IDBPDatabase<PhoneDatabase>> {
  database ??= open().catch((error) => {
    database = undefined
    throw error
  })
  return database
}

async function open() {
  const { openDB } = await import('idb')
  return openDB<PhoneDatabase>('phone', 2, {
    upgrade(db, from) {
      if (from < 1) {
        db.createObjectStore('files', { keyPath: 'path' })
        db.createObjectStore('downloads', { keyPath: 'id', autoIncrement: true })
      }
      if (from < 2) db.createObjectStore('drafts')
    },
    terminated: () => (database = undefined),
  })
}
