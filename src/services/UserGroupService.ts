/*
 * Asks the gateway for groups, their members, fans and contacts, and settles which group the
 * signed-in user works in. A typical method builds one request and hands the answer to `output`,
 * often with a filter that adds display fields. The filters change records in place and may meet
 * one that was decorated before, as when the current group is read back from the context. That
 * context is the shared state: `getDefaultGroup` reads it and may store a choice there, and
 * `requireGroup` has to resolve before something is stored for the current group.
 */
import type { OutputResult } from '@/framework/BaseService'
import type { GatewayResponse } from '@/framework/GatewayClient'
import type { UserGroup, UserGroupExt } from '@/framework/records'
import { ContactBook } from './ContactBook'
import {
  colorOf,
  type Customer,
  firstCharacter,
  type GroupContact,
  type Grouped,
  indexLetter,
  type Membership,
  newCustomer,
  readRecord,
  splitTags,
  type TagAgg,
  type UserXGroupX,
} from './contactRecords'

type Id = number | string

/** A percentage while it goes on. */
type UploadProgress = (percent: number, isDone: false) => void

const SHORT_NAME_LENGTH = 6

/**
 * The static filters are handed on as bare functions, so they name `UserGroupService` where they
 * call each other; `this` would be lost.
 */
export class UserGroupService extends ContactBook {
  protected readonly contactRows = 'user.user_x_group'

  /** For whole groups; the designer has one of its own. */
  protected readonly groupFilter: (group: UserGroup) => UserGroup = UserGroupService.filterData

  getRootGroupList(type: 'all' | 'owner' | 'belong'): Promise<UserGroup[]> {
    return this.output(
      this.request.managerApi('manager.get_root_group_list', { type, style: 'camel' }),
      this.groupFilter,
    )
  }

  getAllRootGroupList(): Promise<UserGroup[]> {
    return this.getRootGroupList('all')
  }

  getOwnerRootGroupList(): Promise<UserGroup[]> {
    return this.getRootGroupList('owner')
  }

  getBelongsRootGroupList(): Promise<UserGroup[]> {
    return this.getRootGroupList('belong')
  }

  /** The group that the user works in. Chooses and stores one when there is none to keep. */
  async getDefaultGroup(): Promise<UserGroup> {
    const { INDIVIDUAL } = this.const.userGroup.Type
    const stored = this.context.getCurrentGroup()
    // A kept group is answered without a request. It goes through the filter again, which
    // therefore has to cope with its own output.
    if (stored && this.isKept(stored)) return this.groupFilter(stored)

    const groups = (await this.getAllRootGroupList()) || []
    // The person may have chosen one in the meantime.
    const chosen = this.context.getCurrentGroup()
    // A choice is recognised by its id. If group 1 was stored at the start, finding 1 again means
    // that nothing was chosen, and finding 2 means that it was. With nothing stored at first,
    // whatever group is there now counts as chosen.
    if (chosen && chosen.id !== (stored || null)?.id) return this.groupFilter(chosen)
    const shared = groups.filter(({ type }) => type !== INDIVIDUAL.value())
    if (shared.length > 0) {
      const group = this.chooseGroup(shared)
      // Only a shared group is stored here. The personal one below is merely answered, and
      // `requireGroup` stores it when needed.
      this.context.setCurrentGroup(group)
      return this.groupFilter(group)
    }
    const user = this.context.user() || null
    // Stands for the person himself, with id 0 even if the gateway listed an individual group with
    // an id of its own. The empty `shortName` makes `filterData` derive it from the user's name.
    return this.groupFilter({
      id: 0,
      groupName: user?.name ?? '',
      shortName: '',
      ownerId: user?.uid ?? 0,
      type: INDIVIDUAL.value(),
    })
  }

  /**
   * For whoever stores something that belongs to the current group. When that one could not be told at sign-in, it is
   * found out now: else the thing would be the person's own, where his colleagues don't see it.
   */
  async requireGroup(): Promise<void> {
    const { context } = this
    if (context.getCurrentGroup()) return
    const group = await this.getDefaultGroup()
    // Checked again because `getDefaultGroup` may have stored a company, or the person may have
    // chosen a group during the wait. If the request fails, the error passes on and nothing is
    // stored.
    if (!context.getCurrentGroup()) context.setCurrentGroup(group)
  }

