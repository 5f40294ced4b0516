/*
 * Manages the groups into which contacts are sorted, and who is in them, through calls to the
 * gateway. Each method builds one request and hands it to `output`; the group list and the member
 * list are also completed for display on the way back. Lists of ids travel as JSON text, so [5, 6]
 * is sent as "[5,6]", while a single id goes as it is. Some requests name `actingOwner` and others
 * the signed-in user, and the two must not be swapped.
 */
import { ContactService } from '../ContactBook'
import {
  colorOf,
  firstCharacter,
  type GroupContact,
  type Membership,
  randomColor,
  readRecord,
} from '../contactRecords'
import { UserGroupService } from '../UserGroupService'

type Id = number | string

/** A group into which the user sorts his contacts. */
export interface ContactGroup {
  id: number
  groupName: string
  /** JSON text. */
  remark?: string
  memberNum?: number
  /**
   * Read out of `remark` when the list is loaded.
   */
  color?: string
  /**
   * Starts as false on every load, so a page has to keep its own choice across reloads.
   */
  selected: boolean
  /** Its mark stays as it is. */
  disabled?: boolean
  firstChar: string
}

/** The groups into which contacts are sorted. */
export class ContactGroups extends ContactService {
  getContactGroupList(): Promise<ContactGroup[]> {
    return this.output(
      this.request.basicApi('user.group.get_contact_group_list', {
        owner_gid: this.owner_gid,
        member_uid: this.context.userId(),
        style: 'camel',
      }),
      (group: ContactGroup) => {
        // A remark that is no valid JSON, or holds no colour, falls back to the colour for the id:
        // id 7 gives 7 % 3 = 1, the second colour. A group without a remark is left as it came.
        if (group.remark) group.color = readRecord<ContactGroup>(group.remark).color || colorOf(group.id)
        group.selected = false
        group.firstChar = firstCharacter(group.groupName)
      },
    )
  }

  /** The group keeps the colour that it gets here. */
  async addContactGroup(groupName: string): Promise<{ id: number }> {
    // Awaited first, so that nothing is sent when this rejects.
    await this.service.userGroup.requireGroup()
    return this.output(
      this.request.customerApi('add_contact_group', {
        user_id: this.actingOwner,
        employee_uid: this.context.userId(),
        group_name: groupName,
        remark: JSON.stringify({ color: randomColor() }),
      }),
    )
  }

  delContactGroup(groupId: Id): Promise<unknown> {
    return this.output(this.request.customerApi('del_contact_group', { group_id: groupId }))
  }

  async getContactsByGroup(groupId?: Id): Promise<GroupContact[]> {
    // An id of 0 or an empty one is sent as undefined. The answer itself may be undefined, which
    // ends as an empty list.
    const answer = await this.output<{ memberList?: Membership[] } | undefined>(
      this.request.customerListApi('get_contacts_by_group', { group_id: groupId || undefined }),
    )
    // Turns memberships into the row shape of the other contact lists, so that pages can show both
    // alike.
    return (answer?.memberList ?? []).map((row) =>
      Object.assign(UserGroupService.filterUserXGroupX2Relation(row), { selected: false }),
    )
  }

  getContactBelongToGroups(
    contact_uid: Id,
  ): Promise<(Pick<ContactGroup, 'id' | 'groupName'> & { parentId: number })[]> {
    return this.output(
      this.request.customerListApi('get_contact_belong_to_groups', {
        owner_uid: this.actingOwner,
        contact_uid,
      }),
    )
  }

  addUsersToGroup(groupId: Id, uids: Id[]): Promise<unknown> {
    return this.output(
      this.request.customerApi('add_users_to_group', { group_id: groupId, user_ids: JSON.stringify(uids) }),
    )
  }

  addUsersToGroups(groupIds: Id[], uids: Id[]): Promise<unknown> {
    return this.output(
      this.request.customerApi('add_users_to_groups', {
        group_ids: JSON.stringify(groupIds),
        user_ids: JSON.stringify(uids),
      }),
    )
  }

  moveUsersToGroup(from_group_id: Id, to_group_id: Id, uids: Id[]): Promise<unknown> {
    return this.output(
      this.request.customerApi('move_users_to_group', {
        from_group_id,
        to_group_id,
        user_ids: JSON.stringify(uids),
      }),
    )
  }

  /**
   * The source stays a single id; only the targets and the people are lists.
   */
  moveUsersToGroups(from_group_id: Id, to_group_ids: Id[], uids: Id[]): Promise<unknown> {
    return this.output(
      this.request.customerApi('move_users_to_groups', {
        from_group_id,
        to_group_ids: JSON.stringify(to_group_ids),
        user_ids: JSON.stringify(uids),
      }),
    )
  }

  removeUsersFromGroup(from_group_id: Id, uids: Id[]): Promise<unknown> {
    return this.output(
      this.request.customerApi('remove_users_from_group', { from_group_id, user_ids: JSON.stringify(uids) }),
    )
  }
}
