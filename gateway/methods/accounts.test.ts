/*
 * Tests account calls end to end against one gateway that is started once and shared: codes by
 * text message, sign-up, profiles, cards and signing in a device by QR code. The tests run in
 * order on the same stored data and sessions, so later ones see what earlier ones changed. The
 * salesman, for example, gets a new number in the first test, and a profile test further down
 * counts on it. A new test that needs somebody fresh should take a number that no other test uses.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { digestPassword } from '../passwords'
import { findGap, readLastCode } from '../testCodes'
import { startTestGateway } from '../testing'

const manager = 'tamsel.drovane.spread.manage.manager.'
const passport = 'tamsel.drovane.spread.manage.passport.'
const captcha = 'rzk.basic.acl.passport.'

let gateway: Awaited<ReturnType<typeof startTestGateway>>
let owner: string
let salesman: string

beforeAll(async () => {
  gateway = await startTestGateway()
  owner = await gateway.signIn('13800001001')
  salesman = await gateway.signIn('13800001101')
})
afterAll(() => gateway.close())

/**
 * The code is read from the data folder of the gateway, as no text message reaches the test.
 */
const lastCode = (mobile: string) => readLastCode(gateway.dataFolder, mobile)

describe('a code by text message', () => {
  it('goes out for a solved puzzle only, once for each, and moves the number', async () => {
    const mobile = '13900000100'
    // 0 is falsy, so send(0) makes a request without imgCaptcha. The loop below uses this.
    const send = (imgCaptcha?: number) =>
      gateway.call(`${captcha}sendDefaultCaptcha`, {
        smsType: 'REGISTER_VERIFY',
        mobile,
        ...(imgCaptcha && { imgCaptcha }),
      })
    // No puzzle has been fetched for this number yet, so no position can be right.
    expect((await send(100)).error_message).toContain('重新获取拼图')
    const { data } = await gateway.call(`${captcha}getImgCaptcha`, { smsType: 'REGISTER_VERIFY', mobile })
    const x = await findGap(data)
    // 12 beside the gap is refused and 4.5 beside it accepted, so the tolerance lies between the
    // two. Both tries use the same puzzle: a miss does not use it up.
    expect((await send(x + 12)).error_message).toContain('没有对齐')
    expect(await send(x + 4.5)).toEqual({ success: true, data: true })
    const next = await gateway.call(`${captcha}getImgCaptcha`, { smsType: 'REGISTER_VERIFY', mobile })
    const solution = await findGap(next.data)
    // Too early, whatever it says: the solved puzzle stays good.
    for (const tried of [0, solution, solution])
      expect((await send(tried)).error_message).toContain('一分钟后')

    // The number is typed with its country code here, while the text message was asked for without
    // it. Both forms must lead to the same code.
    const bind = (typed: string) =>
      gateway.call(`${passport}bind_mobile_relogin`, {
        session: salesman,
        mobile: `+86 ${mobile}`,
        captcha: typed,
      })
    const code = lastCode(mobile)
    // The wrong code has to differ from the real one, which could by chance be 000000; then 111111
    // is typed.
    expect((await bind(code === '000000' ? '111111' : '000000')).errorMessage).toBe('验证码错误')
    expect(await bind(code)).toMatchObject({ success: true })
    // The account has moved with its password: the new number signs in, the former one no longer
    // does.
    expect(await gateway.signIn(mobile)).toBeTruthy()
    await expect(gateway.signIn('13800001101')).rejects.toThrow('手机号或密码错误')
    // The answer may have got lost.
    expect(await bind(code)).toMatchObject({ success: true })
  })

  it('signs somebody up, taking over the account that a contact of his had made', async () => {
    const mobile = '13900000200'
    const request = { remarkName: '难缠的客户', contactMobile: mobile }
    const { data: uid } = await gateway.call('tamsel.drovane.spread.customer.contact.add_contact', {
      session: owner,
      request,
    })
    // Answers success without data until the person has signed up himself. toEqual ignores
    // undefined fields but would fail on any data, so a mere contact stays hidden; the last line
    // of the test finds the uid.
    const lookUp = () =>
      gateway.call(`${manager}get_by_type`, { session: owner, account: mobile, type: 'mobile' })
    expect(await lookUp()).toEqual({ success: true })
    // Somebody else who saves the number reads nothing of that.
    const other = { session: salesman, request: { contactMobile: mobile } }
    await gateway.call('tamsel.drovane.spread.customer.contact.add_contact', other)
    const card = async (session: string) =>
      (await gateway.call('rzk.basic.user.getPartner', { session, account: uid, type: 'id' })).data.name
    // Both have saved the same number, but the remark name is shown only to the one who wrote it.
    // The other sees the number.
    expect([await card(owner), await card(salesman)]).toEqual(['难缠的客户', mobile])

    await gateway.call(`${manager}sendCaptcha`, { mobile, type: 'REGISTER_VERIFY' })
    // The code was sent before the restart and is used after it, so it must be stored and not just
    // held in memory. The owner's session is used again below and has to last as well.
    await gateway.restart()
    const signIn = { mobile, password: 'typed', smsCaptcha: lastCode(mobile), name: mobile, company: true }
    expect(await gateway.call(`${manager}signIn`, { signInRequest: signIn })).toMatchObject({ success: true })
    const session = await gateway.signIn(mobile, 'typed')
    expect((await gateway.call(`${manager}get_by_uid`, { session })).data).toMatchObject({
      uid,
      name: mobile,
    })
    // Signing up with company set founds two root groups, both named after the name given, which
    // is the number here.
    const groups = await gateway.call(`${manager}get_root_group_list`, { session, type: 'owner' })
    expect(groups.datalist.map(({ groupName }: { groupName: string }) => groupName)).toEqual([mobile, mobile])
    expect((await lookUp()).data.uid).toBe(uid)
  })

  it.each([
    ['without a password', '13900000300', undefined],
    ['with one', '13900000301', 'given'],
  ])(
    'signs up somebody whom a company has entered %s, which never sets it again',
    async (_case, mobile, given) => {
      // In the first case password is undefined, so the employee starts without one.
      const request = { mobile, name: '新来的', job: '学徒', password: given }
      const { data } = await gateway.call(`${manager}add_employee`, { session: owner, request })
      // Called three times with different results: the company may set the password before the
      // person signs up, but neither afterwards nor after it has employed him anew.
      const setPassword = () => {
        const editRequest = { password: digestPassword('set') }
        return gateway.call(`${manager}edit`, { session: owner, uid: data.uid, editRequest })
      }
      expect(await setPassword()).toMatchObject({ success: true })
      // This session rests on the password that the company set. It must end with the sign-up,
      // which the 1088 below checks.
      const company = await gateway.signIn(mobile, 'set')

      await gateway.call(`${manager}sendCaptcha`, { mobile, type: 'REGISTER_VERIFY' })
      // The name is just the number again, so it must not replace the name that the company
      // entered. The job stays too.
      const typed = { mobile: `+86 ${mobile}`, name: `+86 ${mobile}`, password: 'typed' }
      const signIn = { ...typed, smsCaptcha: lastCode(mobile) }
      expect(await gateway.call(`${manager}signIn`, { signInRequest: signIn })).toMatchObject({
        success: true,
      })
      const session = await gateway.signIn(mobile, 'typed')
      const own = () => gateway.call(`${manager}get_by_uid`, { session })
      expect((await own()).data).toMatchObject({ uid: data.uid, name: '新来的', job: '学徒' })
      expect((await gateway.call(`${manager}get_by_uid`, { session: company })).error_code).toBe('1088')
      expect(await setPassword()).toMatchObject({ error_code: '403' })

      const groups = await gateway.call(`${manager}get_root_group_list`, { session: owner, type: 'owner' })
      // Takes the last group of type 1 that the owner has, and the employee leaves it. Being added
      // again must not give the company the password back.
      const { id } = groups.datalist.findLast(({ type }: { type: number }) => type === 1)
      const leave = { session, from_group_id: id, user_ids: [data.uid] }
      await gateway.call('tamsel.drovane.spread.manage.authorize.remove_users_from_group', leave)
      const again = { session: owner, employee_uid: data.uid }
      expect(await gateway.call(`${manager}add_exist_employee`, again)).toMatchObject({ success: true })
      expect(await setPassword()).toMatchObject({ error_code: '403' })
      expect(await gateway.signIn(mobile, 'typed')).toBeTruthy()
    },
  )

  it('comes before founding anything, so that nobody founds it in the name of another', async () => {
    const mobile = '13900000400'
    const request = { mobile, name: '新来的', password: 'given' }
    const { data } = await gateway.call(`${manager}add_employee`, { session: owner, request })
    // Tries to found a group for the new employee with the session given. The same request is made
    // before and after he signs up, so only his sign-up can explain the different results.
    const found = (session: string) => {
      const params = { session, uid: data.uid, request: { type: 1, groupName: '我的工作室' } }
      return gateway.call('rzk.basic.user.group.create_root_group', params)
    }
    const groupsOf = async (session: string) =>
      (await gateway.call(`${manager}get_root_group_list`, { session, type: 'all' })).datalist
    // Whoever entered the employee knows this password, so a session opened with it does not prove
    // that the person himself is there. Founding is refused with 428.
    const intruder = await gateway.signIn(mobile, 'given')
    expect((await found(intruder)).error_code).toBe('428')
    // A device is signed in by QR code from that same session, but does not collect its own
    // session yet. After the sign-up its token must yield nothing, or the device would outlast the
    // change of password.
    const { data: device } = await (await fetch(`${gateway.address}/local/qr`, { method: 'POST' })).json()
    for (const method of ['qrCodeLogining', 'confirmQRCodeLogin'])
      await gateway.call(`${passport}${method}`, { session: intruder, qrToken: device.qrToken })
    // Leaving the company does not make the session any better: founding is still refused until a
    // code has been used.
    const { id } = (await groupsOf(intruder)).find(({ type }: { type: number }) => type === 1)
    const leave = { session: intruder, from_group_id: id, user_ids: [data.uid] }
    await gateway.call('tamsel.drovane.spread.manage.authorize.remove_users_from_group', leave)
    expect((await found(intruder)).error_code).toBe('428')

    const signUp = async () => {
      await gateway.call(`${manager}sendCaptcha`, { mobile, type: 'REGISTER_VERIFY' })
      const signInRequest = { mobile, password: 'typed', smsCaptcha: lastCode(mobile) }
      return gateway.call(`${manager}signIn`, { signInRequest })
    }
    expect(await signUp()).toMatchObject({ success: true })
    const opened = await fetch(`${gateway.address}/local/qr/${device.token}`)
    expect((await opened.json()).success).toBe(false)
    const session = await gateway.signIn(mobile, 'typed')
    // toMatchObject also compares the length of an array, so this group is the only one left.
    expect(await groupsOf(session)).toMatchObject([{ type: 2, ownerId: data.uid }])
    expect(await found(session)).toMatchObject({ success: true })
  })

  it('resets a password and ends the other sessions', async () => {
    const mobile = '13800001102'
    const session = await gateway.signIn(mobile)
    // fetch resolves once the headers are there, while the body stays open. Reading it further
    // down must fail, because the reset cuts the stream of a session it ends.
    const events = await fetch(`${gateway.address}/local/events?session=${session}`)
    const send = () => gateway.call(`${manager}sendCaptcha`, { mobile, type: 'PWD_RESET' })
    // The elements are evaluated in order: the first send goes through, the second falls within
    // the minute of waiting.
    expect([(await send()).success, (await send()).errorMessage]).toEqual([
      true,
      '验证码已发送，请一分钟后再试',
    ])
    const code = lastCode(mobile)
    const reset = { mobile, password: 'new one', smsCaptcha: code }
    // Checking does not use the code up, since the resets below still take it. It counts only for
    // the purpose it was sent for, so the next check, with another type, fails.
    expect(
      await gateway.call(`${manager}checkCaptcha`, { mobile, captcha: code, type: 'PWD_RESET' }),
    ).toMatchObject({ success: true })
    expect(
      await gateway.call(`${manager}checkCaptcha`, { mobile, captcha: code, type: 'REGISTER_VERIFY' }),
    ).toMatchObject({ success: false })
    // The same reset may be repeated, in case its answer got lost. With another password the code
    // counts as used.
    for (const password of ['new one', 'new one', 'another']) {
      const answer = await gateway.call(`${manager}resetPassword`, { ...reset, password })
      expect(answer.errorMessage).toBe(password === 'another' ? '验证码已失效，请重新获取' : undefined)
    }
    expect((await gateway.call(`${manager}get_by_uid`, { session })).error_code).toBe('1088')
    await expect(events.text()).rejects.toThrow()
    expect(await gateway.signIn(mobile, 'new one')).toBeTruthy()
  })
})

