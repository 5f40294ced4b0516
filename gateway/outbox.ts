import { appendFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import type { Database } from 'better-sqlite3'

/** Nothing leaves this machine: text messages and e-mails end in a file beside the database. */
export function putIntoOutbox(db: Database, message: { kind: 'sms' | 'email'; to: string; text: string }) {
  const line = JSON.stringify({ date: new Date().toISOString(), ...message })
  appendFileSync(join(dirname(db.name), 'outbox.jsonl'), `${line}\n`, { mode: 0o600 })
}
