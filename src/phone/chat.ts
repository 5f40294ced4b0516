import { sendRequest } from './http'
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

const listeners = new Set<Listener>()

/** Messages that nobody listens for are gone: the gateway has the conversation. */
export const deliver = (messages: ChatMessage[]) => void tellPrograms('chat', messages)

onPhone<ChatMessage[]>('chat', ({ detail }) => {
  for (const listener of listeners) listener(detail)
})

/** For as long as the program runs. An empty list says that the phone is connected (again): messages may have been missed. */
export function listenToChat(callback: Listener): void {
  listeners.add(callback)
}

/** Rings at the receiver's phone, as far as it is connected. */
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
