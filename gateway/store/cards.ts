import { type Account, publicEmail, publicMobile } from './accounts'

/** What somebody noted about a contact, apart from his name and tags. */
export interface ContactCard {
  mobile: string
  phone: string
  avatar: string
  address: string
  company: string
  job: string
  remark: string
  email: string
  desc: string
  source: string
  wxid: string
}

export interface ContactChanges {
  /** Empty shows the name that the person gave himself. */
  nickname?: string
  tag?: string
  card: Partial<ContactCard>
}

export interface Contact {
  id: number
  personId: number
  name: string
  /** The picture noted, else the person's own. */
  avatar: string
  tag: string
  card: Partial<ContactCard>
  edate: number
}

/** Columns that `readContact` needs, for a query that joins the person's account. */
export const contactColumns = (table: string) =>
  `${table}.id, ${table}.personId, ${table}.tag, ${table}.card, ${table}.edate,
   coalesce(nullif(${table}.nickname, ''), accounts.name) AS name,
   accounts.profile ->> 'avatar' AS avatar`

export type ContactRow<C extends Contact = Contact> = Omit<C, 'card' | 'avatar'> & {
  card: string
  avatar: string | null
}

export function readContact<C extends Contact>(row: ContactRow<C>): C {
  const card = JSON.parse(row.card) as Partial<ContactCard>
  return { ...row, card, avatar: card.avatar || row.avatar || '' } as unknown as C
}

/** A person who is no contact yet is shown, and first noted, with what he gives out himself. */
export function publicCard(account: Pick<Account, 'mobile' | 'profile'>): Partial<ContactCard> {
  const { address, company, job, wxid } = account.profile
  return { mobile: publicMobile(account), email: publicEmail(account), address, company, job, wxid }
}

/** Empty texts are not kept: they only make long lists longer. */
export const cardText = (card: Partial<ContactCard>) =>
  JSON.stringify(Object.fromEntries(Object.entries(card).filter(([, text]) => text)))

/** Conditions that searches of contacts share, for a table under that name. */
export const contactConditions = (table: string) => ({
  personId: `${table}.personId = @personId`,
  keywords: `EXISTS (
    SELECT 1 FROM json_each(json_array(
      ${table}.nickname, accounts.name, ${table}.card ->> 'mobile', ${table}.card ->> 'phone', ${table}.card ->> 'company'
    )) WHERE instr(lower(value), lower(@keywords)))`,
  tags: `EXISTS (SELECT 1 FROM json_each(@tags) WHERE instr(',' || ${table}.tag || ',', ',' || value || ','))`,
  contactGroup: `${table}.personId IN (SELECT personId FROM groupedContacts WHERE groupId = @contactGroup)`,
})

export interface ContactSearch {
  personId?: number
  keywords?: string
  /** JSON list: contacts with any of them. */
  tags?: string
  contactGroup?: number
}

/** The conditions of those members that a search has. */
export function where(conditions: Record<string, string>, search: object): string {
  const given = Object.entries(search).filter(([, value]) => value !== undefined)
  return given.map(([name]) => conditions[name]).join(' AND ') || 'true'
}
