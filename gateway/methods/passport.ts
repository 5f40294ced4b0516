import { setTimeout as pause } from 'node:timers/promises'
import type { Methods } from '../calls'
import { Failure } from '../failure'
import { isPassword } from '../passwords'
import { bookAttempt, forgetAttempts } from '../signInPace'
import { findAccountByMobile, plainMobile } from '../store/accounts'
import { startSession } from '../store/sessions'

export const passport: Methods = {
  login: {
    async withoutSession({ db, params }) {
      const mobile = plainMobile(params.text('mobile'))
      const password = params.text('password')

      await pause(bookAttempt(mobile))
      const account = findAccountByMobile(db, mobile)
      const isRight = await isPassword(password, account?.password)
      if (!account || !isRight) throw new Failure('手机号或密码错误')
      forgetAttempts(mobile)
      return { data: { token: startSession(db, account.uid) } }
    },
  },
}
