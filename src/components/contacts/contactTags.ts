import type { ComponentPublicInstance } from 'vue'
import type { UserGroup } from '@/framework/records'

type Host = Pick<ComponentPublicInstance, 'callEvent' | 'service'>
/** The one in which the person works as he chooses. */
type Group = UserGroup | '' | null | undefined

interface Write {
  tags: string[]
  done: Promise<void>
}

/** The newest choice for each contact of a group whose tags are on their way. */
const underWay = new Map<string, Write>()
const keyOf = (customerUid: number, group: Group) => `${(group && group.id) || 0}:${customerUid}`

/** Whoever opens a contact's tags meanwhile begins with these. */
export const tagsUnderWay = (customerUid: number, group: Group) =>
  underWay.get(keyOf(customerUid, group))?.tags

/**
 * Replaces a contact's tags, one call after the other, so that the last choice stays, whichever page it comes from.
 * Resolves with whether they were stored: those that a newer choice has replaced need not be.
 */
export async function storeTags(
  host: Host,
  customerUid: number,
  tags: string[],
  group: Group,
): Promise<boolean> {
  const key = keyOf(customerUid, group)
  const isLatest = () => underWay.get(key) === write
  let isStored = false
  const store = async () => {
    if (!isLatest()) return
    try {
      await host.service.customer.addContact({ customerUid, tags }, null, group)
    } catch (failure) {
      if (isLatest()) throw failure
      return
    }
    isStored = true
    host.callEvent('contactChange', { customerUid, isContact: true, tag: tags.join() })
    host.callEvent('reloadLinkmanList')
  }
  const former = underWay.get(key)?.done ?? Promise.resolve()
  const write: Write = { tags, done: former.catch(() => {}).then(store) }
  underWay.set(key, write)
  try {
    await write.done
    return isStored
  } finally {
    if (isLatest()) underWay.delete(key)
  }
}
