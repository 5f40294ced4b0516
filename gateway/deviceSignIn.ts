import { randomBytes, randomInt } from 'node:crypto'
import type { Database } from 'better-sqlite3'
import type { FastifyInstance, FastifyReply } from 'fastify'
import { failed } from './calls'
import { Failure } from './failure'
import { findAccount } from './store/accounts'
import { addDevice } from './store/devices'
import { findGroup } from './store/groups'
import { findSessionUser } from './store/sessions'

const lifetime = 5 * 60 * 1000

interface Waiting {
  /** Known to the device alone: whoever photographs the code must not get its session. */
  token: string
  /** Stands in the code that the phone scans. Where there is no camera, people type it: so it has digits alone. */
  qrToken: string
  expires: number
  scannedBy?: number
  confirmed?: Confirmation
}

interface Confirmation {
  /** The phone's own. It may be ended before the device asks. */
  session: string
  /** The group in which the phone was; 0 is the user's own space. */
  groupId: number
}

const waiting = new Set<Waiting>()

/** Lets a screen or browser show a code and wait until somebody signs it in with the phone. */
export function serveDeviceSignIn(server: FastifyInstance, db: Database) {
  const unstored = {
    onRequest: async (_request: unknown, reply: FastifyReply) =>
      void reply.header('Cache-Control', 'no-store'),
  }

  server.post('/local/qr', unstored, () => {
    for (const device of waiting) if (device.expires < Date.now()) waiting.delete(device)
    const device = { token: newToken(), qrToken: newQrToken(), expires: Date.now() + lifetime }
    waiting.add(device)
    return { success: true, data: { token: device.token, qrToken: device.qrToken } }
  })

  server.get<{ Params: { token: string } }>('/local/qr/:token', unstored, (request) => {
    const device = find('token', request.params.token)
    if (!device) return failed(expired())
    const { scannedBy, confirmed } = device
    if (scannedBy === undefined) return { success: true, data: { state: 'new' } }
    if (!confirmed) return { success: true, data: { state: 'scanned' } }
    waiting.delete(device)
    const { groupId, session } = confirmed
    if (findSessionUser(db, session) !== scannedBy) return failed(expired())
    const names = { userName: findAccount(db, scannedBy)!.name, groupName: findGroup(db, groupId)?.groupName }
    return { success: true, data: { state: 'confirmed', ...names, ...addDevice(db, scannedBy, groupId) } }
  })
}

export function scanDeviceCode(qrToken: string, uid: number) {
  const device = findScannable(qrToken, uid)
  device.scannedBy = uid
}

export function confirmDeviceCode(qrToken: string, uid: number, confirmed: Confirmation) {
  const device = findScannable(qrToken, uid)
  if (device.scannedBy !== uid) throw new Failure('请先扫描二维码')
  device.confirmed = confirmed
}

function findScannable(qrToken: string, uid: number): Waiting {
  const device = find('qrToken', qrToken.replace(/\s/g, ''))
  if (!device) throw new Failure('二维码已失效，请刷新后重新扫描')
  if (device.scannedBy !== undefined && device.scannedBy !== uid) throw new Failure('二维码已被他人扫描')
  return device
}

const find = (name: 'token' | 'qrToken', value: string) =>
  [...waiting].find((device) => device[name] === value && device.expires > Date.now())

const expired = () => new Failure('二维码已失效，请刷新')

const newQrToken = () => String(randomInt(1e12)).padStart(12, '0')
const newToken = () => randomBytes(16).toString('hex')
