import type { Database } from 'better-sqlite3'
import { AuthorizeConstants } from '@/constants/AuthorizeConstants'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { UserXGroupConstants } from '@/constants/UserXGroupConstants'
import type { Page } from '../lists'
import { splitTags } from './contactTags'

const { DISPLAY, CONVERTED, DEL } = MaterialConstants.Status
const { PUBLIC, PROTECTED, AUTHORIZE, PRIVATE } = MaterialConstants.Scope
const { ORLITH_MATERIAL_VIEW_MEMBER } = UserGroupConstants.Attribute
const { B_READ, B_SHARE, C_SHARE, B_EDIT_CONTENT, B_EDIT_SCOPE, B_DEL, ROOT } = AuthorizeConstants.Permission

export interface Material {
  id: number
  /** 0 for a user's own material. */
  ownerGid: number
  /** The user himself, or the owner of the group. */
  managerUid: number
  creator: number
  /** With its extension. */
  name: string
  /** The MD5 of the file, or the id of a video. */
  etag: string
  /** Where the file lies in the object store. */
  key: string
  size: number
  /** Of designs and of documents that can be shown page by page. */
  pageTotal: number | null
  scope: number
  status: number
  attribute: number
  rank: number
  pv: number
  favoNum: number
  cdate: number
  edate: number
  startTime: number | null
  endTime: number | null
  lng: number | null
  lat: number | null
  location: string
  cover: string
  /** Words joined by commas. */
  tag: string
  tagIndustry: string
  description: string
}

/** A material as one user finds it. */
export interface ReadMaterial extends Material {
  /** What he may do with it. */
  ipermission: number
  /** 1 favourite, 3 viewed; only when it was asked for. */
  userRelTypes?: number[]
}

const sum = (...bits: (typeof ROOT)[]) => bits.reduce((word, bit) => word + bit.value(), 0)

const member = sum(B_READ, B_SHARE)
const visitor = sum(B_READ, C_SHARE)
const maker = sum(B_READ, B_SHARE, C_SHARE, B_EDIT_CONTENT, B_EDIT_SCOPE, B_DEL)
const manager = maker + ROOT.value()

const isNamed = `EXISTS (
  SELECT 1 FROM materialReaders AS readers WHERE readers.materialId = m.id AND (
    NOT readers.isDepartment AND readers.readerId = @reader OR readers.isDepartment AND EXISTS (
      SELECT 1 FROM memberships WHERE memberships.groupId = readers.readerId AND memberships.uid = @reader
    )))`
const isForAll = 'NOT EXISTS (SELECT 1 FROM materialReaders WHERE materialId = m.id)'

/**
 * All materials with what @reader may do with them. With 0 a material does not exist for him. Every statement that
 * shows materials to somebody reads from here, so that none can forget the rights.
 */
export const materialsForReader = `(
  SELECT m.*, CASE
    WHEN m.status = ${DEL.value()} THEN 0
    WHEN m.managerUid = @reader OR role.type = ${UserXGroupConstants.Type.ADMIN.value()} THEN ${manager}
    WHEN m.creator = @reader AND role.type THEN ${maker}
    WHEN m.status NOT IN (${DISPLAY.value()}, ${CONVERTED.value()}) THEN 0
    WHEN role.type THEN
      CASE m.scope WHEN ${PRIVATE.value()} THEN 0
        WHEN ${AUTHORIZE.value()} THEN iif(${isForAll} OR ${isNamed}, ${member}, 0)
        ELSE ${member} END
    WHEN owner.attribute & ${ORLITH_MATERIAL_VIEW_MEMBER.value()} THEN 0
    WHEN m.scope IN (${PUBLIC.value()}, ${PROTECTED.value()}) THEN ${visitor}
    WHEN m.scope = ${AUTHORIZE.value()} AND ${isNamed} THEN ${visitor}
    ELSE 0 END AS ipermission
  FROM materials AS m
    LEFT JOIN memberships AS role ON role.groupId = m.ownerGid AND role.uid = @reader
    LEFT JOIN groups AS owner ON owner.id = m.ownerGid
)`

/** What @checkUid holds of a material. His history is for himself alone. */
export const relTypes = `(
  SELECT json_group_array(relType) FROM materialRelations
  WHERE uid = @checkUid AND materialId = material.id AND (uid = @reader OR relType = 1)
)`

