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
  const latest = db.prepare('SELECT max(time) FROM smsCodes WHERE mobile = ?').pluck().get(mobile) as number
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

/** Fails for a wrong code. A right one stays good for what it was sent for, unless it is used up here. */
export async function checkSmsCode(
  db: Database,
  trier: Trier,
  purpose: SmsPurpose,
  typed: string,
  { useUp = false } = {},
): Promise<void> {
  const { mobile, from } = trier
  await pace.wait(trier)
  const sent = db
    .prepare('SELECT code, tries FROM smsCodes WHERE mobile = ? AND purpose = ? AND time >= ?')
    .get(mobile, purpose, Date.now() - lifetime) as { code: string; tries: string } | undefined
  const tries: Record<string, number> = JSON.parse(sent?.tries ?? '{}')
  const count = tries[from] ?? 0
  if (!sent || count >= allowedTries) throw new Failure('验证码已失效，请重新获取')
  db.prepare('UPDATE smsCodes SET tries = ? WHERE mobile = ? AND purpose = ?').run(
    JSON.stringify({ ...tries, [from]: count + 1 }),
    mobile,
    purpose,
  )
  if (typed.trim() !== sent.code) throw new Failure('验证码错误')
  pace.succeed(trier)
  if (useUp) db.prepare('DELETE FROM smsCodes WHERE mobile = ? AND purpose = ?').run(mobile, purpose)
}
