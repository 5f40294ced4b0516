import SparkMD5 from 'spark-md5'
import type { ErrorResult } from '@/framework/GatewayClient'
import type { ContactFields, User } from '@/framework/records'
import { Avatars } from './Avatars'
import { readRecord } from './contactRecords'

const PUSH_CLIENT_BINDING = 121
const PARTNER_RELATION = 2 ** 7
const HOME_SHARE = 100

/** The fields of a profile that change, under their camel-case names. */
export type ProfileChange = Record<string, unknown>

export interface HomeShareParams {
  groupId?: number
  subject?: string
  /** How long the code is good for, in seconds. */
  time?: number
  permissionType?: number
}

/** A share code. One without an `id` means that nothing is shared. */
export interface Popcorn {
  id?: number
  popcornValue?: string
  abateTime?: number
  cdate?: number
  popcornParams: HomeShareParams
}

export interface UserExtension {
  user_contact_phone?: string[]
  userContactPhone?: string[]
  user_contact_email?: string[]
  userContactEmail?: string[]
  contactPhone?: string[]
  contactEmail?: string[]
  job?: string
}

/** A percentage while it goes on; at the end done, with the address, or with what made it fail. */
export type ImageProcess = (percent: number, isDone: boolean, url?: string, failure?: unknown) => void

export class UserService extends Avatars {
  /** Changes an account's profile. The stored user follows when it is his own. */
  async edit(user: ProfileChange, uid?: number | string): Promise<unknown> {
    const answer = await this.output(
      this.request.managerApi('manager.edit', { editRequest: JSON.stringify(user), uid: uid || undefined }),
    )
    if (!uid || String(uid) === String(this.context.userId())) {
      await this.util.native.refreshUser().catch(() => this.noteStored(user))
    }
    return answer
  }

  /** What was stored counts, also where the record can't be read again. */
  private noteStored({ password: _digest, ...change }: ProfileChange): void {
    const user = this.context.user()
    if (!user) return
    Object.assign(user, change)
    this.fillUserUnderline(user)
    this.storeUser(user)
  }

  /** The record of the session's user. */
  get(): Promise<User> {
    return this.output(this.request.managerApi('manager.get_by_uid'))
  }

  /** The app's remote configuration, null when the host has none. */
  async getAppConfig(): Promise<string | null> {
    const address = `${this.config.url.staticHost}/quarrane/config/orlith.app.config.json`
    try {
      return (await this.request.getRequest(address)).data
    } catch (failure) {
      // An answer with another status is an error record or the bare body.
      if (typeof failure === 'string' || (failure as ErrorResult).errorName === 'error') return null
      throw failure
    }
  }

  /** The new account is named after its number. */
  register(mobile: string, password: string, captcha: string): Promise<unknown> {
    const signInRequest = JSON.stringify({ mobile, password, smsCaptcha: captcha, name: mobile })
    return this.output(this.request.managerApi('manager.signIn', { signInRequest }))
  }

  sendCaptcha(mobile: string, type: string): Promise<unknown> {
    return this.output(this.request.managerApi('manager.sendCaptcha', { mobile, type }))
  }

  checkCaptcha(mobile: string, captcha: string, type: string): Promise<unknown> {
    return this.output(this.request.managerApi('manager.checkCaptcha', { mobile, captcha, type }))
  }

  /** Keeps the session before anybody who waits for the answer goes on. */
  async login(mobile: string, password: string): Promise<{ token?: string } | void> {
    return this.signIn({ style: 'underline', mobile, password: SparkMD5.hash(password) })
  }

  protected async signIn(params: Record<string, string>): Promise<{ token?: string }> {
    const login = await this.output<{ token?: string }>(this.request.managerApi('passport.login', params))
    this.context.session(login.token)
    return login
  }

  logout(): void {
    this.context.remove('session')
  }

  checkLogin(): boolean {
    return this.context.checkLogin()
  }

  /** Changes the person's contact data. What is not given stays, here and at the gateway. */
  async editUserContact({ mobile, email }: { mobile?: string; email?: string }): Promise<void> {
    const contact: UserExtension = {}
    if (mobile) contact.contactPhone = [mobile]
    if (email) contact.contactEmail = [email]
    if (!mobile && !email) return
    const editRequest = JSON.stringify(contact)
    await this.output(this.request.managerApi('manager.edit', { editRequest, uid: this.context.userId() }))
    const user = this.context.user()
    if (user && user.ext) {
      user.ext = JSON.stringify({ ...this.getUserExt(user), ...contact })
      this.storeUser(user)
    }
  }

  protected storeUser(user: User): void {
    this.context.user(user)
  }

  /** Gives a fetched record the names under which the stored one is read. */
  fillUserUnderline(user?: ContactFields | null): void {
    if (!user) return
    user.avatar_url = user.avatarUrl || user.avatar_url
    user.user_contact_phone = user.userContactPhone || user.user_contact_phone
    user.contact_phone = user.contactPhone || user.contact_phone
    user.user_contact_email = user.userContactEmail || user.user_contact_email
    user.contact_email = user.contactEmail || user.contact_email
  }

  getUserMobile(user = this.storedUser()): string {
    const ext = this.getUserExt(user)
    const inExt = ext?.user_contact_phone ?? ext?.userContactPhone
    return user?.user_contact_phone?.[0] || user?.contact_phone?.[0] || inExt?.[0] || user?.mobile || ''
  }

  getUserEmail(user = this.storedUser()): string {
    const ext = this.getUserExt(user)
    const inExt = ext?.user_contact_email ?? ext?.userContactEmail
    return user?.user_contact_email?.[0] || user?.contact_email?.[0] || inExt?.[0] || user?.email || ''
  }

