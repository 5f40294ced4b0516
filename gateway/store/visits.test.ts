import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { afterAll, expect, it } from 'vitest'
import { createAccount } from './accounts'
import { openDatabase } from './database'
import { createMaterial } from './materials'
import { migrations } from './migrations'
import { addVisits, pageVisitsOf, type Visit, visitsOf } from './visits'

const folder = mkdtempSync(join(tmpdir(), 'visits-'))
afterAll(() => rmSync(folder, { recursive: true }))

const pv = { event: 'pv', visitor: '甲', duration: 1000 } as const
const detail = { ...pv, event: 'detail' } as const
const visits: Omit<Visit, 'materialId'>[] = [
  pv,
  pv,
  { ...pv, visitor: '乙', duration: 2001 },
  // Who only shares or leafs is no reader yet.
  { ...pv, event: 'share', visitor: '丙' },
  { ...detail, visitor: '丁', page: 0 },
  { ...detail, page: 2 },
  { ...detail, page: 2, duration: 500 },
  detail,
]
const sums = { pv: 3, uv: 2, shareNum: 1, avgViewTime: 1334 }
const pages = [
  { page: 0, valTotal: 1000, docTotal: 1 },
  { page: 2, valTotal: 1500, docTotal: 2 },
]

it('sums up visits, and those that an older data folder already has', () => {
  const path = join(folder, 'gateway.sqlite')
  const before = migrations.findIndex((migration) => migration.includes('CREATE TABLE visitSums'))
  const old = new Database(path)
  for (const migration of migrations.slice(0, before)) old.exec(migration)
  old.pragma(`user_version = ${before}`)
  const uid = createAccount(old, { name: '王' })
  const file = { ownerGid: 0, managerUid: uid, creator: uid, name: '单页.pdf', etag: '', key: '', size: 1 }
  const [known, fresh, unseen, shared] = Array.from({ length: 4 }, () => createMaterial(old, file))
  const insert = old.prepare(
    'INSERT INTO visits VALUES (@materialId, @event, @cdate, @visitor, @page, @duration)',
  )
  for (const visit of visits) insert.run({ page: null, ...visit, materialId: known, cdate: 1 })
  old.close()

  const db = openDatabase(folder)
  addVisits(
    db,
    visits.map((visit) => ({ ...visit, materialId: fresh })),
  )
  for (const id of [known, fresh]) {
    expect(visitsOf(db, id)).toEqual(sums)
    expect(pageVisitsOf(db, id)).toEqual(pages)
  }
  addVisits(db, [
    { ...pv, materialId: known },
    { ...pv, event: 'share', materialId: shared },
    { ...pv, materialId: 999 },
  ])
  expect(visitsOf(db, known)).toEqual({ ...sums, pv: 4, avgViewTime: 1250 })
  expect(visitsOf(db, shared)).toEqual({ pv: 0, uv: 0, shareNum: 1, avgViewTime: 0 })
  expect(visitsOf(db, unseen)).toEqual({ pv: 0, uv: 0, shareNum: 0, avgViewTime: 0 })

  // A visit that goes on is reported again, and an earlier report may come later.
  const stay = { materialId: unseen, stay: 'a' }
  for (const duration of [10_000, 25_000, 12_000]) {
    addVisits(db, [
      { ...pv, ...stay, duration },
      { ...detail, ...stay, page: 1, duration },
    ])
  }
  addVisits(db, [{ ...pv, ...stay, visitor: '乙', duration: 5000 }])
  expect(visitsOf(db, unseen)).toEqual({ pv: 2, uv: 2, shareNum: 0, avgViewTime: 15_000 })
  expect(pageVisitsOf(db, unseen)).toEqual([{ page: 1, valTotal: 25_000, docTotal: 1 }])
  db.close()
})
