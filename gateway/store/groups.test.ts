/*
 * Checks, against a database in a temporary folder, which root group a call falls to and which
 * departments a user is in. The accounts and groups are made once when the module loads and are
 * shared by all cases, so their order of creation matters: the fallback takes the company with the
 * lower id.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, it } from 'vitest'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { createAccount } from './accounts'
import { openDatabase } from './database'
import { addMember, createGroup, departmentIdsOf, groupInPlay } from './groups'

const folder = mkdtempSync(join(tmpdir(), 'groups-'))
const db = openDatabase(folder)
afterAll(() => {
  db.close()
  rmSync(folder, { recursive: true })
})

const { COMPANY, DEPARTMENT, SOCIAL } = UserGroupConstants.Type
const [owner, member, stranger] = ['甲', '乙', '丙'].map((name) => createAccount(db, { name }))
const group = (type: number, groupName: string, parentId?: number) =>
  createGroup(db, { type, ownerId: owner, groupName, parentId })

const first = group(COMPANY.value(), '第一公司')
const second = group(COMPANY.value(), '第二公司')
const social = group(SOCIAL.value(), '群组')
// The member is left out of the social group on purpose: the third case needs a current group that
// he isn't in.
for (const id of [first, second]) addMember(db, id, member)

// In the fourth case no group of the member has the stranger as owner, so there is no company left
// to fall back on either.
it.each([
  ['the current group', { uid: member, currentGroup: second }, undefined, second],
  ['a social group', { uid: owner, currentGroup: social }, owner, social],
  ['not one that he is not in', { uid: member, currentGroup: social }, undefined, first],
  ['not one of another owner than the one named', { uid: member, currentGroup: second }, stranger, undefined],
  ['the first company without a current group', { uid: member }, owner, first],
  ['none without a company', { uid: stranger, currentGroup: first }, undefined, undefined],
])('takes as the group in play %s', (_case, caller, ownerId, expected) => {
  expect(groupInPlay(db, caller, ownerId)?.id).toBe(expected)
})

// The member is in the nested group but not in the department above it, so the search has to pass
// through one that it doesn't answer.
it('finds departments at any depth of one company', () => {
  const sales = group(DEPARTMENT.value(), '销售部', first)
  const south = group(DEPARTMENT.value(), '华南组', sales)
  const elsewhere = group(DEPARTMENT.value(), '销售部', second)
  for (const id of [south, elsewhere]) addMember(db, id, member)
  expect(departmentIdsOf(db, member, first)).toEqual([south])
})
