import * as phone from '@/phone/sqlite'

/**
 * The phone's embedded database, in the file "_doc/<name>.db". Whoever uses it keeps the instance on which he
 * called `init`. Values from outside belong into `values`, never into the statement's text.
 */
export class Database {
  name = ''

  /** A database that can't be opened shows with the first statement. */
  init(name: string): void {
    this.name = name
    this.open(name)
  }

  open(name: string): void {
    phone.openSqlite(name)
  }

  isOpened(): boolean {
    return phone.isSqliteOpen(this.name)
  }

  close(): Promise<void> {
    return phone.closeSqlite(this.name)
  }

  /** The columns as "id integer primary key". */
  async createTable(table: string, ...columns: string[]): Promise<void> {
    if (!/^\w+$/.test(table)) throw { code: 1, message: `表名不正确：${table}` }
    await this.executeSql(`create table if not exists ${table}(${columns.join(',')})`)
  }

  async executeSql(sql: string, values?: phone.BoundValues): Promise<void> {
    await (await phone.sqlite(this.name)).execute(sql, values)
  }

  async selectSql(sql: string, values?: phone.BoundValues): Promise<phone.Row[]> {
    return (await phone.sqlite(this.name)).select(sql, values)
  }

  // Transactions reject without a value.

  startTransaction(): Promise<void> {
    return this.transact('begin')
  }

  commit(): Promise<void> {
    return this.transact('commit')
  }

  rollback(): Promise<void> {
    return this.transact('rollback')
  }

  private async transact(operation: 'begin' | 'commit' | 'rollback'): Promise<void> {
    try {
      await (await phone.sqlite(this.name))[operation]()
    } catch (error) {
      console.warn(operation, (error as Error).message)
      throw undefined
    }
  }
}
