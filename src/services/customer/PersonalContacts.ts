/*
 * Reads and changes the relations that a user holds to other people, and turns them into the
 * `Customer` that pages edit. Relation lists pass through `filterUserRelationDTO`, which completes
 * each row in place from its attribute bits, name and card. The follower lists are searches
 * through `getUserRelationDTOList` that differ in their bits, while `getCustomerUserRelation` also
 * converts the first row found. Row ids and uids of people are both plain numbers, so check which
 * of them a method takes.
 */
import { ContactBook } from '../ContactBook'
import {
  colorOf,
  type Customer,
  firstCharacter,
  type Grouped,
  indexLetter,
  newCustomer,
  readRecord,
  splitTags,
  type TagAgg,
  type UserRelationDTO,
  type UserRelationX,
} from '../contactRecords'

type Id = number | string

/** For a contact that is there already, only the given fields change. */
export type CustomerChange = Partial<Customer> & {
  /**
   * A list, unlike the joined `tag` of a customer.
   */
  tags?: string[]
  /** Follow him too. */
  follow?: boolean
}

/** The attribute words hold bits; `edateMin` is a time in ISO form. */
export interface RelationSearch {
  /**
   * When empty, `getUserRelationDTOList` takes the signed-in user; `_getRelationList` replaces it
   * in any case.
   */
  userId?: Id | null
  toId?: Id
  keywords?: string
  /**
   * The bits that the user holds towards the other; `toAttribute` has those that the other holds
   * towards him.
   */
  attribute?: number
  toAttribute?: number
  /**
   * Bits that a row must not have, such as CONTACT when looking for followers who are no contacts.
   */
  noAttribute?: number
  attributeArray?: number[]
  edateMin?: string
  currentPage?: number
  pageSize?: number
}

/**
 * Fifteen days in milliseconds, the unit of `Date.now()`.
 */
const RECENT = 15 * 24 * 60 * 60 * 1000

const SOURCE_TITLES: Record<string, string | undefined> = {
  WX_MPA: '微信小程序',
  APP_QRCODE: 'App扫码',
  EXTRACT_PAD: '`',
}

/** The user's own relations to other people: contacts, customers, and whom he follows. */
export class PersonalContacts extends ContactBook {
  protected readonly contactRows = 'user.rel'

  protected get bits() {
    return this.const.userRelation.Attribute
  }

  async getContactsGroupedByLetter(tag?: string, keywords?: string): Promise<Grouped<UserRelationDTO>> {
    const contacts = await this.output<Grouped<UserRelationDTO> | undefined>(
      this.request.customerListApi('get_contacts_grouped_by_letter', {
        owner_uid: this.context.userId(),
        tags: tag ? JSON.stringify([tag]) : undefined,
        keywords: keywords || undefined,
      }),
    )
    // The rows are completed in place, letter by letter, and a missing answer becomes an empty
    // record.
    for (const rows of Object.values(contacts ?? {})) rows.forEach(PersonalContacts.filterUserRelationDTO)
    return contacts ?? {}
  }

  getUserRelationDTOList(search: RelationSearch = {}): Promise<UserRelationDTO[]> {
    const completed = { ...search, userId: search.userId || this.context.userId() }
    return this.output(
      this.request.basicApi('user.rel.get_user_relation_dto_list', {
        search: JSON.stringify(completed),
        style: 'default',
      }),
      PersonalContacts.filterUserRelationDTO,
    )
  }

  getRelationList(
    search: RelationSearch = {},
    attribute = this.bits.CUSTOMER.value(),
  ): Promise<UserRelationDTO[]> {
    // The attribute stands after the spread, so the second argument wins over one inside `search`;
    // left out, it means customers.
    return this._getRelationList({ ...search, attribute })
  }

