import type { User, UserGroup } from '@/framework/records'
import type { Customer } from '@/services/contactRecords'

/** Pages that others open already and that are still to come. Each takes its line along. */
declare module '@/framework/pages' {
  interface PageParams {
    '/pages/address-book/linkman-detail': { linkman: Partial<Customer>; from?: string }
    '/pages/editor/editor-customer': { customer: Partial<Customer>; type: string }
    '/pages/address-book/user/home': { user: Partial<User> }
    '/pages/address-book/group/group-manage': { group: UserGroup }
    '/pages/material/material-index': { type: string; customer: Partial<Customer> }
  }
}
