import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { UserXGroupConstants } from '@/constants/UserXGroupConstants'

const {
  COMPANY,
  DEPARTMENT,
  BUSINESS_DEPARTMENT,
  INDIVIDUAL,
  SOCIAL,
  CONTACT,
  CUSTOMER,
  INDIVIDUAL_CONTACT,
} = UserGroupConstants.Type
const { ADMIN, MEMBER } = UserXGroupConstants.Type

export const rootTypes = [COMPANY, INDIVIDUAL, SOCIAL].map((type) => type.value())
const departmentTypes = [DEPARTMENT, BUSINESS_DEPARTMENT].map((type) => type.value())
const contactTypes = [CONTACT, CUSTOMER, INDIVIDUAL_CONTACT].map((type) => type.value())

export interface Group {
  id: number
  type: number
  ownerId: number
  /** Null for a root group. */
  parentId: number | null
  groupName: string
  shortName: string
  description: string
  logo: string
  tag: string
  attribute: number
  /** JSON text with address, website, contact data and `banner`. */
  ext: string
  /** JSON text with the list colour of a department or contact group. */
  remark: string
  cdate: number
}

type NewGroup = Pick<Group, 'type' | 'ownerId' | 'groupName'> & Partial<Omit<Group, 'id' | 'cdate'>>

export const isRootGroup = ({ type }: Group) => rootTypes.includes(type)
export const isIndividualGroup = ({ type }: Group) => type === INDIVIDUAL.value()
export const isDepartment = ({ type }: Group) => departmentTypes.includes(type)
export const isContactGroup = ({ type }: Group) => contactTypes.includes(type)

/**
 * Makes the group with its owner as administrator and answers the id. Departments have only the staff that is
 * put there; the company's administrators manage them all the same.
 */
export function createGroup(db: Database, group: NewGroup): number {
  const row = {
    parentId: null,
    shortName: group.groupName,
    description: '',
    logo: '',
    tag: '',
    attribute: 0,
    ext: '{}',
    remark: '{}',
    ...group,
    cdate: Date.now(),
  }
  return db.transaction(() => {
    const { lastInsertRowid } = db
      .prepare(
        `INSERT INTO groups
           (type, ownerId, parentId, groupName, shortName, description, logo, tag, attribute, ext, remark, cdate)
         VALUES
           (@type, @ownerId, @parentId, @groupName, @shortName, @description, @logo, @tag, @attribute, @ext,
            @remark, @cdate)`,
      )
      .run(row)
    const id = Number(lastInsertRowid)
    if (!departmentTypes.includes(group.type)) addMember(db, id, group.ownerId, ADMIN.value())
    return id
  })()
}

export function findGroup(db: Database, id: number): Group | undefined {
  return db.prepare('SELECT * FROM groups WHERE id = ?').get(id) as Group | undefined
}

export function individualGroupOf(db: Database, uid: number): Group {
  const select = db.prepare('SELECT * FROM groups WHERE ownerId = ? AND type = ? ORDER BY id')
  return select.get(uid, INDIVIDUAL.value()) as Group
}

const editable = ['groupName', 'shortName', 'description', 'logo', 'tag', 'attribute', 'ext'] as const

export function saveGroup(db: Database, group: Pick<Group, 'id' | (typeof editable)[number]>) {
  const columns = editable.map((name) => `${name} = @${name}`).join(', ')
  db.prepare(`UPDATE groups SET ${columns} WHERE id = @id`).run(group)
}

/** With the groups below it. Staff stays in the company, and contacts stay contacts. */
export function deleteGroup(db: Database, id: number) {
  db.transaction(() => {
    const below = db.prepare('SELECT id FROM groups WHERE parentId = ?').pluck().all(id) as number[]
    for (const groupId of below) deleteGroup(db, groupId)
    db.prepare('DELETE FROM memberships WHERE groupId = ?').run(id)
    db.prepare('DELETE FROM groups WHERE id = ?').run(id)
  })()
}

/** Who is in the group already is never lowered in his role. */
export function addMember(db: Database, groupId: number, uid: number, type = MEMBER.value()) {
  db.prepare(
    `INSERT INTO memberships (groupId, uid, type, cdate) VALUES (?, ?, ?, ?)
     ON CONFLICT DO UPDATE SET type = min(type, excluded.type)`,
  ).run(groupId, uid, type, Date.now())
}

