import type { ComponentPublicInstance } from 'vue'
import { type PageAnimation, pageStack } from '@/phone/pages/pageStack'
import type { SystemInfo } from '@/phone/systemInfo'
import { bus } from './bus'
import { failureText } from '@/phone/network'
import { errorText } from './errorText'
import type { EventName, Payload } from './events'
import { PAGE_FAILED, routeOf } from './navigation'
import { pageAccess } from './pageAccess'
import type { AnyPage, OpeningParams, RawParams, ResultOf, TrialPath } from './pages'
import { registries } from './registries'
import { pathOf } from './routes'

const DESIGN_WIDTH = 750
const DATE_UNITS = { year: '年', month: '月', day: '日', hour: '时', minute: '分', second: '秒' }

/** What a material record says of how it is opened. */
export interface OpenableMaterial {
  id?: number
  isFileTypeOl?: boolean
  isVideo?: boolean
  isLive?: boolean
  preview?: boolean
  /** It has changed since the person looked at it last. */
  updated?: boolean
}

const LIVE = '/pages/live/live'
const DESIGN = '/pages/material/detail'
const VIDEO = '/pages/material/video-detail'
const DOCUMENT = '/pages/material/file-detail'

function detailPathOf({ isFileTypeOl, isLive, isVideo }: OpenableMaterial): string {
  if (isFileTypeOl) return isLive ? LIVE : DESIGN
  return isVideo ? VIDEO : DOCUMENT
}

type Instance = ComponentPublicInstance

async function openFrom(page: Instance, path: string, params: RawParams, animate?: PageAnimation) {
  if (!pageAccess.canOpen(path)) throw new Error(`page "${path}" is not there`)
  if (page.$.vnode.props?.onBeforeOpenNewPage) page.$emit('beforeOpenNewPage')
  await pageAccess.open(path, params, animate)
}

/** How pages are opened: a misspelt page or parameter doesn't pass the type check. */
interface OpeningMethods {
  /**
   * Opens a page by its route name or path. It tells the person itself when that fails, so a caller may
   * leave the rejection alone. It belongs to the component: taken out of it, it doesn't pass the type check.
   */
  open<Page extends AnyPage>(
    this: object,
    page: Page,
    ...params: OpeningParams<Page, [animate?: PageAnimation]>
  ): Promise<void>
  goto<Page extends AnyPage>(this: object, page: Page, ...params: OpeningParams<Page>): Promise<void>
  router<Page extends AnyPage>(this: object, page: Page, ...params: OpeningParams<Page>): Promise<void>
  /**
   * Opens a page for what it hands back: unlike `returnResult`, only the asker gets it. Resolves without a
   * value when the person just leaves the page, and when it could not be opened, of which he has been told.
   */
  askPage<Page extends AnyPage>(
    page: Page,
    ...params: OpeningParams<Page>
  ): Promise<Partial<ResultOf<Page>> | undefined>
  callEvent<Name extends EventName>(event: Name, ...payload: Payload<Name, [isBroadcast?: boolean]>): void
}

