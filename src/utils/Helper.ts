import SparkMD5 from 'spark-md5'
import { LocalStorage } from '@/framework/LocalStorage'
import { type RouteRecord, routeOf } from '@/framework/navigation'
import { type KeyValues, registries } from '@/framework/registries'
import type { DownloadOptions, DownloadTask } from '@/phone/downloader'
import { toRelativePath } from '@/phone/files'
import { mainStore, sharedStore } from '@/phone/keyValueStore'
import { pageStack } from '@/phone/pages/pageStack'
import { setStatusBarStyle } from '@/phone/statusBar'

type Process = (done: number, total: number) => void
type UploadCallback = (answer: unknown, code?: string) => void

const MAX_HISTORY = 10
const PICKS = 4

const MOBILE = /^(13\d|14[57]|15[0-35-9]|166|17[0135-8]|18\d|19[189])\d{8}$/
const TEL = /^0\d{2,3}[- ]?\d{7,8}/
const EMAIL = /^\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*$/
const WEB_ADDRESS = /[a-zA-Z]+:\/\/\S*/
const CHINESE = /^〇$|[\u4e00-\u9fa5]/
const DATE =
  /^(?:(?!0000)\d{4}-(?:(?:0[1-9]|1[0-2])-(?:0[1-9]|1\d|2[0-8])|(?:0[13-9]|1[0-2])-(?:29|30)|(?:0[13578]|1[02])-31)|(?:\d{2}(?:0[48]|[2468][048]|[13579][26])|(?:0[48]|[2468][048]|[13579][26])00)-02-29)$/
const IP = /((2[0-4]\d|25[0-5]|[01]?\d\d?)\.){3}(2[0-4]\d|25[0-5]|[01]?\d\d?)/
const PICTURE = /\.(jpg|jpeg|png|gif|bmp)$/

/** What many pages need and no other utility is about. */
export class Helper {
  currPage: unknown = 0

  /** The program's own store. */
  protected get store(): KeyValues {
    const { isDebug } = registries.config.system
    return new LocalStorage(mainStore, { fallback: sharedStore, isDebug })
  }

  /** False for an empty input, whatever the pattern. */
  matches(regex: RegExp | string, input?: string | number | null): boolean {
    return !!input && new RegExp(regex).test(String(input))
  }

  isMobile(input?: string | number | null): boolean {
    return this.matches(MOBILE, input)
  }

  /** More text, such as an extension, may follow. */
  isTel(input?: string | number | null): boolean {
    return this.matches(TEL, input)
  }

  isEmail(input?: string | null): boolean {
    return this.matches(EMAIL, input)
  }

  /** Whether the text holds an address. */
  isURL(input?: string | null): boolean {
    return this.matches(WEB_ADDRESS, input)
  }

  /** Whether the text holds a Chinese character. */
  isZh(input?: string | null): boolean {
    return this.matches(CHINESE, input)
  }

  isDate(input?: string | null): boolean {
    return this.matches(DATE, input)
  }

  /** Whether the text holds an IPv4 address. */
  isIP(input?: string | null): boolean {
    return this.matches(IP, input)
  }

  isPicture(filename?: string | null): boolean {
    return this.matches(PICTURE, filename)
  }

  convertFlowSize(size?: number | null): string {
    return registries.util.file.convertFileSize(size ?? 0)
  }

  getCurrentRoute(): RouteRecord {
    return routeOf(pageStack.top)
  }

  getSearchHistory(type: string): string[] {
    return this.store.get<string[]>(type) || []
  }

  /** Changes the given list, or without one the stored one. */
  putSearchHistory(type = '', newKeywords = '', searchHistory: string[] = []): string[] {
    const list = searchHistory?.length ? searchHistory : this.getSearchHistory(type)
    const present = list.findIndex((keywords) => String(keywords) === String(newKeywords))
    if (present >= 0) list.splice(present, 1)
    list.unshift(newKeywords)
    list.splice(MAX_HISTORY)
    this.store.set(type, list)
    return list
  }

  clearSearchHistory(type = ''): void {
    this.store.set(type, [])
  }

  /** Rejects without a reason: callers have a sentence of their own. */
  async download(url: string, options?: DownloadOptions, process?: Process): Promise<DownloadTask> {
    try {
      const { download } = await import('@/phone/downloader')
      return await download(url, options, { onProgress: process })
    } catch {
      throw undefined
    }
  }

  /** The address already holds a query. The callback hears the answer, or false after a failure. */
  upload(
    uploadUrl: string,
    imageUrl: string,
    callback?: UploadCallback,
    process?: Process,
    data?: Record<string, string>,
  ): Promise<void> {
    return this._upload(uploadUrl, imageUrl, '', callback, process, data)
  }

  async _upload(
    uploadUrl: string,
    imageUrl: string,
    code: string,
    callback?: UploadCallback,
    process?: Process,
    data?: Record<string, string>,
  ): Promise<void> {
    let answer: unknown
    try {
      answer = await registries.util.file._upload(uploadUrl, imageUrl, code, process, data)
    } catch {
      callback?.(false)
      return
    }
    const isList = Array.isArray(answer) && answer.length > 0
    callback?.(isList ? { filename: (answer as unknown[])[0], status: 'success' } : answer, code)
  }

  /** The callback hears the path of the smaller copy, or false. */
  async zipImage(url: string, callback?: (path: string | false) => void): Promise<void> {
    const path = await registries.util.file.zipImage(url).then(toRelativePath, () => false as const)
    callback?.(path)
  }

  /** Four different whole numbers from `start` up to, but without, `end`. */
  getRandomValues(start: number, end: number): number[] {
    const left = Array.from({ length: end - start }, (_, index) => start + index)
    return Array.from(
      { length: Math.min(PICKS, left.length) },
      () => left.splice(Math.floor(Math.random() * left.length), 1)[0],
    )
  }

  /** A signed 32-bit number as text. */
  hashCode(str?: string | null): string {
    let hash = 0
    for (let index = 0; index < (str?.length ?? 0); index++) {
      hash = (Math.imul(31, hash) + str!.charCodeAt(index)) | 0
    }
    return String(hash)
  }

  md5Str(str: string): string {
    return SparkMD5.hash(str)
  }

  /** The query of the page's address as it is written there. */
  getQueryParams(): Record<string, string | undefined>
  getQueryParams(key: string): string | undefined
  getQueryParams(key?: string) {
    const [, query = ''] = location.href.split('?')
    const pairs = query.split('&').filter(Boolean)
    const params = Object.fromEntries(pairs.map((pair) => pair.split('='))) as Record<
      string,
      string | undefined
    >
    return key ? params[key] : params
  }

  /** Notes the page as one from which the back key leaves the app. */
  bindQuit(view: string): void {
    this.currPage = view
    const stored = this.store.get<string[]>('route.path')
    this.store.set('route.path', stored && !stored.includes(view) ? [...stored, view] : [view])
  }

  androidMarket(pname: string): void {
    location.assign(`market://details?id=${pname}`)
  }

  iosAppstore(url: string): void {
    location.assign(`itms-apps://${url}`)
  }

  /** For a coloured page: the phone writes its time and signs in a light colour. */
  setStatusBarBackgroundLight(): void {
    setStatusBarStyle('light')
  }

  setStatusBarBackgroundDark(): void {
    setStatusBarStyle('dark')
  }
}
