import type { Methods } from '../calls'
import { groupRecord, userCard, userRecord } from '../records'
import { findAccount } from '../store/accounts'
import { departmentIdsOf, groupInPlay, rootGroupsOf } from '../store/groups'

export const manager: Methods = {
  get_by_uid(call) {
    const account = findAccount(call.db, call.params.integer('uid', call.uid))
    if (!account) return {}

    const company = groupInPlay(call.db, call)
    const groupIds = company ? departmentIdsOf(call.db, account.uid, company.id) : []
    const record = account.uid === call.uid ? userRecord(account) : userCard(account)
    return { data: { ...record, groupIds } }
  },

  get_root_group_list(call) {
    const type = call.params.oneOf('type', ['all', 'owner', 'belong'])

    const groups = rootGroupsOf(call.db, call.uid).filter(
      ({ ownerId }) => type === 'all' || (ownerId === call.uid) === (type === 'owner'),
    )
    return { datalist: groups.map(groupRecord), total: groups.length, keepNames: true }
  },
}
