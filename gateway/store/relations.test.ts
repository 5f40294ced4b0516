/*
 * Checks, on a database in a temporary folder, that relation lists and counts limited by knownTo
 * agree with findKnownAccount. The owner follows ten accounts, the reader is linked to some of
 * them in various ways, and exactly seven must come back.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { createAccount, findKnownAccount } from './accounts'
import { openDatabase } from './database'
import { addMember, createGroup } from './groups'
import { createGuest } from './guests'
import { changeRelation, countRelations, relationsOf } from './relations'

const folder = mkdtempSync(join(tmpdir(), 'relations-'))
const db = openDatabase(folder)
// Closing comes first, as Windows refuses to delete an open file.
afterAll(() => {
  db.close()
  rmSync(folder, { recursive: true })
})

const follow = 32
const [owner, reader] = ['甲', '乙'].map((name) => createAccount(db, { name, password: 'x' }))
const company = createGroup(db, {
  type: UserGroupConstants.Type.COMPANY.value(),
  ownerId: owner,
  groupName: '公司',
})

it('lists and counts just those of whom the reader may know, page by page', () => {
  const meet = (table: string, columns: string, ...values: number[]) =>
    db.prepare(`INSERT INTO ${table} (${columns}) VALUES (${values.join()})`).run()
  const guests = [createGuest(db), createGuest(db), createGuest(db)]
  // Index 5, staff, gets the company and index 6, registered, a password; the other five get
  // neither.
  const [stranger, contact, former, shared, member, staff, registered] = Array.from(
    { length: 7 },
    (_, index) =>
      createAccount(db, {
        name: String(index),
        companyId: index === 5 ? company : undefined,
        password: index === 6 ? 'x' : undefined,
      }),
  )
  changeRelation(db, reader, contact, { add: follow })
  // An empty change sets no attribute, so former must stay unknown, unlike contact.
  changeRelation(db, reader, former, {})
  addMember(db, company, reader)
  addMember(db, company, member)
  meet('groupContacts', 'groupId, personId, addedBy, edate', company, shared, owner, 0)
  const sides = 'ownerGid, ownerUid, toGid, toUid, contactUid'
  // The first guest meets the reader directly, the second only the company; the third has no
  // conversation and must stay hidden.
  meet('conversations', sides, 0, reader, 0, guests[0], guests[0])
  meet('conversations', sides, company, 0, 0, guests[1], guests[1])

  const people = [...guests, stranger, contact, former, shared, member, staff, registered]
  for (const person of people) changeRelation(db, owner, person, { add: follow })
  const known = [guests[0], guests[1], contact, shared, member, staff, registered]
  expect(people.filter((person) => findKnownAccount(db, reader, person))).toEqual(known)

  const search = { attribute: follow, knownTo: reader }
  const page = (offset: number) =>
    relationsOf(db, owner, search, { order: 'own.id', page: { limit: 4, offset } }).map(
      ({ personId }) => personId,
    )
  // Seven people at a limit of 4 make pages of 4 and 3. Filtering after paging would fail here:
  // the first four followed include only two known ones.
  expect([page(0), page(4)]).toEqual([known.slice(0, 4), known.slice(4)])
  expect(countRelations(db, owner, search)).toBe(known.length)
})
