// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { GatewayClient, type GatewayClientOptions } from './GatewayClient'
import { registries } from './registries'

const main: GatewayClientOptions = {
  appKey: 'key0000001',
  apiDomains: ['api.own'],
  getTimeout: 50,
  spreadStyle: 'camel',
  emptyError: { errorCode: -1, errorMessage: '未知错误' },
}
/**
 * The explicit `undefined` overrides the spread value, so spread calls send no style of their own,
 * and an empty `error_response` gives a record without a code.
 */
const designer: GatewayClientOptions = { ...main, spreadStyle: undefined, emptyError: {} }

/**
 * Builds a new Response for each call, since the body of one can be read only once.
 */
const answer = (body: string, init?: ResponseInit) => vi.fn(async () => new Response(body, init))
let session: string
let spm: string

beforeEach(() => {
  session = 'token'
  spm = ''
  // The client looks up address, session and spm code when a call is made, so replacing these
  // records here reaches clients whenever they were created.
  Object.assign(registries, {
    config: {
      url: { serviceUrl: 'http://api.own/gateway/api', basic: 'http://b/api', service: 'http://s/api' },
    },
    context: { session: () => session, spm: () => spm },
  })
  vi.stubGlobal('fetch', answer('{"success":true}'))
})
afterEach(() => vi.unstubAllGlobals())

/**
 * Answers pairs instead of a record, so that a test can also compare the order of the parameters.
 */
function sentParams(call = 0): [string, string][] {
  const [url] = vi.mocked(fetch).mock.calls[call]
  return [...new URL(url as string).searchParams]
}

describe('a family call', () => {
  it('appends what is missing behind the parameters of the caller, whose record stays as it was', async () => {
    const params = { id: 42, consumer: false, query: { a: 1 }, gone: undefined, none: null }
    await new GatewayClient(main).materialApi('get_by_id', params)
    // The order follows the steps: the caller's fields, then method, key, style and format, and
    // the session last. `gone` is left out because it is undefined, null becomes an empty text and
    // the nested record becomes JSON. No `spm` is sent because the code is empty.
    expect(sentParams()).toEqual([
      ['id', '42'],
      ['consumer', 'false'],
      ['query', '{"a":1}'],
      ['none', ''],
      ['method', 'tamsel.drovane.spread.material.specimen.get_by_id'],
      ['app_key', 'key0000001'],
      ['style', 'camel'],
      ['format', 'jsonOnly'],
      ['session', 'token'],
    ])
    // Completing works on copies. Writing into the caller's record would leave a session there.
    expect(params).not.toHaveProperty('session')
  })

  it('reads session and spm code anew each time', async () => {
    const client = new GatewayClient(main)
    const params = {}
    await client.basicApi('a', params)
    session = ''
    spm = '35.0.0.0:0:m1.0.0'
    // Uses the same record on purpose. Had the first call stored "token" in it, that session would
    // be kept here, since a session is filled in only where none is given.
    await client.basicApi('a', params)
    expect(Object.fromEntries(sentParams())).toMatchObject({ session: 'token', style: 'underline' })
    expect(Object.fromEntries(sentParams(1))).toMatchObject({ session: 'no-session', spm })
  })

  it.each([
    [
      'main app',
      main,
      'contactTagApi',
      '_list',
      'tamsel.drovane.spread.customer.contactTag_list',
      'camel',
      false,
    ],
    ['designer', designer, 'managerApi', 'x', 'tamsel.drovane.spread.manage.x', undefined, false],
    ['designer', designer, 'basicApi', 'x', 'rzk.basic.x', 'underline', false],
    ['main app', main, 'serviceApi', 'x', 'rzk.boss.service.x', 'underline', true],
  ] as const)('%s: %# %s', async (_program, options, family, name, method, style, isUncached) => {
    // The name is joined straight to the prefix of the family, which is why the contact tag case
    // starts with an underscore and the others need no separator.
    await new GatewayClient(options)[family](name)
    const sent = Object.fromEntries(sentParams())
    expect(sent.method).toBe(method)
    expect(sent.style).toBe(style)
    // `serviceApi` asks for the changing `r` parameter by itself; the other families add it only
    // when the caller wants it.
    expect('r' in sent).toBe(isUncached)
  })
})

describe('an answer', () => {
  const failed = '{"success":false,"error_code":"7"}'
  // The last two cases differ in type: a body of `"true"` with quotes parses to a text and is
  // turned into true, while a bare `false` is already a boolean and passes through. The text
  // "false" is among the rejections below.
  it.each([
    ['an envelope', '{"success":true,"data":1}', { success: true, data: 1 }],
    ['a record without success', '{"error_code":"1088"}', { error_code: '1088' }],
    ['the text "true"', '"true"', true],
    ['the bare value false', 'false', false],
  ])('resolves: %s', async (_case, body, value) => {
    vi.stubGlobal('fetch', answer(body))
    expect(await new GatewayClient(main).managerApi('x')).toEqual(value)
  })

  // A status alone does not decide the reason. With 500 from the own API the body is still read,
  // so its code 5 wins over 500; 502 is not one of the statuses treated that way, so the status
  // becomes the code and the body is kept in `data`.
  it.each([
    ['a failed envelope stays as it is', main, failed, {}, JSON.parse(failed)],
    ['the text "false"', main, '"false"', {}, false],
    [
      'no JSON',
      main,
      '<html>',
      {},
      { errorCode: 99999, errorMessage: '系统错误，响应的格式异常！', data: '' },
    ],
    ['null', main, 'null', {}, { errorCode: 99999 }],
    [
      'an error response',
      main,
      '{"error_response":{"code":27,"msg":"m"}}',
      {},
      { errorCode: 27, errorMessage: 'm' },
    ],
    ['an empty one', main, '{"error_response":0}', {}, { errorCode: -1, errorMessage: '未知错误' }],
    ['an empty one in the designer', designer, '{"error_response":0}', {}, { errorCode: undefined }],
    [
      'a status of the own API',
      main,
      '{"error_response":{"code":5,"msg":"m"}}',
      { status: 500 },
      { errorCode: 5 },
    ],
    [
      'another status',
      main,
      'x',
      { status: 502, statusText: 'Bad' },
      { errorCode: 502, errorMessage: 'Bad', data: 'x' },
    ],
    ['a status without a text', main, '', { status: 404 }, { errorCode: 404, errorMessage: '请求失败(404)' }],
  ])('rejects: %s', async (_case, options, body, init, reason) => {
    vi.stubGlobal('fetch', answer(body, init))
    // Turns the rejection into a value, so that one test can handle both error records and the
    // bare false.
    const failure = await new GatewayClient(options).managerApi('x').catch((error: unknown) => error)
    if (reason === false) expect(failure).toBe(false)
    else expect(failure).toMatchObject(reason as object)
  })

  it('that never comes is asked for once only', async () => {
    vi.stubGlobal(
      'fetch',
      vi.fn(
        (_url: string, { signal }: RequestInit) =>
          new Promise((_resolve, reject) => signal!.addEventListener('abort', () => reject(signal!.reason))),
      ),
    )
    await expect(new GatewayClient(designer).managerApi('x')).rejects.toMatchObject({
      errorCode: 9001,
      errorMessage: '请求超时',
    })
    // Waits longer than the limit of 50, so that a repeated request would have had time to show
    // up.
    await new Promise((resolve) => setTimeout(resolve, 100))
    expect(fetch).toHaveBeenCalledTimes(1)
  })
})
