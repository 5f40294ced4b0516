import { joinClasses } from '@/framework/joinClasses'
import type { UserGroup } from '@/framework/records'
import type { ContactBook } from './ContactBook'
import { type Customer, type Grouped, newCustomer, type TagAgg, type UserRelationDTO } from './contactRecords'
import { ContactGroups } from './customer/ContactGroups'
import { People, type Profile, type ProfileExt } from './customer/People'
import { type CustomerChange, PersonalContacts } from './customer/PersonalContacts'
import { PhoneCheck } from './customer/PhoneCheck'

type Id = number | string

/**
 * The address book. In the individual group contacts are the user's own relations to other people, in any
 * other group rows of that group: the methods ending in `Auto`, `addContact`, `removeContact` and
 * `getCustomerByUid` go by the group that is current at the time.
 */
export class CustomerService extends joinClasses(PersonalContacts, ContactGroups, People, PhoneCheck) {
  static readonly filterUserRelationDTO = PersonalContacts.filterUserRelationDTO
  static readonly filterUserRelationX = PersonalContacts.filterUserRelationX

  async getContactsGroupedByLetterAuto(tag?: string, keywords?: string): Promise<Grouped<UserRelationDTO>> {
    if (!this.context.getCurrentGroup()) return {}
    const contacts = this.context.isCurrentGroupTypeIndividual()
      ? await this.getContactsGroupedByLetter(tag, keywords)
      : await this.service.userGroup.getContactGroupMembers(tag, keywords)
    return contacts || {}
  }

  getContactListAuto(keywords?: string): Promise<UserRelationDTO[]> {
    return this.context.isCurrentGroupTypeIndividual()
      ? this.getRelationList({ keywords }, this.bits.CONTACT.value())
      : this.service.userGroup.getContactList(keywords)
  }

  /** Whoever keeps the tags of a group's contacts. */
  private tagBook(group = this.context.getCurrentGroup() || undefined): ContactBook {
    return group?.type === this.const.userGroup.Type.INDIVIDUAL.value() ? this : this.service.userGroup
  }

  renameTagAuto(originalTag: string, targetTag: string): Promise<unknown> {
    return this.tagBook().renameTag(originalTag, targetTag)
  }

  /** The ids are those of the contacts' rows, not of the people. */
  tagAddBatchAuto(ids?: number[], tags?: string[], group?: UserGroup): Promise<unknown> {
    return this.tagBook(group).tagAddBatch(ids, tags)
  }

  tagRemoveBatchAuto(ids?: number[], tags?: string[], group?: UserGroup): Promise<unknown> {
    return this.tagBook(group).tagRemoveBatch(ids, tags)
  }

  getTagAggListAuto(): Promise<TagAgg[]> {
    return this.tagBook().getTagAggList()
  }

  /**
   * Adds a contact or changes one. Resolves with his uid. `chosenIn` is the group that was current when the person
   * chose so, should that have been a while ago.
   */
  async addContact(
    customer: CustomerChange,
    groupId?: Id | null,
    chosenIn = this.context.getCurrentGroup(),
  ): Promise<number> {
    await this.service.userGroup.requireGroup()
    const group = chosenIn || this.context.getCurrentGroup() || undefined
    return group?.type === this.const.userGroup.Type.INDIVIDUAL.value()
      ? this.addRelationContact(customer)
      : this.addGroupContact(customer, groupId, group)
  }

  removeContact(uids: Id | Id[]): Promise<unknown> {
    return this.context.isCurrentGroupTypeIndividual()
      ? this.removeRelationContact(uids)
      : this.removeGroupContact(uids)
  }

  /** Somebody who is no contact of the group gets a card made of his profile. Null when there is no such user. */
  async getCustomerByUid(
    uid?: Id | null,
    group = this.context.getCurrentGroup() || undefined,
  ): Promise<Customer | null> {
    if (!uid) return null
    const contact =
      group?.type === this.const.userGroup.Type.INDIVIDUAL.value()
        ? await this.getCustomerUserRelation(uid)
        : await this.service.userGroup.getContact(uid, group?.id)
    if (contact?.customerUid) return contact

    const user = await this.getUserById(uid)
    if (!user) return null
    const ext = readProfileExt(user)
    return newCustomer({
      isContact: false,
      customerUid: user.id,
      nickname: user.name,
      remarkName: user.name,
      avatar: user.avatar,
      email: ext.contactEmail?.[0],
      contactMobile: ext.contactPhone?.[0],
      company: ext.company,
      job: ext.job,
      address: ext.address,
      tag: ext.tag || '',
      wxid: ext.wxid,
    })
  }

  addGroupContact(
    customer: CustomerChange,
    groupId?: Id | null,
    group = this.context.getCurrentGroup() || undefined,
  ): Promise<number> {
    const isCompany = group?.type === this.const.userGroup.Type.COMPANY.value()
    return this.output(
      this.request.customerApi('add_group_contact', {
        request: this.contactRequest(customer, isCompany ? group?.ownerId : this.context.userId()),
        owner_gid: group?.id,
        group_ids: groupId ? JSON.stringify([groupId]) : undefined,
      }),
    )
  }

  removeGroupContact(uids: Id | Id[]): Promise<unknown> {
    return this.output(
      this.request.customerApi('remove_group_contact', {
        owner_gid: this.owner_gid,
        customer_uid: JSON.stringify(uids),
      }),
    )
  }
}

function readProfileExt({ ext, userExt }: Profile): ProfileExt {
  try {
    return (JSON.parse(ext ?? '') as ProfileExt | null) ?? {}
  } catch {
    return userExt ?? {}
  }
}
