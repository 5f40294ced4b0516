import { createHash, randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const slowHash = promisify<string, Buffer, number, Buffer>(scrypt)

/** The form in which the app sends passwords. */
export const digestPassword = (password: string) => createHash('md5').update(password).digest('hex')

export const isDigest = (text: string) => /^[0-9a-f]{32}$/i.test(text)

export async function hashPassword(digest: string): Promise<string> {
  const salt = randomBytes(16)
  const hash = await slowHash(digest.toLowerCase(), salt, 32)
  return `${salt.toString('hex')}.${hash.toString('hex')}`
}

/** Takes as long without a stored hash as with one, so that the time does not tell which numbers have an account. */
export async function isPassword(digest: string, stored: string | null | undefined): Promise<boolean> {
  const [salt, expected] = (stored ?? `${'0'.repeat(32)}.${'0'.repeat(64)}`).split('.')
  const hash = await slowHash(digest.toLowerCase(), Buffer.from(salt, 'hex'), 32)
  return timingSafeEqual(hash, Buffer.from(expected, 'hex')) && stored != null
}
