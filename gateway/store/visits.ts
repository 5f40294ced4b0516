import type { Database } from 'better-sqlite3'

export const visitEvents = ['pv', 'detail', 'share'] as const

export interface Visit {
  materialId: number
  /** "pv" is a whole visit, "detail" the stay on one page. */
  event: (typeof visitEvents)[number]
  /** The user's id, or whatever else tells one reader from another. */
  visitor: string
  /** From 0. */
  page?: number
  /** In milliseconds. */
  duration: number
  cdate?: number
}

/** Visits to materials that are not there are passed over. */
export function addVisits(db: Database, visits: Visit[]) {
  const insert = db.prepare(
    `INSERT INTO visits (materialId, event, visitor, page, duration, cdate)
     SELECT id, @event, @visitor, @page, @duration, @cdate FROM materials WHERE id = @materialId`,
  )
  const count = db.prepare('UPDATE materials SET pv = pv + 1 WHERE id = ?')
  db.transaction(() => {
    for (const visit of visits) {
      insert.run({ page: null, cdate: Date.now(), ...visit })
      if (visit.event === 'pv') count.run(visit.materialId)
    }
  })()
}

export interface VisitSums {
  pv: number
  /** Different readers. */
  uv: number
  shareNum: number
  /** Of one visit, in milliseconds. */
  avgViewTime: number
}

const sums = `SELECT count(*) FILTER (WHERE event = 'pv') AS pv,
  count(DISTINCT visitor) FILTER (WHERE event = 'pv') AS uv,
  count(*) FILTER (WHERE event = 'share') AS shareNum,
  ifnull(round(avg(duration) FILTER (WHERE event = 'pv')), 0) AS avgViewTime
  FROM visits WHERE event IN ('pv', 'share')`

export function visitsOf(db: Database, materialId: number): VisitSums {
  return db.prepare(`${sums} AND materialId = ?`).get(materialId) as VisitSums
}

/** Of all materials that a user manages, or of those that one of his groups has. */
export function visitsOfOwner(
  db: Database,
  { managerUid, ownerGid = null }: { managerUid: number; ownerGid?: number | null },
  since = 0,
): VisitSums {
  return db
    .prepare(
      `${sums} AND cdate >= @since AND materialId IN (
         SELECT id FROM materials WHERE managerUid = @managerUid AND ownerGid = ifnull(@ownerGid, ownerGid) AND status > 0
       )`,
    )
    .get({ ownerGid, managerUid, since }) as VisitSums
}

/** By page number. */
export function pageVisitsOf(
  db: Database,
  materialId: number,
): { page: number; valTotal: number; docTotal: number }[] {
  return db
    .prepare(
      `SELECT page, sum(duration) AS valTotal, count(*) AS docTotal FROM visits
       WHERE materialId = ? AND event = 'detail' AND page IS NOT NULL GROUP BY page`,
    )
    .all(materialId) as { page: number; valTotal: number; docTotal: number }[]
}
