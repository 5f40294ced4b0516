/*
 * Serves two kinds of contacts: a user's own, kept as relations, and those that a company or other
 * group shares among its members. Both can be sorted into contact groups, which belong to a root:
 * the individual group for own contacts, the sharing group for the others. Contact groups named by
 * a caller pass through requireContactGroup, and people have to be contacts of the same root
 * before they are put in. Removing a contact therefore also takes it out of the contact groups of
 * its root, or they would go on listing it.
 */
import { UserRelationConstants } from '@/constants/UserRelationConstants'
import type { Call, Methods } from '../calls'
import {
  contactBit,
  contactChanges,
  contactRoot,
  contactSearch,
  contactsIn,
  groupContactsByLetter,
  personOfContact,
  sharingGroup,
} from '../contactBook'
import { Failure, noRight } from '../failure'
import { orderOf, pageOf } from '../lists'
import { contactAsMember, relationRecord } from '../records'
import { requireAdministrator, requireMember, requireSelf } from '../rights'
import { groupByLetter } from '../romanise'
import {
  contactGroupsOf,
  countGroupedContacts,
  createContactGroup,
  putIntoContactGroups,
  takeFromAllContactGroups,
  takeFromContactGroup,
} from '../store/contactGroups'
import { groupContactsOf, removeGroupContact, saveGroupContact } from '../store/groupContacts'
import {
  deleteGroup,
  findCustomerService,
  findGroup,
  type Group,
  groupInPlay,
  individualGroupOf,
  isAdministrator,
  isContactGroup,
  rootOf,
} from '../store/groups'
import { membersOf } from '../store/members'
import { changeRelation, relationOrder, relationsOf, removeContact, saveContact } from '../store/relations'

const follow = UserRelationConstants.Attribute.FOLLOW.numberValue()

export const customer: Methods = {
  get_contacts_grouped_by_letter(call) {
    requireSelf(call, 'owner_uid')
    const search = { attribute: contactBit, ...contactSearch(call.params) }
    const contacts = relationsOf(call.db, call.uid, search).map(relationRecord)
    return { data: groupByLetter(contacts, ({ usernamePingyin }) => usernamePingyin), keepNames: true }
  },

  get_group_contacts_grouped_by_letter: groupContactsByLetter,

  get_contacts_by_group(call) {
    // A group_id of 0 or none at all asks for the whole contact book.
    const isWhole = !call.params.integer('group_id', 0)
    const contactGroup = isWhole ? undefined : namedContactGroup(call, 'group_id')
    // A contact group settles the root by itself; otherwise it is found through owner_uid.
    const root = contactGroup ? rootOf(call.db, contactGroup) : contactRoot(call, 'owner_uid')
    const contacts = contactsIn(call, root, { contactGroup: contactGroup?.id })
    return { data: { memberList: contacts.map(contactAsMember) }, keepNames: true }
  },

  get_contact_belong_to_groups(call) {
    const root = contactRoot(call, 'owner_uid')
    const groups = contactGroupsOf(call.db, root.id, call.uid, call.params.integer('contact_uid'))
    const datalist = groups.map(({ id, groupName, parentId }) => ({ id, groupName, parentId }))
    return { datalist, keepNames: true }
  },
}

