import type { Database } from 'better-sqlite3'

/** Words that the search page offers: what people look for, and tags. */
export function searchWordsOf(db: Database, uid: number): { isTag: number; word: string }[] {
  return db.prepare('SELECT isTag, word FROM searchWords WHERE uid = ? ORDER BY rowid').all(uid) as {
    isTag: number
    word: string
  }[]
}

export function addSearchWord(db: Database, uid: number, word: string, isTag: boolean) {
  db.prepare('INSERT OR IGNORE INTO searchWords (uid, isTag, word) VALUES (?, ?, ?)').run(
    uid,
    Number(isTag),
    word,
  )
}
