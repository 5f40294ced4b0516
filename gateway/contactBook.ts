import { UserRelationConstants } from '@/constants/UserRelationConstants'
import { changedPicture } from './addresses'
import type { Call } from './calls'
import { Failure, noRight } from './failure'
import { onlyGiven, type Params } from './params'
import { contactAsMember } from './records'
import { namedGroup, namedRootGroup, requireMember, requirePeople } from './rights'
import { groupByLetter } from './romanise'
import { createAccount, findAccountByMobile, plainMobile } from './store/accounts'
import type { ContactChanges, ContactSearch } from './store/cards'
import { joinTags } from './store/contactTags'
import { groupContactsOf } from './store/groupContacts'
import { type Group, groupInPlay, individualGroupOf, isIndividualGroup } from './store/groups'
import { relationsOf } from './store/relations'

export const contactBit = UserRelationConstants.Attribute.CONTACT.numberValue()

/**
 * Where the user's contact groups lie. Calls name the owner of a company; the user himself stands for
 * whichever group he is in just now.
 */
export function contactRoot(call: Call, ownerName: string): Group {
  const owner = call.params.integer(ownerName, call.uid)
  const group = groupInPlay(call.db, call, owner === call.uid ? undefined : owner)
  if (group) return group
  if (owner !== call.uid) throw noRight()
  return individualGroupOf(call.db, call.uid)
}

/** Personal contacts in the individual group, the common ones of a company or social group. */
export function contactsIn(call: Call, root: Group, search: ContactSearch = {}) {
  return isIndividualGroup(root)
    ? relationsOf(call.db, call.uid, { attribute: contactBit, ...search })
    : groupContactsOf(call.db, root.id, search)
}

/** A company or social group with contacts in common. */
export function sharingGroup(call: Call): Group {
  const group = requireMember(call, namedRootGroup(call, 'owner_gid'))
  if (isIndividualGroup(group)) throw call.params.broken('owner_gid')
  return group
}

export function groupContactsByLetter(call: Call) {
  const group = requireMember(call, namedGroup(call, 'owner_gid'))
  const contacts = groupContactsOf(call.db, group.id, contactSearch(call.params)).map(contactAsMember)
  return { data: groupByLetter(contacts, ({ nicknamePinyin }) => nicknamePinyin), keepNames: true }
}

export function contactSearch(params: Params): ContactSearch {
  const tags = params.texts('tags', [])
  return {
    keywords: params.text('keywords', undefined)?.trim() || undefined,
    tags: tags.length ? JSON.stringify(tags) : undefined,
  }
}

/** The person that a contact record means: by uid, else by mobile number, else somebody new. */
export function personOfContact(call: Call, request: Params): number {
  const named = request.integer('customerUid', undefined)
  const [uid] = named ? requirePeople(call, [named]) : [findOrCreatePerson(call, request)]
  if (uid === call.uid) throw new Failure('不能添加自己为联系人')
  return uid
}

function findOrCreatePerson({ db }: Call, request: Params): number {
  const mobile = request.text('contactMobile', undefined)
  if (!mobile) return createAccount(db, { name: request.name('remarkName', '') })
  // What the user calls him is a note of his own: whoever else adds this number sees the number.
  return findAccountByMobile(db, mobile)?.uid ?? createAccount(db, { name: plainMobile(mobile), mobile })
}

/** Only what the record holds changes; an empty text clears. */
export function contactChanges({ origin }: Call, request: Params): ContactChanges {
  const card = {
    mobile: request.changedText('contactMobile'),
    phone: request.changedText('contactPhone'),
    avatar: changedPicture(request, 'avatar', origin),
    address: request.changedText('address'),
    company: request.changedText('company'),
    job: request.changedText('job'),
    remark: request.changedText('remark'),
    email: request.changedText('email'),
    desc: request.changedText('desc'),
    source: request.changedText('source'),
    wxid: request.changedText('wxid'),
  }
  const tags = request.changedTexts('tags')
  return {
    nickname: request.name('remarkName', request.changedText('remarkName')),
    tag: tags && joinTags(tags),
    card: onlyGiven(card),
  }
}