export interface MaterialSearch {
  managerUid?: number
  managerUids?: number[]
  ownerGid?: number
  etag?: string
  scopes?: number[]
  /** Part of the file name. */
  fileName?: string
  /** Each has to occur in the name, the description or the tags. */
  keywords?: string[]
  /** All of them. */
  tags?: string[]
  /** Any of them. */
  anyTags?: { tag: string; weight: number }[]
  industryTags?: string[]
  /** Bits that all have to be set. */
  attributes?: number[]
  /** Bits of which none may be set. */
  noAttributes?: number[]
  /** Of the companies in this industry market. */
  marketUid?: number
}

const tagsOf = (isIndustry: 0 | 1) =>
  `SELECT tag FROM materialTags WHERE materialId = material.id AND isIndustry = ${isIndustry}`

type Conditions = Record<keyof MaterialSearch, string>

const conditions: Conditions = {
  managerUid: 'managerUid = @managerUid',
  managerUids: 'managerUid IN (SELECT value FROM json_each(@managerUids))',
  ownerGid: 'ownerGid = @ownerGid',
  etag: 'etag = @etag',
  scopes: 'scope IN (SELECT value FROM json_each(@scopes))',
  fileName: 'instr(lower(name), lower(@fileName))',
  keywords: `NOT EXISTS (SELECT 1 FROM json_each(@keywords)
    WHERE NOT instr(lower(name || ' ' || description || ' ' || material.tag), lower(value)))`,
  tags: `NOT EXISTS (SELECT 1 FROM json_each(@tags) WHERE value NOT IN (${tagsOf(0)}))`,
  anyTags: `material.id IN (SELECT materialId FROM materialTags
    WHERE NOT isIndustry AND tag IN (SELECT value ->> 'tag' FROM json_each(@anyTags)))`,
  industryTags: `material.id IN (SELECT materialId FROM materialTags
    WHERE isIndustry AND tag IN (SELECT value FROM json_each(@industryTags)))`,
  attributes: 'NOT EXISTS (SELECT 1 FROM json_each(@attributes) WHERE attribute & value != value)',
  noAttributes: 'NOT EXISTS (SELECT 1 FROM json_each(@noAttributes) WHERE attribute & value)',
  marketUid: 'managerUid IN (SELECT uid FROM partners WHERE carrierUid = @marketUid)',
}

/** The search as SQL behind `WHERE`, and the values that it needs. `others` replace the usual conditions. */
export function searchMaterials(search: MaterialSearch, others: Partial<Conditions> = {}) {
  const used = { ...conditions, ...others }
  const given = Object.entries(search).filter(([, value]) => value !== undefined)
  return {
    where: given.map(([name]) => `AND ${used[name as keyof MaterialSearch]}`).join(' '),
    values: Object.fromEntries(
      given.map(([name, value]) => [name, typeof value === 'object' ? JSON.stringify(value) : value]),
    ),
  }
}

/** Columns that a list can be ordered by. */
export const materialOrder = {
  id: 'material.id',
  rank: 'rank',
  edate: 'edate',
  cdate: 'cdate',
  pv: 'pv',
  name: 'name',
}

/** How well a material matches the tags of a search. */
export const byTagWeight = `(
  SELECT sum(value ->> 'weight') FROM json_each(@anyTags) WHERE value ->> 'tag' IN (${tagsOf(0)})
)`

const isListed = `ipermission & ${B_READ.value()} AND status > 0`

/** What the reader may read, without drafts. */
export function findMaterials(
  db: Database,
  reader: number,
  search: MaterialSearch,
  { order, page, checkUid }: { order: string; page: Page; checkUid?: number },
): ReadMaterial[] {
  const { where, values } = searchMaterials(search)
  return db
    .prepare(
      `SELECT material.*${checkUid ? `, ${relTypes} AS userRelTypes` : ''}
       FROM ${materialsForReader} AS material WHERE ${isListed} ${where}
       ORDER BY ${order} LIMIT @limit OFFSET @offset`,
    )
    .all({ reader, ...values, ...page, ...(checkUid && { checkUid }) })
    .map((row) => readMaterial(row)!)
}

export function countMaterials(db: Database, reader: number, search: MaterialSearch) {
  const { where, values } = searchMaterials(search)
  return db
    .prepare(
      `SELECT count(*) AS total, total(pv) AS pv FROM ${materialsForReader} AS material
       WHERE ${isListed} ${where}`,
    )
    .get({ reader, ...values }) as { total: number; pv: number }
}

