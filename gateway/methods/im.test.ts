/*
 * Runs the chat calls end to end against one test gateway that is started once and shared. The
 * tests build on each other: messages sent in one are counted, read or removed in later ones, so
 * their order matters. Helpers make a call as one of three people, fill in both parties of the
 * conversation and hand back the bare list of an answer.
 */
import { createHash } from 'node:crypto'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { findAccountByMobile } from '../store/accounts'
import { openDatabase } from '../store/database'
import { startTestGateway } from '../testing'

const owner = 1001
const customer = 1002
const im = 'rzk.basic.im.'
/**
 * messages() asks for these event codes and tracks() shuts them out, so the two helpers split one
 * conversation into chat and track.
 */
const chat = ['chat', 'specimen.comment']

let gateway: Awaited<ReturnType<typeof startTestGateway>>
const sessions: Record<string, string> = {}
let company: number
let unregistered: number

type Who = 'owner' | 'customer' | 'salesman'
/**
 * A method name without a dot gets the im prefix; one with a dot is taken as a full name. The
 * group cookie says for which company the person acts, and the customer acts for none, whatever
 * currentGroup holds. Since params are spread last, a test can replace the session or the style.
 */
async function as(who: Who, method: string, params: Record<string, unknown> = {}, currentGroup = company) {
  const name = method.includes('.') ? method : im + method
  const headers = { cookie: `group=${who === 'customer' ? 0 : currentGroup}` }
  return gateway.call(name, { session: sessions[who], style: 'underline', ...params }, { headers })
}

beforeAll(async () => {
  gateway = await startTestGateway()
  const mobiles = { owner: '13800001001', customer: '13800001002', salesman: '13800001101' }
  // Signing in has to come first, because as() takes the session from this record.
  for (const [who, mobile] of Object.entries(mobiles)) sessions[who] = await gateway.signIn(mobile)
  const employees = 'tamsel.drovane.spread.manage.authorize.get_employee_group'
  // The company is still unknown here, so 0 is passed; the default would put "undefined" into the
  // cookie.
  company = (await as('owner', employees, { owner_uid: owner }, 0)).data.id
  const db = openDatabase(gateway.dataFolder)
  unregistered = findAccountByMobile(db, '13800001202')!.uid
  db.close()
})
afterAll(() => gateway.close())

/**
 * Both parties as seen by the caller. Owner and salesman speak for the company to the customer, so
 * these two share one side of the same conversation.
 */
const sides = (who: Who) =>
  who === 'customer'
    ? { user_gid: 0, to_uid: owner, to_gid: company }
    : { user_gid: company, to_uid: customer, to_gid: 0 }

/**
 * Newest first, 12 to a page. The given query is spread last and can add cdateMax or replace the
 * paging.
 */
async function messages(who: Who, query: Record<string, unknown> = {}) {
  const paging = { currentPage: 1, pageSize: 12, orderBy: 'cdate desc' }
  const answer = await as(who, 'get_message_list_by_scene', {
    ...sides(who),
    scene: who === 'customer' ? 'CONSUMER' : 'CUSTOMER_SERVICE',
    query: { eventCodes: chat, ...paging, ...query },
  })
  return answer.datalist
}
const tracks = async (who: Who) =>
  (
    await as(who, 'get_track_list', {
      ...sides(who),
      query: { noEventCodes: chat, currentPage: 1, pageSize: 12, orderBy: 'cdate desc' },
    })
  ).datalist
const sessionsOf = async (who: Who) =>
  (
    await as(who, 'get_session_list', {
      user_gid: sides(who).user_gid,
      query: { currentPage: 1, orderBy: 'cdate desc' },
    })
  ).datalist

const say = (who: Who, text: string, to: Record<string, unknown> = {}) => {
  // send takes the group of the sender as from_gid, while the reading calls name it user_gid,
  // hence the renaming. The fields in `to` win over these, which lets a test misdirect a message.
  const { user_gid: from_gid, ...receiver } = sides(who)
  const message = { body: { text }, content: text, msg_type: 'text', biz_id: null, biz_type: null }
  return as(who, 'send', { from_gid, ...receiver, message, ...to })
}

// Covers both ways through send: a call with app goes on to the message centre, one without it
// names its parties. Both have to answer with the same error.
it('refuses a message to nobody', async () => {
  const specimen = { app: 'halvek', message: { content: 'x', bizData: { id: 'specimen_1' } }, group_id: 0 }
  for (const answer of [
    await say('owner', '有人吗', { to_uid: 0, to_gid: 0 }),
    await as('owner', 'send_specimen', { ...specimen, to: 0 }),
  ]) {
    expect(answer).toMatchObject({ success: false, error_message: '用户不存在' })
  }
})

