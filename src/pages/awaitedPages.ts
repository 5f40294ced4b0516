import type { Material } from '@/framework/records'
import type { Customer } from '@/services/contactRecords'

/** Pages that others open already and that are still to come. Each takes its line along. */
declare module '@/framework/pages' {
  interface PageParams {
    '/pages/live/live': { material: Partial<Material> }
    '/pages/material/material-index': { type: string; customer: Partial<Customer> }
  }
}
