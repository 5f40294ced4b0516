import { shallowRef } from 'vue'
import type { Material } from '@/framework/records'

/** The file that the pages of this folder are about. */
export interface CurrentFile extends Partial<Material> {
  /** The local file that is to be sent. */
  url?: string
}

export const currentFile = shallowRef<CurrentFile>({})