  getUserCompany(user = this.storedUser()): string | undefined {
    return user?.company
  }

  getUserAddress(user = this.storedUser()): string {
    return user?.address || ''
  }

  getUserJob(user = this.storedUser()): string | undefined {
    if (user?.job) return user.job
    const ext = this.getUserExt(user)
    return ext ? ext.job : ''
  }

  /** An unreadable extension counts as none. */
  getUserExt(user = this.storedUser()): UserExtension | undefined {
    if (!user?.ext) return undefined
    try {
      return JSON.parse(user.ext) as UserExtension
    } catch {
      return undefined
    }
  }

  private storedUser(): User | undefined {
    return this.context.user() || undefined
  }

  /** Records that the person deals with this carrier. */
  initPartnerXBiz(carrierUid: number): Promise<unknown> {
    const user = this.storedUser()
    return this.output(
      this.request.basicApi('partner.x.biz.initPartnerXBiz', {
        puserId: this.context.userId(),
        puserName: user?.name,
        carrierUid,
        relation: PARTNER_RELATION,
        ext: '',
        catIds: '',
      }),
    )
  }

  /** Lets push messages for the signed-in user reach this phone. */
  async bindMcode(): Promise<unknown> {
    const binda = await this.util.native.getClientId()
    return this.output(
      this.request.basicApi('user.bind.bind', {
        type: PUSH_CLIENT_BINDING,
        binds: 'halvek',
        uid: this.context.userId(),
        binda,
      }),
    )
  }

  getDefaultXBiz(): Promise<unknown> {
    return this.output(
      this.request.basicApi('partner.x.biz.getDefaultXBiz', {
        puserId: this.context.userId(),
        relationType: PARTNER_RELATION,
      }),
    )
  }

  getUserMaterialStat(uid: number | null = this.context.userId()): Promise<{ uv?: number; pv?: number }> {
    return this.output(this.request.statsApi('get_user_material_stats', { uid }))
  }

  /** Lets the person pick a picture, and puts it under `type` into the profile. */
  async uploadImage(uid: number, type: string, process?: ImageProcess): Promise<void> {
    const picked = await this.util.native.openMedia(0, 1, 'image')
    if (!picked?.[0]) return
    try {
      const [url] = await this.util.upload.pictures([picked[0].url], (_address, percent) =>
        process?.(percent, false),
      )
      await this.service.user.edit({ [type]: url }, uid)
      process?.(0, true, url)
    } catch (failure) {
      process?.(0, true, undefined, failure)
    }
  }

  /** The account that has this number, or nothing. */
  getPartnerByMobile(mobile: string): Promise<{ id?: number } | undefined> {
    return this.output(this.request.basicApi('user.getPartner', { account: mobile, type: 'mobile' }))
  }

  createHomeSharePopcorn(
    uid: number,
    abateTime: number | undefined,
    params: HomeShareParams,
  ): Promise<Popcorn> {
    return this.output(
      this.request.tpApi('mtk.create_home_share_popcorn', {
        uid,
        params: JSON.stringify(params),
        style: 'camel',
        abate_time: abateTime || undefined,
      }),
      UserService.filterPopcornData,
    )
  }

  editPopcorn(
    id: number,
    request: { abateTime?: number; popcornParams?: HomeShareParams },
  ): Promise<unknown> {
    return this.output(this.request.tpApi('mtk.edit', { id, request: JSON.stringify(request) }))
  }

  /** The code that opens the group's shared space at present; a record without `id` when there is none. */
  async getHomeSharePopcorn(owner_id: number, group_id: number | string): Promise<Popcorn> {
    const codes = (await this.getValidPopcornList(owner_id, HOME_SHARE)) || []
    const ofGroup = codes.find(({ popcornParams }) => String(popcornParams.groupId) === String(group_id))
    return ofGroup ?? { popcornParams: { permissionType: 1 } }
  }

  getValidPopcornList(owner_id: number, popcorn_type: number): Promise<Popcorn[]> {
    return this.output(
      this.request.tpApi('mtk.get_valid_popcorn_list', { owner_id, popcorn_type, style: 'camel' }),
      UserService.filterPopcornData,
    )
  }

  /** How many users somebody follows. */
  getUserFollowCount(userId: number): Promise<number> {
    return this.countRelations({ userId, attribute: this.const.userRelation.Attribute.FOLLOW.value() })
  }

  /** How many users follow somebody. */
  getUserFansCount(userId: number): Promise<number> {
    return this.countRelations({ userId, to_attribute: this.const.userRelation.Attribute.FOLLOW.value() })
  }

  private countRelations(search: Record<string, number>): Promise<number> {
    const params = { search: JSON.stringify(search) }
    return this.output(this.request.basicApi('user.rel.get_user_relation_list_count', params))
  }

  bindAccount(mobile: string, captcha: string, account = ''): Promise<unknown> {
    return this.output(this.request.managerApi('passport.bind_account_relogin', { mobile, captcha, account }))
  }

  bindMobile(mobile: string, captcha: string): Promise<unknown> {
    return this.output(this.request.managerApi('passport.bind_mobile_relogin', { mobile, captcha }))
  }

  static filterPopcornData(data: Popcorn): Popcorn {
    const text: unknown = data.popcornParams
    // Other kinds of codes have no such text: they belong to no group.
    data.popcornParams = typeof text === 'string' ? readRecord<HomeShareParams>(text) : {}
    return data
  }
}
