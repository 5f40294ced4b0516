import type { TimeoutData } from '@/utils/Dates'
import { readRecord } from './contactRecords'
import { MaterialStatistics } from './material/MaterialStatistics'

type Id = number | string

/** One form in which a video can be played. */
export interface PlayStream {
  format: string
  playURL: string
  /** In seconds. */
  duration?: number
  width?: number
  height?: number
}

export interface PlayInfo {
  playInfoList: PlayStream[]
  videoBase?: { coverURL?: string }
}

interface DeviceClient {
  clientId: string
}

interface Folder {
  id: number
  name: string
}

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

/**
 * Everything about materials. What it does with the records themselves stands in the classes below it;
 * here are playing, devices and what is sold with materials.
 */
export class MaterialService extends MaterialStatistics {
  /** Rejects with the text of the failure. */
  async getPlayInfo(videoId: string): Promise<PlayInfo> {
    const answer = await this.request.materialApi('getPlayInfo', { videoId }).catch((failure) => {
      throw failure?.errorMessage
    })
    if (!answer.success || !answer.data) throw (answer as { errorMessage?: string }).errorMessage
    const info = answer.data as PlayInfo
    // Browsers on phones play the plain files, but not every one plays this kind of stream.
    info.playInfoList = (info.playInfoList ?? []).filter(({ format }) => format !== 'm3u8')
    return info
  }

  /** The form that is played, or null. Tells the user itself when the video can't be played. */
  async getDefaultPlayInfo(videoId?: string): Promise<PlayStream | null> {
    if (!videoId) return null
    try {
      return (await this.getPlayInfo(videoId)).playInfoList.at(-1) ?? null
    } catch (message) {
      void this.util.ui.alert(message as string | undefined)
      return null
    }
  }

  getPlayAuth(videoId: string): Promise<string> {
    return this.output(this.request.materialApi('getPlayAuth', { videoId }))
  }

  /** The devices on which the user is signed in. */
  listClient(clientId?: string): Promise<DeviceClient[]> {
    return this.deviceList(clientId || undefined)
  }

  deviceList(clientId?: string): Promise<DeviceClient[]> {
    return this.output(this.request.managerApi('passport.listClient', { clientId }))
  }

  /** Tells the device that its code has been scanned. */
  qrcodeLogin(qrToken: string): Promise<unknown> {
    return this.output(this.request.managerApi('passport.qrCodeLogining', { qrToken }))
  }

  confirmQRCodeLogin(qrToken: string): Promise<unknown> {
    const mia = (this.context.user() || undefined)?.mia
    return this.output(this.request.managerApi('passport.confirmQRCodeLogin', { qrToken, mia }))
  }

  /** Play control 1 repeats the material, 2 the whole list. */
  ctrlClient(
    clientId: string,
    etag: string,
    playCtrl?: number | null,
    conditionalPick?: unknown,
  ): Promise<unknown> {
    const client = JSON.stringify({ etag, playCtrl: playCtrl || '', conditionalPick: conditionalPick || '' })
    return this.output(this.request.managerApi('passport.ctrlClient', { clientId, client }))
  }

  getFolderList(): Promise<Folder[]> {
    return this.output(this.request.folderApi('get', { user_id: this.uid }))
  }

  addFolder(file_name: string): Promise<Folder> {
    return this.output(this.request.folderApi('add', { user_id: this.uid, name: file_name }))
  }

  renameFolder(file_id: Id, file_name: string): Promise<unknown> {
    const params = { user_id: this.uid, name: file_name, id: file_id }
    return this.output(this.request.folderApi('rename', params))
  }

  /** Deletes a folder. */
  delete(file_id: Id): Promise<unknown> {
    return this.output(this.request.folderApi('del', { user_id: this.uid, id: file_id }))
  }

  projectPick(etag: string): Promise<unknown> {
    return this.output(this.request.materialApi('projectPick', { materialUid: this.uid, etag }))
  }

  getProjectPick(): Promise<unknown> {
    return this.output(this.request.materialApi('getProjectPick', { materialUid: this.uid }))
  }

  createPickByEmail(
    materialUid: Id,
    etag: string,
    email: string,
    content: string,
    contact: object,
  ): Promise<unknown> {
    const params = { materialUid, etag, email, content, contact: JSON.stringify(contact) }
    return this.output(this.request.materialApi('createPickByEmail', params))
  }

  /** Nothing when it can't be had. */
  async getActivityById(id: Id): Promise<Activity | undefined> {
    try {
      return this.dealActivity(await this.output(this.request.tpApi('mtk.activity.getActivityById', { id })))
    } catch (failure) {
      console.log('getActivityById', failure)
      return undefined
    }
  }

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
      const dayOf = (time?: number) => this.util.dates.format(time ?? null, 'YYYY/MM/DD')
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
