/*
 * Turns calls about accounts, employees, markets and tags into requests to the manager API and
 * returns what `output` makes of the answers. The edits of name and avatar both go through
 * `update` with a partial change, and the lookup by mobile goes through the one by type. The
 * signed-in user and the current group are read from the shared context at the time of the call,
 * so the group must be set before a method that depends on it.
 */
import { BaseService } from '@/framework/BaseService'
import type { User } from '@/framework/records'
import type { ProfileChange } from './UserService'

type Id = number | string

/** A market that customers can join. */
export interface Carrier {
  uid: number
  logo?: string
  name?: string
  about?: string
}

export class ManagerService extends BaseService {
  updateName(name: string, uid?: Id): Promise<unknown> {
    return this.update({ name }, uid)
  }

  updateAvatar(avatarUrl: string, uid?: Id): Promise<unknown> {
    return this.update({ avatarUrl }, uid)
  }

  /** Unlike the user service's edit, this leaves the stored user as it is. */
  update(request: ProfileChange, uid?: Id): Promise<unknown> {
    // Fields that are undefined drop out of the JSON, so the request names just what is to change.
    const editRequest = JSON.stringify(request)
    return this.output(this.request.managerApi('manager.edit', { editRequest, uid: uid || undefined }))
  }

  /** Nothing when there is no such account. */
  getByType(account: string, type: string): Promise<User | undefined> {
    return this.output(this.request.managerApi('manager.get_by_type', { account, type }))
  }

  getByMobile(mobile: string): Promise<User | undefined> {
    return this.getByType(mobile, 'mobile')
  }

  /** The signed-in account without a `uid`. */
  getByUid(uid?: Id | null): Promise<User> {
    return this.output(this.request.managerApi('manager.get_by_uid', { uid: uid || undefined }))
  }

  getUserWithBelongs(uid?: Id): Promise<User> {
    return this.output(this.request.managerApi('manager.get_user_with_belongs', { uid: uid || undefined }))
  }

  /** The account that stands for the current group: its owner, in a company or social group of somebody else. */
  async getCurrentGroupUser(): Promise<User | '' | null> {
    const ownerId = this.context.getCurrentGroupUid()
    // Ids come as numbers or as text; compared as text, 1001 and '1001' are the same person.
    const isOwn = String(ownerId) === String(this.context.userId())
    // In these two cases the stored user is the answer and no request is made.
    if (!this.context.isCurrentGroupTypeGroup() || isOwn) return this.context.user()
    // The owner is filled in place before he is returned, since the result of `fillUserUnderline`
    // isn't used.
    const owner = await this.getByUid(ownerId)
    this.service.user.fillUserUnderline(owner)
    return owner
  }

  addExistEmployee(linkman: { uid: Id }, groupId?: Id): Promise<unknown> {
    return this.output(
      this.request.managerApi('manager.add_exist_employee', {
        employee_uid: linkman.uid,
        group_id: groupId || undefined,
      }),
    )
  }

  /** The customer-service department of the current group. */
  getCSList(): Promise<{ id: number }> {
    const owner_uid = this.context.getCurrentGroupUid()
    return this.output(this.request.managerApi('authorize.get_cs_group', { owner_uid }))
  }

  getLatelyViewMarket(currentPage = 1, pageSize = 20): Promise<Carrier[]> {
    const query = JSON.stringify({ currentPage, pageSize })
    return this.output(this.request.managerApi('manager.get_carrier_list_for_user', { query }))
  }

  getCarrierList(currentPage = 1, pageSize = 20): Promise<Carrier[]> {
    const query = JSON.stringify({ currentPage, pageSize })
    return this.output(this.request.managerApi('manager.get_carrier_list', { query }))
  }

  /**
   * The tags travel as one text joined by commas, which `getUserTag` splits again, so a tag must
   * not contain a comma.
   */
  setUserTag(tags: string[]): Promise<unknown> {
    // The method isn't async, so this is thrown at the call itself and not as a rejected promise.
    // A missing list counts as an empty one.
    if (!tags?.length) throw new Error('入参错误。')
    return this.output(
      this.request.managerApi('manager.set_user_cust_tags', {
        uid: this.context.userId(),
        type: 'self',
        tags: tags.join(','),
      }),
    )
  }

  /**
   * The default stands in for undefined only; a null is passed on as null.
   */
  async getUserTag(uid: Id | null = this.context.userId()): Promise<string[]> {
    const tags = await this.output<string | undefined>(
      this.request.managerApi('manager.get_user_cust_tags', { uid, type: 'self' }),
    )
    // Splitting an empty text would give one empty tag, so it becomes an empty list here.
    return tags ? tags.split(',') : []
  }

  /** What the person's own looks and favourites are about. */
  async getUserActionTags(): Promise<string[]> {
    const rows = await this.output<{ tag: string }[] | undefined>(
      this.request.managerApi('manager.get_user_action_tag_list', {
        uid: this.context.userId() || undefined,
      }),
    )
    // An answer without rows gives an empty list, and of each row just the name of the tag is
    // kept.
    return (rows || []).map(({ tag }) => tag)
  }
}
