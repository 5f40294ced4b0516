import type { Database } from 'better-sqlite3'
import { isIndividualGroup, rootGroupsOf } from './groups'

/**
 * A finished upload. Materials and the media library are made of these records: they copy what they need, so that
 * an upload itself never changes.
 */
export interface Upload {
  id: number
  uid: number
  /** The company or social group that was the current one; 0 is the user's own space. */
  groupId: number
  /** As the user's phone calls the file. */
  name: string
  /** The MD5 of the bytes; of what came through the video service, the video's id. */
  etag: string
  /** Where the file lies in the object store. */
  key: string
  size: number
  /** Of a PDF that can be read; of anything else null. */
  pageTotal: number | null
  /** Key of a video's first frame. */
  cover: string | null
  /** Of a video, in seconds. */
  duration: number | null
  width: number | null
  height: number | null
  /** The file that this one replaces, by its etag. */
  editEtag: string | null
  /** Further fields of the form, such as `tag`, `ownerGid` and `isSaveToResource`: what the sender asks for, no right to it. */
  fields: Record<string, string>
  cdate: number
}

export type NewUpload = Pick<Upload, 'uid' | 'groupId' | 'name' | 'etag' | 'key' | 'size'> &
  Partial<Omit<Upload, 'id' | 'cdate'>>

/** Answers the id. */
export function recordUpload(db: Database, upload: NewUpload): number {
  // Some senders put their session among the fields, and whoever reads the database must not get in with it.
  const { session: _session, ...fields } = upload.fields ?? {}
  const row = {
    pageTotal: null,
    cover: null,
    duration: null,
    width: null,
    height: null,
    editEtag: null,
    ...upload,
    fields: JSON.stringify(fields),
    cdate: Date.now(),
  }
  const { lastInsertRowid } = db
    .prepare(
      `INSERT INTO uploads
         (uid, groupId, name, etag, key, size, pageTotal, cover, duration, width, height, editEtag, fields, cdate)
       VALUES
         (@uid, @groupId, @name, @etag, @key, @size, @pageTotal, @cover, @duration, @width, @height, @editEtag,
          @fields, @cdate)`,
    )
    .run(row)
  return Number(lastInsertRowid)
}

/** The newest upload with this etag, of one user or of all. */
export function findUpload(db: Database, etag: string, uid?: number): Upload | undefined {
  return readUpload(
    db
      .prepare('SELECT * FROM uploads WHERE etag = ? AND uid = ifnull(?, uid) ORDER BY id DESC LIMIT 1')
      .get(etag, uid ?? null),
  )
}

export function findUploadByKey(db: Database, key: string): Upload | undefined {
  return readUpload(db.prepare('SELECT * FROM uploads WHERE key = ? ORDER BY id DESC LIMIT 1').get(key))
}

function readUpload(row: unknown): Upload | undefined {
  if (!row) return undefined
  const upload = row as Omit<Upload, 'fields'> & { fields: string }
  return { ...upload, fields: JSON.parse(upload.fields) }
}

/** Files go to the group that came along with them, else to the current one; without one that the user belongs to they are his own. */
export function uploadGroupId(
  db: Database,
  uid: number,
  currentGroup?: number,
  { ownerGid }: Record<string, string> = {},
): number {
  const groupId = Number(ownerGid) || currentGroup
  const group = rootGroupsOf(db, uid).find(({ id }) => id === groupId)
  return !group || isIndividualGroup(group) ? 0 : group.id
}