  _getRelationList(search: RelationSearch = {}): Promise<UserRelationDTO[]> {
    // Owner and order come last and cannot be overridden by `search`. The newest rows, by id, come
    // first.
    const completed = { ...search, userId: this.actingOwner, orderBy: 'id DESC' }
    return this.output(
      this.request.customerApi('get_relation_list', { search: JSON.stringify(completed) }),
      PersonalContacts.filterUserRelationDTO,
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
    // One person may have several rows: the marks hold if any row has them, while the card comes
    // from the first. The converted card carries no such marks, so spreading it last does not
    // overwrite them. With no rows the texts are empty strings, but the result is not null.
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
    // Followers are found by the other side's bit, and the user's own CONTACT bit must be absent.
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
    // Nothing to rename, so this succeeds without a request.
    if (original === target) return true
    const search = { userId: this.actingOwner, tags: [original], attribute: this.bits.CONTACT.value() }
    return this.output(
      this.request.basicApi('user.rel.renameTag', { search: JSON.stringify(search), original, target }),
    )
  }

  /**
   * Counts tags over contacts only, the same set that `renameTag` changes.
   */
  getTagAggList(): Promise<TagAgg[]> {
    return this.output(
      this.request.basicApi('user.rel.get_tag_agg_list', {
        uid: this.actingOwner,
        attribute: this.bits.CONTACT.value(),
      }),
    )
  }

  addRelationContact(customer: CustomerChange): Promise<number> {
    const request = this.contactRequest(customer, this.context.userId())
    return this.output(this.request.customerApi('add_contact', { request }))
  }

  /**
   * Undefined fields drop out of the JSON, which is how fields that were not given stay out of the
   * change. `managerUid` comes after the spread and so replaces one in `customer`.
   */
  protected contactRequest(customer: CustomerChange, managerUid?: number | null): string {
    return JSON.stringify({ ...customer, managerUid })
  }

  /**
   * Both forms become JSON text: 5 is sent as "5" and [5, 6] as "[5,6]".
   */
  removeRelationContact(uids: Id | Id[]): Promise<unknown> {
    return this.output(
      this.request.customerApi('remove_contact', {
        manager_uid: this.actingOwner,
        customer_uid: JSON.stringify(uids),
      }),
    )
  }

  /**
   * Works without a relation too, giving a customer with empty texts and no uid. The relation's
   * nickname fills both name fields, and the card's tag counts only when the relation has none.
   */
  convertUserRelation2Customer(relation?: UserRelationDTO): Customer {
    const card = relation?.userRelationXDO
    return newCustomer({
      customerUid: relation?.to_id,
      rowId: relation?.id,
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

  /**
   * Changes the row itself and returns nothing. It is handed over as a bare function, so it names
   * the class instead of using `this`.
   */
  static filterUserRelationDTO(relation: UserRelationDTO): void {
    if (!relation) return
    const { CUSTOMER, CONTACT, FOLLOW } = PersonalContacts.getBaseInstance().const.userRelation.Attribute
    relation.isCustomer = CUSTOMER.isAttrIn(relation.attribute)
    relation.isContact = CONTACT.isAttrIn(relation.attribute)
    relation.isFollow = FOLLOW.isAttrIn(relation.attribute)
    relation.isToFollow = FOLLOW.isAttrIn(relation.to_attribute)
    // Must come before `firstChar` is taken: a row without a name then shows "未" and not an empty
    // string.
    relation.nickname ||= '未命名'
    relation.firstChar = firstCharacter(relation.nickname)
    // Only a capital counts: "ZHANG" gives "Z", while "zhang" or a missing value gives "#".
    relation.firstCharEn = indexLetter(relation.username_pingyin)
    relation.tags = splitTags(relation.tag)
    PersonalContacts.filterUserRelationX(relation.userRelationXDO, relation.to_id)
  }

  static filterUserRelationX(card?: UserRelationX, uid?: number): void {
    if (!card) return
    // Accepts JSON text as well as a record decoded earlier, so a second pass does no harm. Text
    // that cannot be read gives an empty record and a warning, and the next lines can rely on
    // `ext` being there.
    card.ext = readRecord<UserRelationX['ext']>(card.ext, 'UserRelationX.ext 解析json失败')
    // A stored colour stays. Otherwise the uid decides: 1002 % 3 = 0 gives the first colour.
    card.ext.color ||= colorOf(uid)
    // The title is derived from the source each time, replacing a stored one: APP_QRCODE gives
    // "App扫码", and an unlisted or missing source gives an empty title.
    card.ext.sourceTitle = SOURCE_TITLES[card.ext.source ?? ''] ?? ''
  }
}
