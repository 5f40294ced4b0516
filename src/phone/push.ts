import mitt from 'mitt'
import { shallowReactive } from 'vue'
import { shellStore } from './keyValueStore'

export interface PushPayload {
  /** JSON text whose `topic` names what happened. */
  content?: string
}

export interface Notice {
  id: number
  text: string
  payload: PushPayload
}

const CLIENT_ID = 'push.clientId'

/** What a notification of a topic says. */
const TEXTS: Record<string, string> = {
  'com.tamsel.selvane.specimen.favorite': '有人收藏了你的素材',
}

/** "receive": a message arrived while the app runs. "click": the person tapped a notification. */
export const pushEvents = mitt<{ click: PushPayload; receive: PushPayload }>()

/** The notification that the phone shows at the moment. */
export const notices = shallowReactive({ shown: null as Notice | null })

let lastId = 0

function textOf({ content }: PushPayload): string {
  try {
    return TEXTS[(JSON.parse(content!) as { topic: string }).topic] ?? '你有一条新消息'
  } catch {
    return '你有一条新消息'
  }
}

export function notify(payload: PushPayload): void {
  notices.shown = { id: ++lastId, text: textOf(payload), payload }
  pushEvents.emit('receive', payload)
}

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
