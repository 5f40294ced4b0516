import type { Account } from './store/accounts'
import type { Group } from './store/groups'

/** The user as he sees himself. */
export function userRecord({ uid, mobile, name, profile }: Account) {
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
    // Two spellings of the chat account are read.
    mia: `m${uid}`,
    miA: `m${uid}`,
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
  const { userContactPhone, contactPhone, userContactEmail, contactEmail } = account.profile
  const card = userRecord(account)
  return {
    ...card,
    account: undefined,
    mobile: [...userContactPhone, ...contactPhone, card.mobile][0],
    email: [...userContactEmail, ...contactEmail, card.email][0],
  }
}

export function groupRecord(group: Group) {
  return { ...group, parentId: group.parentId ?? 0, banner: JSON.parse(group.ext).banner ?? '' }
}
