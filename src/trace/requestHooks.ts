/*
 * Replaces the window's fetch and XMLHttpRequest with versions that report calls to one holder,
 * kept in module state together with the originals. The holder is asked for a name for each call,
 * and a call without one goes unreported. For the others a WatchedCall takes the time and reports
 * a failure directly, or a text answer after the holder has read it. Link headers are added on the
 * way, and their values come back as the ids of the report. Responses and errors still reach the
 * calling code.
 */
import { type Answer, isText, readJson } from './callAnswers'
import type { Call } from './Reporter'

/** A reporter that hears of the program's calls. */
export interface HookHolder {
  api(call: Call): void
  nameOfCall(address: string, isStrict: boolean): string | undefined
  linkHeaders(address: string): Record<string, string> | undefined
  /**
   * Undefined means that the call isn't reported. It may throw, which counts as undefined.
   */
  readAnswer(response: unknown, address: string): Answer | undefined
}

let holder: HookHolder | undefined
/**
 * Set exactly while the hooks are in place.
 */
let unhooked: { fetch: typeof fetch; XMLHttpRequest: typeof XMLHttpRequest } | undefined

export function holdHooks(reporter: HookHolder, isForce?: boolean): void {
  // The first reporter keeps the hooks until it releases them; another takes over only by force.
  if (holder && holder !== reporter && !isForce) return
  // A change of holder must not wrap again: each call would be reported twice, and the hooked
  // functions would be kept as the originals.
  if (!unhooked) {
    unhooked = { fetch: window.fetch, XMLHttpRequest: window.XMLHttpRequest }
    window.fetch = hookFetch(window.fetch)
    window.XMLHttpRequest = hookRequest()
  }
  holder = reporter
}

export function releaseHooks(reporter: HookHolder, isForce?: boolean): void {
  if (holder !== reporter && !isForce) return
  if (unhooked) Object.assign(window, unhooked)
  unhooked = undefined
  holder = undefined
}

/** One call that is under way. */
class WatchedCall {
  /**
   * The time runs from construction, so this is created right before the call is sent.
   */
  private readonly begin = Date.now()

  constructor(
    private readonly reporter: HookHolder,
    private readonly address: string,
    private readonly api: string,
    private readonly link: Record<string, string> = {},
  ) {}

  report(success: unknown, code: unknown, msg: unknown): void {
    const { begin, api, link } = this
    const ids = { traceId: link['PmTrace-TraceID'], sid: link['PmTrace-SessionID'] }
    this.reporter.api({ api, success, time: Date.now() - begin, code, msg, begin, ...ids })
  }

  reportAnswer(status: number, text: string): void {
    let answer: Answer | undefined
    try {
      answer = this.reporter.readAnswer(readJson(text), this.address)
    } catch {
      // The program's own reading of an answer is no reason to disturb the call.
    }
    // An answer with code 0 and no word of success, under status 200, is reported as a success
    // with code 200.
    if (answer) this.report(answer.success ?? true, answer.code || status, answer.msg)
  }
}

/** The headers that the call carries in the end: what the caller has set stays. */
function addHeaders(
  input: RequestInfo | URL,
  init: RequestInit | undefined,
  link?: Record<string, string>,
): [init: RequestInit | undefined, link?: Record<string, string>] {
  const isRequest = input instanceof Request
  // A fetch of a bare address without options gets no headers, and its report therefore no ids.
  if (!link || (!init && !isRequest)) return [init]
  try {
    // Headers in the options replace those of a Request, so the Request's own must be copied in or
    // they would be lost.
    const headers = new Headers(init?.headers ?? (isRequest ? input.headers : undefined))
    for (const [name, value] of Object.entries(link)) if (!headers.has(name)) headers.set(name, value)
    // Read back after merging: if the caller had set a trace id, the report names that one.
    const carried = Object.keys(link).map((name) => [name, headers.get(name)!])
    return [{ ...init, headers }, Object.fromEntries(carried)]
  } catch (error) {
    console.warn(`[trace] fetch failed to set header, exception is :\n${error}`)
    return [init]
  }
}

/** A library that has kept the hooked function goes on calling it after the hooks are released. */
const hookFetch =
  (original: typeof fetch): typeof fetch =>
  async (input, init) => {
    // The browser's fetch must be called on the window.
    const send = (options = init) => original.call(window, input, options)
    const request = input instanceof Request ? input : undefined
    // A no-cors response hides its status as 0 and would look like a failure, and a HEAD response
    // has no body to read. Options win over the Request, as in fetch itself.
    const isQuiet =
      (init?.method ?? request?.method)?.toUpperCase() === 'HEAD' ||
      (init?.mode ?? request?.mode) === 'no-cors'
    const address = request?.url ?? String(input)
    const name = isQuiet ? undefined : holder?.nameOfCall(address, true)
    if (!holder || !name) return send()

    const [options, link] = addHeaders(input, init, holder.linkHeaders(address))
    const call = new WatchedCall(holder, address, name, link)
    try {
      const response = await send(options)
      if (!response.ok) call.report(false, response.status || 404, response.statusText)
      else if (isText(response.headers.get('Content-Type'))) {
        // A body can be read only once, so the caller keeps the original. The reading isn't
        // awaited and doesn't hold the response back.
        const copy = response.clone()
        copy.text().then(
          (text) => call.reportAnswer(response.status, text),
          () => {},
        )
      }
      return response
    } catch (error) {
      // No response came at all, so the error's name, such as "TypeError", serves as the code. The
      // error is thrown on for the caller to handle.
      const { name: code, message } = error as Error
      call.report(false, code || 'Error', message)
      throw error
    }
  }

function hookRequest(): typeof XMLHttpRequest {
  return class extends XMLHttpRequest {
    private address = ''
    private api?: string
    private link?: Record<string, string>

    override open(method: string, url: string | URL, ...others: unknown[]): void {
      this.address = String(url)
      this.api = holder?.nameOfCall(this.address, false)
      const open = super.open as (...values: unknown[]) => void
      open.call(this, method, url, ...(others.length > 0 ? others : [true]))
      // Headers can be set only once the request is open.
      this.link = holder?.linkHeaders(this.address)
      for (const [name, value] of Object.entries(this.link ?? {})) this.setRequestHeader(name, value)
    }

    override send(body?: Document | XMLHttpRequestBodyInit | null): void {
      // The listener must be there before sending, as a synchronous request ends inside send. It
      // runs once because the same object may be opened and sent again.
      if (holder && this.api) {
        const call = new WatchedCall(holder, this.address, this.api, this.link)
        this.addEventListener('loadend', () => this.tell(call), { once: true })
      }
      super.send(body)
    }

    private tell(call: WatchedCall): void {
      // Errors, aborts and timeouts end here too, with status 0, and are reported as "FAILED". The
      // text may be read only where responseType is empty or "text"; other types count as
      // successes with their status alone.
      const { status, statusText, responseType } = this
      if (status < 200 || status > 299) call.report(false, status || 'FAILED', statusText)
      else if (!isText(this.getResponseHeader('Content-Type'))) return
      else if (responseType && responseType !== 'text') call.report(true, status, '')
      else call.reportAnswer(status, this.responseText)
    }
  }
}