  /**
   * An individual group is not kept, so `getDefaultGroup` asks for the list again and a company
   * that has appeared since can take its place. A subclass can decide otherwise.
   */
  protected isKept(stored: UserGroup): boolean {
    return stored.type !== this.const.userGroup.Type.INDIVIDUAL.value()
  }

  /** The last company of his own, else the first group. */
  private chooseGroup(groups: UserGroup[]): UserGroup {
    const uid = this.context.userId()
    const company = this.const.userGroup.Type.COMPANY.value()
    // Needs at least one group, or the answer would be undefined; the caller checks that. The ids
    // are compared strictly, so both have to be numbers.
    return groups.findLast(({ type, ownerId }) => type === company && ownerId === uid) ?? groups[0]
  }

  getGroup(id: Id): Promise<UserGroup | undefined> {
    return this.output(
      this.request.basicApi('user.group.get', { type: 'id', value: id, style: 'camel' }),
      this.groupFilter,
    )
  }

  addUserGroup(group: Partial<UserGroup>): Promise<UserGroup> {
    // `JSON.stringify` leaves out undefined fields, so an empty name, description or logo isn't
    // sent at all. A missing type becomes SOCIAL.
    const request = JSON.stringify({
      type: group.type || this.const.userGroup.Type.SOCIAL.value(),
      groupName: group.groupName || undefined,
      description: group.description || undefined,
      logo: group.logo || undefined,
    })
    // No filter runs on the new group, so display fields such as `firstChar` are not added here.
    return this.output(
      this.request.basicApi('user.group.create_root_group', { uid: this.context.userId(), request }),
    )
  }

  createMyGroup(group: Partial<UserGroup>): Promise<UserGroup> {
    // The type comes after the spread so that it wins over one given in `group`.
    return this.addUserGroup({ ...group, type: this.const.userGroup.Type.INDIVIDUAL.value() })
  }

  /**
   * Empty fields stay as they are at the gateway; only the attribute word can be set to 0. What is kept in `ext` is
   * given beside the other fields.
   */
  async updateUserGroup({
    id,
    ...fields
  }: Partial<UserGroup & UserGroupExt> & { id: number }): Promise<unknown> {
    // The test is for truthiness, so false and null drop out like an empty text: `{ logo: 'a',
    // select: false, attribute: 0 }` sends `logo` and `attribute`.
    const changes = Object.entries(fields).filter(
      ([name, value]) => value || (name === 'attribute' && value === 0),
    )
    if (changes.length === 0) return true
    const request = JSON.stringify(Object.fromEntries(changes))
    return this.output(this.request.basicApi('user.group.edit', { id, request }))
  }

  /** Resolves with the address of the picture, or with nothing when the person picked none. */
  async uploadImage(files?: { url: string }[], progress?: UploadProgress): Promise<string | undefined> {
    // Given files replace the picker, and an empty list ends the method without opening it. As
    // this stands before the `try`, a failure of the picker reaches the caller unchanged.
    const [picked] = files ?? (await this.util.native.openMedia(0, 1, 'image')) ?? []
    if (!picked) return undefined
    try {
      // Only the first picture is uploaded. Progress reports carry false throughout; the end shows
      // in the promise alone.
      const [url] = await this.util.upload.pictures([picked.url], (_address, percent) =>
        progress?.(percent, false),
      )
      return url
    } catch {
      throw '上传头像失败！'
    }
  }

  /** What kind of group it is, and whether the user manages it. */
  tagsOf({ type, ownerId }: UserGroup): string[] {
    const { COMPANY, INDIVIDUAL, SOCIAL } = this.const.userGroup.Type
    const kinds = { [COMPANY.value()]: '企业', [INDIVIDUAL.value()]: '个人', [SOCIAL.value()]: '群组' }
    // An individual group has its owner too, but doesn't get the manager's tag: it yields one tag,
    // while a company of his own yields two.
    const isManager = type !== INDIVIDUAL.value() && ownerId === this.context.userId()
    // A type outside the three kinds gives undefined, which the filter removes together with the
    // empty text.
    return [kinds[type], isManager ? '管理员' : ''].filter(Boolean)
  }

