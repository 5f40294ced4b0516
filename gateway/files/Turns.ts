/** Lets a few do their work at a time. */
export class Turns {
  private running = 0
  private readonly waiting: (() => void)[] = []

  constructor(private readonly limit: number) {}

  get isFree() {
    return this.running === 0
  }

  /** Rejects without doing the work when everybody who wanted it has `left` before its turn. */
  async take<Result>(work: () => Promise<Result>, left?: AbortSignal): Promise<Result> {
    if (this.running >= this.limit) await new Promise<void>((start) => this.waiting.push(start))
    else this.running++
    try {
      left?.throwIfAborted()
      return await work()
    } finally {
      const next = this.waiting.shift()
      if (next) next()
      else this.running--
    }
  }
}
