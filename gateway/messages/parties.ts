import { UserGroupConstants } from '@/constants/UserGroupConstants'
import type { Call } from '../calls'
import { Failure } from '../failure'
import { requireMember } from '../rights'
import type { Party } from '../store/conversations'
import { findGroup, type Group, groupInPlay } from '../store/groups'
import { partyOf } from '../store/tracks'

const isCompany = ({ type }: Group) => type === UserGroupConstants.Type.COMPANY.value()

function findCompany(call: Call, name: string): Group | undefined {
  const id = call.params.integer(name, 0)
  if (id === 0) return undefined
  const group = findGroup(call.db, id)
  if (!group || !isCompany(group)) throw new Failure('企业不存在', '404')
  return group
}

/** For whom the user reads or writes: the company named, or himself. */
export function namedOwner(call: Call, name: string): Party {
  const company = findCompany(call, name)
  return company ? { gid: requireMember(call, company).id, uid: 0 } : { gid: 0, uid: call.uid }
}

/** Outside a company the user stands for himself, in whatever group he is. */
export function ownerIn(call: Call, groupId: number): Party {
  const group = groupId ? findGroup(call.db, groupId) : undefined
  if (group) requireMember(call, group)
  return partyOf(call.db, { uid: call.uid, groupId: group?.id ?? null })
}

/** For calls that name no group. */
export const presentOwner = (call: Call): Party => ownerIn(call, groupInPlay(call.db, call)?.id ?? 0)

/** With whom the user talks: the company named, or the person. */
export function namedReceiver(call: Call): Party {
  const company = findCompany(call, 'to_gid')
  return company ? { gid: company.id, uid: 0 } : { gid: 0, uid: call.params.integer('to_uid') }
}
