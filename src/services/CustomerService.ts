import type { OutputResult } from '@/framework/BaseService'
import type { User } from '@/framework/records'
import { ContactBook } from './ContactBook'
import {
  type Customer,
  firstCharacter,
  type GroupContact,
  type Grouped,
  indexLetter,
  type Membership,
  newCustomer,
  randomColor,
  readRecord,
  splitTags,
  type TagAgg,
  type UserRelationDTO,
  type UserRelationX,
} from './contactRecords'
import { UserGroupService } from './UserGroupService'

type Id = number | string

/** For a contact that is there already, only the given fields change. */
export type CustomerChange = Partial<Customer> & {
  tags?: string[]
  /** Follow him too. */
  follow?: boolean
}

/** The attribute words hold bits; `edateMin` is a time in ISO form. */
export interface RelationSearch {
  userId?: Id | null
  toId?: Id
  keywords?: string
  attribute?: number
  toAttribute?: number
  noAttribute?: number
  attributeArray?: number[]
  edateMin?: string
  currentPage?: number
  pageSize?: number
}

/** A group into which the user sorts his contacts. */
export interface ContactGroup {
  id: number
  groupName: string
  /** JSON text. */
  remark?: string
  memberNum?: number
  color?: string
  selected: boolean
  firstChar: string
}

/** A slider puzzle that stands before an SMS code. */
export interface ImageCheck {
  must: boolean
  bg_base64: string
  icon_base64: string
  /** The piece's vertical position in pixels of the background. */
  y: number
}

export interface CompanyCard {
  uid: number
  name?: string
  logo?: string
  contact_phone?: string[]
}

interface ProfileExt {
  contactEmail?: string[]
  contactPhone?: string[]
  company?: string
  job?: string
  address?: string
  tag?: string
  wxid?: string
}

export type Profile = User & { miA?: string; userExt?: ProfileExt & { banner?: string } }

const RECENT = 15 * 24 * 60 * 60 * 1000
const SMS_TYPE = 'REGISTER_VERIFY'

const SOURCE_TITLES: Record<string, string | undefined> = {
  WX_MPA: '微信小程序',
  APP_QRCODE: 'App扫码',
  EXTRACT_PAD: '`',
}

/**
 * The address book. In the individual group contacts are the user's own relations to other people, in any
 * other group rows of that group: the methods ending in `Auto`, `addContact`, `removeContact` and
 * `getCustomerByUid` go by the group that is current at the time.
 */
export class CustomerService extends ContactBook {
  protected readonly contactRows = 'user.rel'

  /** In a company everything is kept for its owner. */
  private get actingOwner(): number | null {
    return this.context.defaultCompanyUid() || this.context.userId()
  }

  private get owner_gid(): number | undefined {
    return this.context.getCurrentGroupId() ?? undefined
  }

  private get bits() {
    return this.const.userRelation.Attribute
  }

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

  /** Whoever keeps the tags of the current group's contacts. */
  private get tagBook(): ContactBook {
    return this.context.isCurrentGroupTypeIndividual() ? this : this.service.userGroup
  }

  renameTagAuto(originalTag: string, targetTag: string): Promise<unknown> {
    return this.tagBook.renameTag(originalTag, targetTag)
  }

  /** The ids are those of the contacts' rows, not of the people. */
  tagAddBatchAuto(ids?: number[], tags?: string[]): Promise<unknown> {
    return this.tagBook.tagAddBatch(ids, tags)
  }

  tagRemoveBatchAuto(ids?: number[], tags?: string[]): Promise<unknown> {
    return this.tagBook.tagRemoveBatch(ids, tags)
  }

  getTagAggListAuto(): Promise<TagAgg[]> {
    return this.tagBook.getTagAggList()
  }

  /** Adds a contact or changes one. Resolves with his uid. */
  addContact(customer: CustomerChange, groupId?: Id): Promise<number> {
    return this.context.isCurrentGroupTypeIndividual()
      ? this.addRelationContact(customer)
      : this.addGroupContact(customer, groupId)
  }

