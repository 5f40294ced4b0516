import { type HttpFailure, sendRequest } from '@/phone/http'
import { mainStore } from '@/phone/keyValueStore'
import { pageStack } from '@/phone/pages/pageStack'
import { readNetworkType, readSystemInfo } from '@/phone/systemInfo'
import type { Fields, TraceConfig } from './Base'
import { uniqueId } from './ids'
import { Reporter } from './Reporter'

interface PhoneTraceConfig extends TraceConfig {
  /** Who is signed in at the moment. */
  userId: () => number | null
}

const OWN_ID = 'PEMTRACE_STORAGE_MINIPROGRAM_WX_UID_KEY'

/** The reporter of the main app. */
export class WXLogger extends Reporter {
  private readonly hasUser: boolean

  constructor(protected override readonly config: PhoneTraceConfig) {
    super(config)
    this.autoSetCommonInfo()
    this.initCommon()
    this.hasUser = config.userId() !== null
  }

  autoSetCommonInfo(): void {
    this.setCommonInfo({ app: 'mini_wx' })
    this.autoSetSystemInfo()
    this.autoSetNetworkType()
    this.autoSetUid()
  }

  autoSetSystemInfo(): void {
    const { screenWidth, screenHeight, pixelRatio, language } = readSystemInfo()
    // The app has the whole screen.
    const size = `${screenWidth}x${screenHeight}`
    this.setCommonInfo({ sr: size, vp: size, dpr: pixelRatio, ul: language })
  }

  autoSetNetworkType(): void {
    const ct = readNetworkType()
    if (ct) this.setCommonInfo({ ct })
  }

  /** The reporter's own id of this phone, for as long as nobody is signed in. */
  autoSetUid(): void {
    const uid = mainStore.getItem(OWN_ID) || uniqueId()
    this.setCommonInfo({ uid })
    try {
      mainStore.setItem(OWN_ID, uid)
    } catch (error) {
      console.warn('[pemtrace] error in autoSetUid', (error as Error).name)
    }
  }

  initCommon(): void {
    const id = this.config.userId()
    if (id) this.setCommonInfo({ uid: `uid_${id}`, app: 'app' })
  }

  /** Somebody else may have signed in since the start. A run that began without a user stays without one. */
  protected override common(): Fields {
    if (this.hasUser) this.initCommon()
    return super.common()
  }

  /** Pages tell when they come and go; nothing is recorded of it. */
  pageShow(): void {}

  pageHide(): void {}

  protected getPage(): string | null {
    return pageStack.top?.path ?? null
  }

  /** Nobody waits for the collector's answer. */
  protected sendRequest(url: string, body?: Fields): void {
    const method = body ? 'POST' : 'GET'
    sendRequest({ method, url, body: body && JSON.stringify(body) }).catch(({ kind }: HttpFailure) =>
      console.warn('[pemtrace] sendRequest fail', kind),
    )
  }
}
