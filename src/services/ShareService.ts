import { BaseService } from '@/framework/BaseService'
import type { Material } from '@/framework/records'
import type { PhoneShareService, ShareMessage } from '@/phone/share/services'

const CHAT = 'WXSceneSession'
const CHAT_APP = 'weixin'
const THUMBNAIL_STYLE = '?x-oss-process=image/resize,w_240'

type SharedMaterial = Pick<Material, 'name' | 'cover' | 'description' | 'etag'>

/** Shares by e-mail and through the phone's chat app. The latter tells the person itself how it went. */
export class ShareService extends BaseService {
  shareImageToWxFriend(pictures: string[]): Promise<void> {
    return this.shareMessageToWeixin(CHAT, undefined, undefined, undefined, pictures)
  }

  shareTextToWxFriend(text: string): Promise<void> {
    return this.shareMessageToWeixin(CHAT, text, undefined, text)
  }

  shareFileToWxFriend({ name, cover, description, etag }: SharedMaterial): Promise<void> {
    const href = `${this.config.url.weixinUrl}?etag=${etag}&muid=${this.context.userId()}`
    const thumb = cover && cover + THUMBNAIL_STYLE
    return this.shareMessageToWeixin(CHAT, name, thumb, description, cover ? [cover] : [], href)
  }

  async shareMessageToWeixin(
    scene: string,
    title?: string,
    thumb?: string,
    content?: string,
    pictures?: string[],
    href?: string,
  ): Promise<void> {
    const { shareServices } = await import('@/phone/share/services')
    const service = shareServices[CHAT_APP]
    if (!service) return this.util.ui.toast('无效的分享服务!')
    try {
      if (!service.authenticated) await service.authorize()
    } catch {
      return this.util.ui.toast('认证授权失败 ')
    }
    await this._shareMessage(service, scene, title, thumb, content, pictures, href)
  }

  async _shareMessage(
    service: PhoneShareService,
    scene: string,
    title?: string,
    thumb?: string,
    content?: string,
    pictures?: string[],
    href?: string,
  ): Promise<void> {
    const message: ShareMessage = {
      extra: { scene },
      ...(title && { title }),
      ...(content && { content }),
      ...(href && { href }),
      ...(pictures?.length && { pictures }),
      ...(thumb && { thumbs: [thumb] }),
    }
    const { description } = service
    try {
      await service.send(message)
      this.util.ui.toast(`分享到${description}成功！ `)
    } catch (failure) {
      const { code, message } = failure as { code?: number; message?: string }
      console.log(`分享到${description}失败: ${code} - ${message}`)
    }
  }

  /**
   * Sends a text or HTML about a material. `toList` holds the display name for each address. In the content
   * `${MATERIAL_EXTRACT_URL}` stands for the link that opens the material.
   */
  sendEmail(etag: string, email: string, toList: Record<string, string>, content: string): Promise<unknown> {
    return this.output(
      this.request.materialApi('sendMail', {
        materialUid: this.context.userId(),
        etag,
        email,
        content,
        contact: '{}',
        toList: JSON.stringify(toList),
      }),
    )
  }

  /** The picture of a code that opens a page of the mini-program, which gets `scene`. As a data address. */
  getMpaCodeUnlimit(scene: string, page: string): Promise<string> {
    const params = { scene, page, app_id: this.const.wx.APP_ID }
    return this.output(this.request.tpApi('mtk.weixin.shop.get_mpa_code_unlimit', params))
  }
}
