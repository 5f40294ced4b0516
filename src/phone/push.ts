import mitt from 'mitt'
import { shellStore } from './keyValueStore'

export interface PushPayload {
  /** JSON text whose `topic` names what happened. */
  content?: string
}

const CLIENT_ID = 'push.clientId'

/** "receive": a message arrived while the app runs. "click": the person tapped a notification. */
export const pushEvents = mitt<{ click: PushPayload; receive: PushPayload }>()

/** Names this phone to the push service, for good. */
export function pushClientId(): string {
  let id = shellStore.getItem(CLIENT_ID)
  if (!id) {
    id = [...crypto.getRandomValues(new Uint8Array(16))]
      .map((byte) => byte.toString(16).padStart(2, '0'))
      .join('')
    shellStore.setItem(CLIENT_ID, id)
  }
  return id
}