/** The methods of every page and component. */
export const pageMethods = {
  errorText,
  failureText,

  open(this: Instance, path: string, params: RawParams = {}, animate?: PageAnimation): Promise<void> {
    const opening = openFrom(this, pathOf(path), params, animate)
    opening.catch(() => {})
    return opening
  },

  async askPage(path: string, params: RawParams = {}): Promise<RawParams | undefined> {
    if (!pageAccess.canOpen(pathOf(path))) return undefined
    return pageAccess.ask(pathOf(path), params).catch(() => undefined)
  },

  /** For whoever lets a person do something before the page opens. False when it can't come, which he has been told. */
  async fetchPage(path: AnyPage): Promise<boolean> {
    if (!pageAccess.canOpen(pathOf(path))) return false
    try {
      await pageStack.fetch(pathOf(path))
      return true
    } catch {
      registries.util.ui.toast(PAGE_FAILED)
      return false
    }
  },

  goto(this: Instance, path: string, params?: RawParams): Promise<void> {
    return this.open(path as TrialPath, params)
  },

  router(this: Instance, path: string, params?: RawParams): Promise<void> {
    return this.open(path as TrialPath, { ...params, routeType: 'router' })
  },

  /** Leaves the page and hands the result to the pages below. */
  goBack(this: Instance, params?: RawParams): void {
    const { beforeBack } = this.$options
    const leave = () => pageAccess.close(params ?? {})
    if (beforeBack) beforeBack.call(this, leave)
    else if (!this.$isFirstPage) leave()
  },

  /** Asked by a page: no other one lies over it, and it hasn't been closed. */
  isInFront(this: Instance): boolean {
    return routeOf(pageStack.top) === this.$currentRoute
  },

  /** Leaves the page in front as the phone's back key does. */
  leavePage(result?: RawParams): void {
    pageStack.top?.onBackKey?.()
    pageAccess.close(result)
  },

  getParam(this: Instance, key?: string): unknown {
    return key ? this.$originalParams?.[key] : this.$originalParams
  },

  /** With `isBroadcast` an event of the designer is raised in the main app instead. */
  callEvent(event: EventName, params?: unknown, _isBroadcast?: boolean): void {
    bus.emit(event, params as never)
  },

  /** Opens a material on the page for its kind, and resolves with whether that opens. Why not, the person has been told. */
  async openMaterialDetail(
    this: Instance,
    material: OpenableMaterial,
    type?: string,
    animate?: PageAnimation,
  ): Promise<boolean> {
    const path = detailPathOf(material)
    if (!pageAccess.canOpen(path)) return false
    const { service, util } = registries
    let params: RawParams = { material, type }
    if (path === LIVE || path === VIDEO) {
      const { moves } = pageStack
      const hasGone = () => moves !== pageStack.moves
      try {
        const fresh = await service.material.getById(material.id!)
        params = { material: path === LIVE && material.preview ? { ...fresh, preview: true } : fresh }
      } catch (failure) {
        if (!hasGone()) util.ui.toast(errorText(failure))
        return false
      }
      if (hasGone()) return false
    } else if (path === DOCUMENT) {
      service.material.removeLocalMaterial()
    }
    try {
      await this.open(path as TrialPath, params, animate)
    } catch {
      return false
    }
    material.updated = false
    return true
  },

  formatDate(type: string, value: string | number): string | undefined {
    return type in DATE_UNITS ? value + DATE_UNITS[type as keyof typeof DATE_UNITS] : undefined
  },

  getSetting(): Record<string, unknown> {
    return registries.context.settings()
  },

  processImg(url?: string): string {
    return registries.util.image.getVideoCover(
      url,
      ',w_300,h_300',
      registries.config.system.ossImgStyle.smallPic,
    )
  },

  processBannerImg(url?: string): string {
    return registries.util.image.getVideoCover(url, ',h_700', registries.config.system.ossImgStyle.bannerPic)
  },

  /** Design pixels, 750 across the screen, in pixels. */
  $convert(this: Instance, length: number): number {
    return (length * this.systemInfo.screenWidth) / DESIGN_WIDTH
  },
}

/**
 * The values of every page and component. A page that sets one of the first three has it among its own
 * data too, or its screen would not follow; until then it can't be assigned.
 */
export function pageValues(systemInfo: SystemInfo) {
  return {
    isProduction: true as boolean,
    isGroupAdmin: false as boolean,
    ossWebp: '' as string,
    get $currentRoute() {
      return routeOf(pageStack.top)
    },
    systemInfo,
    get safeArea() {
      return systemInfo.safeAreaInsets
    },
    get isIos() {
      return systemInfo.platform === 'ios'
    },
    get isAndroid() {
      return systemInfo.platform === 'android'
    },
    get isPhoneFullscreen() {
      return /iPhone (X|11)/.test(systemInfo.model)
    },
    get $isFirstPage() {
      return pageStack.pages.length === 1
    },
    get $ratio() {
      return systemInfo.pixelRatio
    },
    get platformClass() {
      return `vy-${systemInfo.platform}`
    },
  }
}

type PlainMethods = Omit<typeof pageMethods, keyof OpeningMethods>
type PageMethods = OpeningMethods & {
  [Name in keyof PlainMethods]: OmitThisParameter<PlainMethods[Name]>
}
type PageValues = Omit<Readonly<ReturnType<typeof pageValues>>, '$currentRoute'>

declare module 'vue' {
  interface ComponentCustomProperties extends PageMethods, PageValues {}
}
