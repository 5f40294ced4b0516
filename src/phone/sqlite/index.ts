import type { Database, SqlValue } from 'sql.js'
import { lookUp, replaceFile } from '../fileStore'

/** For the places that a statement leaves open: in their order, or by their names. */
export type BoundValues = SqlValue[] | Record<string, SqlValue>
export type Row = Record<string, SqlValue>

/** The codes are the database's own. */
const failure = (message: string, code = 1) => ({ code, message })
const BUSY = 5
const MISUSE = 21

/**
 * A database works in memory, and its file changes as a whole: with each statement, or when a transaction is
 * committed. A tab that finds the file changed by another one starts from that.
 */
class SqliteFile {
  isLoaded = false
  private memory?: Database
  private revision?: string
  private isInTransaction = false
  private last: Promise<unknown> = Promise.resolve()

  constructor(private readonly path: string) {}

  /** One after the other, in the order of the calls. */
  private inTurn<T>(act: () => Promise<T>): Promise<T> {
    const answer = this.last.then(act)
    this.last = answer.catch(() => {})
    return answer
  }

  private forget(): void {
    this.memory?.close()
    this.memory = undefined
    this.isInTransaction = false
  }

  private async load(): Promise<Database> {
    if (this.isInTransaction) return this.memory!
    const file = await lookUp(this.path)
    if (this.memory && file?.revision === this.revision) return this.memory
    this.forget()
    const { Database } = await (await import('./library')).library
    const bytes = file && new Uint8Array(await file.content.arrayBuffer())
    this.memory = new Database(bytes)
    this.revision = file?.revision
    this.isLoaded = true
    return this.memory
  }

  /** Whether the file was still the one that memory started from. */
  private async store(memory: Database): Promise<boolean> {
    // A transaction that a statement began would be cut off unseen.
    memory.run('begin; commit')
    const content = new Blob([new Uint8Array(memory.export())], { type: 'application/vnd.sqlite3' })
    const revision = await replaceFile(this.path, content, this.revision)
    if (revision) this.revision = revision
    else this.forget()
    return !!revision
  }

  open(): void {
    // The first statement tells what is wrong.
    this.inTurn(() => this.load()).catch(() => {})
  }

  close(): Promise<void> {
    return this.inTurn(async () => this.forget())
  }

  execute(sql: string, values?: BoundValues): Promise<void> {
    return this.inTurn(async () => {
      const isAlone = !this.isInTransaction
      try {
        let isDone = false
        while (!isDone) {
          const memory = await this.load()
          memory.run(sql, values)
          isDone = !isAlone || (await this.store(memory))
        }
      } catch (error) {
        // What was half done must not be stored with the next statement.
        if (isAlone) this.forget()
        throw failure((error as Error).message)
      }
    })
  }

  select(sql: string, values?: BoundValues): Promise<Row[]> {
    return this.inTurn(async () => {
      try {
        const memory = await this.load()
        return readRows(memory, sql, values)
      } catch (error) {
        throw failure((error as Error).message)
      }
    })
  }

  begin(): Promise<void> {
    return this.inTurn(async () => {
      const memory = await this.load()
      memory.run('begin')
      this.isInTransaction = true
    })
  }

  commit(): Promise<void> {
    return this.inTurn(async () => {
      const memory = this.inTransaction()
      this.isInTransaction = false
      try {
        memory.run('commit')
        if (await this.store(memory)) return
      } catch (error) {
        this.forget()
        throw error
      }
      throw failure('另一个窗口已经改动了数据库', BUSY)
    })
  }

  rollback(): Promise<void> {
    return this.inTurn(async () => {
      this.inTransaction()
      this.forget()
    })
  }

  private inTransaction(): Database {
    if (!this.isInTransaction) throw failure('没有开始事务')
    return this.memory!
  }
}

/** Writes nothing: a change that a query made would never reach the file. */
function readRows(memory: Database, sql: string, values?: BoundValues): Row[] {
  memory.run('pragma query_only = on')
  try {
    const query = memory.prepare(sql)
    try {
      query.bind(values)
      const rows: Row[] = []
      while (query.step()) rows.push(query.getAsObject())
      return rows
    } finally {
      query.free()
    }
  } finally {
    memory.run('pragma query_only = off')
  }
}

/** All who name the same database share it. */
const opened = new Map<string, SqliteFile>()

export function openSqlite(name: string): void {
  if (opened.has(name) || !/^\w+$/.test(name)) return
  const file = new SqliteFile(`_doc/${name}.db`)
  opened.set(name, file)
  file.open()
}

export const isSqliteOpen = (name: string) => !!opened.get(name)?.isLoaded

export async function sqlite(name: string): Promise<SqliteFile> {
  const file = opened.get(name)
  if (!file) throw failure(`数据库没有打开：${name}`, MISUSE)
  return file
}

export async function closeSqlite(name: string): Promise<void> {
  const file = await sqlite(name)
  opened.delete(name)
  await file.close()
}
