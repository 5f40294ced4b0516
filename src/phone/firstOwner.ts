import { mainStore } from './keyValueStore'

/*
 * Lists that the phone once kept for everybody, such as the downloads, belong to whoever was signed in when the app
 * first started with a list for each person. Nobody else sees them.
 */

const KEY = 'first.owner'

/** Start-up calls it. Only the first call counts, also when nobody is signed in. */
export function noteFirstOwner(uid: number | null): void {
  if (mainStore.getItem(KEY) !== null) return
  try {
    mainStore.setItem(KEY, String(uid ?? ''))
  } catch {
    // Without room for it the old lists belong to nobody.
  }
}

export const firstOwner = (): number | undefined => Number(mainStore.getItem(KEY)) || undefined
