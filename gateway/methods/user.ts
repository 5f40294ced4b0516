/*
 * Answers for people, their relations, their groups, and the members, fans and contacts of these
 * groups. Most calls run the same way: a check such as `readableUser`, `requireMember` or
 * `requireAdministrator` settles what may be touched, the request becomes arguments for a store,
 * and a record function shapes the rows for the reply. The caller's own contacts and those of a
 * group share the tag code, `tagContacts` and `renameTag`, which work on whichever address book
 * they are given. The check must therefore come before the book is handed over.
 */
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { UserRelationConstants } from '@/constants/UserRelationConstants'
import { UserXGroupConstants } from '@/constants/UserXGroupConstants'
import { changedPicture } from '../addresses'
import type { Call, Methods } from '../calls'
import { contactAsMember, groupRecord, memberRecord, relationRecord, userCard, userRecord } from '../records'
import { contactBit, contactSearch, groupContactsByLetter } from '../contactBook'
import { Failure, noRight } from '../failure'
import { orderOf, pageOf } from '../lists'
import type { Params } from '../params'
import { namedGroup, requireAdministrator, requireMember, requireSelf } from '../rights'
import { findAccount, findKnownAccount, findRegisteredByMobile } from '../store/accounts'
import { contactGroupsOf } from '../store/contactGroups'
import { type AddressBook, changeTags, countTags, groupBook, personalBook } from '../store/contactTags'
import { groupContactsOf, groupsOfContacts } from '../store/groupContacts'
import {
  createGroup,
  findGroup,
  type Group,
  individualGroupOf,
  isContactGroup,
  isMember,
  saveGroup,
} from '../store/groups'
import { countFans, countFollowedGroups, fansOf, followedGroups, membersOf } from '../store/members'
import { bindPushClient } from '../store/pushClients'
import {
  changeRelation,
  countRelations,
  personOfRelation,
  relationOrder,
  type RelationSearch,
  relationsOf,
  relationTo,
} from '../store/relations'

const { COMPANY, INDIVIDUAL, SOCIAL } = UserGroupConstants.Type
const follow = UserRelationConstants.Attribute.FOLLOW.numberValue()

export const user: Methods = {
  getPartner({ db, params, uid }) {
    // A mobile number yields only the uid. A uid yields `userRecord` for the caller himself and
    // `userCard` for others. When nobody is found the reply is empty, not a failure.
    if (params.oneOf('type', ['id', 'mobile']) === 'mobile') {
      const account = findRegisteredByMobile(db, params.text('account', ''))
      return account ? { data: { id: account.uid } } : {}
    }
    const account = findKnownAccount(db, uid, params.integer('account'))
    if (!account) return {}
    return { data: account.uid === uid ? userRecord(account) : userCard(account), keepNames: true }
  },
}

export const userBind: Methods = {
  bind(call) {
    // The results are not needed: `oneOf` ends the call for any other value.
    call.params.oneOf('type', ['121'])
    call.params.oneOf('binds', ['halvek'])
    requireSelf(call, 'uid')
    // A phone that knows no client id of its own binds without one.
    const clientId = call.params.text('binda', undefined)

    if (clientId) bindPushClient(call.db, clientId, call.uid)
    return { data: true }
  },
}

