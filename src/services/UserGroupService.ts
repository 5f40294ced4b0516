import { BaseService } from '@/framework/BaseService'
import type { UserGroup, UserGroupExt } from '@/framework/records'

const SHORT_NAME_LENGTH = 6

export class UserGroupService extends BaseService {
  getRootGroupList(type: 'all' | 'owner' | 'belong'): Promise<UserGroup[]> {
    return this.output(
      this.request.managerApi('manager.get_root_group_list', { type, style: 'camel' }),
      UserGroupService.filterData,
    )
  }

  getAllRootGroupList(): Promise<UserGroup[]> {
    return this.getRootGroupList('all')
  }

  /** The group that the user works in. Chooses and stores one when there is none but his own. */
  async getDefaultGroup(): Promise<UserGroup> {
    const { INDIVIDUAL, COMPANY } = this.const.userGroup.Type
    const stored = this.context.getCurrentGroup()
    if (stored && stored.type !== INDIVIDUAL.value()) return UserGroupService.filterData(stored)

    const groups = (await this.getAllRootGroupList()) || []
    const shared = groups.filter(({ type }) => type !== INDIVIDUAL.value())
    if (shared.length > 0) {
      const uid = this.context.userId()
      const ownCompany = shared.findLast(({ type, ownerId }) => type === COMPANY.value() && ownerId === uid)
      const group = ownCompany ?? shared[0]
      this.context.setCurrentGroup(group)
      return UserGroupService.filterData(group)
    }
    const user = this.context.user() || null
    return UserGroupService.filterData({
      id: 0,
      groupName: user?.name ?? '',
      shortName: '',
      ownerId: user?.uid ?? 0,
      type: INDIVIDUAL.value(),
    })
  }

  /** Adds what lists and switchers show of a group, and answers it. */
  static filterData(group: UserGroup): UserGroup {
    if (!group) return group
    group.groupName = (group.groupName ?? '').trim()
    group.shortName = (group.shortName || group.groupName).slice(0, SHORT_NAME_LENGTH)
    group.firstChar = group.shortName.charAt(0) || 'x'
    group.ext = readExt(group.ext)

    const { Attribute } = UserGroupService.getBaseInstance().const.userGroup
    const word = group.attribute
    group.isRepoViewMember = Attribute.ORLITH_REPOSITORY_VIEW_MEMBER.isAttrIn(word)
    group.isRepoUploadAdmin = Attribute.ORLITH_REPOSITORY_UPLOAD_ADMIN.isAttrIn(word)
    group.isRepoUploadMember = Attribute.ORLITH_REPOSITORY_UPLOAD_MEMBER.isAttrIn(word)
    group.isRepoUploadCaptcha = Attribute.ORLITH_REPOSITORY_UPLOAD_CAPTCHA.isAttrIn(word)
    group.isMaterialViewMember = Attribute.ORLITH_MATERIAL_VIEW_MEMBER.isAttrIn(word)
    group.select = false
    return group
  }
}

/** Arrives as JSON text and may come by again decoded, when a stored group is read. */
function readExt(ext: UserGroup['ext']): UserGroup['ext'] {
  if (!ext || (typeof ext === 'string' && !ext.includes('{'))) return ext
  let record: UserGroupExt
  try {
    record = typeof ext === 'string' ? (JSON.parse(ext) as UserGroupExt) : ext
  } catch {
    return {}
  }
  const toList = (value?: string | string[]) => (value && !Array.isArray(value) ? [value] : value)
  record.contactPhone = toList(record.contactPhone)
  record.contactEmail = toList(record.contactEmail)
  record.defaultContactPhone = record.contactPhone?.[0] ?? ''
  record.defaultContactEmail = record.contactEmail?.[0] ?? ''
  return record
}
