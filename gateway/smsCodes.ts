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

/**
 * New codes bring new tries, so these count over all codes to a number. Of a million possible codes, all callers
 * together try 300 an hour in the long run.
 */
const pace = new TryPace(new Allowance(300, 12_000))

/** Fails when the last code to this number went out a moment ago. */
export function checkSmsPause(db: Database, mobile: string) {
  const latest = db
    .prepare('SELECT max(time) FROM smsCodes WHERE mobile = ? AND NOT isUsed')
    .pluck()
    .get(mobile) as number
  if (latest > Date.now() - pauseBetween) throw new Failure('验证码已发送，请一分钟后再试', '429')
}

export function sendSmsCode(db: Database, mobile: string, purpose: SmsPurpose) {
  db.prepare('DELETE FROM smsCodes WHERE time < ?').run(Date.now() - lifetime)
  checkSmsPause(db, mobile)
  const code = String(randomInt(1_000_000)).padStart(6, '0')
  db.prepare('REPLACE INTO smsCodes (mobile, purpose, code, time) VALUES (?, ?, ?, ?)').run(
    mobile,
    purpose,
    code,
    Date.now(),
  )
  putIntoOutbox(db, { kind: 'sms', to: mobile, text: `验证码${code}，10分钟内有效，请勿告诉他人。` })
}

/** Fails for a wrong code, or one that has been used. */
export async function checkSmsCode(
  db: Database,
  trier: Trier,
  purpose: SmsPurpose,
  typed: string,
): Promise<void> {
  if (await tryCode(db, trier, purpose, typed)) throw expired()
}

/**
 * The same, and uses it up. Whoever sends one again has missed the answer: he gets it once more, as long as what he
 * asked for still stands. Resolves with whether it has been used before.
 */
export async function useSmsCode(
  db: Database,
  trier: Trier,
  purpose: SmsPurpose,
  typed: string,
  stands: () => boolean | Promise<boolean>,
): Promise<boolean> {
  const isUsed = await tryCode(db, trier, purpose, typed)
  if (isUsed && !(await stands())) throw expired()
  db.prepare('UPDATE smsCodes SET isUsed = 1 WHERE mobile = ? AND purpose = ?').run(trier.mobile, purpose)
  return isUsed
}

const expired = () => new Failure('验证码已失效，请重新获取')

/** Resolves with whether the code, which is right, has been used. */
async function tryCode(db: Database, trier: Trier, purpose: SmsPurpose, typed: string): Promise<boolean> {
  const { mobile, from } = trier
  await pace.wait(trier)
  const sent = db
    .prepare('SELECT code, isUsed, tries FROM smsCodes WHERE mobile = ? AND purpose = ? AND time >= ?')
    .get(mobile, purpose, Date.now() - lifetime) as
    { code: string; isUsed: number; tries: string } | undefined
  const tries: Record<string, number> = JSON.parse(sent?.tries ?? '{}')
  const count = tries[from] ?? 0
  if (!sent || count >= allowedTries) throw expired()
  db.prepare('UPDATE smsCodes SET tries = ? WHERE mobile = ? AND purpose = ?').run(
    JSON.stringify({ ...tries, [from]: count + 1 }),
    mobile,
    purpose,
  )
  if (typed.trim() !== sent.code) throw new Failure('验证码错误')
  pace.succeed(trier)
  return sent.isUsed === 1
}
