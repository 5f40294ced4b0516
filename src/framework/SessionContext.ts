import { sharedStore } from '@/phone/keyValueStore'
import { expireAfter, getUnexpired } from './expiring'
import type { User, UserGroup } from './records'
import { registries } from './registries'
import { readStoredText } from './storedText'

const SPM_LIFETIME = 600_000
const FOLLOW_LIFETIME = 1_296_000_000
const SETTINGS = 'application.setting'

interface Followed {
  edate?: number
}

export interface ViewTag {
  tag: string
  weight?: number
  edate?: number
}

/**
 * What outlives a page: the session, the user, his current group, his settings and some small caches.
 * Both programs read and write it, so the stored form is fixed: a text as it is, any other value as
 * the `data` member of a JSON record.
 */
export class SessionContext {
  protected readonly store = sharedStore
  protected readonly absent: '' | null = ''

  set(key: string, value: unknown): void {
    // A text that looks like JSON would be read back as an envelope, so it gets one.
    const isPlain = typeof value === 'string' && !/^[{[]/.test(value)
    try {
      this.store.setItem(key, isPlain ? value : JSON.stringify({ data: value ?? null }))
    } catch (error) {
      console.error(`"${key}" could not be stored`, (error as Error).name)
    }
  }

  get<T = unknown>(key: string): T | '' | null {
    const text = this.store.getItem(key)
    return text === null ? this.absent : (readStoredText(text) as T)
  }

  remove(key: string): this {
    this.store.removeItem(key)
    return this
  }

  pop<T = unknown>(key: string): T | '' | null {
    const value = this.get<T>(key)
    this.remove(key)
    return value
  }

  setex(key: string, value: unknown, time = 0): void {
    this.set(key, expireAfter(value, time))
  }

  getex<T = unknown>(key: string): T | null {
    return getUnexpired(this, key, (error) => this.onUnreadable(key, error))
  }

  protected onUnreadable(_key: string, _error: unknown): void {}

  /** Signing out: the settings stay, everything else goes, other users' entries included. */
  clearAll(): void {
    const settings = this.ownSettings()
    this.store.clear()
    this.set(SETTINGS, settings)
  }

  logout(): void {
    this.clearAll()
  }

  /** Reads the token; the empty text removes it. */
  session(value?: string | null): string {
    if (value == null) return this.get<string>('session') || ''
    if (value === '') this.remove('session')
    else this.set('session', value)
    return value
  }

  checkLogin(): boolean {
    return this.session() !== ''
  }

  user(record?: Partial<User>): User | '' | null {
    if (!record) return this.get<User>('user')
    if (record.id && !record.uid) record.uid = record.id
    else if (record.uid && !record.id) record.id = record.uid
    this.set('user', record)
    return record as User
  }

  userId(): number | null {
    const user = this.get<User>('user')
    return user ? user.uid || user.id : null
  }

  appConfig<T = unknown>(value?: T): T | '' | null {
    if (value) this.set('appConfig', value)
    return this.get<T>('appConfig')
  }

  /** True on the first read only. */
  get isFirstEnterApp(): boolean {
    const asked = this.get('is_first_enter_app')
    if (asked && asked !== 'false') return false
    this.set('is_first_enter_app', 'true')
    return true
  }

  isSimpleMode(): boolean {
    const mode = registries.util.native.getData('show.mode')
    return mode != null && Number(mode) === 0
  }

  spm(): string {
    return this.getex<string>('spm') || ''
  }

  setSpm(spm: string): void {
    this.setex('spm', spm, SPM_LIFETIME)
  }

  private groupKey(): string {
    return `currentGroup:${this.userId()}`
  }

  getCurrentGroup(): UserGroup | '' | null {
    return this.get<UserGroup>(this.groupKey())
  }

  /** The phone learns of the change first: the very next request already counts for the new group. */
  setCurrentGroup(currentGroup?: UserGroup | '' | null): void {
    if (!currentGroup) return
    registries.util.native.changeGroup(currentGroup)
    this.set(this.groupKey(), currentGroup)
  }

  /** He has left it. */
  forgetCurrentGroup(): void {
    this.remove(this.groupKey())
  }

  getCurrentGroupId(): number | null {
    return (this.getCurrentGroup() || null)?.id ?? null
  }

  getCurrentGroupUid(): number | null {
    return (this.getCurrentGroup() || null)?.ownerId ?? null
  }

  private isGroupOfType(name: 'COMPANY' | 'INDIVIDUAL'): boolean {
    const group = this.getCurrentGroup()
    return !!group && group.type === registries.const.userGroup.Type[name].value()
  }

  isCurrentGroupTypeCompany(): boolean {
    return this.isGroupOfType('COMPANY')
  }

  isCurrentGroupTypeIndividual(): boolean {
    return this.isGroupOfType('INDIVIDUAL')
  }

  isCurrentGroupBelongToCurrent(): boolean {
    const ownerId = this.getCurrentGroupUid()
    return !!ownerId && ownerId === this.userId()
  }

  isCurrentGroupTypeGroup(): boolean {
    const group = this.getCurrentGroup()
    return !!group && registries.const.userGroup.Type.isGroupType(group.type)
  }

  isCurrentUserGroup(): boolean {
    return this.isCurrentGroupTypeIndividual() && this.isCurrentGroupBelongToCurrent()
  }

  isGroupAdmin(): boolean {
    return this.isCurrentGroupTypeIndividual() || this.isCurrentGroupBelongToCurrent()
  }

  defaultCompanyUid(): number | null {
    return this.isCurrentGroupTypeCompany() ? this.getCurrentGroupUid() : null
  }

  setFollowCustomer(customers?: Followed[]): void {
    const uid = this.userId()
    if (uid && customers) this.setex(`user.follow:${uid}`, customers.slice(0, 3), FOLLOW_LIFETIME)
  }

  getFollowCustomer<T = Followed>(): T[] | null {
    const uid = this.userId()
    return uid ? this.getex<T[]>(`user.follow:${uid}`) : null
  }

  setTagedCustomer(tag: string, customers?: Followed[]): void {
    const uid = this.userId()
    if (!uid || !tag || !customers) return
    customers.sort((a, b) => (b.edate ?? 0) - (a.edate ?? 0))
    this.setex(`user.taged:${uid}:${tag}`, customers.slice(0, 3), FOLLOW_LIFETIME)
  }

  getTagedCustomer<T = Followed>(tag: string): T[] | null {
    const uid = this.userId()
    return uid && tag ? this.getex<T[]>(`user.taged:${uid}:${tag}`) : null
  }

  getViewTags(): ViewTag[] {
    return parseViewTags(this.get<ViewTag[] | string>('view.tags'))
  }

  /** A switch that the person has never touched stands as the configuration says. */
  settings(): Record<string, unknown> {
    return { ...registries.config.system.settings, ...this.ownSettings() }
  }

  private ownSettings(): Record<string, unknown> {
    return this.get<Record<string, unknown>>(SETTINGS) || {}
  }

  /** Sets an entry when a value is given, and answers the entry. */
  setting(name: string, value?: unknown): unknown {
    if (value != null) this.set(SETTINGS, { ...this.ownSettings(), [name]: value })
    return this.settings()[name] || false
  }
}

export function parseViewTags(stored: ViewTag[] | string | null): ViewTag[] {
  if (!stored) return []
  if (typeof stored !== 'string') return stored
  try {
    return JSON.parse(stored) as ViewTag[]
  } catch (error) {
    console.warn('getViewTags', error)
    return []
  }
}
