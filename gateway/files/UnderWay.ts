import type { FastifyRequest } from 'fastify'
import { Failure } from '../failure'

/** A sender who falls silent has gone, in ms. */
const longestSilence = 60_000

/** Counts what senders have on its way to the gateway. It fills the memory, so each may have only so much at a time. */
export class UnderWay {
  private readonly counts = new Map<string, number>()

  constructor(private readonly most: number) {}

  /** Answers what to call when it is dealt with. */
  enter({ raw }: FastifyRequest, sender: string): () => void {
    const count = this.counts.get(sender) ?? 0
    if (count >= this.most) throw new Failure('同时上传的内容过多，请稍后再试', '429')
    this.counts.set(sender, count + 1)
    raw.setTimeout(longestSilence)
    raw.once('end', () => raw.setTimeout(0))
    return () => {
      const left = this.counts.get(sender)! - 1
      if (left) this.counts.set(sender, left)
      else this.counts.delete(sender)
    }
  }
}
