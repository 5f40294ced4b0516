/*
 * Gathers the gateway's settings from environment variables and checks them before anything
 * starts. The `.env` file has to be loaded first, since every later read goes to process.env.
 * Required settings throw when missing, while the host and the lists may be left out.
 */
import { existsSync } from 'node:fs'
import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'

const project = fileURLToPath(new URL('..', import.meta.url))

/** A setting of the environment wins over the same one in the project's `.env`. */
export function readSettings() {
  const file = resolve(project, '.env')
  // loadEnvFile leaves variables that are already set as they are.
  if (existsSync(file)) process.loadEnvFile(file)

  const port = Number(setting('PORT'))
  if (!Number.isInteger(port) || port < 0 || port > 65535) throw new Error('PORT is no port number.')
  const uploadLimit = Number(setting('UPLOAD_LIMIT_MB')) * 1024 * 1024
  // Written as a negation so that NaN, from a text that is no number, fails too.
  if (!(uploadLimit > 0)) throw new Error('UPLOAD_LIMIT_MB is no size in megabytes.')
  const timeZone = setting('TIME_ZONE')
  if (!isTimeZone(timeZone)) throw new Error('TIME_ZONE is no time zone, such as Asia/Shanghai.')
  return {
    port,
    timeZone,
    uploadLimit,
    host: process.env.GATEWAY_HOST || undefined,
    allowedOrigins: listOf('GATEWAY_ORIGINS'),
    proxies: listOf('GATEWAY_PROXIES'),
    dataFolder: resolve(project, setting('GATEWAY_DATA')),
    demoPassword: setting('DEMO_PASSWORD'),
  }
}

/**
 * Blank entries vanish, because flatMap flattens the empty array: "a, ,b" gives a and b.
 */
const listOf = (name: string) => (process.env[name] ?? '').split(',').flatMap((entry) => entry.trim() || [])

function isTimeZone(timeZone: string): boolean {
  try {
    // The constructor throws a RangeError for a zone it does not know.
    return !!new Intl.DateTimeFormat('en', { timeZone })
  } catch {
    return false
  }
}

function setting(name: string): string {
  const value = process.env[name]
  // An empty text counts as missing, but "0" passes, so PORT=0 is allowed.
  if (!value) throw new Error(`The setting ${name} is missing: give it in .env or in the environment.`)
  return value
}
