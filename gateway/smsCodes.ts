import { randomInt } from 'node:crypto'
import type { Database } from 'better-sqlite3'
import { Allowance } from './Allowance'
import { Failure } from './failure'
import { putIntoOutbox } from './outbox'
import { type Trier, TryPace } from './TryPace'

export const smsPurposes = ['REGISTER_VERIFY', 'PWD_RESET'] as const
export type SmsPurpose = (typeof smsPurposes)[number]

const lifetime = 10 * 60 * 1000
/** For each caller: others must not use up the code of its owner. */
const allowedTries = 5
const pauseBetween = 60 * 1000

interface SentCode {
  code: string
  time: number
  /** By caller. */
  tries: Map<string, number>
}

const codes = new Map<string, SentCode>()

/**
 * New codes bring new tries, so these count over all codes to a number. Of a million possible codes, all callers
 * together try 300 an hour in the long run.
 */
const pace = new TryPace(new Allowance(300, 12_000))

/** Fails when the last code to this number went out a moment ago. */
export function checkSmsPause(mobile: string) {
  const latest = Math.max(...smsPurposes.map((other) => codes.get(`${other} ${mobile}`)?.time ?? 0))
  if (latest > Date.now() - pauseBetween) throw new Failure('验证码已发送，请一分钟后再试', '429')
}

export function sendSmsCode(db: Database, mobile: string, purpose: SmsPurpose) {
  for (const [key, { time }] of codes) if (time < Date.now() - lifetime) codes.delete(key)
  checkSmsPause(mobile)
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  codes.set(`${purpose} ${mobile}`, { code, time: Date.now(), tries: new Map() })
  putIntoOutbox(db, { kind: 'sms', to: mobile, text: `验证码${code}，10分钟内有效，请勿告诉他人。` })
}

/** Fails for a wrong code. A right one stays good for what it was sent for, unless it is used up here. */
export async function checkSmsCode(
  trier: Trier,
  purpose: SmsPurpose,
  typed: string,
  { useUp = false } = {},
): Promise<void> {
  const key = `${purpose} ${trier.mobile}`
  await pace.wait(trier)
  const sent = codes.get(key)
  const tries = sent?.tries.get(trier.from) ?? 0
  if (!sent || sent.time < Date.now() - lifetime || tries >= allowedTries) {
    throw new Failure('验证码已失效，请重新获取')
  }
  sent.tries.set(trier.from, tries + 1)
  if (typed.trim() !== sent.code) throw new Failure('验证码错误')
  pace.succeed(trier)
  if (useUp) codes.delete(key)
}
