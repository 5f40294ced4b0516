import { Failure } from '../failure'

/** Counts what senders have on its way to the gateway. It fills the memory, so each may have only so much at a time. */
export class UnderWay {
  private readonly counts = new Map<string, number>()

  constructor(private readonly most: number) {}

  /** Answers what to call when it is dealt with. */
  enter(sender: string): () => void {
    const count = this.counts.get(sender) ?? 0
    if (count >= this.most) throw new Failure('同时上传的内容过多，请稍后再试', '429')
    this.counts.set(sender, count + 1)
    return () => {
      const left = this.counts.get(sender)! - 1
      if (left) this.counts.set(sender, left)
      else this.counts.delete(sender)
    }
  }
}
