import { BaseService } from '@/framework/BaseService'

export class ShareService extends BaseService {
  /** The picture of a code that opens a page of the mini-program, which gets `scene`. As a data address. */
  getMpaCodeUnlimit(scene: string, page: string): Promise<string> {
    const params = { scene, page, app_id: this.const.wx.APP_ID }
    return this.output(this.request.tpApi('mtk.weixin.shop.get_mpa_code_unlimit', params))
  }
}
