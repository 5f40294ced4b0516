import { setTimeout as pause } from 'node:timers/promises'
import type { Allowance } from './Allowance'
import { Failure } from './failure'

/** Who tries to get into an account. */
export interface Trier {
  mobile: string
  /** See `callerAddress`. */
  from: string
}

const free = 5
const longestPause = 60_000
const longestWait = 15_000
const forgetAfter = 60 * 60 * 1000

export const keyOf = ({ from, mobile }: Trier) => `${from} ${mobile}`

/** Where people have got into their accounts from. */
const known = new Set<string>()

/**
 * Slows down guessing. Each caller has a pace of his own for each number, so that wrong tries of others don't keep its
 * owner out. The limit for the number as a whole is there against guessing from many addresses at once.
 */
export class TryPace {
  private readonly tries = new Map<string, { count: number; next: number }>()

  constructor(private readonly ofNumber: Allowance) {}

  /** Ends when it is this try's turn, and fails when that is far off. */
  async wait(trier: Trier) {
    await pause(this.book(trier))
  }

  /**
   * How many ms a try has to wait. The pause grows with every one until one succeeds; each books its own moment, so
   * trying many at once gains nothing.
   */
  book(trier: Trier, now = Date.now()): number {
    for (const [other, { next }] of this.tries) {
      if (next >= now - forgetAfter) break
      this.tries.delete(other)
    }
    const key = keyOf(trier)
    const { count, next } = this.tries.get(key) ?? { count: 0, next: 0 }
    const moment = Math.max(now, next)
    const isAllowed = moment - now <= longestWait && (known.has(key) || this.ofNumber.take(trier.mobile, now))
    if (!isAllowed) throw new Failure('尝试次数过多，请稍后再试', '429')

    const growth = count + 1 < free ? 0 : Math.min(1000 * 2 ** (count + 1 - free), longestPause)
    this.tries.delete(key)
    this.tries.set(key, { count: count + 1, next: moment + growth })
    return moment - now
  }

  /** The try was right. */
  succeed(trier: Trier) {
    this.tries.delete(keyOf(trier))
    known.add(keyOf(trier))
  }
}
