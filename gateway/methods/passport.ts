/*
 * Signs users in by password, moves a mobile number to the signed-in account, lets a user admit
 * another device by its code and steers that user's devices. A password login waits at the shared
 * pace first and then in the queue of checks, and a session starts after both. Admitting a device
 * is spread over two calls, scanning and confirming, that are joined by the same qrToken. What
 * ctrlClient stores as JSON is what listClient unpacks for the device.
 */
import { Allowance } from '../Allowance'
import { type Call, type Methods, requireSession } from '../calls'
import { confirmDeviceCode, scanDeviceCode } from '../deviceSignIn'
import { Failure, noRight } from '../failure'
import { TurnsByKey } from '../files/Turns'
import { requiredMobile } from '../mobiles'
import { isPassword } from '../passwords'
import { useSmsCode } from '../smsCodes'
import { findAccountByMobile, moveMobile } from '../store/accounts'
import { controlDevice, devicesOf } from '../store/devices'
import { startSession } from '../store/sessions'
import { uploadGroupId } from '../store/uploads'
import { TryPace } from '../TryPace'

const pace = new TryPace(new Allowance(1000, 4000))
/** Checking a password keeps a thread busy that also reads files. Who tries many numbers holds up himself alone. */
const checks = new TurnsByKey()

export const passport: Methods = {
  login: {
    async withoutSession({ db, params, from }) {
      const mobile = requiredMobile(params, 'mobile')
      const password = params.text('password')

      await pace.wait({ mobile, from })
      const account = findAccountByMobile(db, mobile)
      // An unknown number goes through the check as well, with undefined as the stored password,
      // and ends in the same message as a wrong one.
      const isRight = await checks.take(from, () => isPassword(password, account?.password))
      // It may have been changed meanwhile, against whoever knows this one.
      const isCurrent = findAccountByMobile(db, mobile)?.password === account?.password
      // For an unknown number isCurrent is true, because undefined equals undefined, so account
      // needs its own test.
      if (!account || !isRight || !isCurrent) throw new Failure('手机号或密码错误')
      pace.succeed({ mobile, from })
      return { data: { token: startSession(db, account.uid) } }
    },
  },

  bind_mobile_relogin: bindMobile,
  bind_account_relogin: bindMobile,

  qrCodeLogining({ params, uid }) {
    scanDeviceCode(params.text('qrToken'), uid)
    return { data: true }
  },

  confirmQRCodeLogin({ db, params, uid, currentGroup }) {
    const groupId = uploadGroupId(db, uid, currentGroup)
    confirmDeviceCode(params.text('qrToken'), uid, { groupId, session: params.text('session') })
    return { data: true }
  },

  /** A device that asks for itself learns here what it shall play. */
  listClient({ db, params, uid }) {
    const devices = devicesOf(db, uid, params.text('clientId', undefined))
    return { datalist: devices.map(({ clientId, control }) => ({ clientId, ...JSON.parse(control) })) }
  },

  ctrlClient({ db, params, uid }) {
    const clientId = params.text('clientId')
    const client = params.record('client')
    // Fields left out become empty strings: a client with only an etag is handed on with '' for
    // the other two.
    const control = {
      etag: client.text('etag', ''),
      playCtrl: client.text('playCtrl', ''),
      conditionalPick: client.text('conditionalPick', ''),
    }
    // controlDevice gets no uid, so this look-up is what ties clientId to the caller.
    if (!devicesOf(db, uid, clientId).length) throw noRight()
    controlDevice(db, clientId, JSON.stringify(control))
    return { data: true }
  },
}

async function bindMobile(call: Call) {
  const { db, params, uid, from } = call
  const mobile = requiredMobile(params, 'mobile')
  // Passed as a function, so the owner of the number is read when useSmsCode asks, not before.
  const stands = () => findAccountByMobile(db, mobile)?.uid === uid
  await useSmsCode(db, { mobile, from }, 'REGISTER_VERIFY', params.text('captcha'), stands)
  // A try may have had to wait, and the session may have been ended meanwhile.
  requireSession(call)
  moveMobile(db, uid, mobile)
  return { data: true }
}
