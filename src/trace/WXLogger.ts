import { type HttpFailure, sendRequest } from '@/phone/http'
import { mainStore } from '@/phone/keyValueStore'
import { pageStack } from '@/phone/pages/pageStack'
import { readNetworkType, readSystemInfo } from '@/phone/systemInfo'
import type { Fields, TraceConfig } from './Base'
import { uniqueId } from './ids'
import { Reporter } from './Reporter'

interface PhoneTraceConfig extends TraceConfig {
  /** Takes the place of the reporter's own id of the phone. */
  uid?: string
  /** Who is signed in at the moment. */
  userId: () => number | null
}

interface AppOptions {
  onError?: (error: unknown, ...others: unknown[]) => unknown
}

const OWN_ID = 'PEMTRACE_STORAGE_MINIPROGRAM_WX_UID_KEY'
const MAX_NAME = 100

/** The reporter of the main app. */
export class WXLogger extends Reporter {
  private static instance?: WXLogger
  private readonly hasUser: boolean

  constructor(private readonly config: PhoneTraceConfig) {
    super(config)
    this.autoSetCommonInfo()
    this.initCommon()
    this.hasUser = config.userId() !== null
  }

  /** The one of the program. Only the first call makes it. */
  static singleton(config: PhoneTraceConfig): WXLogger {
    return (this.instance ??= new WXLogger(config))
  }

  static init(config: PhoneTraceConfig): WXLogger {
    return this.singleton(config)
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
    const uid = this.config.uid || mainStore.getItem(OWN_ID) || uniqueId()
    this.setCommonInfo({ uid })
    if (this.config.uid) return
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
  protected override commonInfo(): Fields {
    if (this.hasUser) this.initCommon()
    return {}
  }

  override getPage(): string | null {
    return super.getPage() ?? pageStack.top?.path ?? null
  }

  /** The same options, with an error hook that reports before it does what it did. */
  hookApp<Options extends AppOptions>(options: Options): Options {
    const onError = (error: unknown, ...others: unknown[]) => {
      try {
        this.error(typeof error === 'string' ? readErrorText(error) : error)
      } catch (failure) {
        console.warn('[pemtrace] error in hookApp:onError', failure)
      }
      return options.onError?.(error, ...others)
    }
    return { ...options, onError }
  }

  protected sendRequest(url: string, body?: Fields): void {
    const method = body ? 'POST' : 'GET'
    sendRequest({ method, url, body: body && JSON.stringify(body) }).catch(({ kind }: HttpFailure) =>
      console.warn('[pemtrace] sendRequest fail', kind),
    )
  }
}

/** An error that comes as text has its name on the first line and its message on the second. */
function readErrorText(text: string): { name: string; message: string; stack: string } {
  const [name, message] = text.includes('\n') ? text.split('\n') : ['', '']
  return { name: name.slice(0, MAX_NAME), message: message || text, stack: text }
}
