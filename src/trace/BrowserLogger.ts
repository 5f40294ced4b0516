import { nameOf, withoutQueries } from './addresses'
import type { Fields, TraceConfig } from './Base'
import { readCookieId, screenInfo, whenLoaded } from './browser'
import { type Answer, parseResponse } from './callAnswers'
import { holdHooks, type HookHolder, releaseHooks } from './requestHooks'
import { measureLoad, measureResources } from './loadTimes'
import { observePaint } from './meaningfulPaint'
import { Reporter } from './Reporter'
import { parseHash, ROUTE_CHANGE, watchHistory } from './routes'

/** A pattern whose matches are replaced, a pattern whose first match goes, or an operation. */
export type NameRule = [RegExp, string] | RegExp | ((name: string) => string)

export interface BrowserTraceConfig extends TraceConfig {
  /** Without one the browser is known by a cookie. */
  uid?: string | null
  ignoreUrlPath?: NameRule[]
  ignoreApiPath?: NameRule[]
  ignoreUrlCase?: boolean
  /** Calls are not watched. */
  disableHook?: boolean
  autoSendPv?: boolean
  /** Routes count as pages. */
  enableSPA?: boolean
  /** Calls of the own origin carry the ids of this run. */
  enableLinkTrace?: boolean
  sendResource?: boolean
  useFmp?: boolean
  parseHash?: (uri: string) => string
  parseResponse?: (response: unknown, address: string) => Answer | undefined
}

const defaults = {
  uid: null,
  ignoreUrlPath: [
    [/\/([a-z\-_]+)?\d{2,20}/g, '/$1**'],
    [/\/$/, ''],
  ] as NameRule[],
  ignoreApiPath: [[/(\w+)\/\d{2,}/g, '$1']] as NameRule[],
  ignoreUrlCase: true,
  disableHook: false,
  autoSendPv: true,
  enableSPA: false,
  enableLinkTrace: false,
  sendResource: true,
  parseHash,
  parseResponse,
}

/** A page goes away with several events, which come one after the other. */
const SAME_END = 200
const PAGE_VIEW_WAIT = 10
const PAINT_TIME = 10_000
/** The browser lets only small bodies outlive the page. */
const MAX_LASTING_BODY = 20_000

const commands = [
  ...(['error', 'api', 'speed', 'sum', 'avg', 'percent'] as const),
  ...(['custom', 'msg', 'setPage', 'setConfig'] as const),
]
type Command = [name: string, ...values: unknown[]]

const applyRules = (name: string, rules: NameRule[] = []) =>
  rules.reduce((text, rule) => {
    if (typeof rule === 'function') return rule(text)
    return rule instanceof RegExp ? text.replace(rule, '') : text.replace(...rule)
  }, name)

const freshHealth = () => ({ errcount: 0, apisucc: 0, apifail: 0 })

/** The reporter of a program that runs as a web page. */
export class BrowserLogger extends Reporter implements HookHolder {
  /** Gets the page's uncaught errors. */
  private static errorReceiver?: BrowserLogger

  declare protected readonly _conf: BrowserTraceConfig
  private readonly _initialPage: BrowserTraceConfig['page']
  private _health = freshHealth()
  private _lastUnload = 0
  private prevPage = ''
  private pageView?: ReturnType<typeof setTimeout>
  private isFollowing = false

  constructor(config: BrowserTraceConfig) {
    super({ ...defaults, ...config })
    this._initialPage = config.page
    this.bindHashChange(!!this._conf.enableSPA)
    // A frame that is taken away only hides.
    for (const end of ['beforeunload', 'pagehide']) addEventListener(end, () => this.handleUnload())
    this.activeErrHandler()
    if (!this._conf.disableHook) this.addHook()
    if (this._conf.useFmp) {
      observePaint(this._startTime, PAINT_TIME, (fmp) => this.sendPerformance(fmp ? { fmp } : {}))
    }
  }

