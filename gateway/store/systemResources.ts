import type { Database } from 'better-sqlite3'
import type { Page } from '../lists'

export const audio = 2

/** A file of the platform's own library. */
export interface SystemResource {
  id: number
  type: number
  /** Category; for music its mood. */
  tag: number | null
  name: string
  address: string
  cover: string | null
}

export function addSystemResource(db: Database, resource: Omit<SystemResource, 'id'>) {
  db.prepare(
    `INSERT INTO systemResources (type, tag, name, address, cover)
     VALUES (@type, @tag, @name, @address, @cover)`,
  ).run(resource)
}

export function findSystemResources(
  db: Database,
  search: { type?: number; tag?: number },
  page: Page,
): SystemResource[] {
  return db
    .prepare(
      `SELECT * FROM systemResources
       WHERE type = ifnull(@type, type) AND (@tag IS NULL OR tag = @tag)
       ORDER BY id LIMIT @limit OFFSET @offset`,
    )
    .all({ type: null, tag: null, ...search, ...page }) as SystemResource[]
}
