/**
 * Builds signed update packages for tests, and broken ones. A package is the base64 signature, a
 * line of JSON header and the content, parted by line feeds; the signature covers everything after
 * its own line. `makeKey` supplies the pair, `makePackage` signs with the private half, and
 * `damage` spoils the result so that checking it against the public half fails.
 */
const SIGNING = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }

export interface UpdateKey {
  /** For the setting VITE_UPDATE_KEY. */
  publicKey: string
  privateKey: JsonWebKey
}

export async function makeKey(): Promise<UpdateKey> {
  // Both halves are exported below, so the pair must be created as extractable.
  const { publicKey, privateKey } = await crypto.subtle.generateKey(SIGNING, true, ['sign', 'verify'])
  return {
    publicKey: Buffer.from(await crypto.subtle.exportKey('spki', publicKey)).toString('base64'),
    privateKey: await crypto.subtle.exportKey('jwk', privateKey),
  }
}

/** As the maker's build server would sign it. */
export async function makePackage(
  { privateKey }: UpdateKey,
  { appid = 'orlith', code = 1, content = 'scripts' } = {},
): Promise<Buffer> {
  const header = JSON.stringify({ appid, version: { name: `#${code}`, code } })
  const signed = Buffer.from(`${header}\n${content}`)
  const key = await crypto.subtle.importKey('jwk', privateKey, SIGNING, false, ['sign'])
  // Web Crypto returns the two ECDSA numbers joined as 64 raw bytes, not in DER form, which makes
  // 88 base64 characters.
  const signature = Buffer.from(await crypto.subtle.sign(SIGNING, key, signed)).toString('base64')
  return Buffer.concat([Buffer.from(`${signature}\n`), signed])
}

/** The same package with one bit of its last byte turned. */
export function damage(file: Buffer): Buffer {
  // Works on a copy, so the intact package can still be used beside it. With the default content
  // the final "s" (115) becomes "r" (114).
  const damaged = Buffer.from(file)
  damaged[damaged.length - 1] ^= 1
  return damaged
}
