import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { Failure } from '../failure'
import { createGroup, rootGroupsOf, rootTypes } from './groups'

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
  /** The company that made the account for its staff, and may set its password as long as he doesn't own that. */
  companyId: number | null
  /** 1 once he has proved his number by a code, or has left the company that made the account. */
  ownsPassword: number
  /** 1 once he has proved a number by a code: before that, others may know his password. */
  hasProved: number
  /** Tag words that he keeps for reuse, joined by commas. */
  ownTags: string
  profile: Profile
}

export interface NewAccount {
  name: string
  mobile?: string
  password?: string
  companyId?: number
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
export function createAccount(db: Database, account: NewAccount): number {
  const { name, mobile, password = null, companyId = null, profile = {} } = account
  return db.transaction(() => {
    const { lastInsertRowid } = db
      .prepare(
        `INSERT INTO accounts (mobile, name, password, companyId, profile, cdate)
         VALUES (?, ?, ?, ?, ?, ?)`,
      )
      .run(
        mobile ? plainMobile(mobile) : null,
        name,
        password,
        companyId,
        JSON.stringify(profile),
        Date.now(),
      )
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

/**
 * Whoever saves a contact makes an account for him that nobody can sign in to. Asking for a number does not
 * find it: the person has not signed up yet, and the name is what somebody else calls him.
 */
export function findRegisteredByMobile(db: Database, mobile: string): Account | undefined {
  const account = findAccountByMobile(db, mobile)
  return account && isRegistered(db, account) ? account : undefined
}

/** Staff and members count before they first sign in: no other company may take their account over. */
const isRegistered = (db: Database, { uid, password, companyId }: Account) =>
  password !== null || companyId !== null || rootGroupsOf(db, uid).length > 1

/** He has read a material of the reader's. */
const isGuestOf = `EXISTS (SELECT 1 FROM guests JOIN conversations ON toGid = 0 AND toUid = guests.uid
  WHERE guests.uid = accounts.uid AND (ownerUid = @knownTo
    OR ownerGid IN (SELECT groupId FROM memberships WHERE uid = @knownTo)))`

/**
 * Who has not signed up is known to those who have him as a contact, and a guest to those whose materials he has read.
 */
export const isKnown = `(accounts.password IS NOT NULL OR accounts.companyId IS NOT NULL
  OR (SELECT count(*) FROM memberships JOIN groups ON groups.id = groupId
      WHERE uid = accounts.uid AND groups.type IN (${rootTypes.join()})) > 1
  OR EXISTS (SELECT 1 FROM relations AS known
      WHERE known.userId = @knownTo AND known.personId = accounts.uid AND known.attribute != 0)
  OR EXISTS (SELECT 1 FROM groupContacts JOIN memberships USING (groupId)
      WHERE groupContacts.personId = accounts.uid AND memberships.uid = @knownTo)
  OR ${isGuestOf})`

/** An account as far as the reader may know of it. */
export function findKnownAccount(db: Database, reader: number, uid: number): Account | undefined {
  const find = (condition: string) =>
    readAccount(
      db.prepare(`SELECT * FROM accounts WHERE uid = @uid AND ${condition}`).get({ uid, knownTo: reader }),
    )
  const account = find(isKnown)
  if (!account || isRegistered(db, account) || find(isGuestOf)) return account
  return { ...account, name: notedName(db, reader, uid) ?? account.name }
}

/** What the reader calls him, else what one of his groups does. */
const notedName = (db: Database, reader: number, personId: number) =>
  db
    .prepare(
      `SELECT nickname FROM relations WHERE userId = @reader AND personId = @personId AND nickname != ''
       UNION ALL
       SELECT groupContacts.nickname FROM groupContacts JOIN memberships USING (groupId)
       WHERE personId = @personId AND memberships.uid = @reader AND groupContacts.nickname != ''`,
    )
    .pluck()
    .get({ reader, personId }) as string | undefined

/** The company that may set his password. */
export const passwordKeeper = ({ companyId, ownsPassword }: Account) => (ownsPassword ? null : companyId)

/**
 * For a person who has proved his number: his account may be waiting for him, made by his company or by somebody who
 * has him as a contact. A password in it is none of his own. Answers the uid.
 */
export function signUp(db: Database, account: NewAccount & { mobile: string; password: string }): number {
  const waiting = findAccountByMobile(db, account.mobile)
  if (waiting?.hasProved) throw new Failure('该手机号已注册', '409')
  return db.transaction(() => {
    const uid = fillAccount(db, waiting, account)
    ownPassword(db, uid, account.password)
    return uid
  })()
}

/** For a company that enters a member of its staff. Answers the uid. */
export function enterStaff(
  db: Database,
  account: NewAccount & { mobile: string; companyId: number },
): number {
  const waiting = findAccountByMobile(db, account.mobile)
  if (waiting && isRegistered(db, waiting)) throw new Failure('该手机号已有账号，请直接添加')
  return fillAccount(db, waiting, account)
}

function fillAccount(
  db: Database,
  waiting: Account | undefined,
  account: NewAccount & { mobile: string },
): number {
  if (!waiting) return createAccount(db, account)
  // Of somebody whom his company has entered, that stays until he changes it himself.
  const { password = null, companyId = waiting.companyId, profile = {} } = account
  const name = account.name === account.mobile ? waiting.name : account.name
  db.transaction(() => {
    saveProfile(db, waiting, name, { ...waiting.profile, ...profile })
    db.prepare('UPDATE accounts SET password = ?, companyId = ? WHERE uid = ?').run(
      password,
      companyId,
      waiting.uid,
    )
  })()
  return waiting.uid
}

export function saveProfile(db: Database, account: Account, name: string, profile: Partial<Profile>) {
  db.transaction(() => {
    db.prepare('UPDATE accounts SET name = ?, profile = ? WHERE uid = ?').run(
      name,
      JSON.stringify(profile),
      account.uid,
    )
    // The individual group is named after its owner until he names it himself.
    db.prepare(
      `UPDATE groups SET groupName = @name, shortName = @name
       WHERE ownerId = @uid AND type = @individual AND groupName = @former`,
    ).run({
      name,
      uid: account.uid,
      individual: UserGroupConstants.Type.INDIVIDUAL.value(),
      former: account.name,
    })
  })()
}

export function savePassword(db: Database, uid: number, password: string) {
  db.prepare('UPDATE accounts SET password = ? WHERE uid = ?').run(password, uid)
}

/** For a person who has proved his number: from now on nobody else sets his password. */
export function ownPassword(db: Database, uid: number, password: string) {
  db.prepare('UPDATE accounts SET password = ?, ownsPassword = 1, hasProved = 1 WHERE uid = ?').run(
    password,
    uid,
  )
}

export function saveOwnTags(db: Database, uid: number, tags: string) {
  db.prepare('UPDATE accounts SET ownTags = ? WHERE uid = ?').run(tags, uid)
}

/** For a person who has proved the number. Another account that had it loses it. */
export function moveMobile(db: Database, uid: number, mobile: string) {
  db.transaction(() => {
    db.prepare('UPDATE accounts SET mobile = NULL WHERE mobile = ?').run(plainMobile(mobile))
    db.prepare('UPDATE accounts SET mobile = ?, ownsPassword = 1, hasProved = 1 WHERE uid = ?').run(
      plainMobile(mobile),
      uid,
    )
  })()
}

/** The number and address that somebody gives out stand before those of his account. */
export const publicMobile = ({ mobile, profile }: Pick<Account, 'mobile' | 'profile'>) =>
  [...profile.userContactPhone, ...profile.contactPhone, mobile ?? ''][0]
export const publicEmail = ({ profile }: Pick<Account, 'profile'>) =>
  [...profile.userContactEmail, ...profile.contactEmail, profile.email][0]

/** People type "+86 138 0000 1001" and "138-0000-1001" as well. */
export const plainMobile = (mobile: string) => mobile.replace(/[\s-]/g, '').replace(/^\+86/, '')

export function readAccount(row: unknown): Account | undefined {
  if (!row) return undefined
  const account = row as Omit<Account, 'profile'> & { profile: string }
  return { ...account, profile: readProfile(account.profile) }
}

export const readProfile = (text: string): Profile => ({ ...emptyProfile, ...JSON.parse(text) })