export const userRelations: Methods = {
  get_user_relation_dto_list(call) {
    const search = call.params.record('search')
    const userId = readableUser(call, search)
    const order = orderOf(search, relationOrder, 'edate desc')
    // The page is cut from the user's list before each entry is exchanged for the caller's own
    // relation, so order and length remain those of that list.
    const people = relationsOf(call.db, userId, knownPeople(call, userId, search), {
      order,
      page: pageOf(search),
    })
    // Of somebody else's people the caller sees what he himself holds of them.
    const shown =
      userId === call.uid ? people : people.map(({ personId }) => relationTo(call.db, call.uid, personId))
    return { datalist: shown.map(relationRecord), keepNames: true }
  },

  get_user_relation_list_count(call) {
    const search = call.params.record('search')
    const userId = readableUser(call, search)
    // Must take the same `knownPeople` search as the list above, or the total would count people
    // whom the list leaves out.
    return { total: countRelations(call.db, userId, knownPeople(call, userId, search)) }
  },

  attributeOperate(call) {
    const attribute = call.params.integer('attribute')
    const operate = call.params.oneOf('operate', ['add', 'remove'])
    // The id names a relation, not a person, and is looked up together with the caller's uid.
    // Without a person behind it there is nothing to change.
    const personId = personOfRelation(call.db, call.uid, call.params.integer('id'))
    // Only following and the contact bit can be switched here; every other attribute is refused.
    if (personId === undefined || ![follow, contactBit].includes(attribute)) throw noRight()
    if (personId === call.uid) throw new Failure('不能关注自己')

    // The checked word becomes the key, so the store gets either `{ add: attribute }` or `{
    // remove: attribute }`.
    changeRelation(call.db, call.uid, personId, { [operate]: attribute })
    return { data: true }
  },

  renameTag(call) {
    requireSelf(call, 'userId', call.params.record('search'))
    // A method's name is not in scope within its body, so this calls the shared function further
    // down and not itself.
    return renameTag(call, personalBook(call.uid))
  },

  tagOperateBatch(call) {
    return tagContacts(call, personalBook(call.uid))
  },

  get_tag_agg_list(call) {
    requireSelf(call, 'uid')
    return { datalist: countTags(call.db, personalBook(call.uid)) }
  },
}

export const userGroups: Methods = {
  get(call) {
    call.params.oneOf('type', ['id'])
    const id = call.params.integer('value')
    // The id 0 stands for the caller's individual group.
    const group = id === 0 ? individualGroupOf(call.db, call.uid) : findGroup(call.db, id)
    // To anyone but its members a contact group looks as if it did not exist. Other groups are
    // shown to every caller.
    if (!group || (isContactGroup(group) && !isMember(call.db, call.uid, group))) return {}
    return { data: groupRecord(group), keepNames: true }
  },

  edit(call) {
    const group = requireAdministrator(call, namedGroup(call, 'id'))
    saveGroup(call.db, changedGroup(call, group, call.params.record('request')))
    return { data: true }
  },

  create_root_group(call) {
    requireSelf(call, 'uid')
    const request = call.params.record('request')
    const type = request.integer('type', SOCIAL.value())
    if (![COMPANY, INDIVIDUAL, SOCIAL].some((known) => known.value() === type)) throw request.broken('type')
    // Everybody has one from the start.
    if (type === INDIVIDUAL.value()) {
      // Answered before the name and the proof are looked at, so this type needs neither.
      return { data: groupRecord(individualGroupOf(call.db, call.uid)), keepNames: true }
    }

    // Trimmed before the check, so a name of nothing but blanks fails like an absent one.
    const groupName = request.name('groupName', '').trim()
    if (!groupName) throw new Failure('群组名称不能为空')
    // Whoever else knows his password could found it in his name, and read there what he puts in later.
    if (!findAccount(call.db, call.uid)!.hasProved) {
      throw new Failure('创建组织前，请先通过“修改密码”验证手机号', '428')
    }
    const id = createGroup(call.db, {
      type,
      ownerId: call.uid,
      groupName,
      description: request.changedText('description') ?? '',
      logo: changedPicture(request, 'logo', call.origin) ?? '',
    })
    // Read back from the store, so that the reply shows the group as it was saved.
    return { data: groupRecord(findGroup(call.db, id)!), keepNames: true }
  },

  get_contact_group_list(call) {
    requireSelf(call, 'member_uid')
    // Membership is checked on the group itself, and the store then gets the caller's uid, which
    // `requireSelf` has matched with `member_uid`.
    const root = requireMember(call, namedGroup(call, 'owner_gid'))
    const groups = contactGroupsOf(call.db, root.id, call.uid)
    const datalist = groups.map(({ id, groupName, remark, memberNum }) => ({
      id,
      groupName,
      remark,
      memberNum,
    }))
    return { datalist, keepNames: true }
  },

  get_follow_root_list({ db, params, uid }) {
    // The keys are the words by which the app may sort, the values the columns they stand for.
    const order = orderOf(params, { edate: 'fans.cdate', id: 'fans.id' }, 'edate desc')
    const groups = followedGroups(db, params.integer('userId', uid), order, pageOf(params))
    return { datalist: groups.map(groupRecord), keepNames: true }
  },

  get_follow_root_list_count({ db, params, uid }) {
    // The count reads `user_id` where the list above reads `userId`; without it both take the
    // caller.
    return { total: countFollowedGroups(db, params.integer('user_id', uid)) }
  },
}

