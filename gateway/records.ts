import { UserXGroupConstants } from '@/constants/UserXGroupConstants'
import { romanise } from './romanise'
import { type Account, publicEmail, publicMobile } from './store/accounts'
import type { ContactCard } from './store/cards'
import type { GroupContact } from './store/groupContacts'
import type { Group } from './store/groups'
import type { Member } from './store/members'
import type { Popcorn } from './store/popcorns'
import type { Relation } from './store/relations'

/** Who never signed up has no phone on which a message could arrive. */
export const chatAccount = ({ uid, password }: Account) => (password ? `m${uid}` : '')

/** The user as he sees himself. */
export function userRecord(account: Account) {
  const { uid, mobile, name, profile } = account
  const { tags, banner, avatar, ...contact } = profile
  const ext = {
    contactEmail: contact.contactEmail,
    contactPhone: contact.contactPhone,
    company: contact.company,
    job: contact.job,
    address: contact.address,
    tag: tags.join(','),
    wxid: contact.wxid,
    logo: contact.logo,
  }
  return {
    uid,
    id: uid,
    account: `u${uid}`,
    // Two spellings are read.
    mia: chatAccount(account),
    miA: chatAccount(account),
    name,
    mobile: mobile ?? '',
    ...contact,
    avatar,
    avatarUrl: avatar,
    avatar_url: avatar,
    tags,
    industry: tags.join(','),
    banner,
    ext: JSON.stringify(ext),
    userExt: { ...ext, banner },
  }
}

/** What others see: the number and address that he gives out stand in place of those of his account. */
export function userCard(account: Account) {
  const { contactPhone, contactEmail } = account.profile
  const mobile = publicMobile(account)
  const email = publicEmail(account)
  // Some readers look into the further contact data alone.
  const profile = {
    ...account.profile,
    email,
    contactPhone: contactPhone.length || !mobile ? contactPhone : [mobile],
    contactEmail: contactEmail.length || !email ? contactEmail : [email],
  }
  return { ...userRecord({ ...account, mobile, profile }), account: undefined }
}

export function groupRecord(group: Group) {
  return { ...group, parentId: group.parentId ?? 0, banner: JSON.parse(group.ext).banner ?? '' }
}

export function employeeRecord(account: Account) {
  return {
    uid: account.uid,
    name: account.name,
    mobile: publicMobile(account),
    avatar: account.profile.avatar,
  }
}

/** Everybody may see who belongs to a group; how to reach them is for its members. */
export function memberRecord(member: Member, isInside: boolean) {
  const { address, company, job, wxid } = member.profile
  const name = member.nickname || member.name
  const record = {
    id: member.id,
    userId: member.uid,
    nickname: name,
    nicknamePinyin: romanise(name),
    avatar: member.profile.avatar,
    type: member.type,
  }
  if (!isInside) return record
  const card = { address, company, job, wxid, email: publicEmail(member) }
  return { ...record, mobile: publicMobile(member), ext: groupContactExt(card) }
}

/** A contact of a group has the form of a membership. So have personal contacts where the app reads them as members. */
export function contactAsMember({ id, personId, name, avatar, tag, card, edate }: GroupContact | Relation) {
  return {
    id,
    userId: personId,
    nickname: name,
    nicknamePinyin: romanise(name),
    mobile: card.mobile ?? '',
    avatar,
    tag,
    edate,
    type: UserXGroupConstants.Type.OUT_MEMBER.value(),
    ext: groupContactExt(card),
  }
}

const groupContactExt = ({ wxid, mobile: _mobile, avatar: _avatar, ...card }: Partial<ContactCard>) =>
  JSON.stringify({ ...card, weixinNo: wxid })

/** Its readers know some names with underlines and some without, whatever style they ask for. */
export function relationRecord({ id, personId, name, avatar, tag, card, edate, ...bits }: Relation) {
  const { email, desc, source, wxid, mobile = '', phone = '', address = '', company = '', remark = '' } = card
  const pinyin = romanise(name)
  return {
    id,
    to_id: personId,
    toId: personId,
    nickname: name,
    username_pingyin: pinyin,
    usernamePingyin: pinyin,
    attribute: bits.attribute,
    to_attribute: bits.toAttribute,
    toAttribute: bits.toAttribute,
    tag,
    edate,
    userRelationXDO: {
      mobile,
      phone,
      address,
      company,
      jobTitle: card.job ?? '',
      avatar,
      remark,
      tag,
      ext: JSON.stringify({ email, desc, source, wxid }),
    },
  }
}

export function popcornRecord({ id, popcornValue, popcornParams, abateTime, cdate }: Popcorn) {
  return { id, popcornValue, popcornParams, abateTime, cdate }
}

/** A company in the public directory, with the numbers that it shows there. */
export function companyCard({ ownerId, groupName, logo, ext }: Group) {
  const phones = [JSON.parse(ext).contactPhone ?? []].flat()
  return { uid: ownerId, name: groupName, logo, contact_phone: phones, contactPhone: phones }
}
