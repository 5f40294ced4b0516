import { showToast } from '../feedback'
import { shellStore } from '../keyValueStore'
import { showLayer } from '../layers/layers'

/** What a share hands to the chat app: texts and numbers, or whole records. The panel shows those named here. */
export interface ShareFields extends Record<string, unknown> {
  title?: string
  description?: string
  /** Any address, also one of a file on the phone. */
  picture?: string
  /** The full address that opens the same in a browser. */
  link?: string
  /** 0 is a chat, 1 the timeline. Without one the person chooses. */
  scene?: number
}

const FILE_ENDING = /\.(ol|mp4|docx?|xlsx?|pdf|pptx?)$/i

/** What a shared file is called. Other endings belong to the title. */
export const withoutFileEnding = (name: string) => name.replace(FILE_ENDING, '')

export const titleOf = ({ title, userName }: ShareFields) =>
  withoutFileEnding(String(title || userName || '分享'))

export interface ShareRecord {
  fields: ShareFields
  time: number
}

const RECORDS = 'shares'
const RECORDS_KEPT = 50

/** The latest shares that were sent, the newest first. */
export function shareRecords(): ShareRecord[] {
  return JSON.parse(shellStore.getItem(RECORDS) ?? '[]') as ShareRecord[]
}

/** The next person on this phone may not see them. */
export function forgetShares(): void {
  shellStore.removeItem(RECORDS)
}

/** Whether the person has sent it. */
export async function askToShare(fields: ShareFields): Promise<boolean> {
  const isSent = await showLayer<true>(() => import('./ShareSheet.vue'), { fields })
  if (!isSent) return false
  showToast('分享成功')
  const records = [{ fields, time: Date.now() }, ...shareRecords()]
  try {
    shellStore.setItem(RECORDS, JSON.stringify(records.slice(0, RECORDS_KEPT)))
  } catch {
    console.warn('the share could not be recorded')
  }
  return true
}

/** Resolves once the share is sent. A person who cancels is not heard of again. */
export async function share(fields: ShareFields): Promise<void> {
  if (!(await askToShare(fields))) return new Promise(() => {})
}
