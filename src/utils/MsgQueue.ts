/**
 * Messages wait in a list per topic until a zero-delay interval takes them from its end and calls
 * the topic's readers in the order they registered. A push starts the interval, which stops itself
 * on finding the list empty. A message taken while its topic has no reader is lost.
 */
type Reader = (message: never) => void

const NO_TOPIC = '没有设置主题，此消息无法进行消费，丢弃'

/** Hands messages to those who read their topic, one at a time, the newest first. Whoever uses it keeps the instance. */
export class MsgQueue {
  private readonly queue = new Map<string, unknown[]>()
  private readonly readers = new Map<string, Reader[]>()
  private readonly handler = new Map<string, ReturnType<typeof setInterval>>()

  push(topic: string, message: unknown): void {
    if (!topic) throw new Error(NO_TOPIC)
    this.queue.set(topic, [...(this.queue.get(topic) ?? []), message])
    this.watch(topic)
  }

  registerReader(topic: string, reader: Reader): void {
    if (!topic) throw new Error(NO_TOPIC)
    if (typeof reader === 'function') this.readers.set(topic, [...(this.readers.get(topic) ?? []), reader])
  }

  watch(topic: string): void {
    // A second interval for the topic would overwrite the handle needed to stop the first.
    if (this.handler.has(topic)) return
    const deliver = () => {
      if (this.queue.get(topic)?.length) return this.dispatch(topic, this.read(topic))
      clearInterval(this.handler.get(topic))
      this.handler.delete(topic)
    }
    this.handler.set(topic, setInterval(deliver, 0))
  }

  read(topic: string): unknown {
    return this.queue.get(topic)?.pop()
  }

  dispatch(topic: string, message: unknown): void {
    for (const reader of this.readers.get(topic) ?? []) reader(message as never)
  }
}