describe('a profile', () => {
  const edit = (session: string, uid: number, editRequest: object) =>
    gateway.call(`${manager}edit`, { session, uid, editRequest })
  const uidOf = async (session: string) => (await gateway.call(`${manager}get_by_uid`, { session })).data.uid

  it('is changed by its owner and by who manages his company, a password only while it keeps that', async () => {
    const administrator = await gateway.signIn('13800001115')
    const password = digestPassword('given')
    // Signed in before the edit, so that the next lines can show a password set by somebody else
    // ending the session.
    const staff = await gateway.signIn('13800001103')
    const changes = { job: '销售总监', password }
    expect(await edit(administrator, await uidOf(staff), changes)).toMatchObject({ success: true })
    expect((await gateway.call(`${manager}get_by_uid`, { session: staff })).error_code).toBe('1088')
    expect(await gateway.signIn('13800001103', 'given')).toBeTruthy()
    // He has bound another number by a code.
    expect(await edit(administrator, await uidOf(salesman), { password })).toMatchObject({
      error_code: '403',
    })
    // Three refusals: an employee edits the owner, an administrator edits the owner, and the owner
    // edits somebody he does not employ yet.
    expect(await edit(salesman, 1001, { job: 'x' })).toMatchObject({ error_code: '403' })
    expect(await edit(administrator, 1001, { job: 'x' })).toMatchObject({ error_code: '403' })
    expect(await edit(owner, 1002, { job: 'x' })).toMatchObject({ error_code: '403' })

    // Once employed, 1002 can have his job changed by the owner, but his password remains his own.
    const employ = { session: owner, employee_uid: 1002 }
    expect(await gateway.call(`${manager}add_exist_employee`, employ)).toMatchObject({ success: true })
    expect(await edit(owner, 1002, { job: '驻店设计师' })).toMatchObject({ success: true })
    expect((await edit(owner, 1002, { password: digestPassword('x') })).errorMessage).toContain(
      '只能由本人修改',
    )
  })

  it('keeps what is saved while a password is being hashed', async () => {
    const mobile = '13800001104'
    const session = await gateway.signIn(mobile)
    const uid = await uidOf(session)
    // Not awaited on purpose: the second edit is saved while the first still hashes. Were the
    // first to write back a profile it had read earlier, the sign would be lost. Reading with the
    // same session afterwards also shows that changing one's own password does not end it.
    const hashing = edit(session, uid, { password: digestPassword('next') })
    expect(await edit(session, uid, { sign: '常在路上' })).toMatchObject({ success: true })
    expect(await hashing).toMatchObject({ success: true })
    const { data } = await gateway.call(`${manager}get_by_uid`, { session })
    expect(data.sign).toBe('常在路上')
  })

  it('takes no password that nobody could sign in with', async () => {
    // The password is sent as typed instead of as a digest. It has to be refused, not stored.
    const answer = await edit(owner, 1001, { password: 'typed' })
    expect(answer.errorMessage).toBe('参数 editRequest.password 有误')
  })

  it('keeps its pictures when the gateway moves to another port', async () => {
    const pictures = { avatarUrl: '/oss/a.png', logo: '/oss/b.png', banner: '/oss/c.png' }
    // The pictures are sent with the present address of the gateway in front and must come back as
    // bare paths, which hold on any port.
    const sent = Object.entries(pictures).map(([name, path]) => [name, gateway.address + path])
    await edit(salesman, await uidOf(salesman), Object.fromEntries(sent))
    const { data } = await gateway.call(`${manager}get_by_uid`, { session: salesman })
    expect(data).toMatchObject(pictures)
  })

  it('keeps what an edit does not hold', async () => {
    const uid = await uidOf(owner)
    await edit(owner, uid, {
      userContactPhone: ['0571-1'],
      contactPhone: ['0571-1'],
      banner: 'https://a.example/b.jpg',
      sign: '',
    })
    // A list with nothing but null or an empty text counts as not given, so the phone number
    // stays. The empty sign saved before is kept as a value, and the tags are joined with a comma
    // into industry.
    await edit(owner, uid, { contactPhone: [null], contactEmail: [''], tags: ['家居', '木作'] })
    const { data } = await gateway.call(`${manager}get_by_uid`, { session: owner })
    expect(data).toMatchObject({
      contactPhone: ['0571-1'],
      sign: '',
      job: '总经理',
      industry: '家居,木作',
      userExt: { banner: 'https://a.example/b.jpg' },
    })
    const recommended = await gateway.call(`${manager}get_user_recommend_tags`, { session: owner })
    expect(recommended.data).toBe('家居,木作')
  })
})

