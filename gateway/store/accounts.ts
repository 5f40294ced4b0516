import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { createGroup } from './groups'

export interface Profile {
  email: string
  userContactPhone: string[]
  contactPhone: string[]
  userContactEmail: string[]
  contactEmail: string[]
  avatar: string
  company: string
  address: string
  job: string
  wxid: string
  sign: string
  contacter: string
  home: string
  about: string
  logo: string
  banner: string
  /** The industries that the user named for himself. */
  tags: string[]
}

export interface Account {
  uid: number
  mobile: string | null
  name: string
  /** Salted hash; without one nobody signs in by password. */
  password: string | null
  profile: Profile
}

export interface NewAccount {
  name: string
  mobile?: string
  password?: string
  profile?: Partial<Profile>
}

const emptyProfile: Profile = {
  email: '',
  userContactPhone: [],
  contactPhone: [],
  userContactEmail: [],
  contactEmail: [],
  avatar: '',
  company: '',
  address: '',
  job: '',
  wxid: '',
  sign: '',
  contacter: '',
  home: '',
  about: '',
  logo: '',
  banner: '',
  tags: [],
}

/** Makes the account with its individual group and answers the uid. */
export function createAccount(db: Database, { name, mobile, password, profile = {} }: NewAccount): number {
  return db.transaction(() => {
    const { lastInsertRowid } = db
      .prepare('INSERT INTO accounts (mobile, name, password, profile, cdate) VALUES (?, ?, ?, ?, ?)')
      .run(mobile ? plainMobile(mobile) : null, name, password ?? null, JSON.stringify(profile), Date.now())
    const uid = Number(lastInsertRowid)
    createGroup(db, { type: UserGroupConstants.Type.INDIVIDUAL.value(), ownerId: uid, groupName: name })
    return uid
  })()
}

export function findAccount(db: Database, uid: number): Account | undefined {
  return readAccount(db.prepare('SELECT * FROM accounts WHERE uid = ?').get(uid))
}

export function findAccountByMobile(db: Database, mobile: string): Account | undefined {
  return readAccount(db.prepare('SELECT * FROM accounts WHERE mobile = ?').get(plainMobile(mobile)))
}

/** People type "+86 138 0000 1001" as well. */
export const plainMobile = (mobile: string) => mobile.replace(/\s/g, '').replace(/^\+86/, '')

function readAccount(row: unknown): Account | undefined {
  if (!row) return undefined
  const account = row as Omit<Account, 'profile'> & { profile: string }
  return { ...account, profile: { ...emptyProfile, ...JSON.parse(account.profile) } }
}