export const customerContact: Methods = {
  get_relation_list(call) {
    const search = call.params.record('search')
    requireSelf(call, 'userId', search)
    // The attribute comes after the spread, so it wins over one from contactSearch. Left out, it
    // is undefined and does not limit the list to contacts.
    const relations = relationsOf(
      call.db,
      call.uid,
      { ...contactSearch(search), attribute: search.integer('attribute', undefined) },
      { order: orderOf(search, relationOrder, 'id desc'), page: pageOf(search) },
    )
    return { datalist: relations.map(relationRecord), keepNames: true }
  },

  add_contact(call) {
    const request = call.params.record('request')
    // The person, the contact and the following are saved together or not at all.
    const uid = call.db.transaction(() => {
      const personId = personOfContact(call, request)
      saveContact(call.db, call.uid, personId, contactChanges(call, request))
      // Following is only ever added here. A request without the flag leaves an earlier following
      // as it is.
      if (request.flag('follow')) changeRelation(call.db, call.uid, personId, { add: follow })
      return personId
    })()
    return { data: uid }
  },

  remove_contact(call) {
    requireSelf(call, 'manager_uid')
    // Ids of people the caller has no relation with are passed over rather than refused.
    const known = relationsOf(call.db, call.uid, {}).map(({ personId }) => personId)
    const personIds = call.params.ids('customer_uid').filter((personId) => known.includes(personId))
    // Own contacts sit in contact groups under the individual group, so that is where they must be
    // taken out as well.
    const { id } = individualGroupOf(call.db, call.uid)
    call.db.transaction(() => {
      for (const personId of personIds) {
        removeContact(call.db, call.uid, personId)
        takeFromAllContactGroups(call.db, id, personId)
      }
    })()
    return { data: true }
  },

  add_group_contact(call) {
    const group = sharingGroup(call)
    const request = call.params.record('request')
    // Each contact group is checked before the transaction starts, so a bad one leaves no
    // half-added person behind.
    const contactGroups = call.params.ids('group_ids', []).map((id) => requireContactGroup(call, id))
    // A caller may run contact groups in several places, but the contact is saved in this group
    // alone and must not turn up under another root.
    if (contactGroups.some((contactGroup) => rootOf(call.db, contactGroup).id !== group.id)) {
      throw call.params.broken('group_ids')
    }

    const uid = call.db.transaction(() => {
      const personId = personOfContact(call, request)
      // addedBy is what later lets this user remove the contact without being an administrator.
      const contact = { groupId: group.id, personId, addedBy: call.uid }
      saveGroupContact(call.db, contact, contactChanges(call, request))
      putIntoContactGroups(
        call.db,
        contactGroups.map(({ id }) => id),
        [personId],
      )
      if (request.flag('follow')) changeRelation(call.db, call.uid, personId, { add: follow })
      return personId
    })()
    return { data: uid }
  },

  remove_group_contact(call) {
    const group = sharingGroup(call)
    const personIds = call.params.ids('customer_uid')
    // Ids that are no contacts of this group drop out here, so removing somebody twice still
    // succeeds.
    const contacts = groupContactsOf(call.db, group.id).filter(({ personId }) => personIds.includes(personId))
    // One contact added by somebody else is enough to require an administrator for the whole call;
    // nothing is removed in part.
    const mayRemove = contacts.every(({ addedBy }) => addedBy === call.uid)
    if (!mayRemove && !isAdministrator(call.db, call.uid, group)) throw noRight()

    call.db.transaction(() => {
      for (const { personId } of contacts) {
        removeGroupContact(call.db, group.id, personId)
        takeFromAllContactGroups(call.db, group.id, personId)
      }
    })()
    return { data: true }
  },

  add_contact_group(call) {
    requireSelf(call, 'employee_uid')
    const root = contactRoot(call, 'user_id')
    const groupName = call.params.name('group_name')
    // Without a remark color is undefined and the stored text is {}; a remark without a color
    // stores {"color":""}.
    const color = call.params.record('remark', undefined)?.text('color', '')
    const remark = JSON.stringify({ color })
    return { data: { id: createContactGroup(call.db, root, { uid: call.uid, groupName, remark }) } }
  },

  del_contact_group(call) {
    const id = call.params.integer('group_id')
    // Already gone means done, and has to be asked first: requireContactGroup answers a missing
    // group with noRight.
    if (!findGroup(call.db, id)) return { data: true }
    const group = namedContactGroup(call, 'group_id')
    // Administrators pass requireContactGroup too, but may not delete what another user made.
    if (group.ownerId !== call.uid) throw noRight()
    if (countGroupedContacts(call.db, group.id)) throw new Failure('分组中还有联系人，请先移除')
    deleteGroup(call.db, group.id)
    return { data: true }
  },

  add_users_to_group(call) {
    return addContacts(call, [namedContactGroup(call, 'group_id')])
  },

  add_users_to_groups(call) {
    return addContacts(call, namedContactGroups(call, 'group_ids'))
  },

  move_users_to_group(call) {
    return moveContacts(call, [namedContactGroup(call, 'to_group_id')])
  },

  move_users_to_groups(call) {
    return moveContacts(call, namedContactGroups(call, 'to_group_ids'))
  },

  remove_users_from_group(call) {
    const group = namedContactGroup(call, 'from_group_id')
    // The ids are not compared with the contacts of the root, unlike when people are put in.
    takeFromContactGroup(call.db, group.id, call.params.ids('user_ids'))
    return { data: true }
  },

  /** Customer service first, then the owner, who answers where nobody else does. */
  get_default_contact_uids(call) {
    const group = groupInPlay(call.db, call)
    if (!group) return { datalist: [] }
    const service = findCustomerService(call.db, group.id)
    const staff = service ? membersOf(call.db, service.id).map(({ uid }) => uid) : []
    // The Set drops the owner's second mention if he serves customers himself: staff 12 and 15
    // with owner 15 give 12, 15. Without staff the owner stands alone.
    return { datalist: [...new Set([...staff, group.ownerId])] }
  },
}

