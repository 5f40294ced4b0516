import { randomUUID } from 'node:crypto'
import type { Database } from 'better-sqlite3'

/** What somebody has made of a template. */
export interface TemplateInstance {
  code: string
  uid: number
  tplType: number
  tplId: number
  name: string
  /** 1 published, 0 a draft. */
  status: number
  /** JSON text, as is `bizDatas`. */
  content: string
  bizDatas: string
  edate: number
}

/** Answers the code. */
export function addInstance(db: Database, instance: Omit<TemplateInstance, 'code' | 'edate'>): string {
  const code = randomUUID()
  db.prepare(
    `INSERT INTO templateInstances (code, uid, tplType, tplId, name, status, content, bizDatas, edate)
     VALUES (@code, @uid, @tplType, @tplId, @name, @status, @content, @bizDatas, @edate)`,
  ).run({ ...instance, code, edate: Date.now() })
  return code
}

export function findInstance(db: Database, code: string): TemplateInstance | undefined {
  const select = db.prepare('SELECT * FROM templateInstances WHERE code = ?')
  return select.get(code) as TemplateInstance | undefined
}

export function saveInstance(db: Database, instance: TemplateInstance) {
  db.prepare(
    `UPDATE templateInstances
     SET name = @name, status = @status, content = @content, bizDatas = @bizDatas, edate = @edate
     WHERE code = @code`,
  ).run({ ...instance, edate: Date.now() })
}

export function deleteInstance(db: Database, code: string) {
  db.prepare('DELETE FROM templateInstances WHERE code = ?').run(code)
}

export const instanceOrder = { edate: 'edate' }

/** Drafts are for their owner alone. */
export function instancesOf(
  db: Database,
  reader: number,
  uids: number[],
  tplTypes: number[] = [],
  order = 'edate desc',
): TemplateInstance[] {
  return db
    .prepare(
      `SELECT * FROM templateInstances
       WHERE uid IN (SELECT value FROM json_each(@uids)) AND (status = 1 OR uid = @reader)
         AND (@tplTypes = '[]' OR tplType IN (SELECT value FROM json_each(@tplTypes)))
       ORDER BY ${order}, code`,
    )
    .all({ reader, uids: JSON.stringify(uids), tplTypes: JSON.stringify(tplTypes) }) as TemplateInstance[]
}