  /** The one of the program. Only the first call makes it. */
  static singleton(config: BrowserTraceConfig, prePipe?: Command | Command[]): BrowserLogger {
    if (window.__hasInitTrace) return window.__ft as BrowserLogger
    const logger = new BrowserLogger(config)
    window.__ft = logger
    if (prePipe) logger.pipe = prePipe
    if (logger._conf.autoSendPv) logger.sendPV()
    if (logger._conf.sendResource) logger.sendResources()
    window.__hasInitTrace = true
    return logger
  }

  /** A further one, for a part of the page that reports by itself. */
  createInstance(config: Partial<BrowserTraceConfig>): BrowserLogger {
    const { pid, imgUrl } = this._conf
    const logger = new BrowserLogger({ pid, imgUrl, ...config })
    if (config.page) logger.sendPV()
    return logger
  }

  protected override onReady(callback: () => void): void {
    whenLoaded(callback)
  }

  private userId(): string | null {
    return this._conf.uid || readCookieId()
  }

  protected override commonInfo(): Fields {
    return { ...screenInfo, uid: this.userId() }
  }

  /** With `isLoaded`, the name of the page that was loaded, whatever it shows by now. */
  override getPage(isLoaded?: unknown): string | null {
    const page = isLoaded ? this._initialPage : (this._conf.page ?? this._initialPage)
    if (page) return typeof page === 'function' ? page() : page
    const address = location.host + location.pathname
    return applyRules(this._conf.ignoreUrlCase ? address.toLowerCase() : address, this._conf.ignoreUrlPath)
  }

  protected override loadedPage(): string | null {
    return this.getPage(true)
  }

  /** Another page stands here now. Only an `isSend` of false reports nothing of it. */
  override setPage(name: string, isSend?: boolean): void {
    if (isSend !== false) {
      if (!name || name === this.prevPage) return
      clearTimeout(this.pageView)
      this.handleUnload()
      this.resetSession()
      this.pageView = setTimeout(() => this.sendPV(), PAGE_VIEW_WAIT)
    }
    this.prevPage = name
    this._conf.page = name
  }

  override setConfig(config: Partial<BrowserTraceConfig>, isDo?: boolean): void {
    const { disableHook, enableSPA } = this._conf
    super.setConfig(config)
    if (isDo) return
    if (this._conf.disableHook !== disableHook) {
      if (this._conf.disableHook) this.removeHook()
      else this.addHook()
    }
    if (this._conf.enableSPA !== enableSPA) this.bindHashChange(!!this._conf.enableSPA)
  }

  private readonly onHash = () => this.setPage(this.routeOf(location.hash))
  private readonly onRoute = (event: Event) => this.setPage(this.routeOf((event as CustomEvent).detail))
  private readonly routeOf = (uri: string) => this._conf.parseHash!(uri)

  /** Follows the routes of a program that is one page for the browser. */
  private bindHashChange(isEnableSPA: boolean): void {
    if (isEnableSPA === this.isFollowing) return
    this.isFollowing = isEnableSPA
    if (isEnableSPA) {
      watchHistory()
      addEventListener('hashchange', this.onHash)
      addEventListener(ROUTE_CHANGE, this.onRoute)
      this.setPage(this.routeOf(location.hash), false)
    } else {
      removeEventListener('hashchange', this.onHash)
      removeEventListener(ROUTE_CHANGE, this.onRoute)
    }
  }

  /** The page ends: what waits leaves now. */
  private handleUnload(): void {
    if (Date.now() - this._lastUnload < SAME_END) return
    this._lastUnload = Date.now()
    this.sendHealth()
    this.sendSpeed()
    this.clear()
  }

  sendPV(): void {
    this.onReady(() => {
      const uid = this.userId()
      if (!uid) return
      this._log('pv', {
        uid,
        dt: document.title,
        dl: withoutQueries(location.href),
        dr: withoutQueries(document.referrer),
        dpr: (devicePixelRatio || 1).toFixed(2),
        de: (document.characterSet || '').toLowerCase(),
        ul: document.documentElement.lang,
        begin: Date.now(),
      })
    })
  }

  sendHealth(): void {
    const now = Date.now()
    const healthy = this._health.errcount === 0 ? 1 : 0
    this._log('health', { ...this._health, healthy, begin: now, stay: now - this.sBegin }, 1)
    this._health = freshHealth()
  }

