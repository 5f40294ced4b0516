/*
 * Checks that an edit yields only what has to be stored: changeOf for an organisation, the read
 * and change pair of userField for a profile, and automaticShortName for names cut from full ones.
 */
import { expect, it } from 'vitest'
import type { UserGroup } from '@/framework/records'
import { UserService } from '@/services/UserService'
import { automaticShortName, changeOf } from './organisationFields'
import { type EditedUser, userField } from './userFields'

const stored = { tag: '家居,木作', ext: { contactPhone: ['0571-1', '0571-2'], address: '杭州' } } as UserGroup

// The person saw only 家居 while the record holds 家居,木作, so replacing it with x must keep 木作.
// Without stored emails the list is just the new one.
it.each([
  ['ext.defaultContactPhone', { contactPhone: ['x', '0571-2'] }],
  ['ext.defaultContactEmail', { contactEmail: ['x'] }],
  ['ext.address', { address: 'x' }],
  ['groupName', { groupName: 'x' }],
  ['tag', { tag: 'x,木作' }],
])('a change of %s leaves the rest of the organisation alone', (path, change) => {
  expect(changeOf(path, 'x', '家居', stored)).toEqual(change)
})

// A legal form is cut only at the end, so 公司之家 stays; 平台 would be left empty and keeps its full
// name.
it.each([
  ['栖木家居有限责任公司', '栖木家居'],
  ['栖木家居有限公司', '栖木家居'],
  ['公司之家', '公司之家'],
  ['平台', '平台'],
])('%s is called %s for short', (name, short) => {
  expect(automaticShortName(name)).toBe(short)
})

const user = {
  uid: 7,
  mobile: '13800001001',
  contact_phone: ['0571-1'],
  tags: ['家居', '木作'],
  password: '5f4dcc3b5aa765d61d8327deb882cf99',
} as EditedUser

it.each([
  ['userContactPhone', '0571-1', '1', { userContactPhone: ['1'], contactPhone: ['1'] }],
  ['contactPhone', '0571-1', '1', { contactPhone: ['1'] }],
  ['tags', '家居,木作', '木作，家居', { tags: ['木作', '家居'], industry: '木作,家居' }],
  ['password', '', 'password', { password: '5f4dcc3b5aa765d61d8327deb882cf99' }],
  ['hobby', '', 'x', { hobby: 'x' }],
])('edits %s of a profile', (type, start, text, change) => {
  const field = userField(type)
  expect(field.read(user, new UserService())).toBe(start)
  expect(field.change(text)).toEqual(change)
})
