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

/** Lets each key, such as a file or a caller, have one thing done at a time. */
export class TurnsByKey {
  private readonly turns = new Map<string, Turns>()

  async take<Result>(key: string, work: () => Promise<Result>, left?: AbortSignal): Promise<Result> {
    const turns = this.turns.get(key) ?? new Turns(1)
    this.turns.set(key, turns)
    try {
      return await turns.take(work, left)
    } finally {
      if (turns.isFree) this.turns.delete(key)
    }
  }
}
