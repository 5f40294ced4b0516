import { sendRequest } from './http'
import { shellStore } from './keyValueStore'
import { onPhone, tellPrograms } from './layers/programs'
import { getSession } from './shell'

export interface ChatMessage {
  /** 1 is a text. */
  type: number
  /** The sender's chat account. */
  userId: string
  msg: string
}

type Listener = (messages: ChatMessage[]) => void

const KEPT = 500

let listener: Listener | undefined

/** Each person on this phone has messages of his own. */
const waitingKey = () => `chat.waiting:${getSession()?.user.mia}`

/** Messages may arrive before anybody listens; they wait, also over a restart. */
export function deliver(messages: ChatMessage[]): void {
  if (tellPrograms('chat', messages)) return
  const waiting = [...readWaiting(), ...messages].slice(-KEPT)
  shellStore.setItem(waitingKey(), JSON.stringify(waiting))
}

function readWaiting(): ChatMessage[] {
  return JSON.parse(shellStore.getItem(waitingKey()) ?? '[]') as ChatMessage[]
}

onPhone<ChatMessage[]>('chat', (event) => {
  if (!listener) return
  event.preventDefault()
  listener(event.detail)
})

/** A new listener takes the place of the former one. */
export function listenToChat(callback: Listener): void {
  listener = callback
  const waiting = readWaiting()
  if (waiting.length === 0) return
  shellStore.removeItem(waitingKey())
  callback(waiting)
}

/** The message waits at the gateway until the receiver's phone is connected. */
export async function sendChatMessage(receiver: string, message: string, type: string): Promise<void> {
  const session = getSession()?.session
  const { data } = await sendRequest({
    method: 'POST',
    url: '/local/im',
    params: { session, receiver, message, type },
  })
  const answer = JSON.parse(data) as { success?: boolean; errorMessage?: string }
  if (!answer.success) throw new Error(answer.errorMessage || '消息发送失败')
}
