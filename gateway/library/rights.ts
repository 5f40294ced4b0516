import { MaterialConstants } from '@/constants/MaterialConstants'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import type { Call } from '../calls'
import { Failure, noRight } from '../failure'
import type { Params } from '../params'
import { findGroup, isAdministrator, isIndividualGroup, isMember, isRootGroup } from '../store/groups'
import { type LibraryId, type MediaRecord } from '../store/mediaRecords'

const { ORLITH_REPOSITORY_VIEW_MEMBER, ORLITH_REPOSITORY_UPLOAD_MEMBER } = UserGroupConstants.Attribute

type Reader = Pick<Call, 'db' | 'uid'>

export interface ReadLibrary {
  library: LibraryId
  /** For strangers: of what only passed through, they could read the pages of designs that are not for them. */
  isMeant: boolean
}

/** The library that a query names, as far as the user may see it. */
export function readableLibrary(call: Reader, query: Params): ReadLibrary {
  const access = accessTo(call, namedLibrary(call, query))
  if (!access) throw noRight()
  return access
}

function namedLibrary({ db, uid }: Reader, query: Params): LibraryId {
  const isPersonal = query.integer('ownerType', 0) === MaterialConstants.OwnerType.USER.value()
  const groupId = isPersonal ? 0 : query.integer('ownerGid', 0)
  if (!groupId) return -query.integer('ownerUid', uid)
  const group = findGroup(db, groupId)
  if (!group) throw new Failure('群组不存在', '404')
  return isIndividualGroup(group) ? -group.ownerId : group.id
}

/** Tags and searches tell what the files of a group are about, so they are for those who belong to it. */
export function ownLibrary(call: Reader, query: Params): LibraryId {
  const { library, isMeant } = readableLibrary(call, query)
  if (isMeant) throw noRight()
  return library
}

/** Nothing where the user sees nothing. */
export function accessTo({ db, uid }: Reader, library: LibraryId): ReadLibrary | undefined {
  if (library < 0) return { library, isMeant: library !== -uid }
  const group = findGroup(db, library)
  if (!group || !isRootGroup(group)) return undefined
  if (isMember(db, uid, group)) return { library, isMeant: false }
  return ORLITH_REPOSITORY_VIEW_MEMBER.isAttrIn(group.attribute) ? undefined : { library, isMeant: true }
}

export function canSee(call: Reader, record: MediaRecord): boolean {
  const access = accessTo(call, record.library)
  return access !== undefined && (record.isMeant || !access.isMeant)
}

/** Own files, and as an administrator those of the group. */
export function canDelete({ db, uid }: Reader, { library, creator }: MediaRecord): boolean {
  if (library < 0) return library === -uid
  const group = findGroup(db, library)
  return !!group && isMember(db, uid, group) && (creator === uid || isAdministrator(db, uid, group))
}

export function canFill({ db, uid }: Reader, groupId: number): boolean {
  const group = groupId ? findGroup(db, groupId) : undefined
  if (!group) return true
  if (isAdministrator(db, uid, group)) return true
  return isMember(db, uid, group) && ORLITH_REPOSITORY_UPLOAD_MEMBER.isAttrIn(group.attribute)
}
