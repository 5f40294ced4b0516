/*
 * Turns calls about a company's departments and staff into requests to the manager part of the
 * gateway. The current group and user are read from the context at the time of the call, so the
 * same call can concern another company after a switch. Lists of ids travel as JSON text.
 * Departments and people that are listed come back with extra fields for display, which are
 * written into the received records themselves.
 */
import SparkMD5 from 'spark-md5'
import { BaseService } from '@/framework/BaseService'
import { colorOf, firstCharacter, randomColor, readRecord } from './contactRecords'

type Id = number | string

/** Somebody on a company's staff. */
export interface Employee {
  uid: number
  name: string
  mobile?: string
  avatar?: string
  /**
   * This field and the two below are filled in by `_convertUserList`.
   */
  firstChar: string
  color: string
  selected: boolean
}

export interface Department {
  id: number
  groupName: string
  memberNum: number
  parentId: number
  /** JSON text. */
  remark?: string
  /**
   * `getEmployeeGroup` fills in this field and the two below, and it also overwrites `parentId`.
   */
  firstChar: string
  color: string
  selected: boolean
}

/** A company with its departments. */
export interface CompanyGroup {
  id: number
  groupName?: string
  childrens: Department[]
}

/** A staff account that is yet to be made. */
export interface NewEmployee {
  uid?: Id
  name: string
  mobile: string
  email?: string
  address?: string
  company?: string
  job?: string
  remark?: string
  nickname?: string
  password?: string
}

/** The departments and staff of a company. Memberships are changed in groups of any kind. */
export class CompanyGroupService extends BaseService {
  private get companyOwner(): number | undefined {
    return this.context.getCurrentGroupUid() ?? undefined
  }

  /** The department keeps the colour that it gets here. */
  async addGroup(groupName: string): Promise<{ id: number }> {
    // Awaited before the context is read, so `parent_id` is the group that is current after the
    // wait.
    await this.service.userGroup.requireGroup()
    return this.output(
      this.request.managerApi('authorize.add_group', {
        opt_user: this.context.userId(),
        group_name: groupName,
        parent_id: this.context.getCurrentGroupId() ?? undefined,
        remark: JSON.stringify({ color: randomColor() }),
      }),
    )
  }

  renameGroup(group_id: Id, group_name: string): Promise<unknown> {
    return this.output(this.request.managerApi('authorize.rename_group', { group_id, group_name }))
  }

  delGroup(group_id: Id): Promise<unknown> {
    return this.output(this.request.managerApi('authorize.del_group', { group_id }))
  }

  async getEmployeeGroup(): Promise<CompanyGroup> {
    const company = await this.output<CompanyGroup>(
      this.request.managerApi('authorize.get_employee_group', { owner_uid: this.companyOwner }),
    )
    // Without a list the loop below and the filter in `getEmployeeGroupExceptSelf` would throw.
    company.childrens ||= []
    for (const department of company.childrens) {
      department.selected = false
      department.firstChar = firstCharacter(department.groupName)
      // The colour that `addGroup` stored in the remark wins: '{"color":"#F5A953"}' gives #F5A953.
      // A department without one gets a colour derived from its id.
      department.color = readRecord<Department>(department.remark).color || colorOf(department.id)
      department.parentId = company.id
    }
    return company
  }

  async getEmployeeGroupExceptSelf(group_id?: Id): Promise<Department[]> {
    const { childrens: departments } = await this.getEmployeeGroup()
    // Ids may be numbers or text, so they are compared as text: 12 leaves out '12' as well.
    // Without a `group_id` the full list is returned.
    return group_id ? departments.filter(({ id }) => String(id) !== String(group_id)) : departments
  }

  addGroupAdmins(group_id: Id, user_ids: Id[]): Promise<unknown> {
    // The type is all that sets this apart from `addUsersToGroup`, which leaves it undefined.
    return this.addUsers(group_id, user_ids, this.const.userXGroup.Type.ADMIN.value())
  }

  async getGroupAdminList(group_id: Id): Promise<Employee[]> {
    const admins = this.request.managerApi('authorize.get_group_admin_list', { group_id })
    return this._convertUserList(await this.output(admins))
  }

  addUsersToGroup(group_id: Id, user_ids: Id[]): Promise<unknown> {
    return this.addUsers(group_id, user_ids)
  }

  private addUsers(group_id: Id, user_ids: Id[], type?: number): Promise<unknown> {
    return this.output(
      this.request.managerApi('authorize.add_users_to_group', {
        group_id,
        user_ids: JSON.stringify(user_ids),
        type,
      }),
    )
  }

  moveUsersToGroup(from_group_id: Id, to_group_id: Id, user_ids: Id[]): Promise<unknown> {
    return this.output(
      this.request.managerApi('authorize.move_users_to_group', {
        from_group_id,
        to_group_id,
        user_ids: JSON.stringify(user_ids),
      }),
    )
  }

  /** Out of a company people also leave its departments. */
  removeUsersFromGroup(from_group_id: Id, user_ids: Id[]): Promise<unknown> {
    return this.output(
      this.request.managerApi('authorize.remove_users_from_group', {
        from_group_id,
        user_ids: JSON.stringify(user_ids),
      }),
    )
  }

  /** Puts somebody into these departments and out of all others. */
  coverGroup4Staff(uid: Id | null | undefined, group_ids: Id[]): Promise<unknown> | undefined {
    // Catches 0 and an empty string too, not just null. The caller then gets undefined instead of
    // a promise, so chaining `.then` directly needs a check, while `await` copes with both.
    if (!uid) {
      console.warn('coverGroup4Staff uid is null')
      return undefined
    }
    return this.output(
      this.request.managerApi('authorize.cover_group_for_staff', {
        uid,
        group_ids: JSON.stringify(group_ids),
      }),
    )
  }

  /** The staff of the whole company, or of one department. */
  async getEmployeeList(group_id?: Id): Promise<Employee[]> {
    // An id of 0 or '' counts as none and asks for the whole company. The request is started here
    // and awaited in the return below.
    const staff = this.request.managerApi('manager.get_employee_list', {
      manager_uid: this.companyOwner,
      group_id: group_id || undefined,
    })
    return this._convertUserList(await this.output(staff))
  }

  /** The password is sent as the digest with which the colleague signs in. */
  addEmployee({ password, ...form }: NewEmployee): Promise<Employee> {
    // An empty or missing password stays as it is instead of becoming the digest of nothing; a
    // missing one then drops out of the JSON text.
    const request = { ...form, password: password && SparkMD5.hash(password) }
    return this.output(
      this.request.managerApi('manager.add_employee', {
        request: JSON.stringify(request),
        manager_uid: this.context.userId(),
      }),
    )
  }

  /**
   * Changes the records in place and returns the same array, so whoever holds the list sees the
   * new fields. A missing list becomes an empty one.
   */
  _convertUserList(list?: Employee[]): Employee[] {
    for (const employee of list || []) {
      employee.firstChar = firstCharacter(employee.name)
      employee.color = colorOf(employee.uid)
      employee.selected = false
    }
    return list || []
  }
}