  protected override beforeSend(t: 'error' | 'api', { success }: Fields): void {
    this._health[t === 'error' ? 'errcount' : success ? 'apisucc' : 'apifail']++
  }

  sendPerformance(args: Fields = {}): void {
    this.onReady(() => {
      const times = measureLoad()
      if (!times) return
      this._log('perf', { ...times, page: this.loadedPage(), ...args }, this._conf.sample)
    })
  }

  sendResources(args: Fields = {}): void {
    this.onReady(() => {
      const resources = measureResources()
      if (!resources) return
      const dl = withoutQueries(location.href)
      this._log('res', { ...resources, page: this.loadedPage(), dl, ...args }, this._conf.sample)
    })
  }

  activeErrHandler(isDo?: boolean): void {
    if (isDo || !BrowserLogger.errorReceiver) BrowserLogger.errorReceiver = this
  }

  static receiveError(event: ErrorEvent | PromiseRejectionEvent): void {
    this.errorReceiver?.errorHandler(event)
  }

  errorHandler(event: ErrorEvent | PromiseRejectionEvent): void {
    if (!('reason' in event)) this.error(event.error ?? new Error(event.message), event)
    // A call without a connection is no fault of the program.
    else if (event.reason instanceof Error && !/failed[\w\s]+fetch/i.test(event.reason.message)) {
      this.error(event.reason)
    }
  }

  /** Takes over the program's calls, unless another reporter has them. */
  addHook(isForce?: boolean): void {
    holdHooks(this, isForce)
  }

  removeHook(_isDo?: boolean, isForce?: boolean): void {
    releaseHooks(this, isForce)
  }

  /** For the request hooks. Nothing for a call that is not reported. */
  nameOfCall(address: string, isStrict: boolean): string | undefined {
    if (!address || this.isCollector(address)) return undefined
    if (isStrict && /\.(png|gif)/.test(address)) return undefined
    return applyRules(nameOf(address), this._conf.ignoreApiPath)
  }

  /** For the request hooks: the headers by which the gateway can follow a call of the own origin. */
  linkHeaders(address: string): Record<string, string> | undefined {
    const { enableLinkTrace, pid = '' } = this._conf
    if (!enableLinkTrace || new URL(address, location.href).origin !== location.origin) return undefined
    return { ...this.getTraceId(), ...this.getSessionId(), 'PmTrace-pAppName': pid }
  }

  /** For the request hooks. */
  readAnswer(response: unknown, address: string): Answer | undefined {
    return this._conf.parseResponse!(response, address)
  }

  /** Commands by name, one or a list of them. Others than the known ones are passed over. */
  set pipe(input: Command | Command[]) {
    try {
      const list = (Array.isArray(input[0]) ? input : [input]) as Command[]
      for (const [name, ...values] of list) {
        const command = commands.find((known) => known === name)
        if (command) (this[command] as (...values: unknown[]) => void)(...values)
      }
    } catch (error) {
      console.warn('[trace] error in sendPipe', error)
    }
  }

  /** The answer of another origin could not be read anyway. */
  protected sendRequest(url: string, fields?: Fields): void {
    const body = fields && JSON.stringify(fields)
    const request: RequestInit = body
      ? { method: 'POST', headers: { 'Content-Type': 'text/plain' }, body }
      : { method: 'HEAD' }
    const keepalive = !body || body.length < MAX_LASTING_BODY
    fetch(url, { ...request, mode: 'no-cors', keepalive }).catch(() => {})
  }
}

declare global {
  interface Window {
    BrowserLogger: typeof BrowserLogger
    /** The reporter. Until this file has loaded, what the page wants of it. */
    __ft?: BrowserLogger | { config: BrowserTraceConfig; pipe?: Command | Command[] }
    __hasInitTrace?: boolean
  }
}

window.BrowserLogger = BrowserLogger
addEventListener('error', (event) => BrowserLogger.receiveError(event))
addEventListener('unhandledrejection', (event) => BrowserLogger.receiveError(event))
if (window.__ft && 'config' in window.__ft) BrowserLogger.singleton(window.__ft.config, window.__ft.pipe)
