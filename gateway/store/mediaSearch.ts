import type { Database } from 'better-sqlite3'
import { RepositoryTagConstant } from '@/constants/RepositoryTagConstant'
import type { Page } from '../lists'
import { type LibraryId, type MediaRecord, readMedia } from './mediaRecords'

const { CREATOR } = RepositoryTagConstant.Type

export interface MediaSearch {
  library: LibraryId
  /** Strangers see what was put into the library on purpose. */
  isMeant?: boolean
  /** Both kinds without one. */
  type?: number
  /** Records with this tag. */
  tagId?: number
  /** Records with any of these tags. */
  anyTagIds?: number[]
  /** Times in milliseconds, both included. */
  from?: number
  until?: number
}

export interface NamedMedia extends MediaRecord {
  creatorName: string
}

/** A day, month or year in which something was taken. */
export interface TimeBucket {
  start: number
  /** Its last millisecond. */
  end: number
  /** The newest first. */
  records: NamedMedia[]
}

export type TimeUnit = 'DAY' | 'MONTH' | 'YEAR'

export interface SearchedTag {
  id: number
  type: number
  value: string
  num: number
  cdate: number
  dateMin: number | null
  dateMax: number | null
  /** Of a creator. */
  name: string | null
}

/** Tags that many records carry are merged by date as they are read. More of them would make a query too long. */
const mergedTags = 50

export function findMedia(
  db: Database,
  search: MediaSearch,
  page: Page,
  /** By `nativeDate`. */
  order = 'nativeDate desc',
): NamedMedia[] {
  const { sql, values } = selectDates(search)
  return db
    .prepare(
      `SELECT mediaRecords.*, accounts.name AS creatorName
       FROM (${sql} ORDER BY ${order} LIMIT @limit OFFSET @offset) AS found
       JOIN mediaRecords ON mediaRecords.library = @library AND mediaRecords.nativeDate = found.nativeDate
       JOIN accounts ON uid = creator
       ORDER BY found.${order}`,
    )
    .all({ ...values, ...page })
    .map((row) => readMedia(row) as NamedMedia)
}

export function countMedia(db: Database, search: MediaSearch): number {
  const { library: _library, anyTagIds = [], ...further } = search
  if (anyTagIds.length === 1 && Object.values(further).every((value) => !value)) {
    return db.prepare('SELECT num FROM mediaTags WHERE id = ?').pluck().get(anyTagIds[0]) as number
  }
  const { sql, values } = selectDates(search)
  return db.prepare(`SELECT count(*) FROM (${sql})`).pluck().get(values) as number
}

/** The times tell the records of a library apart. */
function selectDates({ library, isMeant, type, tagId, anyTagIds, from = 0, until }: MediaSearch) {
  const values: Record<string, unknown> = {
    library,
    type,
    tagId,
    from,
    until: until ?? Number.MAX_SAFE_INTEGER,
  }
  const kept = [
    'library = @library AND isDeleted = 0',
    ...(isMeant ? ['isMeant = 1'] : []),
    ...(type ? ['type = @type'] : []),
  ].join(' AND ')
  const inTime = 'nativeDate BETWEEN @from AND @until'
  if (!tagId && !anyTagIds)
    return { sql: `SELECT nativeDate FROM mediaRecords WHERE ${kept} AND ${inTime}`, values }

  const isKept =
    isMeant || type ? ` AND EXISTS (SELECT 1 FROM mediaRecords WHERE id = recordId AND ${kept})` : ''
  const tagged = (condition: string) =>
    `SELECT nativeDate FROM taggedMedia WHERE ${condition} AND ${inTime}${isKept}`
  if (tagId && (!anyTagIds || anyTagIds.includes(tagId))) return { sql: tagged('tagId = @tagId'), values }

  const ids = anyTagIds ?? []
  values.others = JSON.stringify(ids.slice(mergedTags))
  if (tagId) {
    values.others = JSON.stringify(ids)
    const isFound = `EXISTS (SELECT 1 FROM taggedMedia AS other WHERE other.tagId IN (SELECT value FROM json_each(@others))
      AND (other.nativeDate, other.recordId) = (taggedMedia.nativeDate, taggedMedia.recordId))`
    return { sql: tagged(`tagId = @tagId AND ${isFound}`), values }
  }
  const parts = ids.slice(0, mergedTags).map((id, index) => {
    values[`tag${index}`] = id
    return tagged(`tagId = @tag${index}`)
  })
  return {
    sql: [...parts, tagged('tagId IN (SELECT value FROM json_each(@others))')].join(' UNION '),
    values,
  }
}