export const groupUsers: Methods = {
  get_group_user(call) {
    requireSelf(call, 'user_id')
    const group = namedGroup(call, 'group_id')
    // Found among the members by the caller's uid, so a fan or a stranger gets an empty reply
    // unless `membersOf` lists him.
    const own = membersOf(call.db, group.id).find(({ uid }) => uid === call.uid)
    return own ? { data: memberRecord(own, true), keepNames: true } : {}
  },

  get_list_count({ db, params }) {
    const search = params.record('search')
    const groupId = search.integer('groupId')
    // Without `typeList` the call ends. `ids` also drops repeated types.
    const types = search.ids('typeList')
    const members = membersOf(db, groupId).filter(({ type }) => types.includes(type))
    // Fans are counted by their own query and only when their type is asked for: 3 matching
    // members and 40 fans give 43.
    const fans = types.includes(UserXGroupConstants.Type.FANS.numberValue()) ? countFans(db, groupId) : 0
    return { total: members.length + fans }
  },

  get_fans_list(call) {
    const group = namedGroup(call, 'owner_gid')
    const order = orderOf(call.params, { id: 'fans.id' }, 'id desc')
    const fans = fansOf(call.db, group.id, order, pageOf(call.params))
    // The list is not closed to outsiders; membership only decides how `memberRecord` shows each
    // fan.
    const isInside = isMember(call.db, call.uid, group)
    return {
      datalist: fans.map((fan) => memberRecord(fan, isInside)),
      total: countFans(call.db, group.id),
      keepNames: true,
    }
  },

  get_contacts_grouped_by_letter: groupContactsByLetter,

  get_contact_list(call) {
    const group = requireMember(call, namedGroup(call, 'owner_gid'))
    const contacts = groupContactsOf(call.db, group.id, contactSearch(call.params))
    return { datalist: contacts.map(contactAsMember), keepNames: true }
  },

  get_contact(call) {
    const group = requireMember(call, namedGroup(call, 'owner_gid'))
    const [contact] = groupContactsOf(call.db, group.id, { personId: call.params.integer('user_id') })
    return contact ? { data: contactAsMember(contact), keepNames: true } : {}
  },

  tagOperateBatch(call) {
    // The call names contacts but no group, so the group is derived from them. If none is found
    // there is nothing to tag, and the call still succeeds.
    const groupIds = groupsOfContacts(call.db, call.params.ids('ids'))
    if (!groupIds.length) return { data: true }
    // Membership is checked for one group and one book is changed, so contacts of two groups
    // cannot share a call.
    if (groupIds.length > 1) throw call.params.broken('ids')
    const group = requireMember(call, findGroup(call.db, groupIds[0])!)
    return tagContacts(call, groupBook(group.id))
  },

  renameTag(call) {
    // Tagging chosen contacts takes a member, but renaming reaches through the whole book and
    // takes an administrator.
    const group = requireAdministrator(call, namedGroup(call, 'owner_gid'))
    return renameTag(call, groupBook(group.id))
  },

  get_tag_agg_list(call) {
    const group = requireMember(call, namedGroup(call, 'owner_gid'))
    return { datalist: countTags(call.db, groupBook(group.id)) }
  },
}

/** Whom somebody follows, and who follows him, everybody may see; contacts and customers are his own affair. */
function readableUser(call: Call, search: Params): number {
  const userId = search.integer('userId', call.uid)
  const { attribute, toAttribute, ...others } = relationSearch(search)
  // Exactly one of the two must be given, and it must equal the follow bit. Two words are joined
  // with a comma and match nothing, and none gives an empty text.
  const isFollowList = [attribute, toAttribute].filter((word) => word !== undefined).join() === String(follow)
  // Any further filter, such as a person or a date, closes somebody else's list. A field added to
  // `RelationSearch` and filled in `relationSearch` counts here by itself.
  const isNarrowed = Object.values(others).some((value) => value !== undefined)
  if (userId !== call.uid && (!isFollowList || isNarrowed)) throw noRight()
  return userId
}

/** Of somebody else's list only the people of whom the caller may know. Pages and counts are made of these. */
const knownPeople = ({ uid }: Call, userId: number, search: Params): RelationSearch => ({
  ...relationSearch(search),
  knownTo: userId === uid ? undefined : uid,
})

