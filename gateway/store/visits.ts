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
  /** Tells stays apart: one that goes on is reported again. */
  stay?: string
  cdate?: number
}

/** What each event adds to the sums that `visitsOf` and `pageVisitsOf` read, before it is stored itself. */
const summing: Record<Visit['event'], string> = {
  pv: `INSERT INTO visitSums (materialId, pv, uv, viewTime) VALUES (@materialId, 1, 1, @duration)
    ON CONFLICT DO UPDATE SET pv = pv + 1, viewTime = viewTime + excluded.viewTime, uv = uv + NOT EXISTS (
      SELECT 1 FROM visits WHERE materialId = @materialId AND visitor = @visitor AND event = 'pv'
    )`,
  share: `INSERT INTO visitSums (materialId, shareNum) VALUES (@materialId, 1)
    ON CONFLICT DO UPDATE SET shareNum = shareNum + 1`,
  detail: `INSERT INTO pageVisitSums SELECT @materialId, @page, @duration, 1 WHERE @page IS NOT NULL
    ON CONFLICT DO UPDATE SET valTotal = valTotal + excluded.valTotal, docTotal = docTotal + 1`,
}

/** What more of a known stay adds to them. */
const lengthening: Partial<Record<Visit['event'], string>> = {
  pv: 'UPDATE visitSums SET viewTime = viewTime + @more WHERE materialId = @materialId',
  detail:
    'UPDATE pageVisitSums SET valTotal = valTotal + @more WHERE materialId = @materialId AND page = @page',
}

/** Visits to materials that are not there are passed over. */
export function addVisits(db: Database, visits: Visit[]) {
  const exists = db.prepare('SELECT 1 FROM materials WHERE id = ?')
  const insert = db.prepare(
    `INSERT INTO visits (materialId, event, visitor, page, duration, stay, cdate)
     VALUES (@materialId, @event, @visitor, @page, @duration, @stay, @cdate)`,
  )
  const findStay = db.prepare(
    `SELECT rowid, page, duration FROM visits
     WHERE stay = @stay AND materialId = @materialId AND visitor = @visitor AND event = @event`,
  )
  const lengthen = db.prepare('UPDATE visits SET duration = duration + ? WHERE rowid = ?')
  const sum = {
    pv: db.prepare(summing.pv),
    share: db.prepare(summing.share),
    detail: db.prepare(summing.detail),
  }
  const count = db.prepare('UPDATE materials SET pv = pv + 1 WHERE id = ?')
  db.transaction(() => {
    for (const visit of visits) {
      if (!exists.get(visit.materialId)) continue
      const row = { page: null, stay: null, cdate: Date.now(), ...visit }
      const known = findStay.get(row) as { rowid: number; page: number | null; duration: number } | undefined
      if (known) {
        // Reports may overtake each other.
        const more = Math.max(row.duration - known.duration, 0)
        lengthen.run(more, known.rowid)
        const sql = lengthening[row.event]
        if (sql) db.prepare(sql).run({ materialId: row.materialId, page: known.page, more })
        continue
      }
      sum[visit.event].run(row)
      insert.run(row)
      if (visit.event === 'pv') count.run(visit.materialId)
    }
  })()
}

export interface VisitSums {
  pv: number
  /** Different readers. */
  uv: number
  shareNum: number
}

export function visitsOf(db: Database, materialId: number): VisitSums & { avgViewTime: number } {
  const sums = db
    .prepare(
      `SELECT pv, uv, shareNum, ifnull(round(1.0 * viewTime / nullif(pv, 0)), 0) AS avgViewTime
       FROM visitSums WHERE materialId = ?`,
    )
    .get(materialId)
  return (sums ?? { pv: 0, uv: 0, shareNum: 0, avgViewTime: 0 }) as ReturnType<typeof visitsOf>
}

/** Of all materials that a user manages, or of those that one of his groups has. */
export function visitsOfOwner(
  db: Database,
  { managerUid, ownerGid = null }: { managerUid: number; ownerGid?: number | null },
  since = 0,
): VisitSums {
  return db
    .prepare(
      `SELECT count(*) FILTER (WHERE event = 'pv') AS pv,
         count(DISTINCT visitor) FILTER (WHERE event = 'pv') AS uv,
         count(*) FILTER (WHERE event = 'share') AS shareNum
       FROM visits WHERE event IN ('pv', 'share') AND cdate >= @since AND materialId IN (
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
    .prepare('SELECT page, valTotal, docTotal FROM pageVisitSums WHERE materialId = ?')
    .all(materialId) as { page: number; valTotal: number; docTotal: number }[]
}