  /** In lists under keys that say nothing to a reader: see `convertList`. */
  getGroupMembers(groupId: Id, uid: Id | null = this.context.userId()): Promise<Grouped<UserXGroupX>> {
    // Null for `uid` is sent as null, because the default replaces only undefined.
    return this.output(
      this.request.managerApi('manager.get_user_x_groups', { uid, group_id: groupId }),
      UserGroupService.filterUserXGroupXForMap,
    )
  }

  /** The user's own place in the group, nothing when he has none. */
  getGroupUser(groupId: Id): Promise<Membership | undefined> {
    return this.output(
      this.request.basicApi('user.user_x_group.get_group_user', {
        user_id: this.context.userId(),
        group_id: groupId,
      }),
    )
  }

  async isGroupAdmin(groupId: Id): Promise<boolean> {
    try {
      const own = await this.getGroupUser(groupId)
      // Without a place in the group `own` is undefined and the answer is false. A failed request
      // counts as false as well, so false doesn't prove that the user is no admin.
      return own?.type === this.const.userXGroup.Type.ADMIN.value()
    } catch (error) {
      console.warn('isGroupAdmin', error)
      return false
    }
  }

  /** Throws at once without a group. */
  getListCount(groupId: Id, typeList = this.memberTypes()): Promise<number> {
    // Id 0, that of the personal group, counts as no group. The method isn't async, so this comes
    // before there is a promise: a `catch` chained to the result misses it, a `try` around the
    // call doesn't.
    if (!groupId) throw '入参出错'
    const search = JSON.stringify({ groupId, typeList })
    return this.output(this.request.basicApi('user.user_x_group.get_list_count', { search }))
  }

  /**
   * Fans are rows of the same kind with another type, so the default count has to name the types
   * that it wants.
   */
  private memberTypes(): number[] {
    const { ADMIN, MEMBER } = this.const.userXGroup.Type
    return [ADMIN.value(), MEMBER.value()]
  }

  getGroupFansCount(groupId: Id): Promise<number> {
    return this.getListCount(groupId, [this.const.userXGroup.Type.FANS.value()])
  }

  getMemberListCount(ownerGid: Id): Promise<number> {
    return this.output(this.request.managerApi('manager.get_employee_list_count', { owner_gid: ownerGid }))
  }

  /**
   * With `isTotal` left out or true the answer is the whole `OutputResult`; the second overload,
   * with false, gives the bare rows.
   */
  getGroupFans(
    ownerGid: Id,
    page?: number,
    pageSize?: number,
    isTotal?: true,
    orderBy?: string,
  ): Promise<OutputResult<Membership[]>>
  getGroupFans(
    ownerGid: Id,
    page: number | undefined,
    pageSize: number | undefined,
    isTotal: false,
    orderBy?: string,
  ): Promise<Membership[]>
  getGroupFans(ownerGid: Id, page = 1, pageSize = 20, isTotal = true, orderBy = 'id desc') {
    const answer = this.request.basicApi('user.user_x_group.get_fans_list', {
      owner_gid: ownerGid,
      page,
      page_size: pageSize,
      order_by: orderBy,
    })
    return isTotal ? this.outputResult<Membership[]>(answer) : this.output<Membership[]>(answer)
  }

  /** The groups are as the gateway sends them. */
  getFollowGroupList(userId: Id, page = 1, pageSize = 20): Promise<UserGroup[]> {
    return this.output(
      this.request.basicApi('user.group.get_follow_root_list', {
        userId,
        page,
        pageSize,
        order_by: 'edate desc',
      }),
    )
  }