it('gives the number on a card where the address book looks for it', async () => {
  const params = { session: owner, account: 1002, type: 'id', style: 'camel' }
  const { data } = await gateway.call('rzk.basic.user.getPartner', params)
  // ext is JSON inside a string, so it has to be parsed before the number can be compared.
  expect(JSON.parse(data.ext).contactPhone).toEqual(['13800001002'])
})

it('signs a waiting device in when the phone that scanned its code confirms', async () => {
  const open = async (path: string, method = 'GET') =>
    (await (await fetch(`${gateway.address}/local/qr${path}`, { method })).json()) as any // eslint-disable-line @typescript-eslint/no-explicit-any
  const { data: device } = await open('', 'POST')
  // There are two tokens: the phone uses qrToken from the scanned code, while the device asks for
  // its state with token, which it keeps to itself.
  const phone = (session: string, method: string) =>
    gateway.call(`${passport}${method}`, { session, qrToken: device.qrToken })

  expect((await open(`/${device.token}`)).data).toEqual({ state: 'new' })
  expect((await phone(owner, 'confirmQRCodeLogin')).errorMessage).toBe('请先扫描二维码')
  await phone(owner, 'qrCodeLogining')
  // Only the account that scanned may confirm. The failed try leaves the state at scanned, so the
  // owner can still go on.
  expect(await phone(salesman, 'confirmQRCodeLogin')).toMatchObject({ success: false })
  expect((await open(`/${device.token}`)).data).toEqual({ state: 'scanned' })
  await phone(owner, 'confirmQRCodeLogin')
  // Asked after the confirmation, when a session is ready: the token in the picture does not give
  // it out. The device's own token does, but just once, as the second request below fails.
  expect((await open(`/${device.qrToken}`)).success).toBe(false)
  const { state, session, clientId } = (await open(`/${device.token}`)).data
  expect(state).toBe('confirmed')
  expect((await gateway.call(`${manager}get_by_uid`, { session })).data.uid).toBe(1001)
  expect((await open(`/${device.token}`)).success).toBe(false)

  // The owner's phone may control the device, the salesman may not. playCtrl is sent as the number
  // 2 and listed as the text '2'.
  const control = { clientId, client: { etag: 'e1', playCtrl: 2, conditionalPick: '' } }
  expect(await gateway.call(`${passport}ctrlClient`, { session: salesman, ...control })).toMatchObject({
    error_code: '403',
  })
  await gateway.call(`${passport}ctrlClient`, { session: owner, ...control })
  const { datalist } = await gateway.call(`${passport}listClient`, { session, clientId })
  expect(datalist).toEqual([{ clientId, etag: 'e1', playCtrl: '2', conditionalPick: '' }])
})
