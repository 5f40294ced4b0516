import type { AppPackage, Version } from '@/phone/installation'

const ALGORITHM = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
const LINE_END = 10

/** The codes of what may be wrong with a package. */
const NO_KEY = { code: 101, message: '没有设置升级包的公钥' }
const FORGED = { code: 102, message: '升级包已损坏或来源不明' }
const OTHER_APP = { code: 103, message: '升级包属于另一个应用' }
const OUTDATED = { code: 104, message: '升级包比当前版本旧' }

const fromBase64 = (text: string) => Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))

interface Header {
  appid: string
  version: Version
}

/**
 * A package has three parts, of which the first two end with their line: the signature in Base64, the header as
 * JSON, and the content. The signature is over the other two. Nothing of a package is read before it is checked.
 * One that is older than the running version would bring back what has been mended since.
 */
export async function openPackage(
  file: Blob,
  appId: string,
  publicKey: string,
  runningCode: number,
): Promise<AppPackage> {
  if (!publicKey) throw NO_KEY
  const key = await crypto.subtle.importKey('spki', fromBase64(publicKey), ALGORITHM, false, ['verify'])
  const bytes = new Uint8Array(await file.arrayBuffer())
  const headerStart = bytes.indexOf(LINE_END) + 1
  const signed = bytes.subarray(headerStart)
  if (!(await isSigned(key, bytes.subarray(0, headerStart), signed))) throw FORGED

  const contentStart = signed.indexOf(LINE_END) + 1
  const header = new TextDecoder().decode(signed.subarray(0, contentStart))
  const { appid, version } = JSON.parse(header) as Header
  if (appid !== appId) throw OTHER_APP
  if (!(version.code >= runningCode)) throw OUTDATED
  return { version, content: file.slice(headerStart + contentStart) }
}

async function isSigned(key: CryptoKey, line: Uint8Array, signed: BufferSource): Promise<boolean> {
  try {
    const signature = fromBase64(new TextDecoder().decode(line).trim())
    return await crypto.subtle.verify(ALGORITHM, key, signature, signed)
  } catch {
    // The first line is no Base64.
    return false
  }
}
