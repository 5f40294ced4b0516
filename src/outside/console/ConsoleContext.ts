import { SessionContext } from '@/framework/SessionContext'
import { MemoryStore } from '@/phone/keyValueStore'

/** Others may use the same computer, and somebody may be signed in to the app in the same browser. */
export class ConsoleContext extends SessionContext {
  protected override readonly store = new MemoryStore()
}
