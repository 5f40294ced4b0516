import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { addNote, type Party, removeMessages, renewNote } from './conversations'
import { findGroup } from './groups'

export interface Track {
  /** The user who sees the event; for a company every member does. */
  uid: number
  groupId: number | null
  /** Who did it, or whom it is about. */
  personId: number
  eventCode: string
  content: string
  bizType: number
  bizId: number
  bizName?: string
  bizCover?: string
}

export const remarkSubject = 90

/** Only companies have conversations of their own. */
export function partyOf(db: Database, { uid, groupId }: Pick<Track, 'uid' | 'groupId'>): Party {
  const group = groupId === null ? undefined : findGroup(db, groupId)
  return group?.type === UserGroupConstants.Type.COMPANY.value() ? { gid: group.id, uid: 0 } : { gid: 0, uid }
}

export function addTrack(db: Database, { personId, ...track }: Track & { cdate?: number }) {
  const { uid, groupId, ...content } = track
  // Nobody has to be told what he noted himself.
  const isRead = content.bizType === remarkSubject
  addNote(db, partyOf(db, { uid, groupId }), personId, { ...content, author: personId, isRead })
}

/** Of what people do again and again, one line stays, with how often they did it. */
export function renewTrack(db: Database, track: Track) {
  const former = db
    .prepare(
      `SELECT id FROM messages WHERE bizType = @bizType AND bizId = @bizId AND author = @personId
       AND eventCode = @eventCode`,
    )
    .pluck()
    .get(track) as number | undefined
  if (former) renewNote(db, former, partyOf(db, track), track.personId, track.content)
  else addTrack(db, track)
}

/** Who did this to the subject, the latest first. */
export function peopleOfTracks(
  db: Database,
  { bizType, bizId, eventCode }: Pick<Track, 'bizType' | 'bizId' | 'eventCode'>,
): { personId: number; cdate: number }[] {
  return db
    .prepare(
      `SELECT author AS personId, max(cdate) AS cdate FROM messages
       WHERE bizType = ? AND bizId = ? AND eventCode = ? GROUP BY author ORDER BY cdate DESC`,
    )
    .all(bizType, bizId, eventCode) as { personId: number; cdate: number }[]
}

export function saveTrackContent(db: Database, bizType: number, bizId: number, content: string) {
  db.prepare('UPDATE messages SET content = ? WHERE bizType = ? AND bizId = ?').run(content, bizType, bizId)
}

export function removeTracks(db: Database, bizType: number, bizId: number) {
  const select = db.prepare('SELECT id FROM messages WHERE bizType = ? AND bizId = ?').pluck()
  removeMessages(db, select.all(bizType, bizId) as number[])
}
