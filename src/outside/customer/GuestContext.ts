import { SessionContext } from '@/framework/SessionContext'
import { customerStore } from '@/phone/keyValueStore'

/** The guest's own: somebody may be signed in to the app in the same browser. */
export class GuestContext extends SessionContext {
  protected override readonly store = customerStore
}
