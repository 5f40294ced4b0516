import type { Params } from './params'

const pageNames = ['currentPage', 'page']
const sizeNames = ['pageSize', 'page_size', 'pagesize']
const orderNames = ['orderBy', 'orderby', 'order_by']

/** Without a limit it is -1. */
export interface Page {
  limit: number
  offset: number
}

export const wholeList: Page = { limit: -1, offset: 0 }

/** Values for `LIMIT @limit OFFSET @offset`. Who names no page wants the whole list. */
export function pageOf(params: Params): Page {
  const page = readFirst(params, pageNames)
  const size = readFirst(params, sizeNames) ?? (page === undefined ? 0 : 20)
  if (size <= 0) return wholeList
  const offset = Math.max((page ?? 1) - 1, 0) * size
  if (!Number.isSafeInteger(offset)) throw params.broken(pageNames[0])
  return { limit: size, offset }
}

/**
 * The text behind `ORDER BY`. Callers write "rank desc ,edate desc", "native_date" or "nativeDate"; only the
 * columns given here are known, by their names without underlines, and what they stand for gets into the SQL.
 */
export function orderOf(params: Params, columns: Record<string, string>, usual: string): string {
  const name = orderNames.find((name) => params.text(name, undefined) !== undefined)
  const parts = (name ? params.text(name) : usual).split(',').map((part) => {
    const [, column, direction = 'asc'] = /^\s*(\w+)(?:\s+(asc|desc))?\s*$/i.exec(part) ?? []
    const key = Object.keys(columns).find((known) => plain(known) === plain(column ?? ''))
    if (!key) throw params.broken(name ?? 'orderBy')
    return `${columns[key]} ${direction}`
  })
  // Without a last key that no two rows share, pages could repeat rows or lose them.
  return columns.id ? [...parts, `${columns.id} desc`].join(', ') : parts.join(', ')
}

function readFirst(params: Params, names: string[]): number | undefined {
  for (const name of names) {
    const value = params.integer(name, undefined)
    if (value !== undefined) return value
  }
  return undefined
}

const plain = (name: string) => name.replaceAll('_', '').toLowerCase()