describe('a conversation', () => {
  it('stands on both sides, each message turned round, and is paged back without a gap', async () => {
    await say('salesman', '样品到了')
    await say('customer', '谢谢')
    // The last message comes first: index 0 is the thanks of the customer, index 1 the news from
    // the salesman. What is "in" for one side is "out" for the other.
    const [own, other] = [await messages('owner'), await messages('customer')]
    expect(own.slice(0, 2)).toMatchObject([
      { flow: 'in', readed: false, content: '谢谢', to_uid: customer, to_gid: 0, to_group_name: '' },
      { flow: 'out', content: '样品到了', user_name: '吴俊杰', user_gid: company },
    ])
    expect(other.slice(0, 2)).toMatchObject([
      // A message to the company reaches whoever wrote last.
      { flow: 'out', to_user_name: '吴俊杰', to_gid: company, user_gid: 0, user_group_name: '' },
      { flow: 'in', to_user_name: '吴俊杰', to_group_name: '杭州栖木家居有限公司', readed: false },
    ])

    // The cdate of the last row becomes the cdateMax of the next page, and an empty page ends the
    // loop. With 32 messages the pages hold 12, 12, 8 and 0. The bound has to shut out the row it
    // was taken from, or that row would come back and the loop would not end.
    const ids = []
    for (let page = own; page.length; page = await messages('owner', { cdateMax: page.at(-1).cdate }))
      ids.push(...page.map(({ id }: { id: number }) => id))
    // Two of the 32 were sent above; the other 30 are in the test data. A seed with more or fewer
    // messages changes this number.
    expect(ids).toHaveLength(32)
    expect(new Set(ids).size).toBe(32)
    expect(ids).toEqual([...ids].sort((one, two) => two - one))
  })

  it('is read and removed by each side for itself', async () => {
    await say('customer', '在吗')
    expect((await sessionsOf('owner'))[0].latest).toMatchObject({ content: '在吗', readed: false })
    const [{ id }] = await messages('owner')
    // The salesman reads and the owner then sees the message as read, since the company has one
    // copy for its members.
    await as('salesman', 'read_session', sides('salesman'))
    expect((await sessionsOf('owner'))[0].latest.readed).toBe(true)
    await as('owner', 'del', { ids: id })
    expect((await messages('owner'))[0].content).toBe('谢谢')
    // Removing took away the copy of the company alone; the customer still has his.
    expect((await messages('customer'))[0].content).toBe('在吗')
  })

  // The table is built before beforeAll runs, when company and unregistered are still undefined.
  // Each case therefore holds a function that sends only inside its test.
  it.each([
    [
      'for a company that one does not belong to',
      () => say('customer', '你好', { from_gid: company, to_gid: 0 }),
      '没有权限',
    ],
    [
      'to somebody who never signed up',
      () => say('owner', '你好', { to_uid: unregistered }),
      '对方还不能接收消息',
    ],
    ['to oneself', () => say('owner', '你好', { to_uid: owner }), '不能给自己发消息'],
    ['without a text', () => say('owner', ''), '缺少参数 message.body.text'],
  ])('refuses a message %s', async (_case, send, message) => {
    expect((await send()).errorMessage).toBe(message)
  })

  it('takes name and picture of a material from what is stored, for those who may read it', async () => {
    const material = (name: string) =>
      as('owner', 'tamsel.drovane.spread.material.specimen.get_owner_list', {
        uid: owner,
        query: { currentPage: 1, pageSize: 50, fileName: name, ownerGid: company },
      }).then(({ datalist }) => datalist.find((one: { name: string }) => one.name.startsWith(name)))
    const { id, name } = await material('黑胡桃餐厅系列')
    // The name in biz_info is false on purpose: the message that arrives has to carry the stored
    // name and a cover from the gateway.
    const message = { msg_type: 'specimen', biz_type: 30, biz_id: id, biz_info: { name: 'x.ol' }, body: {} }
    await as('owner', 'send', { from_gid: company, to_uid: customer, to_gid: 0, message })
    expect((await messages('customer'))[0]).toMatchObject({
      msg_type: 'specimen',
      content: '黑胡桃餐厅系列',
      biz_info: { name, cover: expect.stringContaining(gateway.address) },
    })
    const refused = { ...message, biz_id: 99999 }
    const answer = await as('owner', 'send', {
      from_gid: company,
      to_uid: customer,
      to_gid: 0,
      message: refused,
    })
    expect(answer.errorMessage).toBe('样册不存在或已删除')
  })
})

