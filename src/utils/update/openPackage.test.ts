/*
 * Builds signed packages with a fresh key pair and checks that openPackage returns their version
 * and content, or rejects with the code of the first check that fails.
 */
import { expect, it } from 'vitest'
import { damage, makeKey, makePackage } from '../../../tests/updatePackages'
import { openPackage } from './openPackage'

const key = await makeKey()
/**
 * The line end inside the content shows that only the first two split a package.
 */
const file = await makePackage(key, { code: 1002003, content: 'a\nb' })

const open = (bytes: Buffer, publicKey = key.publicKey, runningCode = 1) =>
  openPackage(new Blob([new Uint8Array(bytes)]), 'orlith', publicKey, runningCode)

it('opens a package that was signed with the key', async () => {
  const { version, content } = await open(file)
  expect([version.code, await content.text()]).toEqual([1002003, 'a\nb'])
})

// An empty file has no line end, so its signature is empty too and fails as forged. The running
// code 1002004 is just one above the package's 1002003.
it.each([
  ['without a key', () => open(file, ''), 101],
  ['with a byte changed', () => open(damage(file)), 102],
  ['with another header', () => open(Buffer.from(file.toString().replace('1002003', '9002003'))), 102],
  ['signed with another key', async () => open(await makePackage(await makeKey())), 102],
  ['that is none', () => open(Buffer.from('<html>\n</html>')), 102],
  ['that is empty', () => open(Buffer.of()), 102],
  ['older than the running app', () => open(file, key.publicKey, 1002004), 104],
  ['of another app', async () => open(await makePackage(key, { appid: 'other' })), 103],
])('refuses a package %s', async (_case, opening, code) => {
  await expect(opening()).rejects.toMatchObject({ code })
})
