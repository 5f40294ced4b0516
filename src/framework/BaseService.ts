import { bus } from './bus'
import type { GatewayResponse } from './GatewayClient'
import { registries } from './registries'

export interface OutputResult<T> {
  data: T
  total?: number
  aggs: Record<string, unknown>
}

/** Changes one record in place; what it returns is not used. */
export type RecordFilter = ((record: never) => unknown) | null

/** The base of every service: makes a gateway call into what a page wants, and shows nothing itself. */
export class BaseService {
  readonly request = registries.request
  readonly config = registries.config
  readonly context = registries.context
  readonly storage = registries.storage
  readonly service = registries.service
  readonly util = registries.util
  readonly const = registries.const
  readonly dao = registries.dao

  /** For record filters, which run without an instance. */
  static getBaseInstance(): BaseService {
    return new BaseService()
  }

  /** Resolves with the payload alone. */
  async output<T>(promise: Promise<GatewayResponse>, filterDataFunc?: RecordFilter): Promise<T> {
    const envelope = await this.successOf(promise, filterDataFunc)
    return (envelope.data || envelope.datalist || envelope.list || envelope.total) as T
  }

  /** Resolves with the payload, the number of all matching records and the aggregations. */
  async outputResult<T>(
    promise: Promise<GatewayResponse>,
    filterDataFunc?: RecordFilter,
  ): Promise<OutputResult<T>> {
    const { data, datalist, list, total, aggsData } = await this.successOf(promise, filterDataFunc)
    return { data: (data || datalist || list) as T, total, aggs: aggsData || {} }
  }

  async outputWithDefault<T, D = null>(
    promise: Promise<GatewayResponse>,
    filterDataFunc?: RecordFilter,
    defaults: D = null as D,
  ): Promise<T | D> {
    try {
      return await this.output<T>(promise, filterDataFunc)
    } catch (error) {
      console.error('[error]:接口请求失败', error)
      return defaults
    }
  }

  private async successOf(
    promise: Promise<GatewayResponse>,
    filter?: RecordFilter,
  ): Promise<GatewayResponse> {
    const session = this.context.session()
    const answer = await promise
    if (!answer?.success) {
      // Only an answer without `success` says that the session has ended; a failed envelope never comes here.
      // The person may have signed in again while a call of the former session was under way.
      const isPresent = session === this.context.session()
      if (isPresent && String(answer?.error_code) === '1088') bus.emit('login')
      throw answer
    }
    this.filterResult(answer, filter)
    return answer
  }

  resolveResult<T>(data: T): Promise<T> {
    return Promise.resolve(data)
  }

  rejectResult(data: unknown): Promise<never> {
    return Promise.reject(data)
  }

  /** A payload in `list` is never filtered. */
  filterResult(result: GatewayResponse, filterDataFunc?: unknown): void {
    if (typeof filterDataFunc !== 'function') return
    if (result.datalist) this.filterDatalist(result.datalist, filterDataFunc as RecordFilter)
    else if (result.data) filterDataFunc.call(this, result.data)
  }

  filterDatalist<T>(list: T[], filterDataFunc: RecordFilter): T[] {
    for (const record of list) filterDataFunc?.call(this, record as never)
    return list
  }

  filterData<T>(record: T): T {
    return record
  }
}
