/** The signed-in user. `id` and `uid` always hold the same value; the stored record has the snake_case names too. */
export interface User {
  id: number
  uid: number
  account?: string
  mia?: string
  name?: string
  mobile?: string
  email?: string
  avatar?: string
  avatarUrl?: string
  avatar_url?: string
  company?: string
  address?: string
  job?: string
  ext?: string
}

/** A company, a social group, a person's own group or a part of one. */
export interface UserGroup {
  id: number
  ownerId: number
  type: number
  groupName: string
  shortName: string
  firstChar?: string
  description?: string
  logo?: string
  banner?: string
  attribute?: number
  ext?: UserGroupExt | string
  isRepoViewMember?: boolean
  isRepoUploadAdmin?: boolean
  isRepoUploadMember?: boolean
  isRepoUploadCaptcha?: boolean
  isMaterialViewMember?: boolean
  select?: boolean
}

export interface UserGroupExt {
  address?: string
  contacter?: string
  website?: string
  contactPhone?: string | string[]
  contactEmail?: string | string[]
  defaultContactPhone?: string
  defaultContactEmail?: string
}
