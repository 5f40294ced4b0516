import { randomBytes } from 'node:crypto'
import type { Database } from 'better-sqlite3'
import type { FastifyInstance, FastifyReply } from 'fastify'
import { failed } from './calls'
import { Failure } from './failure'
import { addDevice } from './store/devices'

const lifetime = 5 * 60 * 1000

interface Waiting {
  /** Known to the device alone: whoever photographs the code must not get its session. */
  token: string
  /** Stands in the code that the phone scans. */
  qrToken: string
  expires: number
  scannedBy?: number
  isConfirmed?: boolean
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
    const device = { token: newToken(), qrToken: newToken(), expires: Date.now() + lifetime }
    waiting.add(device)
    return { success: true, data: { token: device.token, qrToken: device.qrToken } }
  })

  server.get<{ Params: { token: string } }>('/local/qr/:token', unstored, (request) => {
    const device = find('token', request.params.token)
    if (!device) return failed(new Failure('二维码已失效，请刷新'))
    if (!device.isConfirmed) return { success: true, data: { state: device.scannedBy ? 'scanned' : 'new' } }
    waiting.delete(device)
    return { success: true, data: { state: 'confirmed', ...addDevice(db, device.scannedBy!) } }
  })
}

export function scanDeviceCode(qrToken: string, uid: number) {
  const device = findScannable(qrToken, uid)
  device.scannedBy = uid
}

export function confirmDeviceCode(qrToken: string, uid: number) {
  const device = findScannable(qrToken, uid)
  if (device.scannedBy !== uid) throw new Failure('请先扫描二维码')
  device.isConfirmed = true
}

function findScannable(qrToken: string, uid: number): Waiting {
  const device = find('qrToken', qrToken)
  if (!device) throw new Failure('二维码已失效，请刷新后重新扫描')
  if (device.scannedBy !== undefined && device.scannedBy !== uid) throw new Failure('二维码已被他人扫描')
  return device
}

const find = (name: 'token' | 'qrToken', value: string) =>
  [...waiting].find((device) => device[name] === value && device.expires > Date.now())

const newToken = () => randomBytes(16).toString('hex')