const namedContactGroup = (call: Call, name: string) => requireContactGroup(call, call.params.integer(name))
const namedContactGroups = (call: Call, name: string) =>
  call.params.ids(name).map((id) => requireContactGroup(call, id))

/**
 * A missing group and one of another kind get the same refusal, so the answer does not tell which
 * ids exist. Administering the contact group is not enough either: the caller must still belong to
 * its root.
 */
function requireContactGroup(call: Call, id: number): Group {
  const group = findGroup(call.db, id)
  if (!group || !isContactGroup(group)) throw noRight()
  requireAdministrator(call, group)
  // A maker keeps his contact groups when he leaves a company, but not its contacts.
  requireMember(call, rootOf(call.db, group))
  return group
}

function addContacts(call: Call, groups: Group[]) {
  const personIds = call.params.ids('user_ids')
  // Comes before the write, since putIntoContactGroups is handed the ids as they are.
  requireContacts(call, groups, personIds)
  putIntoContactGroups(
    call.db,
    groups.map(({ id }) => id),
    personIds,
  )
  return { data: true }
}

function moveContacts(call: Call, to: Group[]) {
  const from = namedContactGroup(call, 'from_group_id')
  const personIds = call.params.ids('user_ids')
  // The source is checked along with the targets, so a move cannot lead from one organisation into
  // another.
  requireContacts(call, [from, ...to], personIds)
  // Taking out and putting in belong together; a failure in between would leave the people in
  // neither group.
  call.db.transaction(() => {
    takeFromContactGroup(call.db, from.id, personIds)
    putIntoContactGroups(
      call.db,
      to.map(({ id }) => id),
      personIds,
    )
  })()
  return { data: true }
}

/** The contact groups must lie in one company, social group or individual group that has all these contacts. */
function requireContacts(call: Call, groups: Group[], personIds: number[]) {
  const roots = groups.map((group) => rootOf(call.db, group))
  // With no groups at all there is no first root, but some then never runs its test and nothing is
  // thrown here.
  if (roots.some(({ id }) => id !== roots[0].id)) throw new Failure('只能选择同一组织中的分组')
  // Without a root the set is empty, so any person id fails the next check. With contacts 3 and 4,
  // the ids [3, 4] pass and [3, 9] are refused as a whole.
  const contacts = new Set(roots[0] ? contactsIn(call, roots[0]).map(({ personId }) => personId) : [])
  if (!personIds.every((id) => contacts.has(id))) throw new Failure('请先将对方添加为联系人')
}
