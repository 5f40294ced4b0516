import type { Call } from './calls'
import { Failure, noRight } from './failure'
import type { Params } from './params'
import { findKnownAccount } from './store/accounts'
import {
  findGroup,
  type Group,
  groupInPlay,
  individualGroupOf,
  isAdministrator,
  isMember,
  isRootGroup,
} from './store/groups'

/** For parameters that say whose data is meant where only the user's own will do. */
export function requireSelf(call: Call, name: string, params: Params = call.params) {
  if (params.integer(name, call.uid) !== call.uid) throw noRight()
}

/** 0 or none means the individual group: the app knows the group of somebody without any other by no id. */
export function namedGroup(call: Call, name: string, params: Params = call.params): Group {
  const id = params.integer(name, 0)
  const group = id === 0 ? individualGroupOf(call.db, call.uid) : findGroup(call.db, id)
  if (!group) throw new Failure('群组不存在', '404')
  return group
}

/** What a group has in common lies in the company or social group itself, not in its departments. */
export function namedRootGroup(call: Call, name: string, params: Params = call.params): Group {
  const group = namedGroup(call, name, params)
  if (!isRootGroup(group)) throw params.broken(name)
  return group
}

export function requireMember(call: Call, group: Group): Group {
  if (!isMember(call.db, call.uid, group)) throw noRight()
  return group
}

export function requireAdministrator(call: Call, group: Group): Group {
  if (!isAdministrator(call.db, call.uid, group)) throw noRight()
  return group
}

/** The group meant by a call that names at most its owner. Whoever gets one belongs to it. */
export function requireGroupInPlay(call: Call, ownerName?: string): Group {
  const ownerId = ownerName ? call.params.integer(ownerName, undefined) : undefined
  const group = groupInPlay(call.db, call, ownerId)
  if (!group) throw noRight()
  return group
}

export function requirePeople(call: Call, uids: number[]): number[] {
  for (const uid of uids)
    if (!findKnownAccount(call.db, call.uid, uid)) throw new Failure('用户不存在', '404')
  return uids
}
