import type { Material } from '@/framework/records'

/** Pages that others open already and that are still to come. Each takes its line along. */
declare module '@/framework/pages' {
  interface PageParams {
    '/pages/live/live': { material: Partial<Material> }
  }
}