/** From the group and from all below it. A company that made his account has no say in its password any longer. */
export function removeMember(db: Database, groupId: number, uid: number) {
  db.prepare('UPDATE accounts SET ownsPassword = 1 WHERE uid = ? AND companyId = ?').run(uid, groupId)
  db.prepare(
    `WITH RECURSIVE tree (id) AS (
       VALUES (@groupId) UNION SELECT groups.id FROM groups JOIN tree ON groups.parentId = tree.id
     )
     DELETE FROM memberships WHERE uid = @uid AND groupId IN tree
       -- Contact groups wait for their owner, should he come back.
       AND groupId NOT IN (SELECT id FROM groups WHERE ownerId = @uid AND type = @contactGroup)`,
  ).run({ groupId, uid, contactGroup: CUSTOMER.value() })
}

/** 1 administrator, 2 member, nothing for everybody else. */
export function roleIn(db: Database, uid: number, groupId: number): number | undefined {
  const select = db.prepare('SELECT type FROM memberships WHERE groupId = ? AND uid = ?')
  return select.pluck().get(groupId, uid) as number | undefined
}

/** The company, social group or individual group that a group lies in; itself when it is one. */
export function rootOf(db: Database, group: Group): Group {
  const parent = group.parentId === null ? undefined : findGroup(db, group.parentId)
  return parent ? rootOf(db, parent) : group
}

export function isMember(db: Database, uid: number, group: Group): boolean {
  if (isContactGroup(group)) return isAdministrator(db, uid, group)
  return roleIn(db, uid, rootOf(db, group).id) !== undefined
}

/**
 * Of the group itself or of one above it. Contact groups are for their maker and those whom he appoints; what holds
 * the contact groups of all members is nobody's.
 */
export function isAdministrator(db: Database, uid: number, group: Group): boolean {
  const isAppointed = roleIn(db, uid, group.id) === ADMIN.value()
  if (isContactGroup(group)) return isAppointed && group.type === CUSTOMER.value()
  if (isAppointed) return true
  const parent = group.parentId === null ? undefined : findGroup(db, group.parentId)
  return parent !== undefined && isAdministrator(db, uid, parent)
}

export function departmentsOf(db: Database, companyId: number): (Group & { memberNum: number })[] {
  return db
    .prepare(
      `SELECT groups.*, (SELECT count(*) FROM memberships WHERE groupId = groups.id) AS memberNum
       FROM groups WHERE parentId = ? AND type = ? ORDER BY id`,
    )
    .all(companyId, DEPARTMENT.value()) as (Group & { memberNum: number })[]
}

/** The department for customer service, made when it is first asked for. */
export function customerServiceOf(db: Database, root: Group): Group {
  const type = BUSINESS_DEPARTMENT.value()
  const found = findCustomerService(db, root.id)
  if (found) return found
  const id = createGroup(db, { type, ownerId: root.ownerId, parentId: root.id, groupName: '客服' })
  return findGroup(db, id)!
}

export function findCustomerService(db: Database, rootId: number): Group | undefined {
  const select = db.prepare('SELECT * FROM groups WHERE parentId = ? AND type = ? ORDER BY id')
  return select.get(rootId, BUSINESS_DEPARTMENT.value()) as Group | undefined
}

/** The companies, social groups and the individual group of a user: his own first, then those of others. */
export function rootGroupsOf(db: Database, uid: number): Group[] {
  return db
    .prepare(
      `SELECT groups.* FROM groups JOIN memberships ON memberships.groupId = groups.id
       WHERE memberships.uid = @uid AND groups.type IN (${rootTypes.join()})
       ORDER BY groups.ownerId = @uid DESC, groups.id`,
    )
    .all({ uid }) as Group[]
}

export function departmentIdsOf(db: Database, uid: number, companyId: number): number[] {
  return db
    .prepare(
      `WITH RECURSIVE departments (id) AS (
         SELECT id FROM groups WHERE parentId = @companyId AND type = @department
         UNION
         SELECT groups.id FROM groups JOIN departments ON groups.parentId = departments.id
       )
       SELECT departments.id FROM departments JOIN memberships ON memberships.groupId = departments.id
       WHERE memberships.uid = @uid ORDER BY departments.id`,
    )
    .pluck()
    .all({ uid, companyId, department: DEPARTMENT.value() }) as number[]
}

/**
 * Many calls name no group, or only its owner, who may have several. Then it is the one that the app shows as
 * the current group, as far as the user belongs to it; else the first company.
 */
export function groupInPlay(
  db: Database,
  { uid, currentGroup }: { uid: number; currentGroup?: number },
  ownerId?: number,
): Group | undefined {
  const groups = rootGroupsOf(db, uid).filter((group) => ownerId === undefined || group.ownerId === ownerId)
  return groups.find(({ id }) => id === currentGroup) ?? groups.find(({ type }) => type === COMPANY.value())
}
