/*
 * Reads and changes who belongs to a group and who merely follows it. The two live in separate
 * tables, `memberships` and `fans`, so neither count includes the other. Both lists of people join
 * `accounts` and pass through `readAccount`, which gives them one shape.
 */
import type { Database } from 'better-sqlite3'
import { UserXGroupConstants } from '@/constants/UserXGroupConstants'
import type { Page } from '../lists'
import { type Account, readAccount } from './accounts'
import type { Group } from './groups'

export interface Member extends Account {
  /** Of the membership, not of the account. */
  id: number
  /**
   * For a fan it is the constant FANS, and `id` is that of the row in `fans`.
   */
  type: number
  /** What he is called in this group. Empty is the name that he gave himself. */
  nickname: string
}

/** Administrators first, then in the order in which they came. */
export function membersOf(db: Database, groupId: number): Member[] {
  // `cdate` remains that of the account, since the membership's own is not selected.
  return db
    .prepare(
      `SELECT accounts.*, memberships.id, memberships.type, memberships.nickname
       FROM memberships JOIN accounts USING (uid)
       WHERE memberships.groupId = ? ORDER BY memberships.type, memberships.id`,
    )
    .all(groupId)
    .map((row) => readAccount(row) as Member)
}

/**
 * Without such a membership no row changes and no error is raised.
 */
export function saveNickname(db: Database, groupId: number, uid: number, nickname: string) {
  db.prepare('UPDATE memberships SET nickname = ? WHERE groupId = ? AND uid = ?').run(nickname, groupId, uid)
}

export function countMembers(db: Database, groupId: number): number {
  return db.prepare('SELECT count(*) FROM memberships WHERE groupId = ?').pluck().get(groupId) as number
}

/** Fans follow a group without belonging to it. */
export function addFan(db: Database, groupId: number, uid: number) {
  // The pair is unique, so following again keeps the first row with its id and time.
  db.prepare('INSERT OR IGNORE INTO fans (groupId, uid, cdate) VALUES (?, ?, ?)').run(
    groupId,
    uid,
    Date.now(),
  )
}

/**
 * `order` becomes part of the SQL text, because a bound value could not name a column. `cdate` is
 * in both tables and needs its table's name. A limit of 20 with offset 40 gives the 41st to 60th
 * fan.
 */
export function fansOf(db: Database, groupId: number, order: string, page: Page): Member[] {
  return db
    .prepare(
      `SELECT accounts.*, fans.id, @type AS type, '' AS nickname FROM fans JOIN accounts USING (uid)
       WHERE fans.groupId = @groupId ORDER BY ${order} LIMIT @limit OFFSET @offset`,
    )
    .all({ groupId, type: UserXGroupConstants.Type.FANS.value(), ...page })
    .map((row) => readAccount(row) as Member)
}

export function countFans(db: Database, groupId: number): number {
  return db.prepare('SELECT count(*) FROM fans WHERE groupId = ?').pluck().get(groupId) as number
}

/**
 * The opposite direction of `fansOf`; here `order` may use columns of `fans` and `groups`.
 */
export function followedGroups(db: Database, uid: number, order: string, page: Page): Group[] {
  return db
    .prepare(
      `SELECT groups.* FROM fans JOIN groups ON groups.id = fans.groupId
       WHERE fans.uid = @uid ORDER BY ${order} LIMIT @limit OFFSET @offset`,
    )
    .all({ uid, ...page }) as Group[]
}

export function countFollowedGroups(db: Database, uid: number): number {
  return db.prepare('SELECT count(*) FROM fans WHERE uid = ?').pluck().get(uid) as number
}
