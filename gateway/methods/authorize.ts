/*
 * Manages groups, departments and their members for administrators, and lets people join social
 * groups or leave a group by themselves. Handlers resolve the group and check the caller's role
 * and the input first and write last, so a refused call leaves nothing changed. Rights are looked
 * up on the group itself and, where new people come in, on its root as well, because whoever
 * enters a department enters its root too. Writes that touch several memberships run in one
 * transaction.
 */
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { UserXGroupConstants } from '@/constants/UserXGroupConstants'
import type { Methods } from '../calls'
import { Failure, noRight } from '../failure'
import { employeeRecord, groupRecord } from '../records'
import { namedGroup, requireAdministrator, requireGroupInPlay, requireMember, requirePeople } from '../rights'
import { countGroupedContacts } from '../store/contactGroups'
import {
  addMember,
  createGroup,
  customerServiceOf,
  deleteGroup,
  departmentsOf,
  findGroup,
  isAdministrator,
  isContactGroup,
  isDepartment,
  isRootGroup,
  removeMember,
  roleIn,
  rootOf,
  saveGroup,
} from '../store/groups'
import { membersOf } from '../store/members'

const { COMPANY, DEPARTMENT, SOCIAL } = UserGroupConstants.Type
const { ADMIN, MEMBER } = UserXGroupConstants.Type

