/*
 * Looks up users, companies and what is shown around them, whether or not they are contacts. Each
 * method sends its request through one of several gateway APIs and returns the unpacked answer.
 * `getCompanyInfo` builds on `getUserById`, and company search keeps the whole `OutputResult`
 * instead of the bare list.
 */
import { BaseService, type OutputResult } from '@/framework/BaseService'
import type { User } from '@/framework/records'

type Id = number | string

export interface CompanyCard {
  uid: number
  name?: string
  logo?: string
  contact_phone?: string[]
}

export interface ProfileExt {
  contactEmail?: string[]
  contactPhone?: string[]
  company?: string
  job?: string
  address?: string
  tag?: string
  wxid?: string
}

export type Profile = User & { miA?: string; userExt?: ProfileExt & { banner?: string } }

/** Profiles of people and companies, contacts or not. */
export class People extends BaseService {
  /** Nothing when there is no such user. */
  getUserById(uid: Id): Promise<Profile | undefined> {
    return this.output(this.request.basicApi('user.getPartner', { account: uid, type: 'id', style: 'camel' }))
  }

  /**
   * Null for a missing uid, without a request, and also for an unknown user. Only four fields are
   * passed on, with the user's `id` given as `uid`.
   */
  async getCompanyInfo(uid?: Id | null): Promise<Pick<User, 'uid' | 'name' | 'mobile' | 'avatar'> | null> {
    const user = uid ? await this.getUserById(uid) : undefined
    return user ? { name: user.name, mobile: user.mobile, avatar: user.avatar, uid: user.id } : null
  }

  getCarrierDataList(uid: Id): Promise<unknown> {
    return this.output(this.request.managerApi('manager.get_carrier', { uid }))
  }

  searchCompanyCards(
    page: number,
    pageSize = 20,
    carrierUid?: Id,
    keywords?: string,
  ): Promise<OutputResult<CompanyCard[]>> {
    // `JSON.stringify` leaves out undefined fields, so empty keywords and no carrier give "{}" and
    // set no condition.
    const search = { keywords: keywords || undefined, carrierUid: carrierUid || undefined }
    return this.outputResult(
      this.request.managerApi('manager.getShopList', {
        search: JSON.stringify(search),
        page,
        pagesize: pageSize,
        orderby: 'rank desc',
      }),
    )
  }

  getBanners(owner: Id): Promise<unknown[]> {
    // Picks the valid banners of one owner for one fixed position, highest rank first.
    const query = {
      product: 4,
      position: 'industryStand_topBanner',
      owner,
      valid: true,
      orderBy: 'rank desc',
    }
    return this.output(this.request.tpApi('mtk.index_area.get_list', { query: JSON.stringify(query) }))
  }

  /** How many groups somebody follows. */
  getFocusGroupCount(userId: Id): Promise<number> {
    return this.output(this.request.basicApi('user.group.get_follow_root_list_count', { user_id: userId }))
  }

  getUserActionTags(): Promise<{ tag: string }[]> {
    return this.output(
      this.request.managerApi('manager.get_user_action_tag_list', {
        uid: this.context.userId() || undefined,
      }),
    )
  }

  /** Customer service comes first. */
  getDefaultContactUids(): Promise<number[]> {
    return this.output(this.request.customerApi('get_default_contact_uids'))
  }
}
