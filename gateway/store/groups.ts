import type { Database } from 'better-sqlite3'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { UserXGroupConstants } from '@/constants/UserXGroupConstants'

const { COMPANY, DEPARTMENT, INDIVIDUAL, SOCIAL } = UserGroupConstants.Type
const { ADMIN, MEMBER } = UserXGroupConstants.Type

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
  cdate: number
}

type NewGroup = Pick<Group, 'type' | 'ownerId' | 'groupName'> & Partial<Omit<Group, 'id' | 'cdate'>>

/** Makes the group with its owner as administrator and answers the id. */
export function createGroup(db: Database, group: NewGroup): number {
  const row = {
    parentId: null,
    shortName: group.groupName,
    description: '',
    logo: '',
    tag: '',
    attribute: 0,
    ext: '{}',
    ...group,
    cdate: Date.now(),
  }
  return db.transaction(() => {
    const { lastInsertRowid } = db
      .prepare(
        `INSERT INTO groups
           (type, ownerId, parentId, groupName, shortName, description, logo, tag, attribute, ext, cdate)
         VALUES
           (@type, @ownerId, @parentId, @groupName, @shortName, @description, @logo, @tag, @attribute, @ext, @cdate)`,
      )
      .run(row)
    const id = Number(lastInsertRowid)
    addMember(db, id, group.ownerId, ADMIN.value())
    return id
  })()
}

/** Who is in the group already keeps his role. */
export function addMember(db: Database, groupId: number, uid: number, type = MEMBER.value()) {
  db.prepare('INSERT OR IGNORE INTO memberships (groupId, uid, type, cdate) VALUES (?, ?, ?, ?)').run(
    groupId,
    uid,
    type,
    Date.now(),
  )
}

/** The companies, social groups and the individual group of a user: his own first, then those of others. */
export function rootGroupsOf(db: Database, uid: number): Group[] {
  return db
    .prepare(
      `SELECT groups.* FROM groups JOIN memberships ON memberships.groupId = groups.id
       WHERE memberships.uid = @uid AND groups.type IN (@company, @individual, @social)
       ORDER BY groups.ownerId = @uid DESC, groups.id`,
    )
    .all({ uid, company: COMPANY.value(), individual: INDIVIDUAL.value(), social: SOCIAL.value() }) as Group[]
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
