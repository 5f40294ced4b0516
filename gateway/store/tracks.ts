import type { Database } from 'better-sqlite3'

export interface Track {
  /** The user who sees the event; for a group every member does. */
  uid: number
  groupId: number | null
  /** Who did it, or whom it is about. */
  personId: number
  eventCode: string
  content: string
  bizType: number
  bizId: number
}

export const remarkSubject = 90

export function addTrack(db: Database, track: Track & { cdate?: number }) {
  db.prepare(
    `INSERT INTO tracks (uid, groupId, personId, eventCode, content, bizType, bizId, cdate)
     VALUES (@uid, @groupId, @personId, @eventCode, @content, @bizType, @bizId, @cdate)`,
  ).run({ cdate: Date.now(), ...track })
}

/** Of what people do again and again, one line stays, with how often they did it. */
export function renewTrack(db: Database, track: Track) {
  const { changes } = db
    .prepare(
      `UPDATE tracks SET count = count + 1, cdate = @now, content = @content
       WHERE bizType = @bizType AND bizId = @bizId AND personId = @personId AND eventCode = @eventCode`,
    )
    .run({ ...track, now: Date.now() })
  if (!changes) addTrack(db, track)
}

/** Who did this to the subject, the latest first. */
export function peopleOfTracks(
  db: Database,
  { bizType, bizId, eventCode }: Pick<Track, 'bizType' | 'bizId' | 'eventCode'>,
): { personId: number; cdate: number }[] {
  return db
    .prepare(
      `SELECT personId, max(cdate) AS cdate FROM tracks
       WHERE bizType = ? AND bizId = ? AND eventCode = ? GROUP BY personId ORDER BY cdate DESC`,
    )
    .all(bizType, bizId, eventCode) as { personId: number; cdate: number }[]
}

export function saveTrackContent(db: Database, bizType: number, bizId: number, content: string) {
  db.prepare('UPDATE tracks SET content = ? WHERE bizType = ? AND bizId = ?').run(content, bizType, bizId)
}

export function removeTracks(db: Database, bizType: number, bizId: number) {
  db.prepare('DELETE FROM tracks WHERE bizType = ? AND bizId = ?').run(bizType, bizId)
}