/** Whatever its state; the rights say whether there is something for the reader. */
export function findMaterial(
  db: Database,
  reader: number,
  id: number,
  checkUid?: number,
): ReadMaterial | undefined {
  return readMaterial(
    db
      .prepare(
        `SELECT material.*${checkUid ? `, ${relTypes} AS userRelTypes` : ''}
         FROM ${materialsForReader} AS material WHERE material.id = @id`,
      )
      .get({ reader, id, ...(checkUid && { checkUid }) }),
  )
}

/** Drafts included, the newest first. */
export function findByEtag(db: Database, reader: number, etag: string, ownerGid?: number): ReadMaterial[] {
  return db
    .prepare(
      `SELECT * FROM ${materialsForReader} WHERE ipermission & ${B_READ.value()}
         AND etag = @etag AND ownerGid = ifnull(@ownerGid, ownerGid) ORDER BY id DESC`,
    )
    .all({ reader, etag, ownerGid: ownerGid ?? null })
    .map((row) => readMaterial(row)!)
}

export function readMaterial(row: unknown): ReadMaterial | undefined {
  if (!row) return undefined
  const material = row as ReadMaterial & { userRelTypes?: string }
  return material.userRelTypes === undefined
    ? material
    : { ...material, userRelTypes: JSON.parse(material.userRelTypes) }
}

type Given = 'ownerGid' | 'managerUid' | 'creator' | 'name' | 'etag' | 'key' | 'size'
export type NewMaterial = Pick<Material, Given> & Partial<Omit<Material, 'id' | Given>>

/** Answers the id. */
export function createMaterial(db: Database, material: NewMaterial): number {
  const now = Date.now()
  const row = {
    pageTotal: null,
    scope: PUBLIC.value(),
    status: DISPLAY.value(),
    attribute: 0,
    rank: 0,
    cdate: now,
    edate: now,
    startTime: null,
    endTime: null,
    lng: null,
    lat: null,
    location: '',
    cover: '',
    tag: '',
    tagIndustry: '',
    description: '',
    ...material,
  }
  const columns = Object.keys(row)
  return db.transaction(() => {
    const { lastInsertRowid } = db
      .prepare(
        `INSERT INTO materials (${columns.join()}) VALUES (${columns.map((name) => `@${name}`).join()})`,
      )
      .run(row)
    const id = Number(lastInsertRowid)
    saveTags(db, id, row)
    return id
  })()
}

/** The columns that a user's changes may reach. */
export type MaterialChanges = Partial<Omit<Material, 'id' | 'ownerGid' | 'managerUid' | 'creator' | 'cdate'>>

export function saveMaterial(db: Database, id: number, changes: MaterialChanges) {
  const changed = { edate: Date.now(), ...changes }
  const columns = Object.keys(changed)
  db.transaction(() => {
    db.prepare(
      `UPDATE materials SET ${columns.map((name) => `${name} = @${name}`).join()} WHERE id = @id`,
    ).run({
      ...changed,
      id,
    })
    if (changes.tag !== undefined || changes.tagIndustry !== undefined) {
      const stored = db.prepare('SELECT tag, tagIndustry FROM materials WHERE id = ?').get(id)
      saveTags(db, id, stored as Material)
    }
  })()
}

function saveTags(db: Database, id: number, { tag, tagIndustry }: Pick<Material, 'tag' | 'tagIndustry'>) {
  db.prepare('DELETE FROM materialTags WHERE materialId = ?').run(id)
  const insert = db.prepare(
    'INSERT OR IGNORE INTO materialTags (tag, isIndustry, materialId) VALUES (?, ?, ?)',
  )
  for (const word of splitTags(tag)) insert.run(word, 0, id)
  for (const word of splitTags(tagIndustry)) insert.run(word, 1, id)
}

export interface Readers {
  uids?: number[]
  departmentIds?: number[]
}

/** Empty lists change nothing: every save sends them. */
export function nameReaders(db: Database, materialId: number, { uids = [], departmentIds = [] }: Readers) {
  const insert = db.prepare(
    'INSERT INTO materialReaders (materialId, isDepartment, readerId) VALUES (?, ?, ?)',
  )
  const clear = db.prepare('DELETE FROM materialReaders WHERE materialId = ? AND isDepartment = ?')
  for (const [isDepartment, ids] of [uids, departmentIds].entries()) {
    if (!ids.length) continue
    clear.run(materialId, isDepartment)
    for (const id of ids) insert.run(materialId, isDepartment, id)
  }
}

export function forgetReaders(db: Database, materialId: number) {
  db.prepare('DELETE FROM materialReaders WHERE materialId = ?').run(materialId)
}
