import { BaseService } from '@/framework/BaseService'
import { errorText } from '@/framework/errorText'

/** A slider puzzle that stands before an SMS code. */
export interface ImageCheck {
  must: boolean
  bg_base64: string
  icon_base64: string
  /** The piece's vertical position in pixels of the background. */
  y: number
}

const SMS_TYPE = 'REGISTER_VERIFY'

/** A picture comes as an address, or as the bare Base64 text of one. */
const toAddress = (picture: string) => (picture.includes(':') ? picture : `data:image/png;base64,${picture}`)

/** Proves by an SMS code that a phone number belongs to the person. */
export class PhoneCheck extends BaseService {
  /** Tells the person about a failure itself, and resolves with false. */
  async getImgCaptcha(mobile: string): Promise<ImageCheck | false> {
    try {
      const check = await this.output<ImageCheck>(
        this.request.basicApi('acl.passport.getImgCaptcha', { smsType: SMS_TYPE, mobile }),
      )
      if (!check.must) return check
      const { bg_base64, icon_base64 } = check
      return { ...check, bg_base64: toAddress(bg_base64), icon_base64: toAddress(icon_base64) }
    } catch (failure) {
      void this.util.ui.alert(errorText(failure))
      return false
    }
  }

  /** Tells the person about a failure itself, and resolves with nothing. */
  async sendVerifyCodeJava(mobile: string, imgCaptcha?: number): Promise<unknown> {
    try {
      const answer = await this.request.basicApi('acl.passport.sendDefaultCaptcha', {
        smsType: SMS_TYPE,
        product: '小程序',
        mobile,
        imgCaptcha: imgCaptcha ?? undefined,
      })
      return answer.data
    } catch (failure) {
      void this.util.ui.alert(errorText(failure))
      return undefined
    }
  }
}
