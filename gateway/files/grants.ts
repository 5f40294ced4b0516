import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { Failure } from '../failure'

/** New at every start, so a restart ends the uploads that are on their way. */
const secret = randomBytes(32)
const lifetime = 60 * 60 * 1000

/** Turns a permission into a text that its holder can neither read as a promise of more nor change. */
export function signGrant(grant: object) {
  const policy = Buffer.from(JSON.stringify({ ...grant, expires: Date.now() + lifetime })).toString(
    'base64url',
  )
  return { policy, signature: signatureOf(policy) }
}

export function readGrant<T>(policy = '', signature = ''): T {
  const expected = Buffer.from(signatureOf(policy))
  const given = Buffer.from(signature)
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) throw refused('上传授权无效')
  const grant = JSON.parse(Buffer.from(policy, 'base64url').toString())
  if (grant.expires < Date.now()) throw refused('上传授权已过期，请重新上传')
  return grant
}

const refused = (message: string) => new Failure(message, '403')

const signatureOf = (policy: string) => createHmac('sha256', secret).update(policy).digest('hex')
