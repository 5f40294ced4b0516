import { changeTags } from '@/components/changeTags'
import type { FieldKind } from '@/components/forms/FieldEditor.vue'
import type { UserGroup, UserGroupExt } from '@/framework/records'

export interface OrganisationField {
  title: string
  /** How the editor calls it, where it isn't the title. */
  label?: string
  /** Where it stands in the group's record. */
  path: string
  kind?: FieldKind | 'tags'
}

export const organisationFields: OrganisationField[] = [
  { title: '组织全称', path: 'groupName' },
  { title: '组织简称', label: '组织短称', path: 'shortName' },
  { title: '地址', path: 'ext.address' },
  { title: '联系人', path: 'ext.contacter' },
  { title: '联系电话', path: 'ext.defaultContactPhone', kind: 'phone' },
  { title: '邮箱', path: 'ext.defaultContactEmail', kind: 'email' },
  { title: '网址', path: 'ext.website' },
  { title: '标签', path: 'tag', kind: 'tags' },
  { title: '简介', path: 'description', kind: 'description' },
]

const LEGAL_FORM = /(有限责任公司|有限公司|公司|组织|平台|厂)$/

/** A company's name without its legal form. */
export function automaticShortName(groupName: string): string {
  return groupName.replace(LEGAL_FORM, '') || groupName
}

export function extOf(group?: UserGroup): UserGroupExt {
  return (typeof group?.ext === 'object' && group.ext) || {}
}

export function readField(group: UserGroup, path: string): string {
  const record = path.startsWith('ext.') ? extOf(group) : group
  return String((record as Record<string, unknown>)[path.replace('ext.', '')] ?? '')
}

const LISTS: Record<string, 'contactPhone' | 'contactEmail' | undefined> = {
  'ext.defaultContactPhone': 'contactPhone',
  'ext.defaultContactEmail': 'contactEmail',
}

/** The field is stored together with others, which somebody else may have changed. */
export const isShared = (path: string) => path === 'tag' || path in LISTS

/**
 * What is stored instead of the value that the person saw. Of a list only the first entry changes, and of the tags what
 * he has changed: all else stays as `stored` has it.
 */
export function changeOf(
  path: string,
  value: string,
  seen: string,
  stored?: UserGroup,
): Partial<UserGroup & UserGroupExt> {
  if (path === 'tag') return { tag: changeTags(stored?.tag, seen, value.replaceAll('，', ',')) }
  const list = LISTS[path]
  if (!list) return { [path.replace('ext.', '')]: value }
  return { [list]: [value, ...[extOf(stored)[list] ?? []].flat().slice(1)] }
}

export function showField(group: UserGroup, path: string, value: string): void {
  if (path.startsWith('ext.')) group.ext = { ...extOf(group), [path.replace('ext.', '')]: value }
  else Object.assign(group, { [path]: value })
}
