import { Failure } from './failure'

const free = 5
const longestPause = 8000
const longestWait = 15_000
const forgetAfter = 60 * 60 * 1000

const attempts = new Map<string, { count: number; next: number }>()

/**
 * How many ms a sign-in with this number has to wait. The pause grows with every attempt until one succeeds;
 * each books its own moment, so trying many at once gains nothing.
 */
export function bookAttempt(mobile: string, now = Date.now()): number {
  for (const [other, { next }] of attempts) if (next < now - forgetAfter) attempts.delete(other)

  const { count, next } = attempts.get(mobile) ?? { count: 0, next: 0 }
  const moment = Math.max(now, next)
  if (moment - now > longestWait) throw new Failure('尝试次数过多，请稍后再试', '429')
  const pause = count + 1 < free ? 0 : Math.min(1000 * 2 ** (count + 1 - free), longestPause)
  attempts.set(mobile, { count: count + 1, next: moment + pause })
  return moment - now
}

export function forgetAttempts(mobile: string) {
  attempts.delete(mobile)
}
