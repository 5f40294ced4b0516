/*
 * Keeps the industry markets, the users who entered them and the search for companies. A row in
 * carriers only marks an account as a market; what the market shows is read from the account
 * itself. The partners table ties users to markets and serves twice: for the list of markets of a
 * user, and to narrow the companies to those whose owner entered a given market.
 */
import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import type { Page } from '../lists'
import { type Account, readAccount } from './accounts'
import type { Group } from './groups'

/** An industry market is run by an account, whose name, logo and description it shows. */
export function addCarrier(db: Database, uid: number) {
  db.prepare('INSERT OR IGNORE INTO carriers (uid) VALUES (?)').run(uid)
}

export function findCarrier(db: Database, uid: number): Account | undefined {
  return readAccount(
    db.prepare('SELECT accounts.* FROM carriers JOIN accounts USING (uid) WHERE uid = ?').get(uid),
  )
}

export function carriers(db: Database, page: Page): Account[] {
  return db
    .prepare(
      'SELECT accounts.* FROM carriers JOIN accounts USING (uid) ORDER BY uid LIMIT @limit OFFSET @offset',
    )
    .all(page)
    .map((row) => readAccount(row)!)
}

/** The user enters the market: from now on he is one of its partners. */
export function enterMarket(db: Database, uid: number, carrierUid: number) {
  // A row that replaces a stored one brings a new edate, which moves the market to the top in
  // marketsOf.
  db.prepare('INSERT OR REPLACE INTO partners (uid, carrierUid, edate) VALUES (?, ?, ?)').run(
    uid,
    carrierUid,
    Date.now(),
  )
}

/** The one entered last comes first. */
export function marketsOf(db: Database, uid: number, page: Page): Account[] {
  return db
    .prepare(
      `SELECT accounts.* FROM partners JOIN accounts ON accounts.uid = partners.carrierUid
       WHERE partners.uid = @uid ORDER BY partners.edate DESC LIMIT @limit OFFSET @offset`,
    )
    .all({ uid, ...page })
    .map((row) => readAccount(row)!)
}

/**
 * Empty keywords and a carrierUid of 0 switch their filter off. The keywords are sought as one
 * piece of text, so 'north trade' needs those words side by side; instr knows no wildcards, so %
 * and _ stand for themselves.
 */
const companies = `FROM groups WHERE type = ${UserGroupConstants.Type.COMPANY.value()}
  AND (@keywords = '' OR instr(lower(groupName || ' ' || shortName || ' ' || tag), lower(@keywords)))
  AND (@carrierUid = 0 OR ownerId IN (SELECT uid FROM partners WHERE carrierUid = @carrierUid))`

/**
 * The order becomes part of the statement, since a bound value can't name a column. Callers must
 * pick it from fixed expressions such as those in companyOrder.
 */
export function findCompanies(
  db: Database,
  search: { keywords: string; carrierUid: number },
  order: string,
  page: Page,
): { companies: Group[]; total: number } {
  return {
    companies: db
      .prepare(`SELECT * ${companies} ORDER BY ${order} LIMIT @limit OFFSET @offset`)
      .all({ ...search, ...page }) as Group[],
    total: db.prepare(`SELECT count(*) ${companies}`).pluck().get(search) as number,
  }
}

/** The size of its staff ranks a company. */
export const companyOrder = {
  rank: '(SELECT count(*) FROM memberships WHERE groupId = groups.id)',
  id: 'id',
}
