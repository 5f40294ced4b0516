/*
 * Ties users to materials by relation type and lists those relations page by page for a reader.
 * Each relation holds a copy of the name and cover; markSeen renews it, and searching and sorting
 * rely on it once the reader may no longer see the material. New and removed favourites also move
 * favoNum in materials, so that count holds only if they go through the functions here.
 */
import type { Database } from 'better-sqlite3'
import type { Page } from '../lists'
import {
  type MaterialSearch,
  materialOrder,
  materialsForReader,
  type ReadMaterial,
  readMaterial,
  relTypes,
  searchMaterials,
} from './materials'

/**
 * These numbers are stored in relType: with another value, rows already written would no longer
 * match.
 */
export const favourite = 1
export const viewed = 3

export interface MaterialRelation {
  id: number
  relType: number
  /** Deleted, hidden or no longer for the reader: all that is left is what he saw last. */
  isInvalid: boolean
  seenName: string
  seenCover: string
  /** The material changed since the reader opened it. */
  isUpdated: boolean
  material: ReadMaterial
}

/** Renews the relation when there is one. Answers whether it is new. */
export function addMaterialRelation(
  db: Database,
  uid: number,
  materialId: number,
  relType: number,
  date = Date.now(),
): boolean {
  return db.transaction(() => {
    // Selecting from materials copies the name and cover as they are now. An unknown materialId
    // inserts nothing, so the answer is false, just as for a relation that was only renewed.
    const { changes } = db
      .prepare(
        `INSERT OR IGNORE INTO materialRelations (uid, materialId, relType, edate, seen, seenName, seenCover)
         SELECT @uid, id, @relType, @date, @date, name, cover FROM materials WHERE id = @materialId`,
      )
      .run({ uid, materialId, relType, date })
    if (!changes) {
      // Only edate moves. What was seen stays as it was, so adding a relation again doesn't hide a
      // change from the user.
      db.prepare(
        'UPDATE materialRelations SET edate = ? WHERE uid = ? AND materialId = ? AND relType = ?',
      ).run(date, uid, materialId, relType)
    } else if (relType === favourite) {
      db.prepare('UPDATE materials SET favoNum = favoNum + 1 WHERE id = ?').run(materialId)
    }
    return changes > 0
  })()
}

export function removeMaterialRelation(db: Database, uid: number, materialId: number, relType: number) {
  db.transaction(() => {
    const { changes } = db
      .prepare('DELETE FROM materialRelations WHERE uid = ? AND materialId = ? AND relType = ?')
      .run(uid, materialId, relType)
    // Without a deleted row the count stays, so removing a favourite twice lowers it once.
    if (changes && relType === favourite) {
      db.prepare('UPDATE materials SET favoNum = max(favoNum - 1, 0) WHERE id = ?').run(materialId)
    }
  })()
}

/** The user opens the material: he knows its changes now. */
export function markSeen(db: Database, uid: number, materialId: number) {
  // No relType is named, so the favourite and the viewed relation of the user are both brought up
  // to date.
  db.prepare(
    `UPDATE materialRelations SET seen = ?, seenName = materials.name, seenCover = materials.cover
     FROM materials WHERE materials.id = materialId AND uid = ? AND materialId = ?`,
  ).run(Date.now(), uid, materialId)
}

export function findFavourite(db: Database, uid: number, materialId: number): number | undefined {
  return db
    .prepare('SELECT id FROM materialRelations WHERE uid = ? AND materialId = ? AND relType = ?')
    .pluck()
    .get(uid, materialId, favourite) as number | undefined
}

/**
 * The spread comes first so that the entries after it win. A material that the reader may not see
 * is sorted by its last seen name, as its place in the list would otherwise hint at the present
 * one.
 */
export const relationOrder = {
  ...materialOrder,
  id: 'relation.id',
  edate: 'relation.edate',
  name: 'iif(ipermission, name, seenName)',
}

/** What the reader may no longer see is found by its last known name alone: anything else would tell what it says now. */
const byLastSight = {
  fileName: 'instr(lower(seenName), lower(@fileName))',
  keywords: 'NOT EXISTS (SELECT 1 FROM json_each(@keywords) WHERE NOT instr(lower(seenName), lower(value)))',
  etag: 'FALSE',
  scopes: 'FALSE',
  tags: 'FALSE',
  anyTags: 'FALSE',
  industryTags: 'FALSE',
}

/**
 * The list belongs to uid, while reader is the one who looks at it; the two may differ.
 */
const listed = `FROM materialRelations AS relation
  JOIN ${materialsForReader} AS material ON material.id = relation.materialId
  WHERE relation.uid = @uid AND relType IN (SELECT value FROM json_each(@relTypes))
    -- What the reader may not see is a line in his own lists alone.
    AND (ipermission OR relation.uid = @reader)`

export function materialRelationsOf(
  db: Database,
  { uid, reader, relTypes: types }: { uid: number; reader: number; relTypes: number[] },
  search: MaterialSearch,
  { order, page, checkUid }: { order: string; page: Page; checkUid: number },
): { relations: MaterialRelation[]; total: number; pv: number } {
  const { where: whereSeen, values } = searchMaterials(search)
  // Each row is tested by one of two sets of conditions. A search by tags finds only materials
  // that the reader may see, because byLastSight turns that condition into FALSE for the others; a
  // file name is compared with seenName there. Both sets share the values of the first search.
  const where = `AND iif(ipermission, TRUE ${whereSeen}, TRUE ${searchMaterials(search, byLastSight).where})`
  const given = { uid, reader, relTypes: JSON.stringify(types), ...values }
  // Whether a material is updated depends on the reader's own relations, not on those of the
  // list's owner: with seen at 100 and the material's edate at 200 it is, and after markSeen it no
  // longer is. As in findCompanies, order is put into the statement as text and must come from
  // fixed expressions such as relationOrder.
  const rows = db
    .prepare(
      `SELECT material.*, relation.id AS relationId, relType, seenName, seenCover, ${relTypes} AS userRelTypes,
         EXISTS (SELECT 1 FROM materialRelations AS own
           WHERE own.uid = @reader AND own.materialId = material.id AND own.seen < material.edate) AS isUpdated
       ${listed} ${where} ORDER BY ${order} LIMIT @limit OFFSET @offset`,
    )
    .all({ ...given, ...page, checkUid }) as Record<string, never>[]
  // The same conditions without the page, so both sums cover the whole list. With no rows total()
  // gives 0, where sum() would give null.
  const sums = db.prepare(`SELECT count(*) AS total, total(pv) AS pv ${listed} ${where}`).get(given)
  return {
    relations: rows.map(({ relationId, relType, seenName, seenCover, isUpdated, ...row }) => {
      const material = readMaterial(row)!
      const isInvalid = !material.ipermission
      return {
        id: relationId,
        relType,
        seenName,
        seenCover,
        isInvalid,
        isUpdated: Boolean(isUpdated) && !isInvalid,
        material,
      }
    }),
    ...(sums as { total: number; pv: number }),
  }
}
