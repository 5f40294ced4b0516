import type { Database } from 'better-sqlite3'

/** Call it with the tags of a material that the user views or favours: recommendations follow from them. */
export function noteActionTags(db: Database, uid: number, tags: string[]) {
  const note = db.prepare(
    `INSERT INTO actionTags (uid, tag, weight, edate) VALUES (?, ?, 1, ?)
     ON CONFLICT DO UPDATE SET weight = weight + 1, edate = excluded.edate`,
  )
  db.transaction(() => {
    for (const tag of tags) note.run(uid, tag, Date.now())
  })()
}

export function actionTagsOf(db: Database, uid: number): { tag: string; weight: number; edate: number }[] {
  return db
    .prepare('SELECT tag, weight, edate FROM actionTags WHERE uid = ? ORDER BY weight DESC, edate DESC')
    .all(uid) as { tag: string; weight: number; edate: number }[]
}