export const authorize: Methods = {
  get_employee_group(call) {
    const company = requireGroupInPlay(call, 'owner_uid')
    const childrens = departmentsOf(call.db, company.id).map(({ id, groupName, memberNum, remark }) => ({
      id,
      groupName,
      memberNum,
      remark,
    }))
    return { data: { ...groupRecord(company), childrens }, keepNames: true }
  },

  get_cs_group(call) {
    const root = requireAdministrator(call, requireGroupInPlay(call, 'owner_uid'))
    return { data: groupRecord(customerServiceOf(call.db, root)), keepNames: true }
  },

  add_group(call) {
    const parent = requireAdministrator(call, namedGroup(call, 'parent_id'))
    const groupName = call.params.name('group_name')
    const color = call.params.record('remark', undefined)?.text('color', '')
    if (isContactGroup(parent)) throw call.params.broken('parent_id')

    // The new department belongs to the owner of its parent, not to the administrator who makes
    // the call.
    const id = createGroup(call.db, {
      type: DEPARTMENT.value(),
      ownerId: parent.ownerId,
      parentId: parent.id,
      groupName,
      remark: JSON.stringify({ color }),
    })
    return { data: groupRecord(findGroup(call.db, id)!), keepNames: true }
  },

  rename_group(call) {
    const group = requireAdministrator(call, namedGroup(call, 'group_id'))
    const groupName = call.params.name('group_name')
    saveGroup(call.db, { ...group, groupName, shortName: groupName })
    return { data: true }
  },

  del_group(call) {
    const id = call.params.integer('group_id')
    // A group that is gone counts as deleted, so a repeated call succeeds.
    if (!findGroup(call.db, id)) return { data: true }
    const group = requireAdministrator(call, namedGroup(call, 'group_id'))
    if (isRootGroup(group)) throw new Failure('不能删除整个组织')
    // Administrators of a contact group may rename it, but deleting is left to its owner.
    if (isContactGroup(group) && group.ownerId !== call.uid) throw noRight()
    if (countGroupedContacts(call.db, id)) throw new Failure('分组中还有联系人，请先移除')
    deleteGroup(call.db, id)
    return { data: true }
  },

  add_users_to_group(call) {
    const { db, uid, params } = call
    const group = namedGroup(call, 'group_id')
    const uids = requirePeople(call, params.ids('user_ids'))
    const type = params.integer('type', MEMBER.value())
    if (type !== ADMIN.value() && type !== MEMBER.value()) throw params.broken('type')

    const root = rootOf(db, group)
    // People without a role in the root. If users 5 and 6 are to enter a department and only 5
    // belongs to the company, 6 alone is a newcomer.
    const newcomers = uids.filter((user) => !roleIn(db, user, root.id))
    // Somebody may enter a social group on his own, as a plain member and for nobody else.
    const isJoining =
      group.type === SOCIAL.value() && type === MEMBER.value() && uids.every((id) => id === uid)
    // Running the group is enough for people the root already has; a single newcomer takes
    // administration of the root too.
    const mayAdd = isAdministrator(db, uid, group) && (!newcomers.length || isAdministrator(db, uid, root))
    if (!mayAdd && !isJoining) {
      if (root.type === COMPANY.value()) throw new Failure('请联系企业管理员添加', '403')
      throw noRight()
    }
    // Holds even for an administrator: other kinds of root take in nobody new through this call.
    if (newcomers.length && root.type !== COMPANY.value() && root.type !== SOCIAL.value()) throw noRight()

    // Both loops succeed or fail together, so nobody lands in a department without a place in its
    // root. The asked type is passed for the named group, not for the root.
    db.transaction(() => {
      for (const user of newcomers) addMember(db, root.id, user)
      for (const user of uids) addMember(db, group.id, user, type)
    })()
    return { data: true }
  },

  get_group_admin_list(call) {
    const group = requireMember(call, namedGroup(call, 'group_id'))
    const administrators = membersOf(call.db, group.id).filter(({ type }) => type === ADMIN.value())
    return { datalist: administrators.map(employeeRecord) }
  },

  move_users_to_group(call) {
    const { db, params } = call
    const from = requireAdministrator(call, namedGroup(call, 'from_group_id'))
    const to = requireAdministrator(call, namedGroup(call, 'to_group_id'))
    // Ids without a role in the source are passed over, so a move cannot bring outsiders into the
    // target.
    const uids = params.ids('user_ids').filter((uid) => roleIn(db, uid, from.id))
    const areDepartments = isDepartment(from) && isDepartment(to)
    if (!areDepartments || rootOf(db, from).id !== rootOf(db, to).id) {
      throw new Failure('只能在同一组织的部门之间移动')
    }

    db.transaction(() => {
      for (const uid of uids) {
        removeMember(db, from.id, uid)
        // No type is passed, so a role held in the old department is not handed on.
        addMember(db, to.id, uid)
      }
    })()
    return { data: true }
  },

  remove_users_from_group(call) {
    const { db, uid, params } = call
    const group = namedGroup(call, 'from_group_id')
    const uids = params.ids('user_ids')
    // Leaving by oneself takes no administrator.
    if (!uids.every((user) => user === uid)) requireAdministrator(call, group)
    // An owner can be taken out of a department, but not out of a group of another kind.
    if (!isDepartment(group) && uids.includes(group.ownerId)) throw new Failure('不能移除组织的所有者')

    db.transaction(() => {
      for (const user of uids) removeMember(db, group.id, user)
    })()
    return { data: true }
  },

  cover_group_for_staff(call) {
    const { db, params } = call
    const company = requireAdministrator(call, requireGroupInPlay(call))
    const uid = params.integer('uid')
    // Left out, this is an empty list, and the person is taken out of every department.
    const groupIds = params.ids('group_ids', [])
    const departments = departmentsOf(db, company.id).map(({ id }) => id)
    if (!roleIn(db, uid, company.id)) throw new Failure('该用户不是组织成员')
    if (!groupIds.every((id) => departments.includes(id))) throw params.broken('group_ids')

    db.transaction(() => {
      // Brings the person's departments to exactly the given list: with departments 4, 5, 6 and
      // group_ids [5] he is added to 5 and removed from 4 and 6.
      for (const id of departments) {
        if (groupIds.includes(id)) addMember(db, id, uid)
        else removeMember(db, id, uid)
      }
    })()
    return { data: true }
  },
}
