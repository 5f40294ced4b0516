import type { ChatMessage } from './ImChatManager'

const APART = 300_000

/** A time stands above a message that lies more than five minutes before the next one, or before now. */
export function labelTimes(messages: ChatMessage[], now = Date.now()): void {
  let next = now
  for (const message of [...messages].reverse()) {
    const { cdate = NaN } = message
    if (next - cdate > APART) message.isShowDate = true
    next = cdate
  }
}
