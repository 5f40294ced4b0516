import { createReadStream } from 'node:fs'
import { Readable } from 'node:stream'
import type { Database } from 'better-sqlite3'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { callerAddress } from './callerAddress'
import { Failure } from './failure'
import type { FileStore } from './files/FileStore'
import { Params } from './params'
import { deviceGroup } from './store/devices'
import { findGuest, findSessionUser } from './store/sessions'

/** What a method that anybody may call gets to know. */
export interface OpenCall {
  db: Database
  files: FileStore
  params: Params
  /** Where the caller reaches the gateway, such as "http://127.0.0.1:8080". */
  origin: string
  /** See `callerAddress`. */
  from: string
}

export interface Caller {
  /** The session's user: the only one who acts, whatever the parameters name. */
  uid: number
  /** The group that the app shows as the current one. Unchecked: see `groupInPlay`. */
  currentGroup?: number
}

export interface Call extends OpenCall, Caller {
  /** He reads a shared link without an account. */
  isGuest?: boolean
}

/** A list goes into `datalist`, a count into `total`, everything else into `data`; `{}` means nothing found. */
export interface Answer {
  data?: unknown
  datalist?: unknown[]
  total?: number
  aggsData?: Record<string, number>
  /** The path of a long text that belongs into the record of `data`, as its `source`. */
  source?: string
  /** Groups and memberships are camelCase in every style: their readers know one spelling only. */
  keepNames?: boolean
}

export type Handler<C> = (call: C) => Answer | Promise<Answer>

/** Methods by the last part of their wire name. Guests may call what is marked for them, and nothing else. */
export type Methods = Record<
  string,
  Handler<Call> | { alsoForGuests: Handler<Call> } | { withoutSession: Handler<OpenCall> }
>

/** `methods` go by their full wire names. */
export function serveCalls(
  server: FastifyInstance,
  db: Database,
  files: FileStore,
  methods: Map<string, Methods[string]>,
) {
  server.route({
    method: ['GET', 'POST'],
    url: '/gateway/api',
    errorHandler: answerUnreadable,
    onRequest: async (_request, reply) =>
      void reply.headers({ 'Cache-Control': 'no-store', 'Content-Type': 'application/json; charset=utf-8' }),
    handler: (request) => answer(request),
  })

  function answer(request: FastifyRequest) {
    const params = readParams(request)
    const name = params.text('method', '')
    return envelope(name, params, () => {
      const method = methods.get(name)
      if (!method)
        throw name ? new Failure(`未知的接口：${name}`, '404') : new Failure('缺少参数 method', '404')

      const call = { db, files, params, ...waysOf(request) }
      if ('withoutSession' in method) return method.withoutSession(call)
      if ('alsoForGuests' in method) {
        const guest = findGuest(db, params.text('session', ''))
        const caller = guest === undefined ? signedIn(request, db, params) : { uid: guest, isGuest: true }
        return method.alsoForGuests({ ...call, ...caller })
      }
      return method({ ...call, ...signedIn(request, db, params) })
    })
  }
}

/** The app reads the message of an answer with status 200 only. */
export function answerUnreadable(error: unknown, _request: FastifyRequest, reply: FastifyReply) {
  const isTooLarge = (error as { statusCode?: number }).statusCode === 413
  reply.code(200).send(failed(isTooLarge ? tooLarge() : new Failure('请求格式有误')))
}

/** Routes that answer with a status take this one. */
export const tooLarge = () => Object.assign(new Failure('提交的内容过大', '413'), { statusCode: 413 })

/** Whatever happens becomes an answer that the app understands. */
export async function envelope(name: string, params: Params, work: () => Answer | Promise<Answer>) {
  try {
    return succeeded(await work(), params)
  } catch (error) {
    if (error instanceof Failure) return failed(error)
    console.error(`${name} failed:`, error instanceof Error ? error.stack : error)
    return failed(new Failure('系统繁忙，请稍后再试', '500'))
  }
}

export function signedIn(request: FastifyRequest, db: Database, params = readParams(request)): Caller {
  const uid = requireSession({ db, params })
  // The cookie is the app's, which may be open in the device's browser too.
  return { uid, currentGroup: deviceGroup(db, params.text('session')) ?? readCurrentGroup(request) }
}

/** Answers its user. */
export function requireSession({ db, params }: Pick<OpenCall, 'db' | 'params'>): number {
  const uid = findSessionUser(db, params.text('session', ''))
  if (uid === undefined) throw new Failure('登录已失效，请重新登录', sessionMissing)
  return uid
}

export const waysOf = (request: FastifyRequest) => ({
  origin: originOf(request),
  from: callerAddress(request),
})

export const originOf = (request: FastifyRequest) => `${request.protocol}://${request.host}`

/** Values may hold further question marks. */
export const queryOf = ({ url }: FastifyRequest) => readFields(Buffer.from(url.replace(/^[^?]*\??/, '')))

/** A list may come as a repeated parameter. */
const mostFields = 20_000

/** Done while everything else waits, and `URLSearchParams` takes seconds for millions of fields or of "+". */
export function readFields(form: Buffer): URLSearchParams {
  let fields = 1
  for (let index = 0; index < form.length; index++) {
    if (form[index] === codes.plus) form[index] = codes.space
    else if (form[index] === codes.and) fields++
  }
  if (fields > mostFields) throw tooLarge()
  return new URLSearchParams(form.toString())
}

const codes = { plus: 0x2b, space: 0x20, and: 0x26 }

export function readParams(request: FastifyRequest) {
  const values = queryOf(request)
  if (request.body instanceof URLSearchParams)
    request.body.forEach((value, name) => values.append(name, value))
  return new Params(values)
}

function readCurrentGroup(request: FastifyRequest) {
  const cookie = /(?:^|;\s*)group=(\d+)/.exec(request.headers.cookie ?? '')
  return cookie ? Number(cookie[1]) : undefined
}

function succeeded({ keepNames, source, ...answer }: Answer, params: Params) {
  if (params.text('style', '') === 'underline' && !keepNames) {
    if (answer.data !== undefined) answer.data = underlined(answer.data)
    if (answer.datalist) answer.datalist = answer.datalist.map(underlined)
  }
  const whole = { success: true, ...answer }
  return source === undefined ? whole : Readable.from(withSource(whole, source))
}

/** Piece by piece, as the reader takes it: ten long texts would fill the memory. */
async function* withSource(answer: object, path: string) {
  const { data, ...others } = answer as { data: object }
  // The record comes last, so that its end is the end of the answer.
  yield `${JSON.stringify({ ...others, data }).slice(0, -2)},"source":"`
  for await (const piece of createReadStream(path, 'utf8')) yield JSON.stringify(piece).slice(1, -1)
  yield '"}}'
}

const sessionMissing = '1088'

/** Without a session there is no `success`: only then does the app open its sign-in screen. */
export const failed = ({ code, message }: Failure) => ({
  ...(code !== sessionMissing && { success: false }),
  error_code: code,
  errorCode: code,
  errorMessage: message,
  error_message: message,
})

/** Renames `ownerGid` to `owner_gid`, in nested records too. Keys such as the index letter "A" stay. */
function underlined(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(underlined)
  if (value === null || typeof value !== 'object') return value
  const rename = (name: string) => name.replace(/(?<=[a-z0-9])[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)
  return Object.fromEntries(Object.entries(value).map(([name, inner]) => [rename(name), underlined(inner)]))
}
