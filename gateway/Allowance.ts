/** Lets each key have so many at once, and after that one in each interval. */
export class Allowance {
  /** When each of them will have all of it again. */
  private readonly restored = new Map<string, number>()

  constructor(
    private readonly most: number,
    /** In ms. */
    private readonly interval: number,
  ) {}

  /** Answers false, and takes nothing, when the key has had enough. */
  take(key: string, now = Date.now()): boolean {
    for (const [other, time] of this.restored) {
      if (time > now) break
      this.restored.delete(other)
    }
    const restored = Math.max(this.restored.get(key) ?? 0, now) + this.interval
    if (restored - now > this.most * this.interval) return false
    // The latest stands last, so that those who are to be forgotten stand first.
    this.restored.delete(key)
    this.restored.set(key, restored)
    return true
  }
}
