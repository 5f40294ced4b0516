import type { ComponentPublicInstance } from 'vue'
import type { UserGroup } from '@/framework/records'
import { changeTags, wordsOf } from '../changeTags'
import { LatestTurn } from '../LatestTurn'

type Host = Pick<ComponentPublicInstance, 'callEvent' | 'service'>
/** The one in which the person works as he chooses. */
type Group = UserGroup | '' | null | undefined

/** By group and contact, while they are on their way. */
const underWay = new Map<string, ContactTags>()

/** The tags of one contact, as a person changes them. */
export class ContactTags {
  /** As he sees them: what he has chosen, and once that is stored, all that the contact has. */
  chosen: string[]
  /** What he saw before each change that isn't stored yet, and what he made of it. */
  changes: { seen: string; chosen: string }[] = []
  turns = new LatestTurn()
  writing: Promise<unknown> = Promise.resolve()

  constructor(
    readonly customerUid: number,
    readonly group: Group,
    /** Joined by commas, as they were last known to be stored. */
    public stored = '',
  ) {
    this.chosen = wordsOf(stored)
  }

  /** Whoever opens them while they are on their way goes on from there. */
  static open(customerUid: number, group: Group, found?: string): ContactTags {
    const tags = new ContactTags(customerUid, group, found)
    return underWay.get(tags.key) ?? tags
  }

  get key(): string {
    return `${(this.group && this.group.id) || 0}:${this.customerUid}`
  }

  get isStored(): boolean {
    return this.changes.length === 0
  }

  /**
   * Stores a choice, one call after the other. Resolves with whether it did: a newer choice takes along what an older
   * one has changed, and so does the next one after a failure.
   */
  async choose(host: Host, chosen: string[]): Promise<boolean> {
    this.changes.push({ seen: this.chosen.join(), chosen: chosen.join() })
    this.chosen = chosen
    const isLatest = this.turns.begin()
    const store = async () => {
      if (!isLatest()) return false
      try {
        await this.write(host)
        return true
      } catch (failure) {
        if (isLatest()) throw failure
        return false
      }
    }
    const write = this.writing.then(store)
    this.writing = write.catch(() => {})
    underWay.set(this.key, this)
    try {
      return await write
    } finally {
      if (isLatest()) underWay.delete(this.key)
    }
  }

  /** Colleagues change the same tags, so only his changes are made, to those that are stored now. */
  async write(host: Host) {
    const { customer } = host.service
    const { customerUid } = this
    const group = this.group || undefined
    const changes = [...this.changes]
    const present = await customer.getCustomerByUid(customerUid, group).catch(() => null)
    const tag = changes.reduce(
      (tags, { seen, chosen }) => changeTags(tags, seen, chosen),
      present ? (present.tag ?? '') : this.stored,
    )
    const tags = wordsOf(tag)
    if (present?.isContact && present.rowId) {
      const ids = [present.rowId]
      const former = wordsOf(present.tag)
      const added = tags.filter((word) => !former.includes(word))
      const removed = former.filter((word) => !tags.includes(word))
      if (added.length > 0) await customer.tagAddBatchAuto(ids, added, group)
      if (removed.length > 0) await customer.tagRemoveBatchAuto(ids, removed, group)
    } else await customer.addContact({ customerUid, tags }, null, group)
    this.stored = tag
    this.changes.splice(0, changes.length)
    if (this.isStored) this.chosen = wordsOf(tag)
    host.callEvent('contactChange', { customerUid, isContact: true, tag })
    host.callEvent('reloadLinkmanList')
  }
}
