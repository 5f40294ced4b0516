/** What the user keeps of another person, as pages show and edit it, wherever the contact lives. */
export interface Customer {
  /** Missing for somebody who is no contact, and for one who is yet to be added. */
  customerUid?: number
  /** Of the contact's row, by which his tags are changed one by one. */
  rowId?: number
  /** The name that the user gives him. */
  remarkName: string
  nickname: string
  contactMobile: string
  contactPhone: string
  address: string
  company: string
  job: string
  avatar: string
  remark: string
  email: string
  desc: string
  source: string
  sourceTitle: string
  wxid: string
  /** Joined by ",". */
  tag?: string
  isContact?: boolean
  isCustomer?: boolean
  /** The code that leads to his card, once it has been drawn. */
  qrCodeImg?: string
}

/** The card in a personal contact's relation. */
export interface UserRelationX {
  mobile?: string
  phone?: string
  address?: string
  company?: string
  jobTitle?: string
  avatar?: string
  remark?: string
  tag?: string
  ext: {
    email?: string
    desc?: string
    source?: string
    sourceTitle?: string
    wxid?: string
    color?: string
  }
}

/** A row of the contact lists: what the user and somebody else hold of each other, or a group's contact in that shape. */
export interface UserRelationDTO {
  id: number
  to_id: number
  nickname: string
  username_pingyin?: string
  attribute?: number
  to_attribute?: number
  tag?: string
  edate?: number
  userRelationXDO?: UserRelationX
  isCustomer?: boolean
  isContact?: boolean
  isFollow?: boolean
  /** The other one follows the user. */
  isToFollow?: boolean
  firstChar: string
  /** The index letter, "#" for a name without one. */
  firstCharEn: string
  tags: string[]
  isXGroup?: boolean
  /** Marks that lists set: chosen in a flat one, ticked in one with letters, and a tick that stays. */
  selected?: boolean
  check?: boolean
  disabled?: boolean
}

/** Somebody's place in a group, or a contact of the group, as the gateway sends it. */
export interface Membership {
  id: number
  userId: number
  nickname?: string
  nicknamePinyin?: string
  mobile?: string
  avatar?: string
  tag?: string
  type: number
  edate?: number
  /** JSON text. */
  ext?: string
}

export interface UserXGroupX extends Omit<Membership, 'ext'> {
  ext: {
    phone?: string
    address?: string
    company?: string
    job?: string
    remark?: string
    email?: string
    desc?: string
    source?: string
    sourceTitle?: string
    weixinNo?: string
  }
  tags: string[]
  firstChar: string
  firstCharEn: string
}

export type GroupContact = UserXGroupX & UserRelationDTO

export type Grouped<Row> = Record<string, Row[]>

export interface TagAgg {
  tag: string
  count: number
}

const COLORS = ['#88BF42', '#F5A953', '#3DBAFF']

export const randomColor = () => COLORS[Math.floor(Math.random() * COLORS.length)]

/** Somebody for whom no colour is stored always gets the same one. */
export const colorOf = (uid?: number) => COLORS[(Number(uid) || 0) % COLORS.length]

/** Some characters of names are two units long. */
export const firstCharacter = (text?: string) => [...(text ?? '')][0] ?? ''

export const indexLetter = (pinyin?: string) => /^[A-Z]/.exec(pinyin ?? '')?.[0] ?? '#'

export const splitTags = (tag?: string) => (tag?.trim() ? tag.split(',') : [])

/** The record in a JSON text, an empty one when there is none. A record that is decoded already stays. */
export function readRecord<T extends object>(value: unknown, warning?: string): Partial<T> {
  try {
    const record: unknown = value && typeof value === 'string' ? JSON.parse(value) : value
    return record && typeof record === 'object' && !Array.isArray(record) ? record : {}
  } catch {
    if (warning) console.warn(warning)
    return {}
  }
}

const TEXTS = [
  'remarkName',
  'nickname',
  'contactMobile',
  'contactPhone',
  'address',
  'company',
  'job',
  'avatar',
  'remark',
  'email',
  'desc',
  'source',
  'sourceTitle',
  'wxid',
] as const

export function newCustomer(fields: Partial<Customer>): Customer {
  const texts = Object.fromEntries(TEXTS.map((name) => [name, fields[name] || '']))
  return { ...fields, ...texts } as Customer
}
