/** Lets a few do their work at a time. */
export class Turns {
  private running = 0
  private readonly waiting: (() => void)[] = []

  constructor(private readonly limit: number) {}

  /** Rejects without doing the work when nobody wants it any more at its turn. */
  async take<Result>(work: () => Promise<Result>, isWanted: () => boolean): Promise<Result> {
    if (this.running >= this.limit) await new Promise<void>((start) => this.waiting.push(start))
    else this.running++
    try {
      if (!isWanted()) throw new Error('Nobody waits for it.')
      return await work()
    } finally {
      const next = this.waiting.shift()
      if (next) next()
      else this.running--
    }
  }
}
