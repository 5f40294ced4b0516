/*
 * Builds a database file as it stood before the first migration that mentions ownsPassword, fills
 * it with accounts, then opens the same folder through openDatabase and checks whom passwordKeeper
 * names. One table of cases feeds both the inserts and the checks, so a new case is one more row.
 * The old connection notes its version and closes before the new one opens.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { afterAll, expect, it } from 'vitest'
import { findAccountByMobile, passwordKeeper } from './accounts'
import { openDatabase } from './database'
import { migrations } from './migrations'

const folder = mkdtempSync(join(tmpdir(), 'accounts-'))
afterAll(() => rmSync(folder, { recursive: true }))

it('leaves the password of older accounts to their company only where nobody can have proved the number', () => {
  const former = migrations.findIndex((migration) => migration.includes('ownsPassword'))
  const older = new Database(join(folder, 'gateway.sqlite'))
  for (const migration of migrations.slice(0, former)) older.exec(migration)
  // Records how many migrations the file has had: with former at 5, those at index 0 to 4 ran and
  // the one at 5 is the first still to come.
  older.pragma(`user_version = ${former}`)
  older.exec(`
    INSERT INTO demo VALUES (1, 'demo');
    INSERT INTO accounts (uid, mobile, name, password, companyId, profile, cdate)
      VALUES (1001, '13800001001', '', 'demo', NULL, '{}', 0),
        (1500, '13700000001', '', 'own', NULL, '{}', 0);
    INSERT INTO groups (id, type, ownerId, groupName, shortName, description, logo, tag, attribute, ext, cdate)
      VALUES (7, 1, 1001, '', '', '', '', '', 0, '{}', 0);`)
  // Against the first row, the second changes the password, the third the membership and the fifth
  // only the number; each of these turns the keeper from 7 to null.
  const accounts: [mobile: string, password: string | null, isMember: boolean, keeper: number | null][] = [
    ['13800001101', 'demo', true, 7],
    ['13800001102', 'changed', true, null],
    ['13800001103', 'demo', false, null],
    ['13900000001', null, true, 7],
    ['13900000002', 'demo', true, null],
  ]
  for (const [mobile, password, isMember] of accounts) {
    const { lastInsertRowid } = older
      .prepare(
        `INSERT INTO accounts (mobile, name, password, companyId, profile, cdate) VALUES (?, '', ?, 7, '{}', 0)`,
      )
      .run(mobile, password)
    if (isMember) older.prepare("INSERT INTO memberships VALUES (NULL, 7, ?, 2, 0, '')").run(lastInsertRowid)
  }
  older.close()

  const db = openDatabase(folder)
  for (const [mobile, , , keeper] of accounts) {
    const account = findAccountByMobile(db, mobile)!
    expect([passwordKeeper(account), account.hasProved], mobile).toEqual([keeper, 0])
  }
  expect(findAccountByMobile(db, '13800001001')!.hasProved).toBe(1)
  expect(findAccountByMobile(db, '13700000001')!.hasProved).toBe(1)
  db.close()
})
