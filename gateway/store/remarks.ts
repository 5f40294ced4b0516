import type { Database } from 'better-sqlite3'
import type { Page } from '../lists'
import { addTrack, remarkSubject, removeTracks, saveTrackContent } from './tracks'

export interface Remark {
  id: number
  creator: number
  /** Null for one that the user keeps for himself. */
  groupId: number | null
  personId: number
  content: string
  cdate: number
}

export const remarkOrder = { id: 'id', cdate: 'cdate' }

/** Remarks also stand among what the customer did. */
export function addRemark(
  db: Database,
  { cdate = Date.now(), ...remark }: Omit<Remark, 'id' | 'cdate'> & { cdate?: number },
): number {
  return db.transaction(() => {
    const { lastInsertRowid } = db
      .prepare(
        `INSERT INTO remarks (creator, groupId, personId, content, cdate)
         VALUES (@creator, @groupId, @personId, @content, @cdate)`,
      )
      .run({ ...remark, cdate })
    const id = Number(lastInsertRowid)
    const { creator: uid, groupId, personId, content } = remark
    addTrack(db, {
      uid,
      groupId,
      personId,
      content,
      cdate,
      eventCode: 'logs.remark',
      bizType: remarkSubject,
      bizId: id,
    })
    return id
  })()
}

export function findRemark(db: Database, id: number): Remark | undefined {
  return db.prepare('SELECT * FROM remarks WHERE id = ?').get(id) as Remark | undefined
}

export function saveRemark(db: Database, id: number, content: string) {
  db.transaction(() => {
    db.prepare('UPDATE remarks SET content = ? WHERE id = ?').run(content, id)
    saveTrackContent(db, remarkSubject, id, content)
  })()
}

export function removeRemark(db: Database, id: number) {
  db.transaction(() => {
    db.prepare('DELETE FROM remarks WHERE id = ?').run(id)
    removeTracks(db, remarkSubject, id)
  })()
}

/** All that a group's members wrote about a person, or what the user noted for himself. */
export function remarksAbout(
  db: Database,
  { personId, groupId, uid }: { personId: number; groupId: number | null; uid: number },
  order: string,
  page: Page,
): Remark[] {
  return db
    .prepare(
      `SELECT * FROM remarks WHERE personId = @personId AND groupId IS @groupId
         AND (groupId IS NOT NULL OR creator = @uid)
       ORDER BY ${order} LIMIT @limit OFFSET @offset`,
    )
    .all({ personId, groupId, uid, ...page }) as Remark[]
}
