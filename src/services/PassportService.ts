import { BaseService } from '@/framework/BaseService'

/** What a code by text message is for. */
type CaptchaKind = 'resetPassword' | (string & {})

const typeOf = (kind?: CaptchaKind) => (kind === 'resetPassword' ? 'PWD_RESET' : 'REGISTER_VERIFY')

/** What a person does with a phone number and a code alone. */
export class PassportService extends BaseService {
  resetPassword(mobile: string, password: string, smsCaptcha: string): Promise<unknown> {
    return this.output(this.request.managerApi('manager.resetPassword', { mobile, password, smsCaptcha }))
  }

  checkCaptcha(mobile: string, captcha: string, kind?: CaptchaKind): Promise<unknown> {
    return this.output(
      this.request.managerApi('manager.checkCaptcha', { mobile, captcha, type: typeOf(kind) }),
    )
  }

  /** Signs a company up. Its account is named after the number. */
  signIn(mobile: string, password: string, smsCaptcha: string): Promise<unknown> {
    const signInRequest = JSON.stringify({ mobile, password, smsCaptcha, company: true, name: mobile })
    return this.output(this.request.managerApi('manager.signIn', { signInRequest }))
  }

  sendCaptcha(mobile: string, kind?: CaptchaKind): Promise<unknown> {
    return this.output(this.request.managerApi('manager.sendCaptcha', { mobile, type: typeOf(kind) }))
  }
}