/**
 * From bucket to bucket, so that it takes no longer the more there are in one. Unless `isFull`, each holds its
 * newest record alone.
 */
export function findTimeBuckets(
  db: Database,
  { from = 0, until = Number.MAX_SAFE_INTEGER, ...search }: MediaSearch,
  { unit, order, isFull }: { unit: TimeUnit; order: 'asc' | 'desc'; isFull: boolean },
  { limit, offset }: Page,
): TimeBucket[] {
  const [earliest, latest] = (['asc', 'desc'] as const).map((order) => {
    const { sql } = selectDates(search)
    return db.prepare(`${sql} ORDER BY nativeDate ${order} LIMIT 1`).pluck()
  })
  const { values } = selectDates(search)
  const buckets: TimeBucket[] = []
  for (let number = 0; limit < 0 || number < offset + limit; number++) {
    const next = order === 'asc' ? earliest : latest
    const date = next.get({ ...values, from, until }) as number | undefined
    if (date === undefined) break
    const bucket = calendarUnit(date, unit)
    if (number >= offset) {
      const within = { from: Math.max(from, bucket.start), until: Math.min(until, bucket.end) }
      const page = { limit: isFull ? -1 : 1, offset: 0 }
      buckets.push({ ...bucket, records: findMedia(db, { ...search, ...within }, page) })
    }
    if (order === 'asc') from = bucket.end + 1
    else until = bucket.start - 1
  }
  return buckets
}

function calendarUnit(date: number, unit: TimeUnit) {
  const day = new Date(date)
  const [year, month, number] = [day.getFullYear(), day.getMonth(), day.getDate()]
  const [start, end] = {
    DAY: [new Date(year, month, number), new Date(year, month, number + 1)],
    MONTH: [new Date(year, month), new Date(year, month + 1)],
    YEAR: [new Date(year, 0), new Date(year + 1, 0)],
  }[unit]
  return { start: start.getTime(), end: end.getTime() - 1 }
}

const selectTags = `SELECT mediaTags.*, accounts.name FROM mediaTags
  LEFT JOIN accounts ON mediaTags.type = ${CREATOR.value()} AND uid = CAST(value AS INTEGER)
  WHERE library = @library AND num > 0`

/** Those of one kind that were used last come first. */
export function findMediaTags(
  db: Database,
  library: LibraryId,
  type: number,
  page: Page,
  order = 'mediaTags.edate DESC, id DESC',
): SearchedTag[] {
  return db
    .prepare(`${selectTags} AND mediaTags.type = @type ORDER BY ${order} LIMIT @limit OFFSET @offset`)
    .all({ library, type, ...page }) as SearchedTag[]
}

/** The tags of all kinds in which the text stands, the most frequent first. */
export function matchMediaTags(db: Database, library: LibraryId, text: string): SearchedTag[] {
  return db
    .prepare(
      `${selectTags} AND instr(lower(ifnull(accounts.name, value)), lower(@text)) ORDER BY num DESC, id`,
    )
    .all({ library, text }) as SearchedTag[]
}

/** Answers the id, if the library has such a tag. People know a creator by his uid and all others by their id. */
export function findMediaTag(
  db: Database,
  tag: { library: LibraryId; type: number; known: string },
): number | undefined {
  const column = tag.type === CREATOR.value() ? 'value' : 'id'
  return db
    .prepare(`SELECT id FROM mediaTags WHERE library = @library AND type = @type AND ${column} = @known`)
    .pluck()
    .get(tag) as number | undefined
}

/** What a tag is shown by. */
export function newestOf(db: Database, { library, id }: { library: LibraryId; id: number }): NamedMedia {
  return findMedia(db, { library, tagId: id }, { limit: 1, offset: 0 })[0]
}

/** The same bytes may lie in many libraries. */
export function findMediaByDigest(db: Database, digest: string): MediaRecord[] {
  return db
    .prepare('SELECT * FROM mediaRecords WHERE digest = ? AND isDeleted = 0')
    .all(digest)
    .map(readMedia)
}
