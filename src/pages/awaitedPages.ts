import type { User, UserGroup } from '@/framework/records'
import type { Customer, Grouped, UserRelationDTO } from '@/services/contactRecords'
import type { ContactGroup } from '@/services/customer/ContactGroups'

/** Pages that others open already and that are still to come. Each takes its line along. */
declare module '@/framework/pages' {
  interface PageParams {
    '/pages/address-book/user/follow-list': { type?: string }
    '/pages/address-book/user/home': { user?: Partial<User>; group?: UserGroup }
    '/pages/address-book/group/group-detail': { groupId: number; groupName: string }
    '/pages/address-book/list-manage-check-from-list': {
      groupList: ContactGroup[]
      indexedGroupMap: Grouped<UserRelationDTO>
    }
    '/pages/mine/user-edit': { user?: User; type: string }
    '/pages/mine/company-setting': { group: UserGroup }
    '/pages/material/material-index': { type: string; customer: Partial<Customer> }
  }
}
