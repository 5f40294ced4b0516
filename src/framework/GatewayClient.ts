/*
 * Sends calls to the gateway by method name and reduces what comes back to either a resolved
 * answer or a rejection. A family adds its prefix and address, then the call passes through
 * `call`, which adds the fixed parameters, and `getJSON`, which adds session and spm code before
 * sending. Failures of the transport are first turned into an error record or the body text, and
 * `check` then puts answers and failures alike through `checkResponse`. The raw request methods
 * skip that last step, so their callers get the answer unread.
 */
import type { HttpFailure } from '@/phone/http'
import { type FormFields, type HttpAnswer, sendRequest } from '@/phone/http'
import { registries } from './registries'

/** As a rule a record; the bare answer "true" arrives as true. */
export interface GatewayResponse {
  /**
   * An answer without this field still resolves here; it is `BaseService` that treats the absence
   * as a failure and looks at `error_code`.
   */
  success?: boolean
  data?: unknown
  datalist?: unknown[]
  list?: unknown[]
  total?: number
  aggsData?: Record<string, unknown>
  error_code?: string | number
  /**
   * Anything but null or undefined marks a failure, even false, 0 or an empty text, which have no
   * code to pass on.
   */
  error_response?: { code: unknown; msg: string } | false | 0 | '' | null
}

/** What a failure found by the client is rejected with. `errorMessage` can stand in a toast. */
export interface ErrorResult {
  success: false
  data: string
  errorCode?: unknown
  errorName: string
  errorMessage?: string
}

export interface GatewayClientOptions {
  appKey: string
  /** Domain names whose error answers are read like any other answer. */
  apiDomains: string[]
  getTimeout: number
  /** Without one the app-wide limit holds. */
  postTimeout?: number
  /** Field names asked of the spread families when a caller asks for none. */
  spreadStyle?: 'camel'
  isUncached?: boolean
  /** What an `error_response` without any content becomes. */
  emptyError: { errorCode?: number; errorMessage?: string }
  /** Gets the method's name and whether it succeeded, never an address or an answer: both hold the session. */
  log?: (name: string, isSuccess: boolean) => void
}

type EndpointKey = 'serviceUrl' | 'basic' | 'tp' | 'th' | 'service'
type Family = (method: string, params?: FormFields, isAddRandom?: boolean) => Promise<GatewayResponse>

const PUT_TIMEOUT = 30_000
/**
 * Code and message by the kind of failure; a kind that is not listed gets 9005.
 */
const FAILURES = {
  timeout: [9001, '请求超时'],
  abort: [9003, '请求中断,请检查网络是否连接'],
  parseerror: [9004, '返回的数据解析失败'],
} as const

/**
 * The given fields are spread last and override the defaults, so the record has its full set of
 * keys even for an empty argument.
 */
function errorResult(fields: Partial<ErrorResult>): ErrorResult {
  return { success: false, data: '', errorCode: undefined, errorName: '', errorMessage: undefined, ...fields }
}

/** The one client of the gateway. It keeps nothing between calls: session and spm code are read anew for each. */
export class GatewayClient {
  readonly appKey: string

  constructor(private readonly options: GatewayClientOptions) {
    this.appKey = options.appKey
  }

  /**
   * The initialisers of the families only build functions. Options and addresses are read when a
   * family is called, so `registries.config` may be filled after the client is created.
   */
  readonly contactGroupApi = this.spreadFamily('customer.contactGroup.')
  /** The gateway's own names begin right behind this prefix: there is no point. */
  readonly contactTagApi = this.spreadFamily('customer.contactTag')
  readonly customerApi = this.spreadFamily('customer.contact.')
  readonly customerListApi = this.spreadFamily('customer.')
  readonly folderApi = this.spreadFamily('material.folder.')
  readonly usermtApi = this.spreadFamily('material.usermt.')
  readonly materialMktApi = this.spreadFamily('material.mkt.')
  readonly materialApi = this.spreadFamily('material.specimen.')
  readonly materialMainApi = this.spreadFamily('material.')
  readonly statsApi = this.spreadFamily('material.stats.')
  readonly cdrsApi = this.spreadFamily('material.cdrs.')
  readonly managerApi = this.spreadFamily('manage.')

