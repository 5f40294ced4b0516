/*
 * Serves reading and writing of conversations, either for the caller himself or for a group he
 * acts for. Most handlers first settle which party's side is meant, then fetch conversations or
 * messages from the store and pass each message through `centreRecord` to shape it for the client.
 * Session ids can't be turned back into a conversation, so the handlers that take one go through
 * `findSessions`, which hashes the caller's conversations again and compares.
 */
import { createHash } from 'node:crypto'
import { IMConstants } from '@/constants/IMConstants'
import type { Call, Handler } from '../calls'
import { Failure } from '../failure'
import { orderOf, pageOf, wholeList } from '../lists'
import { ownerIn, presentOwner } from '../messages/parties'
import { centreRecord } from '../messages/records'
import { materialMessage, send, textMessage } from '../messages/sending'
import {
  commentOrder,
  type Conversation,
  conversationById,
  conversationsOf,
  copiesOf,
  findConversation,
  findMessages,
  markConversationRead,
  messagesOf,
} from '../store/conversations'
import { rootGroupsOf } from '../store/groups'

const application = ['halvek'] as const

/** Sessions by an id of their own, and comments with their replies. */
export const messageCentre = {
  get_session_list(call) {
    const conversations = conversationsOf(call.db, namedOwner(call), pageOf(call.params))
    return {
      datalist: conversations.map((conversation) => {
        // Only one message is fetched, so `messagesOf` has to give the newest first. A
        // conversation must also hold at least one message, because `latest.cdate` is read without
        // a check.
        const [latest] = messagesOf(call.db, conversation.id, {}, { limit: 1, offset: 0 })
        return { latest: centreRecord(call, conversation, latest), cdate: latest.cdate }
      }),
    }
  },

  send(call) {
    call.params.oneOf('app', application)
    const content = textMessage(call.params.record('message').message('content'))
    const from = namedOwner(call)
    // One transaction covers all recipients, so a failure at one of them leaves no messages to the
    // earlier ones. The inner `send` is the imported function, since a method name is not in scope
    // inside its own body.
    call.db.transaction(() => {
      for (const uid of call.params.ids('to_uids')) send(call, from, { gid: 0, uid }, content)
    })()
    return { data: true }
  },

  send_specimen(call) {
    call.params.oneOf('app', application)
    const subject = call.params.record('message').record('bizData').text('id')
    // For `specimen_42` this gives 42. Without a match it is `Number(undefined)`, thus NaN, which
    // the next check refuses together with 0.
    const id = Number(/^specimen_(\d+)$/.exec(subject)?.[1])
    if (!id) throw new Failure('样册不存在或已删除', '404')
    const to = { gid: 0, uid: call.params.integer('to') }
    return send(call, namedOwner(call), to, materialMessage(call, id))
  },

  reply(call) {
    const id = call.params.integer('refer_id')
    const content = call.params.message('content')
    const own = { gid: 0, uid: call.uid }
    // The copy held by the present owner wins over the caller's personal one, and the conversation
    // of that copy later decides both parties of the answer.
    const [comment] = [...copiesOf(call.db, presentOwner(call), [id]), ...copiesOf(call.db, own, [id])]
    // The answer to a track would count as one, and that to a remark would tell the customer what it says.
    const isSaid = comment && IMConstants.EventCode.getChatEventCodes().includes(comment.eventCode)
    if (!isSaid) throw new Failure('留言不存在', '404')
    if (call.params.integer('to') !== comment.author) throw call.params.broken('to')
    const { ownerGid, ownerUid, toGid, toUid } = conversationById(call.db, comment.conversationId)
    const { eventCode, bizType, bizId, bizName, bizCover } = comment
    return send(
      call,
      { gid: ownerGid, uid: ownerUid },
      { gid: toGid, uid: toUid },
      // An answer to an answer stands in the same thread.
      { eventCode, bizType, bizId, bizName, bizCover, content, referId: comment.referId ?? id },
    )
  },

  get_list(call) {
    const query = call.params.record('query')
    const owner = ownerIn(call, query.integer('groupId', 0))
    const search = {
      eventCodes: query.texts('eventCodes', undefined),
      referId: query.integer('referId', undefined),
      author: query.integer('from', undefined),
      minCdate: query.integer('minCdate', undefined),
    }
    const order = orderOf(query, commentOrder, 'cdate desc')
    const { messages, total } = findMessages(call.db, owner, search, order, pageOf(query))
    const record = (message: (typeof messages)[number]) =>
      centreRecord(call, conversationById(call.db, message.conversationId), message)
    // Replies are searched by thread alone, oldest id first and unpaged. The filters of the query
    // don't apply to them, and they are not added to `total`.
    const repliesTo = (referId: number) =>
      findMessages(call.db, owner, { referId }, 'messages.id', wholeList).messages.map(record)
    return {
      datalist: messages.map((message) => ({
        ...record(message),
        children: query.flag('children') ? repliesTo(message.id) : [],
      })),
      total,
    }
  },

  get_latest_list(call) {
    const conversation = namedSession(call)
    if (!conversation) return { datalist: [] }
    const found = messagesOf(call.db, conversation.id, {}, { limit: 20, offset: 0 })
    return { datalist: found.map((message) => centreRecord(call, conversation, message)) }
  },

  get_list_by_time(call) {
    const conversation = namedSession(call)
    if (!conversation) return { datalist: [] }
    const time = call.params.integer('time', Date.now())
    // Anything but the text `true` selects messages after `time`. With neither parameter given,
    // the search runs backwards from now.
    const isBefore = call.params.text('before', 'true') === 'true'
    const found = messagesOf(
      call.db,
      conversation.id,
      {
        eventCodes: call.params.record('query', undefined)?.texts('eventCodes', undefined),
        [isBefore ? 'before' : 'after']: time,
      },
      { limit: call.params.integer('size', 20), offset: 0 },
    )
    return { datalist: found.map((message) => centreRecord(call, conversation, message)) }
  },

  read_session(call) {
    const person = { gid: 0, uid: call.params.integer('from') }
    const conversation = findConversation(call.db, presentOwner(call), person)
    if (conversation) markConversationRead(call.db, conversation.id)
    return { data: true }
  },

  read_session_by_session_ids(call) {
    const ids = call.params.texts('session_ids')
    // Ids that match none of the caller's conversations are passed over, and the result is still
    // `true`.
    for (const { id } of findSessions(call, ids)) markConversationRead(call.db, id)
    return { data: true }
  },
} satisfies Record<string, Handler<Call>>

/**
 * A missing `group_id` counts as 0, the value that also stands for "no group" in the parties built
 * above.
 */
const namedOwner = (call: Call) => ownerIn(call, call.params.integer('group_id', 0))

const namedSession = (call: Call): Conversation | undefined =>
  findSessions(call, [call.params.text('im_session_id')])[0]

/** The id is made of the people and the group in which the user worked when he asked for it. */
function findSessions(call: Call, ids: string[]): Conversation[] {
  // Group 0 is tried besides the root groups, so personal conversations are found too. Each group
  // is hashed with its own id, as the same contact has a different session in each.
  return [0, ...rootGroupsOf(call.db, call.uid).map(({ id }) => id)].flatMap((groupId) => {
    return conversationsOf(call.db, ownerIn(call, groupId), wholeList).filter(({ contactUid }) =>
      ids.includes(sessionId(contactUid, call.uid, groupId)),
    )
  })
}

/**
 * Sorting makes the order of the arguments irrelevant, but it compares text: 5, 12 and 0 are
 * hashed as `0,12,5`. A numeric sort would change existing ids.
 */
const sessionId = (...parts: number[]) =>
  createHash('md5').update(parts.map(String).sort().join()).digest('hex')