  /** The current group's contacts under their index letters. */
  getContactGroupMembers(
    tags: string[] | string | null = [],
    keywords = '',
  ): Promise<Grouped<GroupContact> | undefined> {
    // "a,b" becomes two tags. An empty list is still sent, as "[]", whereas null and an empty text
    // leave the parameter out.
    const list = typeof tags === 'string' && tags ? tags.split(',') : tags
    return this.output(
      this.requestContactsByLetter({
        style: 'camel',
        owner_gid: this.owner_gid,
        member_uid: this.context.userId(),
        tags: list ? JSON.stringify(list) : undefined,
        keywords: keywords || undefined,
      }),
      UserGroupService.filterUserXGroupXForAddressBook,
    )
  }

  /**
   * Overriding this changes where the contacts come from, while the parameters and the decoration
   * in `getContactGroupMembers` stay as they are.
   */
  protected requestContactsByLetter(params: Record<string, unknown>): Promise<GatewayResponse> {
    return this.request.customerListApi('get_group_contacts_grouped_by_letter', params)
  }

  getContactList(keywords?: string): Promise<GroupContact[]> {
    return this.output(
      this.request.basicApi('user.user_x_group.get_contact_list', {
        style: 'camel',
        owner_gid: this.owner_gid,
        member_uid: this.context.userId(),
        keywords: keywords || undefined,
      }),
      UserGroupService.filterUserXGroupX2Relation,
    )
  }

  /** Null for somebody who is no contact of the group. */
  async getContact(userId: Id, groupId = this.owner_gid): Promise<Customer | null> {
    const contact = await this.output<Membership | undefined>(
      this.request.basicApi('user.user_x_group.get_contact', {
        style: 'camel',
        user_id: userId,
        owner_gid: groupId,
      }),
    )
    // The row was fetched without a filter because this conversion decorates it itself and turns a
    // missing row into null.
    return UserGroupService.convertUserXGroupX2Customer(contact)
  }

  async renameTag(original: string, target: string): Promise<unknown> {
    // An unchanged name is answered with true, without a request.
    if (original === target) return true
    const { owner_gid } = this
    return this.output(this.request.basicApi('user.user_x_group.renameTag', { owner_gid, original, target }))
  }

  getTagAggList(): Promise<TagAgg[]> {
    const { owner_gid } = this
    return this.output(this.request.basicApi('user.user_x_group.get_tag_agg_list', { owner_gid }))
  }

  /** All rows in one list. */
  convertList<Row>(map?: Grouped<Row> | null): Row[] {
    // Drops the keys and skips values that are no lists: `{ A: [1, 2], n: 3, B: [4] }` gives `[1,
    // 2, 4]`.
    return Object.values(map ?? {})
      .filter((rows) => Array.isArray(rows))
      .flat()
  }

  convertMap2relationList(map?: Grouped<Membership | UserXGroupX> | null): GroupContact[] {
    return this.convertList(map).map(UserGroupService.filterUserXGroupX2Relation)
  }

  /** Adds what lists and switchers show of a group, and answers it. */
  static filterData(group: UserGroup): UserGroup {
    if (!group) return group
    // The order matters: the short name is taken from the trimmed name, and the first character
    // from the short name.
    group.groupName = (group.groupName ?? '').trim()
    // Spreading splits by code points, so an emoji isn't cut in half. "Riverside" gives "Rivers";
    // a short name that is already there wins over the group's name.
    group.shortName = [...(group.shortName || group.groupName)].slice(0, SHORT_NAME_LENGTH).join('')
    group.firstChar = firstCharacter(group.shortName) || 'x'
    group.ext = readExt(group.ext)

    const { Attribute } = UserGroupService.getBaseInstance().const.userGroup
    const word = group.attribute
    // These flags are worked out once from the attribute word. After a change of `attribute` they
    // are out of date until this filter runs again.
    group.isRepoViewMember = Attribute.ORLITH_REPOSITORY_VIEW_MEMBER.isAttrIn(word)
    group.isRepoUploadAdmin = Attribute.ORLITH_REPOSITORY_UPLOAD_ADMIN.isAttrIn(word)
    group.isRepoUploadMember = Attribute.ORLITH_REPOSITORY_UPLOAD_MEMBER.isAttrIn(word)
    group.isRepoUploadCaptcha = Attribute.ORLITH_REPOSITORY_UPLOAD_CAPTCHA.isAttrIn(word)
    group.isMaterialViewMember = Attribute.ORLITH_MATERIAL_VIEW_MEMBER.isAttrIn(word)
    // Decorating again clears a selection made in a list.
    group.select = false
    return group
  }