  readonly tpApi: Family = (method, params, isAddRandom) =>
    this.rzkApi(this.endpoint('tp'), `tp.${method}`, params, isAddRandom)

  readonly basicApi: Family = (method, params, isAddRandom) =>
    this.rzkApi(this.endpoint('basic'), `basic.${method}`, params, isAddRandom)

  readonly pellorApi: Family = (method, params, isAddRandom) =>
    this.tamselBaseApi(this.endpoint('th'), `shop.assistant.${method}`, params, isAddRandom)

  /**
   * Takes no choice about the random parameter: `r` is added to every call of this family.
   */
  readonly serviceApi = (method: string, params?: FormFields): Promise<GatewayResponse> =>
    this.rzkApi(this.endpoint('service'), `boss.service.${method}`, params, true)

  private spreadFamily(prefix: string): Family {
    return (method, params, isAddRandom) =>
      this.spreadApi(this.endpoint('serviceUrl'), prefix + method, params, isAddRandom)
  }

  private endpoint(key: EndpointKey): string {
    return registries.config.url[key]
  }

  spreadApi(
    url: string,
    method: string,
    params?: FormFields,
    isAddRandom?: boolean,
  ): Promise<GatewayResponse> {
    // With no `spreadStyle` in the options, the request carries a style only if the caller gives
    // one.
    return this.call(url, `tamsel.drovane.spread.${method}`, params, isAddRandom, this.options.spreadStyle)
  }

  api(url: string, method: string, params?: FormFields, isAddRandom?: boolean): Promise<GatewayResponse> {
    return this.call(url, method, params, isAddRandom, 'underline')
  }

  tamselBaseApi(
    url: string,
    method: string,
    params?: FormFields,
    isAddRandom?: boolean,
  ): Promise<GatewayResponse> {
    return this.api(url, `tamsel.${method}`, params, isAddRandom)
  }

  rzkApi(url: string, method: string, params?: FormFields, isAddRandom?: boolean): Promise<GatewayResponse> {
    return this.api(url, `rzk.${method}`, params, isAddRandom)
  }

  private async call(
    url: string,
    method: string,
    params: FormFields | undefined,
    isAddRandom: boolean | undefined,
    style: string | undefined,
  ): Promise<GatewayResponse> {
    // Method and key stand behind the spread, so a caller cannot override them, whereas style and
    // format below give way to what the caller sent. The copy keeps the caller's record unchanged.
    const completed: FormFields = { ...params, method, app_key: this.appKey }
    if (!completed.style && style) completed.style = style
    if (!completed.format) completed.format = 'jsonOnly'
    return this.getJSON(url, completed, true, isAddRandom)
  }

  /** Completes and answers the record that it is given. */
  async mixParam(params: FormFields = {}, isAddRandom = false): Promise<FormFields> {
    // The current time makes the address differ from that of an earlier call.
    if (isAddRandom) params.r = Date.now()
    const spm = registries.context.spm()
    // A present spm code replaces one from the caller, while a session from the caller is kept.
    if (spm) params.spm = spm
    if (!params.session) params.session = registries.context.session() || 'no-session'
    return params
  }

  async getJSON(
    url: string,
    params?: FormFields,
    _isAddToken?: boolean,
    isAddRandom?: boolean,
  ): Promise<GatewayResponse> {
    // `mixParam` writes into its argument, so it gets a copy.
    const completed = await this.mixParam({ ...params }, isAddRandom)
    return this.check(url, completed, this.getRequest(url, completed))
  }

  async postJSON(
    url: string,
    params?: FormFields,
    _isAddToken?: boolean,
    isAddRandom?: boolean,
  ): Promise<GatewayResponse> {
    const completed = await this.mixParam({ ...params }, isAddRandom)
    return this.check(url, completed, this.postRequest(url, completed))
  }

