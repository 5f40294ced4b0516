/** What may stand in a user's contact lists, in both spellings: fetched records are camel case, the stored one has both. */
export interface ContactFields {
  userContactPhone?: string[]
  contactPhone?: string[]
  userContactEmail?: string[]
  contactEmail?: string[]
  avatarUrl?: string
  user_contact_phone?: string[]
  contact_phone?: string[]
  user_contact_email?: string[]
  contact_email?: string[]
  avatar_url?: string
}

/** An account. `id` and `uid` always hold the same value. */
export interface User extends ContactFields {
  id: number
  uid: number
  account?: string
  mia?: string
  name?: string
  mobile?: string
  email?: string
  avatar?: string
  company?: string
  address?: string
  job?: string
  wxid?: string
  sign?: string
  banner?: string
  logo?: string
  groupIds?: number[]
  /** JSON text. */
  ext?: string
  /** The companies that the user belongs to. */
  belongs?: (ContactFields & { company?: string; address?: string })[]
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
  /** Joined by commas. */
  tag?: string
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
  banner?: string
  address?: string
  contacter?: string
  website?: string
  contactPhone?: string | string[]
  contactEmail?: string | string[]
  defaultContactPhone?: string
  defaultContactEmail?: string
}

/** What the signed-in user may do with a material. */
export interface MaterialPermissions {
  read: boolean
  share: boolean
  editContent: boolean
  editScope: boolean
  del: boolean
  root: boolean
  /** The material is his own. */
  owner: boolean
  /** It belongs to the company in which he is working. */
  employee: boolean
  /** He sees it as a customer. */
  consumer: boolean
}

/** A designed material, a document or a video. Attributes, scope, status and kind of owner are those of `MaterialConstants`. */
export interface Material {
  id: number
  /** With its extension. */
  name?: string
  /** The MD5 of the file, or the id of a video. */
  etag?: string
  size?: number
  cover?: string
  description?: string
  /** Joined by commas, like the industries. */
  tag?: string
  tagIndustry?: string
  attribute?: number
  scope?: number
  status?: number
  ownerType?: number
  ownerGid?: number
  managerUid?: number | string
  manager?: User
  ownerGroup?: UserGroup
  ipermission?: number
  /** How the user is related to it: 1 favourite, 3 viewed. */
  userRelTypes?: (number | string)[]
  cdate?: number
  edate?: number
  rank?: number
  pv?: number
  favoNum?: number
  pageTotal?: number
  startTime?: number
  endTime?: number
  location?: string
  lng?: number
  lat?: number
  resource?: string
  outResource?: string
  /** The text of a designed material's file. */
  source?: string
  carrierUid?: number
  sharerUid?: number

  // Added where records are read:
  iPermissions?: Partial<MaterialPermissions>
  /** Without its extension, which stands in `fileType` in lower case. */
  fileName?: string
  fileType?: string
  fileTypeView?: string
  /** A designed material; a record without a name counts as one. */
  isFileTypeOl?: boolean
  isVideo?: boolean
  /** On designed materials only: shown on the live display. */
  isLive?: boolean
  isScopePrivate?: boolean
  sizeStr?: string
  dateStr?: string
  hasCollection?: boolean

  // Added in some lists:
  isCollected?: boolean
  /** Deleted or no longer open to the user. */
  invalid?: boolean
  /** Changed since the user last opened it. */
  updated?: boolean
  pageType?: string
  hasStarted?: boolean
  cardType?: string
}

/** A province, a city or a district. */
export interface Region {
  name: string
  child?: RegionTree
}

/** By their codes. */
export type RegionTree = Record<string, Region>