  removeContact(uids: Id | Id[]): Promise<unknown> {
    return this.context.isCurrentGroupTypeIndividual()
      ? this.removeRelationContact(uids)
      : this.removeGroupContact(uids)
  }

  /** Somebody who is no contact gets a card made of his profile. Null when there is no such user. */
  async getCustomerByUid(uid?: Id | null): Promise<Customer | null> {
    if (!uid) return null
    const contact = this.context.isCurrentGroupTypeIndividual()
      ? await this.getCustomerUserRelation(uid)
      : await this.service.userGroup.getContact(uid)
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

  // Personal relations

  async getContactsGroupedByLetter(tag?: string, keywords?: string): Promise<Grouped<UserRelationDTO>> {
    const answer = this.request.customerListApi('get_contacts_grouped_by_letter', {
      owner_uid: this.context.userId(),
      tags: tag ? JSON.stringify([tag]) : undefined,
      keywords: keywords || undefined,
    })
    try {
      const contacts = await this.output<Grouped<UserRelationDTO> | undefined>(answer)
      for (const rows of Object.values(contacts ?? {})) rows.forEach(CustomerService.filterUserRelationDTO)
      return contacts ?? {}
    } catch (error) {
      console.error('getContactsGroupedByLetter', error)
      return {}
    }
  }

  getUserRelationDTOList(search: RelationSearch = {}): Promise<UserRelationDTO[]> {
    const completed = { ...search, userId: search.userId || this.context.userId() }
    return this.output(
      this.request.basicApi('user.rel.get_user_relation_dto_list', {
        search: JSON.stringify(completed),
        style: 'default',
      }),
      CustomerService.filterUserRelationDTO,
    )
  }

  getRelationList(
    search: RelationSearch = {},
    attribute = this.bits.CUSTOMER.value(),
  ): Promise<UserRelationDTO[]> {
    return this._getRelationList({ ...search, attribute })
  }

  _getRelationList(search: RelationSearch = {}): Promise<UserRelationDTO[]> {
    const completed = { ...search, userId: this.actingOwner, orderBy: 'id DESC' }
    return this.output(
      this.request.customerApi('get_relation_list', { search: JSON.stringify(completed) }),
      CustomerService.filterUserRelationDTO,
    )
  }

  /** Without a `customerUid` when the person is neither a contact nor a customer. */
  async getCustomerUserRelation(uid?: Id | null): Promise<Customer | null> {
    if (!uid) return null
    const { CONTACT, CUSTOMER } = this.bits
    const relations =
      (await this.getUserRelationDTOList({
        userId: this.context.userId(),
        toId: uid,
        attributeArray: [CONTACT.value(), CUSTOMER.value()],
      })) || []
    return {
      isContact: relations.some(({ isContact }) => isContact),
      isCustomer: relations.some(({ isCustomer }) => isCustomer),
      ...this.convertUserRelation2Customer(relations[0]),
    }
  }

  /** The people whom somebody follows. */
  getMyFollowList(page: number, pageSize: number, userId?: Id): Promise<UserRelationDTO[]> {
    return this.getUserRelationDTOList({
      attribute: this.bits.FOLLOW.value(),
      currentPage: page,
      pageSize,
      userId,
    })
  }

  /** The people who follow somebody. */
  getFollowMeList(page: number, pageSize: number, userId?: Id): Promise<UserRelationDTO[]> {
    return this.getUserRelationDTOList({
      toAttribute: this.bits.FOLLOW.value(),
      currentPage: page,
      pageSize,
      userId,
    })
  }

  /** The user's latest followers who are no contacts yet. */
  getFollowListLately(page: number, pageSize: number): Promise<UserRelationDTO[]> {
    return this.getUserRelationDTOList({
      toAttribute: this.bits.FOLLOW.value(),
      noAttribute: this.bits.CONTACT.value(),
      edateMin: new Date(Date.now() - RECENT).toISOString(),
      currentPage: page,
      pageSize,
    })
  }

  attributeOperate(id: number, attribute: number, operate: 'add' | 'remove'): Promise<unknown> {
    return this.output(this.request.basicApi('user.rel.attributeOperate', { id, attribute, operate }))
  }

  /** Takes the id of a relation, not of a person. */
  addFollow(id: number): Promise<unknown> {
    return this.attributeOperate(id, this.bits.FOLLOW.value(), 'add')
  }

  removeFollow(id: number): Promise<unknown> {
    return this.attributeOperate(id, this.bits.FOLLOW.value(), 'remove')
  }

  async renameTag(original: string, target: string): Promise<unknown> {
    if (original === target) return true
    const search = { userId: this.actingOwner, tags: [original], attribute: this.bits.CONTACT.value() }
    return this.output(
      this.request.basicApi('user.rel.renameTag', { search: JSON.stringify(search), original, target }),
    )
  }

  getTagAggList(): Promise<TagAgg[]> {
    return this.output(
      this.request.basicApi('user.rel.get_tag_agg_list', {
        uid: this.actingOwner,
        attribute: this.bits.CONTACT.value(),
      }),
    )
  }

  addRelationContact(customer: CustomerChange): Promise<number> {
    return this.output(this.request.customerApi('add_contact', { request: this.contactRequest(customer) }))
  }

  private contactRequest(customer: CustomerChange): string {
    return JSON.stringify({ ...customer, managerUid: this.actingOwner })
  }

  removeRelationContact(uids: Id | Id[]): Promise<unknown> {
    return this.output(
      this.request.customerApi('remove_contact', {
        manager_uid: this.actingOwner,
        customer_uid: JSON.stringify(uids),
      }),
    )
  }

  // Contacts of the current group

  addGroupContact(customer: CustomerChange, groupId?: Id): Promise<number> {
    return this.output(
      this.request.customerApi('add_group_contact', {
        request: this.contactRequest(customer),
        owner_gid: this.owner_gid,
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

  // Contact groups

  getContactGroupList(): Promise<ContactGroup[]> {
    return this.output(
      this.request.basicApi('user.group.get_contact_group_list', {
        owner_gid: this.owner_gid,
        member_uid: this.context.userId(),
        style: 'camel',
      }),
      (group: ContactGroup) => {
        if (group.remark) group.color = readRecord<ContactGroup>(group.remark).color || randomColor()
        group.selected = false
        group.firstChar = firstCharacter(group.groupName)
      },
    )
  }

  /** The group keeps the colour that it gets here. */
  addContactGroup(groupName: string): Promise<{ id: number }> {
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
    const answer = await this.output<{ memberList?: Membership[] } | undefined>(
      this.request.customerListApi('get_contacts_by_group', { group_id: groupId || undefined }),
    )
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

  // Other lookups

  /** Nothing when there is no such user. */
  getUserById(uid: Id): Promise<Profile | undefined> {
    return this.output(this.request.basicApi('user.getPartner', { account: uid, type: 'id', style: 'camel' }))
  }

  async getCompanyInfo(uid?: Id | null): Promise<Pick<User, 'uid' | 'name' | 'mobile' | 'avatar'> | null> {
    const user = uid ? await this.getUserById(uid) : undefined
    return user ? { name: user.name, mobile: user.mobile, avatar: user.avatar, uid: user.id } : null
  }

  getCarrierDataList(uid: Id): Promise<unknown> {
    return this.output(this.request.managerApi('manager.get_carrier', { uid }))
  }

  searchCompanyCards(
    page: number,
    pageSize = 20,
    carrierUid?: Id,
    keywords?: string,
  ): Promise<OutputResult<CompanyCard[]>> {
    const search = { keywords: keywords || undefined, carrierUid: carrierUid || undefined }
    return this.outputResult(
      this.request.managerApi('manager.getShopList', {
        search: JSON.stringify(search),
        page,
        pagesize: pageSize,
        orderby: 'rank desc',
      }),
    )
  }

  getBanners(owner: Id): Promise<unknown[]> {
    const query = {
      product: 4,
      position: 'industryStand_topBanner',
      owner,
      valid: true,
      orderBy: 'rank desc',
    }
    return this.output(this.request.tpApi('mtk.index_area.get_list', { query: JSON.stringify(query) }))
  }

  /** How many groups somebody follows. */
  getFocusGroupCount(userId: Id): Promise<number> {
    return this.output(this.request.basicApi('user.group.get_follow_root_list_count', { user_id: userId }))
  }

  getUserActionTags(): Promise<{ tag: string }[]> {
    return this.output(
      this.request.managerApi('manager.get_user_action_tag_list', {
        uid: this.context.userId() || undefined,
      }),
    )
  }

  /** Customer service comes first. */
  getDefaultContactUids(): Promise<number[]> {
    return this.output(this.request.customerApi('get_default_contact_uids'))
  }

  /** Tells the person about a failure itself, and resolves with false. */
  async getImgCaptcha(mobile: string): Promise<ImageCheck | false> {
    try {
      return await this.output<ImageCheck>(
        this.request.basicApi('acl.passport.getImgCaptcha', { smsType: SMS_TYPE, mobile }),
      )
    } catch (failure) {
      console.error('getImgCaptcha', failure)
      this.alertFailure(failure)
      return false
    }
  }

  /** Tells the person about a failure itself, and resolves with nothing. */
  async sendVerifyCodeJava(mobile: string, imgCaptcha?: number): Promise<unknown> {
    try {
      const answer = await this.request.basicApi('acl.passport.sendDefaultCaptcha', {
        smsType: SMS_TYPE,
        product: '小程序',
        mobile,
        imgCaptcha: imgCaptcha ?? undefined,
      })
      return answer.data
    } catch (failure) {
      this.alertFailure(failure)
      return undefined
    }
  }

  /** The gateway's words stand in the one member, those of a broken connection in the other. */
  private alertFailure(failure: unknown): void {
    const { error_message, errorMessage } = (failure || {}) as {
      error_message?: string
      errorMessage?: string
    }
    void this.util.ui.alert(error_message || errorMessage)
  }

  convertUserRelation2Customer(relation?: UserRelationDTO): Customer {
    const card = relation?.userRelationXDO
    return newCustomer({
      customerUid: relation?.to_id,
      remarkName: relation?.nickname,
      nickname: relation?.nickname,
      contactMobile: card?.mobile,
      contactPhone: card?.phone,
      address: card?.address,
      company: card?.company,
      job: card?.jobTitle,
      avatar: card?.avatar,
      remark: card?.remark,
      email: card?.ext?.email,
      desc: card?.ext?.desc,
      source: card?.ext?.source,
      sourceTitle: card?.ext?.sourceTitle,
      wxid: card?.ext?.wxid,
      tag: relation?.tag || card?.tag,
    })
  }

  static filterUserRelationDTO(relation: UserRelationDTO): void {
    if (!relation) return
    const { CUSTOMER, CONTACT, FOLLOW } = CustomerService.getBaseInstance().const.userRelation.Attribute
    relation.isCustomer = CUSTOMER.isAttrIn(relation.attribute)
    relation.isContact = CONTACT.isAttrIn(relation.attribute)
    relation.isFollow = FOLLOW.isAttrIn(relation.attribute)
    relation.isToFollow = FOLLOW.isAttrIn(relation.to_attribute)
    relation.nickname ||= '未命名'
    relation.firstChar = firstCharacter(relation.nickname)
    relation.firstCharEn = indexLetter(relation.username_pingyin)
    relation.tags = splitTags(relation.tag)
    CustomerService.filterUserRelationX(relation.userRelationXDO)
  }

  static filterUserRelationX(card?: UserRelationX): void {
    if (!card) return
    card.ext = readRecord<UserRelationX['ext']>(card.ext, 'UserRelationX.ext 解析json失败')
    card.ext.color ||= randomColor()
    card.ext.sourceTitle = SOURCE_TITLES[card.ext.source ?? ''] ?? ''
  }
}

function readProfileExt({ ext, userExt }: Profile): ProfileExt {
  try {
    return (JSON.parse(ext ?? '') as ProfileExt | null) ?? {}
  } catch {
    return userExt ?? {}
  }
}
