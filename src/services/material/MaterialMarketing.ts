/*
 * Turns gateway answers about activities and coupons into records that pages can show, and draws
 * share cards in the browser. Requests go out through `tpApi`, and `output` unwraps their answers.
 * Marketing details arrive as JSON text inside a record and are parsed here, so pages get plain
 * fields. Failures reach the caller, except when an activity is fetched by id.
 */
import type { Material } from '@/framework/records'
import type { TimeoutData } from '@/utils/Dates'
import { readRecord } from '../contactRecords'
import { MaterialRecords } from './MaterialRecords'

type Id = number | string

/** A marketing activity as the gateway keeps it. */
interface ActivityRecord {
  id: number
  mkt_name: string
  description?: string
  owner_uid: number
  start_time: number
  end_time: number
  /** JSON text. */
  mkt_data?: string
}

export interface Activity extends Omit<ActivityRecord, 'mkt_data'> {
  image?: string
  area?: string
  address?: string
  timeout: TimeoutData
}

interface Coupon {
  /** JSON text. */
  popcorn_params?: string
  popcornParams?: { startTime?: number; endTime?: number; startTimeStr?: string; endTimeStr?: string }
}

const COUPON = 80

/** Activities, coupons and invitations that go with materials. */
export class MaterialMarketing extends MaterialRecords {
  /** Nothing when it can't be had. */
  async getActivityById(id: Id): Promise<Activity | undefined> {
    try {
      // The shaping happens inside the `try`, so marketing data that can't be parsed ends in
      // `undefined` just like a failed request.
      return this.dealActivity(await this.output(this.request.tpApi('mtk.activity.getActivityById', { id })))
    } catch (failure) {
      console.log('getActivityById', failure)
      return undefined
    }
  }

  /**
   * Copies the fields by name, so the raw `mkt_data` text doesn't reach the page. Throws when that
   * text is not valid JSON or lacks `image` or `data`; a direct caller must catch this.
   */
  dealActivity(activity: ActivityRecord): Activity {
    const { start_time, end_time, mkt_name, id, owner_uid, description, mkt_data } = activity
    const shaped = { start_time, end_time, mkt_name, id, owner_uid, description }
    const timeout = this.util.dates.getTimeoutData(start_time, end_time)
    if (!mkt_data) return { ...shaped, timeout }
    const { image, data } = JSON.parse(mkt_data) as {
      image: string[]
      data: { area?: string; address?: string }
    }
    return { ...shaped, image: image[0], area: data.area, address: data.address, timeout }
  }

  /** A card for sharing with the code that the page shows, as a PNG data address. */
  async createShareImg({ id, name, cover }: Partial<Material>): Promise<string> {
    // Read from the rendered page, so the code must be on display before this is called.
    const code = document.querySelector<HTMLImageElement>('.qrcode img')?.src
    if (!code) throw new Error('页面上没有二维码')
    const { file, image } = this.util
    const { drawShareImage } = await import('./shareImage')
    const draw = async (address: string) => drawShareImage(name, (await file.url2Data(address))!, code)
    // If the card can't be drawn with the material's own cover, it is tried once more with the
    // cover found by `id` alone. A second failure rejects.
    return draw(image.getMaterialCover({ id, cover })).catch(() => draw(image.getMaterialCover({ id })))
  }

  getCarrierProviderListByShopUid(relationAttr: number): Promise<{ uid: number }[] | undefined> {
    const params = { shopUid: this.uid, relationAttr }
    return this.output(this.request.tpApi('shop.getCarrierProviderListByShopUid', params))
  }

  /** The valid coupons of the user and of those who supply him. */
  async getCoupon(): Promise<Coupon[]> {
    const { DISTRIBUTE, PROVIDE } = this.const.userRelation.Attribute
    const suppliers = await Promise.all([
      this.getCarrierProviderListByShopUid(DISTRIBUTE.value()),
      this.getCarrierProviderListByShopUid(PROVIDE.value()),
    ])
    // A missing list counts as empty: with suppliers `[{ uid: 5 }]` and `undefined`, user 9 asks
    // for the coupons of `[5, 9]`.
    const owners = [...suppliers.flatMap((list) => list || []).map(({ uid }) => uid), this.uid]
    const coupons = await this.output<Coupon[] | undefined>(
      this.request.tpApi('mtk.get_valid_popcorn_list', {
        owner_ids: JSON.stringify(owners),
        user_id: this.uid,
        min_num: 0,
        popcorn_type: COUPON,
      }),
    )
    for (const coupon of coupons || []) {
      if (!coupon.popcorn_params) continue
      const params: Coupon['popcornParams'] = readRecord(coupon.popcorn_params)
      // A missing time must go in as `null`, since the formatter takes `undefined` for the present
      // and would show today's date.
      const dayOf = (time?: number) => this.util.dates.format(time ?? null, 'YYYY/MM/DD')
      // Changes the fetched coupon in place; the numeric times stay beside their texts.
      coupon.popcornParams = {
        ...params,
        startTimeStr: dayOf(params?.startTime),
        endTimeStr: dayOf(params?.endTime),
      }
    }
    return coupons || []
  }

  /** For a link that is shared with one customer. */
  createInvitationToken(cuid: Id): Promise<string> {
    const params = { uid: this.uid, invitee_uid: cuid }
    return this.output(this.request.tpApi('mtk.weixin.shop.create_invitation_token', params))
  }
}