  private async check(
    url: string,
    params: FormFields,
    answer: Promise<HttpAnswer>,
  ): Promise<GatewayResponse> {
    const name = String(params.method ?? new URL(url, location.href).pathname)
    try {
      // A failed transport goes through the same reading, because its reason may be a body text
      // with the gateway's own error in it. Both handlers belong to one `then`, so what the first
      // throws does not reach the second.
      const response = await answer.then(this.checkResponse, this.checkResponse)
      this.options.log?.(name, true)
      return response
    } catch (error) {
      this.options.log?.(name, false)
      throw error
    }
  }

  getRequest(url: string, params?: FormFields): Promise<HttpAnswer> {
    return this.send('GET', url, params, this.options.getTimeout)
  }

  postRequest(url: string, params?: FormFields): Promise<HttpAnswer> {
    return this.send('POST', url, params, this.options.postTimeout)
  }

  /**
   * Resolves with the body text as it came, without looking for a failure in it.
   */
  async putRequest(url: string, params?: FormFields): Promise<string> {
    return (await this.send('PUT', url, params, PUT_TIMEOUT)).data
  }

  private async send(
    method: 'GET' | 'POST' | 'PUT',
    url: string,
    params?: FormFields,
    timeout?: number,
  ): Promise<HttpAnswer> {
    try {
      // The `await` is needed: without it a rejection would pass by the `catch` below.
      return await sendRequest({ method, url, params, timeout, isUncached: this.options.isUncached })
    } catch (error) {
      const { answer, kind, message } = error as HttpFailure
      throw this.parseErrorResult(url, answer, kind, message)
    }
  }

  /** The error record of a failed transport, or the body text where the gateway's own words stand in it. */
  parseErrorResult(
    url: string,
    answer: Pick<HttpAnswer, 'statusCode' | 'data'> | undefined,
    kind: string,
    errorText: string,
  ): ErrorResult | string {
    if (kind === 'error' && answer) {
      const isOwnApi = this.options.apiDomains.some((domain) => url.includes(domain))
      // The text returned here is parsed later by `checkResponse`: status 500 with
      // `{"error_response":{"code":5,"msg":"m"}}` ends as `errorCode` 5.
      if (isOwnApi && [400, 406, 500].includes(answer.statusCode)) return answer.data
      return errorResult({
        data: answer.data,
        errorCode: answer.statusCode,
        errorName: kind,
        errorMessage: errorText,
      })
    }
    // The kind "error" without an answer also arrives here and, not being in the table, becomes
    // 9005.
    const [errorCode, errorMessage] = FAILURES[kind as keyof typeof FAILURES] ?? [9005, '请求异常']
    return errorResult({ data: answer?.data ?? '', errorCode, errorName: kind, errorMessage })
  }

  /** Takes whatever a transport settled with: an answer, its body text or an error record. */
  readonly checkResponse = async (outcome: unknown): Promise<GatewayResponse> => {
    const value = readValue(outcome)
    // Must come before the destructuring, which would throw a TypeError on null. It catches a body
    // of `null` as well as text that is not JSON.
    if (value == null) throw errorResult({ errorCode: 99999, errorMessage: '系统错误，响应的格式异常！' })
    const { error_response: error, success } = value as GatewayResponse
    if (error != null) {
      if (!error) throw errorResult(this.options.emptyError)
      throw errorResult({ errorCode: error.code, errorMessage: error.msg })
    }
    // Compares with the text, which is what a body of `"true"` in quotes parses to.
    if (value === 'true') return true as unknown as GatewayResponse
    if (value === 'false') throw false
    // Also throws on the error records made by `parseErrorResult`, unchanged, since they carry
    // `success: false`.
    if (success != null && !success) throw value
    return value as GatewayResponse
  }
}

/**
 * Text that cannot be parsed, an empty body included, becomes null, which the caller reports as
 * 99999. Values that are not text, such as error records, pass through.
 */
function readValue(outcome: unknown): unknown {
  const isAnswer = typeof outcome === 'object' && outcome !== null && 'statusCode' in outcome
  const value = isAnswer ? (outcome as HttpAnswer).data : outcome
  if (typeof value !== 'string') return value
  try {
    return JSON.parse(value) as unknown
  } catch {
    return null
  }
}
