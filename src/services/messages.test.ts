// @vitest-environment happy-dom
import { describe, expect, it, vi } from 'vitest'
import { registries } from '@/framework/registries'
import { ImMessageBuilder, type ImMessage } from './ImService'
import { fakeGateway } from './testing'

/**
 * Checks the requests that the message services send and the way they reshape the answers, with a
 * fake gateway in place of a real one. A test sets the answer first, calls the service and then
 * reads the recorded requests with sent(), which also empties the record. The signed-in user is 12
 * throughout, and work() sets the group he acts in.
 */
const COMPANY = 5
/**
 * The fake md5Str hands its text back unchanged, so an id built from a hash can be compared in
 * plain form, as with "0,12,9" below.
 */
const { context, sent, answer } = fakeGateway({
  helper: { md5Str: (text: string) => text },
  image: { getAvatar: (avatar: string) => avatar },
})
const { service } = registries
context.user({ id: 12, uid: 12 })
const work = (type: number, id = COMPANY) =>
  context.setCurrentGroup({ id, type, ownerId: 1, groupName: '', shortName: '' })

describe('whose conversation it is', () => {
  it.each([
    ['the company’s, from its records', 1, 0, 'SESSION_LIST', COMPANY],
    ['the company’s, from nowhere special', 1, 0, '', COMPANY],
    ['the user’s own, from his contacts', 1, 0, 'LINKMAN', 0],
    ['the user’s own, with another company', 1, 7, 'SESSION_LIST', 0],
    ['the user’s own, in a social group', 3, 0, '', 0],
  ])('%s', async (_case, type, toGid, entry, gid) => {
    work(type)
    answer({ success: true, data: true })
    await service.im.sendText(9, toGid, '你好', null, null, null, entry)
    answer({ success: true, datalist: [] })
    await service.im.getMessageList(9, toGid, undefined, undefined, entry)
    // The requests come in the order of the calls: first the message, then the history. Both must
    // name the same group, or a sent message would be missing from its own conversation.
    const [[, message], [, history]] = sent()
    expect(message.from_gid).toBe(String(gid))
    expect(history.user_gid).toBe(String(gid))
    // A gid of 0 stands for the user's own conversation and gives the consumer scene.
    expect(history.scene).toBe(gid ? 'CUSTOMER_SERVICE' : 'CONSUMER')
    // Compares the full list of keys in order, so an additional one in the query would fail the
    // test.
    expect(Object.keys(history.query as object)).toEqual(['eventCodes', 'currentPage', 'pageSize', 'orderBy'])
  })
})

it.each([
  ['Summer.catalogue.pdf', 'Summer.catalogue'],
  ['画册', '画册'],
  ['画册.', '画册.'],
])('a material message is titled without the extension: %s', (name, text) => {
  const message = ImMessageBuilder.buildMaterialMessage({ id: 3, name, images: 'a.jpg' })
  expect(message).toMatchObject({ body: { text }, biz_info: { name, cover: 'a.jpg' }, biz_type: 30 })
})

it('sends nothing where there is nothing to send or to mark', () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const { im, message } = service
  const read = { flow: 'in', readed: true } as ImMessage
  // One call for each way of having nothing to do: an empty text, no specimen, a message already
  // read and no session. Each must give undefined instead of throwing.
  const calls = [im.sendText(1, 0, ''), im.sendSpecimen(1, 0), im.readSession(read), im.delSession()]
  expect([...calls, message.sendTextMessage('a'), message.readSessionBySessionIds([])]).toEqual(
    Array(6).fill(undefined),
  )
  expect(sent()).toEqual([])

  // A message without a flow is left as it is and gets no owner.
  const stray = { id: 1 } as ImMessage
  im.convertMessage(stray)
  expect(stray.owner).toBeUndefined()
})

it('the message centre knows sessions by their people and marks what a reply would answer', async () => {
  work(1, 9)
  expect(service.message.getSessionId()).toBe('0,12,9')
  const child = (id: number, from: number) => ({ id, from })
  answer({
    success: true,
    datalist: [
      { id: 1, from: 3, biz_data: { id: 'specimen_42' }, children: [child(2, 3), child(3, 3)] },
      { id: 4, from: 12, to: 3, to_name: '周雨桐', children: [child(5, 12)] },
    ],
  })
  const [one, other] = await service.message.getCommentList(3, 1, 0)
  expect(one).toMatchObject({ biz_data_id: '42', biz_data_type: 'specimen' })
  // The children come back in reverse order, and the mark is on number 2, the first in the
  // gateway's answer. In the other session the only child is from user 12 himself, so there is
  // nothing to answer.
  expect(one.children).toMatchObject([{ id: 3 }, { id: 2, isToReply: true }])
  // The session was started by user 12, so the person shown is the one it went to.
  expect(other).toMatchObject({ biz_data_id: 0, biz_data_type: '', chat_user: { uid: 3, name: '周雨桐' } })
  expect(other).not.toHaveProperty('isToReply')
  const [[, { query }]] = sent()
  expect(query).toMatchObject({ pageSize: 20, groupId: 9, orderBy: 'latest_rdate desc' })
})
