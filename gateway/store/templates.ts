import type { Database } from 'better-sqlite3'
import type { Page } from '../lists'

/** A set of pages that a design can begin with, or one of these pages. */
export interface Template {
  id: number
  /** Of a page. */
  setId: number | null
  /** Bits: 1 a set, 2 a page, 256 the one that is taken without asking. */
  attribute: number
  /** Ends in "-" and a number, which orders the lists. */
  code: string
  name: string
  cover: string
  /** Words joined by commas. */
  tag: string
  /** JSON text with the size of a set's pages, or the HTML of a page. */
  content: string
  edate: number
}

export function addTemplate(db: Database, template: Omit<Template, 'id' | 'edate'>): number {
  const { lastInsertRowid } = db
    .prepare(
      `INSERT INTO templates (setId, attribute, code, name, cover, tag, content, edate)
       VALUES (@setId, @attribute, @code, @name, @cover, @tag, @content, @edate)`,
    )
    .run({ ...template, edate: Date.now() })
  return Number(lastInsertRowid)
}

interface TemplateSearch {
  /** A template needs all bits of one of these words. */
  attributes?: number[]
  setId?: number
  /** Any of them. */
  tags?: string[]
}

export const templateOrder = { edate: 'edate', id: 'id' }

export function findTemplates(
  db: Database,
  { attributes = [0], setId, tags = [] }: TemplateSearch,
  order: string,
  page: Page,
): Template[] {
  return db
    .prepare(
      `SELECT * FROM templates
       WHERE EXISTS (SELECT 1 FROM json_each(@attributes) WHERE attribute & value = value)
         AND (@setId IS NULL OR setId = @setId)
         AND (@tags = '[]' OR EXISTS (SELECT 1 FROM json_each(@tags) WHERE instr(',' || tag || ',', ',' || value || ',')))
       ORDER BY ${order} LIMIT @limit OFFSET @offset`,
    )
    .all({
      attributes: JSON.stringify(attributes),
      setId: setId ?? null,
      tags: JSON.stringify(tags),
      ...page,
    }) as Template[]
}