describe('the track', () => {
  it('counts views in one line, which comes back unread after it was removed', async () => {
    // Relies on the material message sent by an earlier test: the newest message with a biz_type
    // gives the id to look at.
    const [{ biz_id: id }] = (await messages('customer')).filter(
      ({ biz_type }: { biz_type: number }) => biz_type,
    )
    const look = () => as('customer', 'tamsel.drovane.spread.material.usermt.add', { mtid: id, rel_type: 3 })
    await look()
    await look()
    const [seen] = await tracks('owner')
    expect(seen).toMatchObject({ event_code: 'specimen.view', event_biz_count: 2, biz_id: id, readed: false })
    await as('owner', 'del', { ids: [seen.id] })
    expect(await tracks('owner')).toEqual([])
    await look()
    // Removing the line did not reset it. The third view brings back the same id, counts on from 2
    // to 3 and is unread again.
    expect(await tracks('owner')).toMatchObject([{ id: seen.id, event_biz_count: 3, readed: false }])
    expect(await tracks('customer')).toEqual([])
  })

  it('loses a remark only by those who may delete it', async () => {
    const request = { outId: customer, content: '回访', ext: JSON.stringify({ ownerGid: company }) }
    const { data: remark } = await as('owner', 'rzk.basic.acl.logs.create', { request })
    const [{ id }] = await tracks('salesman')
    // del asks for the right to the remark behind the line, which the salesman lacks, though he
    // can see the line.
    expect((await as('salesman', 'del', { ids: id })).errorMessage).toBe('没有权限')
    const answer = await as('salesman', 'reply', { refer_id: id, content: '好的', to: customer })
    expect(answer.errorMessage).toBe('留言不存在')
    // The empty object matches any row, but the length counts too: there must be exactly two
    // lines, the remark above the views.
    expect(await tracks('owner')).toMatchObject([{ id, biz_id: remark, readed: true }, {}])
    await as('owner', 'rzk.basic.acl.logs.del', { ids: remark })
    expect((await as('owner', 'del', { ids: id })).success).toBe(true)
    // Only the line of the views is left, for the salesman as well, because the track belongs to
    // the company.
    expect(await tracks('salesman')).toHaveLength(1)
  })
})

describe('the message centre', () => {
  it('lists a comment with its replies, and finds the conversation by its id', async () => {
    // A function, so that the same query can be asked again after the reply.
    const list = () =>
      as('owner', 'get_list', {
        query: {
          eventCodes: ['specimen.comment'],
          referId: 0,
          children: true,
          from: customer,
          groupId: company,
          currentPage: 1,
          pageSize: 8,
          orderBy: 'latest_rdate desc',
        },
      })
    const [comment] = (await list()).datalist
    expect(comment).toMatchObject({ from: customer, children: [], biz_data: { name: '黑胡桃餐厅系列.ol' } })
    // A reply may go only to the writer of the comment, not to any party one likes.
    const wrong = await as('owner', 'reply', { refer_id: comment.id, content: '有的', to: owner })
    expect(wrong.errorMessage).toBe('参数 to 有误')
    await as('owner', 'reply', { refer_id: comment.id, content: '有的', to: customer })
    expect((await list()).datalist[0].children).toMatchObject([{ from: owner, content: '有的' }])
    // The reply also lands in the chat of the customer, which is why chat includes the comment
    // code.
    expect((await messages('customer'))[0]).toMatchObject({ content: '有的', event_code: 'specimen.comment' })

    // The id is the MD5 of both users and the company, sorted as text and joined by commas. For a
    // company 4 that is "1001,1002,4"; sorted as numbers, 4 would come first and give another
    // hash.
    const parts = [customer, owner, company].map(String).sort().join()
    const im_session_id = createHash('md5').update(parts).digest('hex')
    const latest = await as('owner', 'get_latest_list', { im_session_id })
    expect(latest.datalist[0].content).toBe('有的')
    const earlier = await as('owner', 'get_list_by_time', {
      im_session_id,
      time: latest.datalist[0].cdate,
      size: 3,
    })
    // The time bound leaves out the newest message itself, so size 3 gives the entries 1 to 3 of
    // the latest list.
    expect(earlier.datalist).toEqual(latest.datalist.slice(1, 4))
  })
})
