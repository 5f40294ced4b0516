/*
 * Drives a running gateway over HTTP and checks what comes back: refusals, signing in, restarts,
 * accounts and the delivery of the app. One gateway and two sessions, opened before the first
 * test, serve the whole run. Several tests restart the gateway with other options, while its data
 * folder and the sessions live on. Order therefore matters in places: what one test writes into
 * the folder, a later one may read.
 */
import { chmodSync, mkdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { demoSignIns } from './demo/index'
import { digestPassword } from './passwords'
import { startTestGateway } from './testing'

/**
 * Ends in a dot, so that the rest of a method's name can follow directly.
 */
const spread = 'tamsel.drovane.spread.manage.'
/**
 * The first two demo accounts; the tests below know them as uid 1001 and uid 1002.
 */
const [owner, customer] = demoSignIns
/** Each level alone is nothing to object to. */
const nested = '['.repeat(20_000) + ']'.repeat(20_000)

/**
 * Filled in beforeAll, which runs after the tables of it.each have been built. A table that needs
 * one of these has to wrap it in a function.
 */
let gateway: Awaited<ReturnType<typeof startTestGateway>>
let ownerSession: string
let customerSession: string

beforeAll(async () => {
  gateway = await startTestGateway()
  ownerSession = await gateway.signIn(owner.mobile)
  customerSession = await gateway.signIn(customer.mobile)
})
afterAll(() => gateway.close())

describe('a call', () => {
  // The first column merely names the case. "constructor" is there because a plain object inherits
  // it, so a careless lookup of methods by name would find something to call. The sentence is
  // expected under both spellings of the field.
  it.each([
    ['an unknown method', 'rzk.basic.no.such', {}, '未知的接口：rzk.basic.no.such'],
    ['a member of every object', 'constructor', {}, '未知的接口：constructor'],
    ['a missing parameter', `${spread}manager.get_root_group_list`, {}, '缺少参数 type'],
    ['an unknown choice', `${spread}manager.get_root_group_list`, { type: 'any' }, '参数 type 有误'],
    ['a broken number', `${spread}manager.get_by_uid`, { uid: '12x' }, '参数 uid 有误'],
  ])('with %s fails with a sentence that names it', async (_case, method, params, message) => {
    const answer = await gateway.call(method, { session: ownerSession, ...params })
    expect(answer).toMatchObject({ success: false, errorMessage: message, error_message: message })
  })

  it('without a valid session answers 1088 and no success, or the app would not ask to sign in', async () => {
    // An invented session, an empty one, and a real one with a single character too many.
    for (const session of ['no-session', '', `${ownerSession}x`]) {
      const answer = await gateway.call(`${spread}manager.get_by_uid`, { session })
      expect(answer).toMatchObject({ error_code: '1088', errorMessage: '登录已失效，请重新登录' })
      // A success of false would not do either: the field has to be absent.
      expect(answer).not.toHaveProperty('success')
    }
  })

  it('carries long texts in the address and in a form', async () => {
    // 50,000 characters, which take 150,000 bytes in UTF-8 and 450,000 characters once
    // percent-encoded in an address. That stays below the 600,000 that a later test expects to be
    // refused.
    const long = '很长的说明'.repeat(10_000)
    const params = { session: ownerSession, remark: long }
    expect((await gateway.call(`${spread}manager.get_by_uid`, params)).data.name).toBe(owner.name)

    // The faulty uid stands in the form alone, so the complaint about it proves that the body was
    // read behind the long text.
    const form = { method: 'POST', body: new URLSearchParams({ remark: long, uid: 'x' }) }
    const answer = await gateway.call(`${spread}manager.get_by_uid`, { session: ownerSession }, form)
    expect(answer.errorMessage).toBe('参数 uid 有误')
  })

  // Values lie just beyond a limit or far beyond it: a name of 256 characters where 255 are
  // allowed, a description of 30,000 where 20,000 are. The page 9e15 is still an exact integer, so
  // a mere check for integers would let it pass, yet multiplied by a page size of 20 it leaves the
  // range of exact numbers. The nested brackets are 20,000 deep, enough to trouble code that walks
  // them by recursion.
  it.each([
    [
      'a sign-in by any text',
      `${spread}passport.login`,
      { mobile: 'x'.repeat(10_000), password: 'x' },
      '手机号码格式不对',
    ],
    [
      'a puzzle for any text',
      'rzk.basic.acl.passport.getImgCaptcha',
      { smsType: 'REGISTER_VERIFY', mobile: 'x' },
      '手机号码格式不对',
    ],
    [
      'a code that no phone can read',
      'rzk.tp.mtk.weixin.shop.get_mpa_code_unlimit',
      { app_id: 'wx', page: 'p', scene: 'x'.repeat(400_000) },
      '二维码的内容过长',
    ],
    [
      'an endless name',
      'tamsel.drovane.spread.material.folder.add',
      { name: 'x'.repeat(256) },
      '名称不能超过255个字',
    ],
    [
      'a page beyond all numbers',
      `${spread}manager.getShopList`,
      { search: {}, currentPage: 9e15, pageSize: 20 },
      '参数 currentPage 有误',
    ],
    ['ids within ids', 'rzk.basic.im.del', { ids: nested }, '参数 ids 有误'],
    [
      'tags within tags',
      `${spread}manager.set_user_cust_tags`,
      { type: 'self', tags: nested },
      '参数 tags 有误',
    ],
    [
      'pages that cannot be written down',
      'tamsel.shop.assistant.ins.tplins.deploy',
      { request: `{"uid":1001,"tplType":1,"tplId":1,"name":"x","status":0,"content":${nested}}` },
      '参数 request 有误',
    ],
    [
      'a text that would fill the lists of everybody',
      `${spread.replace('manage.', 'material.specimen.')}update`,
      { etag: 'any', specimen: { description: 'x'.repeat(30_000) } },
      '内容不能超过20000个字',
    ],
  ])('refuses %s before any work', async (_case, method, params, errorMessage) => {
    // A valid session is sent along, so the refusal is about the parameters and not about signing
    // in.
    const answer = await gateway.call(method, { session: ownerSession, ...params })
    expect(answer).toMatchObject({ success: false, errorMessage })
  })

  // Addresses are functions because ownerSession is still undefined when the table is built. Calls
  // get status 200 even when refused, with the reason in error_code; an address outside the calls
  // gets a real 414. The stranger's text is short enough to be accepted, so his answer is about
  // the session.
  it.each([
    [
      'a text beyond all limits',
      () => `gateway/api?session=${ownerSession}&a=${'x'.repeat(600_000)}`,
      200,
      '413',
    ],
    ['endless fields', () => `gateway/api?session=${ownerSession}${'&'.repeat(30_000)}`, 200, '413'],
    ['a long text of a stranger', () => `gateway/api?session=made-up&a=${'+'.repeat(100_000)}`, 200, '1088'],
    ['a long text for anything but a call', () => `r.png?${'+'.repeat(100_000)}`, 414, '413'],
  ])('answers an address with %s before it is read', async (_case, address, status, code) => {
    const response = await fetch(`${gateway.address}/${address()}`)
    expect(response.status).toBe(status)
    expect(await response.json()).toMatchObject({ error_code: code })
  })

  it('keeps a question mark within a value', async () => {
    const folder = 'tamsel.drovane.spread.material.folder.'
    // The second question mark is left unencoded on purpose: code that splits the address at the
    // last one, or at each, would cut the name short.
    const query = `session=${ownerSession}&method=${folder}add&name=有货吗?有`
    await fetch(`${gateway.address}/gateway/api?${query}`)
    const { datalist } = await gateway.call(`${folder}get`, { session: ownerSession })
    // toMatchObject compares the length of arrays too, so this is the owner's one folder. The
    // endless name refused earlier must have left none behind.
    expect(datalist).toMatchObject([{ name: '有货吗?有' }])
  })

  it('answers 200 with a sentence when the body cannot be read', async () => {
    // The body is well-formed JSON; it is refused nevertheless, with the same kind of answer as a
    // failed call.
    const json = { method: 'POST', body: '{}', headers: { 'Content-Type': 'application/json' } }
    expect(await gateway.call('any', {}, json)).toMatchObject({
      success: false,
      errorMessage: '请求格式有误',
    })
  })

  it('is open to the pages of allowed origins only', async () => {
    await gateway.restart({ allowedOrigins: ['https://app.example'] })
    // Gives null when the header is absent, and without it a browser withholds the answer from a
    // page of another origin.
    const allowed = async (origin: string) =>
      (await fetch(`${gateway.address}/gateway/api`, { headers: { origin } })).headers.get(
        'access-control-allow-origin',
      )
    expect(await allowed('https://app.example')).toBe('https://app.example')
    expect(await allowed('https://other.example')).toBeNull()
  })
})

describe('signing in', () => {
  // Different sentences would tell a stranger which numbers have an account.
  it('says the same for a wrong password and an unknown number', async () => {
    await expect(gateway.signIn(owner.mobile, 'wrong')).rejects.toThrow('手机号或密码错误')
    await expect(gateway.signIn('13900000000')).rejects.toThrow('手机号或密码错误')
  })

  it('takes the number as people write it', async () => {
    // Puts the country code in front and a blank after the third digit.
    expect(await gateway.signIn(`+86 ${owner.mobile.slice(0, 3)} ${owner.mobile.slice(3)}`)).toBeTruthy()
  })

  // Sixty failing tries come from one address and a proper sign-in from another, which must not
  // queue behind them. Behind the sixty waits a sign-in with a password that was right when it was
  // sent but is changed before its turn.
  it('waits for nobody who tries many numbers, nor lets a password in that is changed meanwhile', async () => {
    // The test itself connects from 127.0.0.1. Listed as a proxy, it can speak for several senders
    // by way of X-Forwarded-For.
    await gateway.restart({ proxies: ['127.0.0.1'] })
    const ended: string[] = []
    const signIn = async (from: string, mobile: string) => {
      const params = { mobile, password: digestPassword(gateway.password) }
      const headers = { 'X-Forwarded-For': from }
      const { success } = await gateway.call(`${spread}passport.login`, params, { headers })
      ended.push(`${from} ${success}`)
    }
    // This session is opened before the rush, as the password can be changed only by somebody
    // signed in.
    const session = await gateway.signIn('13800001106')
    // The numbers run from 15000000000 to 15000000059.
    const tries = Array.from({ length: 60 }, (_, index) => signIn('10.0.0.1', String(15_000_000_000 + index)))
    const late = signIn('10.0.0.1', '13800001106')
    const editRequest = { password: digestPassword('next') }
    await Promise.all([
      signIn('10.0.0.2', owner.mobile),
      gateway.call(`${spread}manager.edit`, { session, editRequest }),
    ])
    // The second check speaks of the late sign-in too, so everything has to have ended first.
    await Promise.all([...tries, late])
    // The other sender must be done before half of the sixty tries are.
    expect(ended.indexOf('10.0.0.2 true')).toBeLessThan(30)
    expect(ended).not.toContain('10.0.0.1 true')
  })

  it('outlasts a restart, which leaves the demo data as it is, and keeps no token', async () => {
    await gateway.restart()
    const { data } = await gateway.call(`${spread}manager.get_by_uid`, { session: ownerSession })
    expect(data.name).toBe(owner.name)
    const groups = await gateway.call(`${spread}manager.get_root_group_list`, {
      session: ownerSession,
      type: 'all',
    })
    // Demo data written a second time would show here as more groups.
    expect(groups.total).toBe(5)
    // Searches the raw bytes of the database file for the text of the session.
    expect(readFileSync(join(gateway.dataFolder, 'gateway.sqlite')).includes(ownerSession)).toBe(false)
  })

  it('closes a data folder that others could read', async () => {
    // The empty name stands for the folder itself. The last two files are those SQLite keeps
    // beside a database in WAL mode.
    const names = ['', 'gateway.sqlite', 'gateway.sqlite-wal', 'gateway.sqlite-shm']
    const paths = names.map((name) => join(gateway.dataFolder, name))
    // Throws for a file that does not exist, so the gateway has to be running with its database
    // open.
    for (const path of paths) chmodSync(path, 0o755)
    await gateway.restart()
    // The mask takes the file type out of the mode and leaves the permissions.
    expect(paths.map((path) => (statSync(path).mode & 0o777).toString(8))).toEqual([
      '700',
      '600',
      '600',
      '600',
    ])
  })

  it('follows a changed demo password', async () => {
    // The demo accounts exist already, so the new password has to reach stored accounts and not
    // just fresh ones.
    await gateway.restart({ demoPassword: 'another' })
    await expect(gateway.signIn(owner.mobile, 'demo-password')).rejects.toThrow('手机号或密码错误')
    expect(await gateway.signIn(owner.mobile, 'another')).toBeTruthy()
  })
})

describe('accounts and groups', () => {
  it('shows the own record in full, and that of others as a business card', async () => {
    const own = await gateway.call(`${spread}manager.get_by_uid`, { session: ownerSession })
    expect(own.data).toMatchObject({
      uid: 1001,
      id: 1001,
      mobile: owner.mobile,
      account: 'u1001',
      mia: 'm1001',
    })
    // ext is JSON within JSON, a text that has to be parsed once more.
    expect(JSON.parse(own.data.ext)).toMatchObject({ job: '总经理' })

    // The customer asks for the owner's uid; without a uid the call answers with the caller's own
    // record.
    const card = await gateway.call(`${spread}manager.get_by_uid`, { session: customerSession, uid: 1001 })
    expect(card.data).toMatchObject({ uid: 1001, name: owner.name, job: '总经理' })
    for (const record of [own.data, card.data]) expect(record).not.toHaveProperty('password')
    expect(card.data).not.toHaveProperty('account')

    // An unknown uid is no failure: the call succeeds and has no data.
    const nobody = await gateway.call(`${spread}manager.get_by_uid`, { session: ownerSession, uid: 999 })
    expect(nobody).toEqual({ success: true })
  })

  it('renames fields for the style "underline", but not those of groups', async () => {
    const params = { session: ownerSession, style: 'underline', type: 'all' }
    const { data } = await gateway.call(`${spread}manager.get_by_uid`, params)
    expect(data).toMatchObject({ group_ids: [], contact_phone: [], user_ext: { contact_phone: [] } })
    // Sends the same style as before, and the groups keep groupName all the same.
    const { datalist } = await gateway.call(`${spread}manager.get_root_group_list`, params)
    expect(datalist[0]).toHaveProperty('groupName')
  })

  // The order counts. "all" is the list of "owner" followed by that of "belong": 2, 1, 1 and then
  // 3, 1.
  it.each([
    ['all', [2, 1, 1, 3, 1]],
    ['owner', [2, 1, 1]],
    ['belong', [3, 1]],
  ])('lists the root groups: %s', async (type, types) => {
    const params = { session: ownerSession, type }
    const { datalist } = await gateway.call(`${spread}manager.get_root_group_list`, params)
    expect(datalist.map((group: { type: number }) => group.type)).toEqual(types)
  })

  it('binds a push client to the own account only', async () => {
    // The session stays the customer's while the uid varies, so 1002 is his own and 1001 somebody
    // else's.
    const bind = (uid: number) =>
      gateway.call('rzk.basic.user.bind.bind', {
        session: customerSession,
        type: 121,
        binds: 'halvek',
        uid,
        binda: 'phone-1',
      })
    expect(await bind(1002)).toEqual({ success: true, data: true })
    expect(await bind(1001)).toMatchObject({ success: false, error_code: '403', errorMessage: '没有权限' })
  })
})

describe('the app', () => {
  it('is served so that a new build shows at once and foreign scripts never run', async () => {
    // A small build made by hand. The page tests further down read these files as well.
    const app = join(gateway.dataFolder, 'app')
    mkdirSync(join(app, 'assets'), { recursive: true })
    mkdirSync(join(app, 'open'))
    // The script is left empty while its packed neighbour holds "packed", so the text received
    // shows which of the two was sent.
    for (const file of ['index.html', 'assets/index-1a2b.js']) writeFileSync(join(app, file), '')
    writeFileSync(join(app, 'open/index.html'), 'for customers')
    writeFileSync(join(app, 'manifest.json'), '{"version":{"name":"1.2.0","code":1002000}}')
    writeFileSync(join(app, 'assets/index-1a2b.js.gz'), gzipSync('packed'))
    await gateway.restart({ app })

    const page = await fetch(gateway.address)
    // The page keeps its name from build to build, so a browser has to ask again each time; the
    // script may be kept for good, as its name changes with its content.
    expect(page.headers.get('cache-control')).toBe('no-cache')
    expect(page.headers.get('referrer-policy')).toBe('no-referrer')
    expect(page.headers.get('content-security-policy')).toContain("script-src 'self' 'wasm-unsafe-eval';")
    const script = await fetch(`${gateway.address}/assets/index-1a2b.js`)
    expect(script.headers.get('cache-control')).toContain('immutable')
    // Tells caches to keep packed and plain answers apart.
    expect(script.headers.get('vary')).toBe('Accept-Encoding')
    // fetch unpacks the answer by itself.
    expect(await script.text()).toBe('packed')
  })

  it('has no file behind an endless way up', async () => {
    // The slashes are encoded, or fetch would resolve the dots itself and ask for the root. The
    // address is 400,000 characters long.
    expect((await fetch(`${gateway.address}/${'..%2f'.repeat(80_000)}`)).status).toBe(404)
  })

  // Needs the open/index.html that the first test of this group has written.
  it.each(['h5', 'weixin?etag=a', 'ostrane/wx1/proxy?id=1', 'ostrane/wx1?id=1'])(
    'has one page for all links of customers: %s',
    async (link) => {
      expect(await (await fetch(`${gateway.address}/open/${link}`)).text()).toBe('for customers')
    },
  )

  it('is offered anew to whoever still has an older one', async () => {
    const ask = async (code: string) =>
      (await fetch(`${gateway.address}/mobile/halvern/main/updateInfo?os=ios&code=${code}`)).json()
    // The build has code 1002000. The same code, a higher one and none at all get no offer,
    // whereas 1001009 is lower and gets one.
    for (const code of ['1002000', '1010000', '']) expect(await ask(code)).toEqual({ status: false })
    const update = { status: true, type: 'appUpdate', url: `${gateway.address}/` }
    expect(await ask('1001009')).toMatchObject(update)
    const version = await fetch(`${gateway.address}/drovane-rs/common/app/version`)
    expect((await version.json()).data).toEqual({ app_version: '1.2.0', app_os: 'ios,android' })
  })

  it('may answer itself what the gateway does not know', async () => {
    // Instead of a folder, app may be a function that takes over the raw request and response; the
    // address arrives with its query.
    await gateway.restart({ app: (request, response) => void response.end(request.url) })
    expect(await (await fetch(`${gateway.address}/src/main.ts?t=1`)).text()).toBe('/src/main.ts?t=1')
    // Calls still go to the gateway and not to that function.
    expect(await gateway.call('any')).toMatchObject({ success: false })
  })
})
