import { SessionContext } from '@/framework/SessionContext'
import { MemoryStore, PrefixedStore } from '@/phone/keyValueStore'

/** Where the browser refuses to store something, or its store is full, this opening of the page keeps it. */
class GuestStore extends PrefixedStore {
  private readonly unstored = new MemoryStore()

  override getItem(key: string): string | null {
    return this.unstored.getItem(key) ?? super.getItem(key)
  }

  override setItem(key: string, value: string): void {
    try {
      super.setItem(key, value)
      this.unstored.removeItem(key)
    } catch {
      this.unstored.setItem(key, value)
    }
  }

  override removeItem(key: string): void {
    this.unstored.removeItem(key)
    super.removeItem(key)
  }
}

/** The guest's own: somebody may be signed in to the app in the same browser. */
export class GuestContext extends SessionContext {
  protected override readonly store = new GuestStore('customer:')
}