  /**
   * Can run again on its own result: `tags` is always rebuilt from `tag`, so a change has to go
   * into `tag` to last.
   */
  static filterUserXGroupX(row: Membership | UserXGroupX): UserXGroupX {
    return Object.assign(row as UserXGroupX, {
      ext: readRecord<UserXGroupX['ext']>(row.ext),
      tags: splitTags(row.tag),
      firstChar: firstCharacter(row.nickname) || 'x',
      firstCharEn: indexLetter(row.nicknamePinyin),
    })
  }

  /** Lets the contact lists show a group's contacts and members like personal contacts. */
  static filterUserXGroupX2Relation(row: Membership | UserXGroupX): GroupContact {
    const { mobile, avatar, userId } = row
    // Overwrites the membership's type in the row itself, so whoever needs to know whether this is
    // an admin, a member or a fan must read it before.
    return Object.assign(UserGroupService.filterUserXGroupX(row) as GroupContact, {
      userRelationXDO: { mobile, avatar, ext: { color: colorOf(userId) } },
      type: 0,
      to_id: userId,
      isXGroup: true,
    })
  }

  static converterUserXGroupX2Relation(row: Membership | UserXGroupX): GroupContact {
    return UserGroupService.filterUserXGroupX2Relation(row)
  }

  /**
   * Answers nothing, as the rows change inside the map. Unlike `convertList`, it needs a list
   * under every key.
   */
  static filterUserXGroupXForMap(map: Grouped<Membership>): void {
    for (const rows of Object.values(map)) rows.forEach(UserGroupService.filterUserXGroupX)
  }

  static filterUserXGroupXForAddressBook(map: Grouped<Membership>): void {
    for (const rows of Object.values(map)) rows.forEach(UserGroupService.filterUserXGroupX2Relation)
  }

  static convertUserXGroupX2Customer(row?: Membership | UserXGroupX | null): Customer | null {
    if (!row) return null
    // Decorating comes first because `ext` may still be JSON text, and the next line takes fields
    // out of it.
    const { id, userId, nickname, mobile, avatar, tag, ext } = UserGroupService.filterUserXGroupX(row)
    const { phone, address, company, job, remark, email, desc, source, sourceTitle, weixinNo } = ext
    return newCustomer({
      isContact: true,
      customerUid: userId,
      rowId: id,
      remarkName: nickname,
      nickname,
      contactMobile: mobile,
      contactPhone: phone,
      address,
      company,
      job,
      avatar,
      remark,
      email,
      desc,
      source,
      sourceTitle,
      tag,
      wxid: weixinNo,
    })
  }
}

/** Arrives as JSON text and may come by again decoded, when a stored group is read. */
function readExt(ext: UserGroup['ext']): UserGroup['ext'] {
  // Text without a brace can't hold a JSON object and is handed back untouched, like an empty
  // value.
  if (!ext || (typeof ext === 'string' && !ext.includes('{'))) return ext
  let record: UserGroupExt
  try {
    record = typeof ext === 'string' ? (JSON.parse(ext) as UserGroupExt) : ext
  } catch {
    // Broken text gives a record without even the two default fields, so readers can't count on
    // those being there.
    return {}
  }
  // "021-555" becomes a list of one, and a list stays as it is, so a second pass changes nothing.
  const toList = (value?: string | string[]) => (value && !Array.isArray(value) ? [value] : value)
  record.contactPhone = toList(record.contactPhone)
  record.contactEmail = toList(record.contactEmail)
  // Taken anew from the first entry each time, whatever default the record brought along; an empty
  // text when there is none.
  record.defaultContactPhone = record.contactPhone?.[0] ?? ''
  record.defaultContactEmail = record.contactEmail?.[0] ?? ''
  return record
}
