import type { Database } from 'better-sqlite3'
import { RepositoryConstant } from '@/constants/RepositoryConstant'
import { RepositoryTagConstant } from '@/constants/RepositoryTagConstant'

const { PIC, VIDEO } = RepositoryConstant.Type
const { FACE, CREATOR, MOMENT } = RepositoryTagConstant.Type

export const picture = PIC.value()
export const video = VIDEO.value()

/** The id of a group, or with a minus the uid of the person whose own the library is. */
export type LibraryId = number

export const libraryOf = (groupId: number, uid: number): LibraryId => groupId || -uid

export type MediaTag = [type: number, word: string]

/** In pixels of the picture. */
export interface Face {
  name: string
  left: number
  top: number
  width: number
  height: number
}

export interface MediaRecord {
  id: number
  library: LibraryId
  type: number
  etag: string
  digest: string | null
  key: string
  /** Key of a video's first frame. */
  cover: string | null
  /** Of a video, in seconds. */
  duration: number | null
  creator: number
  nativeDate: number
  isMeant: boolean
  address: string
  tags: MediaTag[]
  faces: Face[]
}

export type NewMedia = Omit<MediaRecord, 'id' | 'address' | 'tags' | 'faces'> &
  Partial<Pick<MediaRecord, 'address' | 'tags' | 'faces'>>

export function readMedia(row: unknown): MediaRecord {
  const record = row as Record<keyof MediaRecord, never>
  return {
    ...(record as object as MediaRecord),
    isMeant: Boolean(record.isMeant),
    tags: JSON.parse(record.tags),
    faces: JSON.parse(record.faces),
  }
}

export function findMediaById(db: Database, id: number): MediaRecord | undefined {
  const row = db.prepare('SELECT * FROM mediaRecords WHERE id = ? AND isDeleted = 0').get(id)
  return row ? readMedia(row) : undefined
}

/**
 * Each file is in a library once. Uploaded again on purpose, it returns if it was deleted, and has the new tags
 * besides its own; a cover that needs the same file changes nothing.
 */
export function addMedia(db: Database, media: NewMedia, now = Date.now()) {
  db.transaction(() => {
    const former = db
      .prepare('SELECT * FROM mediaRecords WHERE library = ? AND digest = ?')
      .get(media.library, media.digest)
    if (former) return void (media.isMeant && renewMedia(db, readMedia(former), media, now))

    const record = { address: '', tags: [], faces: [], ...media, nativeDate: freeDate(db, media) }
    const { lastInsertRowid } = db
      .prepare(
        `INSERT INTO mediaRecords
           (library, type, etag, digest, key, cover, duration, creator, nativeDate, isMeant, address, tags, faces)
         VALUES
           (@library, @type, @etag, @digest, @key, @cover, @duration, @creator, @nativeDate, @isMeant, @address,
            @tags, @faces)`,
      )
      .run({
        ...record,
        isMeant: Number(record.isMeant),
        tags: JSON.stringify(record.tags),
        faces: JSON.stringify(record.faces),
      })
    link(db, { ...record, id: Number(lastInsertRowid) }, now)
  })()
}

/** Of a file whose bytes were not known when it got into the libraries. */
export function noteDigest(db: Database, key: string, digest: string) {
  db.prepare('UPDATE OR IGNORE mediaRecords SET digest = ? WHERE digest IS NULL AND key = ?').run(digest, key)
}

function renewMedia(
  db: Database,
  former: MediaRecord,
  { etag, key, cover, tags = [] }: NewMedia,
  now: number,
) {
  unlink(db, former)
  const known = new Set(former.tags.map(String))
  const record = { ...former, tags: [...former.tags, ...tags.filter((tag) => !known.has(String(tag)))] }
  // The phone finds the first frame that it keeps of a video by the id of its last upload.
  db.prepare(
    `UPDATE mediaRecords SET isDeleted = 0, isMeant = 1, etag = ?, key = ?, cover = ?, tags = ? WHERE id = ?`,
  ).run(etag, key, cover, JSON.stringify(record.tags), record.id)
  link(db, record, now)
}

/** The time itself, or the first one after it that no other record of the library has. */
function freeDate(db: Database, { library, nativeDate }: NewMedia): number {
  const isTaken = db.prepare('SELECT 1 FROM mediaRecords WHERE library = ? AND nativeDate = ?')
  if (!isTaken.get(library, nativeDate)) return nativeDate
  return db
    .prepare(
      `SELECT nativeDate + 1 FROM mediaRecords AS taken WHERE library = @library AND nativeDate >= @nativeDate
         AND NOT EXISTS
           (SELECT 1 FROM mediaRecords WHERE library = @library AND nativeDate = taken.nativeDate + 1)
       ORDER BY nativeDate LIMIT 1`,
    )
    .pluck()
    .get({ library, nativeDate }) as number
}

/** The files stay: materials may show them. */
export function deleteMedia(db: Database, records: MediaRecord[]) {
  const mark = db.prepare('UPDATE mediaRecords SET isDeleted = 1 WHERE id = ?')
  db.transaction(() => {
    for (const record of records) {
      mark.run(record.id)
      unlink(db, record)
    }
  })()
}

/** A time in which something happened. It holds whatever was taken then, also what is added later. */
export function addMoment(db: Database, library: LibraryId, title: string, dateMin: number, dateMax: number) {
  db.prepare(
    `INSERT INTO mediaTags (library, type, value, cdate, edate, dateMin, dateMax) VALUES (?, ?, ?, ?, ?, ?, ?)`,
  ).run(library, MOMENT.value(), title, Date.now(), dateMin, dateMin, dateMax)
}

function link(db: Database, record: MediaRecord, now: number) {
  const { id, library, nativeDate, creator, tags, faces } = record
  const words: MediaTag[] = [
    ...tags,
    ...faces.map(({ name }): MediaTag => [FACE.value(), name]),
    [CREATOR.value(), String(creator)],
  ]
  const use = db
    .prepare(
      `INSERT INTO mediaTags (library, type, value, cdate, edate) VALUES (@library, @type, @value, @now, @now)
       ON CONFLICT DO UPDATE SET edate = max(edate, @now) RETURNING id`,
    )
    .pluck()
  const tagIds = words.map(([type, value]) => use.get({ library, type, value, now }))
  const moments = db
    .prepare('SELECT id FROM mediaTags WHERE library = ? AND type = ? AND ? BETWEEN dateMin AND dateMax')
    .pluck()
    .all(library, MOMENT.value(), nativeDate)
  const add = db.prepare('INSERT OR IGNORE INTO taggedMedia (tagId, nativeDate, recordId) VALUES (?, ?, ?)')
  const count = db.prepare('UPDATE mediaTags SET num = num + 1 WHERE id = ?')
  for (const tagId of [...tagIds, ...moments]) if (add.run(tagId, nativeDate, id).changes) count.run(tagId)
}

function unlink(db: Database, { id }: MediaRecord) {
  const tagIds = db.prepare('DELETE FROM taggedMedia WHERE recordId = ? RETURNING tagId').pluck().all(id)
  const count = db.prepare('UPDATE mediaTags SET num = num - 1 WHERE id = ?')
  for (const tagId of tagIds) count.run(tagId)
}
