import type { SessionContext } from '@/framework/SessionContext'
import type { ChatMessage } from './ImChatManager'

type Store = Pick<SessionContext, 'get' | 'remove' | 'set'>

const opened = new Map<string, Outbox>()

/**
 * What the user has written in one conversation and the gateway doesn't show yet. It outlasts the chat; what
 * has not been sent outlasts the app too.
 */
export class Outbox {
  /** The oldest first. */
  messages: readonly ChatMessage[]
  private readonly listeners = new Set<() => void>()

  private constructor(
    private readonly store: Store,
    private readonly key: string,
  ) {
    const kept = store.get<ChatMessage[]>(key) || []
    // Nobody knows whether a message arrived that was under way when the app ended.
    this.messages = kept.map((message) => ({ ...message, state: 'failed' }))
  }

  /** The same one for all chats that show the conversation. */
  static of(store: Store, conversation: string): Outbox {
    const key = `im.unsent:${conversation}`
    const outbox = opened.get(key) ?? new Outbox(store, key)
    opened.set(key, outbox)
    return outbox
  }

  /** Answers the function that ends it. */
  listen(onChange: () => void): () => void {
    this.listeners.add(onChange)
    return () => {
      this.listeners.delete(onChange)
      this.change(this.messages)
    }
  }

  add(message: ChatMessage): void {
    this.change([...this.messages, message])
  }

  remove(...messages: ChatMessage[]): void {
    this.change(this.messages.filter((message) => !messages.includes(message)))
  }

  /** Without a state the message has been sent. */
  mark(message: ChatMessage, state?: ChatMessage['state']): void {
    message.state = state
    this.change(this.messages)
  }

  private change(messages: readonly ChatMessage[]): void {
    const unsent = messages.filter(({ state }) => state)
    // The next chat finds the others at the gateway.
    this.messages = this.listeners.size > 0 ? messages : unsent
    if (unsent.length > 0) this.store.set(this.key, unsent)
    else this.store.remove(this.key)
    for (const onChange of this.listeners) onChange()
  }
}
