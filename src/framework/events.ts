import type { RawParams } from './pages'
import type { Material, UserGroup } from './records'

/** The names are those of a contact's record. */
export interface ContactChange {
  customerUid?: number
  [name: string]: unknown
}

/** All global events with what they carry. */
export interface AppEvents {
  /** What a closing page hands to all living ones. */
  returnParams: RawParams | undefined
  /** The session has ended. */
  login: void
  /** A guest taps on something for which he must sign in. */
  showLogin: void

  /** Materials have changed. Home may be asked for one of its tabs. */
  reloadMaterialList: { tabActiveName?: string } | undefined
  reloadMaterialDetail: void
  materialUpdate: void
  clearGlobeMaterial: void
  /** Who may see a material, or how it is shown, has been stored. */
  materialStored: Pick<Partial<Material>, 'id' | 'scope' | 'attribute'>
  updateViewAttribute: { attribute: number }
  updateTags: string[]
  submitLocation: { lng?: number; lat?: number; address?: string }
  shareSuccess: void
  closeLive: void

  /** The user works in another group from now on. */
  changeManage: UserGroup
  reloadGroup: void
  refreshUser: void
  /** With true the staff are asked for. */
  openGroupList: boolean | undefined
  /** Settings that the person keeps on this phone. */
  settingChange: void
  hideManageSelectInfo: void
  showManageSelectInfo: void

  /** A company's staff or departments have changed; the first one tells of somebody new. */
  memberAdd: void
  staffChange: void

  /** Contacts, their tags or their groups have changed. */
  reloadLinkmanList: void
  refreshAddressBook: void
  reloadAddressBookGroupList: void
  /** What has just been stored of one contact, for pages that show him and may not be able to read him again. */
  contactChange: ContactChange

  notify: void
  refreshMessageList: void

  /** A page comes back from the pad. */
  designPageResult: string
  templatePageSelect: string
  'design.music.result': { url?: string }
  refreshTextCache: void
  hideToolbar: boolean
}

export type EventName = keyof AppEvents

/** Says which events a page or component hears. */
export type EventHandlers = { [Name in EventName]?: (payload: AppEvents[Name]) => unknown }

/** An event's payload as arguments: it can be left out where the event may do without. */
export type Payload<Name extends EventName, More extends unknown[] = []> = undefined extends AppEvents[Name]
  ? [payload?: AppEvents[Name], ...More]
  : [payload: AppEvents[Name], ...More]
