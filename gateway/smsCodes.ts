import { randomInt } from 'node:crypto'
import { setTimeout as pause } from 'node:timers/promises'
import type { Database } from 'better-sqlite3'
import { Failure } from './failure'
import { putIntoOutbox } from './outbox'
import { bookAttempt, forgetAttempts } from './signInPace'

export const smsPurposes = ['REGISTER_VERIFY', 'PWD_RESET'] as const
export type SmsPurpose = (typeof smsPurposes)[number]

const lifetime = 10 * 60 * 1000
const allowedTries = 5
const pauseBetween = 60 * 1000

const codes = new Map<string, { code: string; time: number; tries: number }>()

/** Fails when the last code to this number went out a moment ago. */
export function checkSmsPause(mobile: string) {
  const latest = Math.max(...smsPurposes.map((other) => codes.get(`${other} ${mobile}`)?.time ?? 0))
  if (latest > Date.now() - pauseBetween) throw new Failure('验证码已发送，请一分钟后再试', '429')
}

export function sendSmsCode(db: Database, mobile: string, purpose: SmsPurpose) {
  for (const [key, { time }] of codes) if (time < Date.now() - lifetime) codes.delete(key)
  checkSmsPause(mobile)
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  codes.set(`${purpose} ${mobile}`, { code, time: Date.now(), tries: 0 })
  putIntoOutbox(db, { kind: 'sms', to: mobile, text: `验证码${code}，10分钟内有效，请勿告诉他人。` })
}

/** Fails for a wrong code. A right one stays good for what it was sent for, unless it is used up here. */
export async function checkSmsCode(
  mobile: string,
  purpose: SmsPurpose,
  typed: string,
  { useUp = false } = {},
): Promise<void> {
  const key = `${purpose} ${mobile}`
  // Each new code brings new tries, so the pace slows down over all of them.
  await pause(bookAttempt(key))
  const sent = codes.get(key)
  if (!sent || sent.time < Date.now() - lifetime || sent.tries >= allowedTries) {
    throw new Failure('验证码已失效，请重新获取')
  }
  sent.tries++
  if (typed.trim() !== sent.code) throw new Failure('验证码错误')
  forgetAttempts(key)
  if (useUp) codes.delete(key)
}