function relationSearch(search: Params): RelationSearch {
  // The sum below equals a bitwise or only if each entry is a single bit and none is repeated.
  // `ids` sees to the second: 1, 2, 2 becomes 1, 2 and gives 3.
  const bits = search.ids('attributeArray', [])
  const since = search.text('edateMin', undefined)
  // A text of digits counts as milliseconds, so `1000` is one second after the epoch. Other text
  // makes `Number` give NaN, which is falsy, and goes to the date parser as it is.
  const edateMin = since === undefined ? undefined : new Date(Number(since) || since).getTime()
  // `Number.isNaN` is false for undefined, so an absent date passes.
  if (Number.isNaN(edateMin)) throw search.broken('edateMin')
  return {
    personId: search.integer('toId', undefined),
    attribute: search.integer('attribute', undefined),
    anyAttribute: bits.length ? bits.reduce((word, bit) => word + bit) : undefined,
    noAttribute: search.integer('noAttribute', undefined),
    toAttribute: search.integer('toAttribute', search.integer('to_attribute', undefined)),
    edateMin,
  }
}

function tagContacts(call: Call, book: AddressBook) {
  const ids = call.params.ids('ids')
  const words = call.params.texts('tags')
  const isAdding = call.params.oneOf('operate', ['add', 'remove']) === 'add'
  // Applied to the tags of one contact at a time. Removing takes out every tag in `words` and
  // leaves the order of the rest.
  const change = (tags: string[]) =>
    isAdding ? [...tags, ...words] : tags.filter((tag) => !words.includes(tag))
  changeTags(call.db, book, change, ids)
  return { data: true }
}

function renameTag(call: Call, book: AddressBook) {
  // Not trimmed, unlike the target, so a stored tag with blanks around it can still be named.
  const original = call.params.text('original')
  const target = call.params.text('target', '').trim()
  if (!target) throw new Failure('标签名称不能为空')
  // No ids are passed, so the change is not limited to chosen contacts. Replacing in place keeps
  // the order: renaming a to c turns [a, b] into [c, b].
  changeTags(call.db, book, (tags) => tags.map((tag) => (tag === original ? target : tag)))
  return { data: true }
}

/**
 * The members of `ext` that a request can change, besides the banner. Others in the stored `ext`
 * stay as they are, and unknown ones in the request are ignored.
 */
const extTexts = ['address', 'contacter', 'website']
const extLists = ['contactPhone', 'contactEmail']
/**
 * Counted in code points, since spreading a string does not split surrogate pairs. Has to agree
 * with the cut that the app makes.
 */
const shownLength = 6

/** Some callers send the whole record with the decorations that the app gave it: only what is known here counts. */
function changedGroup({ origin }: Call, group: Group, request: Params): Group {
  const groupName = request.name('groupName', group.groupName)
  // A record that was only shown comes back with the short name that the app cut from the name.
  const shownName = [...group.groupName].slice(0, shownLength).join('')
  // A short name equal to the full one counts as not chosen and follows a renaming. If both are
  // `abcdefgh`, an incoming `abcdef` is only the app's cut and is ignored, while a short name
  // `abc` would outlast a new group name.
  const isNamedAlike = group.shortName === group.groupName
  const shortName = request.name('shortName', undefined)
  const isShortNameGiven = shortName && !(isNamedAlike && shortName === shownName)
  const ext = JSON.parse(group.ext)
  // What stands at the top is newer than the `ext` that came along with the record.
  for (const source of [request.record('ext', undefined), request]) {
    // `??` gives way only to a missing value, so an empty text clears the member. A list is
    // cleared by an empty list, while an empty text leaves it alone.
    for (const name of extTexts) ext[name] = source?.changedText(name) ?? ext[name]
    if (source) ext.banner = changedPicture(source, 'banner', origin) ?? ext.banner
    for (const name of extLists) ext[name] = source?.changedTexts(name) ?? ext[name]
  }
  // Spreading the stored group first keeps what cannot be edited here, such as its id and owner.
  return {
    ...group,
    groupName,
    shortName: isShortNameGiven ? shortName : isNamedAlike ? groupName : group.shortName,
    description: request.changedText('description') ?? group.description,
    logo: changedPicture(request, 'logo', origin) ?? group.logo,
    tag: request.changedText('tag') ?? group.tag,
    attribute: request.integer('attribute', group.attribute),
    ext: JSON.stringify(ext),
  }
}
