/*
 * Answers the chat calls between two parties. The params name an owner and a receiver, these lead
 * to a conversation, and its message copies are listed, marked or removed. Calls that bear the
 * mark of the message centre are passed on to it before any party is read. Calls that give only
 * message ids find their copies through ownCopies instead.
 */
import type { Call, Methods } from '../calls'
import { noRight } from '../failure'
import { orderOf, pageOf } from '../lists'
import { materialSubject, subjectOf } from '../materials/readers'
import { readableMaterial } from '../materials/rights'
import { namedOwner, namedReceiver, presentOwner } from '../messages/parties'
import { messageRecord } from '../messages/records'
import { materialMessage, send, textMessage } from '../messages/sending'
import type { Params } from '../params'
import {
  type Conversation,
  conversationsOf,
  copiesOf,
  findConversation,
  markConversationRead,
  markRead,
  type MessageCopy,
  messagesOf,
  removeCopies,
} from '../store/conversations'
import { findRemark } from '../store/remarks'
import { remarkSubject } from '../store/tracks'
import { mayRemove } from './acl'
import { messageCentre } from './messageCentre'

/** Two services of the app call some of these by one name. Those of the message centre name no party. */
export const im: Methods = {
  ...messageCentre,

  // The presence of query tells the two services apart here; app does so in send and from in
  // read_session.
  get_session_list(call) {
    const query = call.params.record('query', undefined)
    if (!query) return messageCentre.get_session_list(call)
    orderOf(query, { cdate: 'latest' }, 'cdate desc')
    const conversations = conversationsOf(call.db, namedOwner(call, 'user_gid'), pageOf(query))
    return {
      datalist: conversations.map((conversation) => {
        // Fetches one copy, the latest, with a query per conversation. A listed conversation must
        // still hold a copy, because latest.cdate is read without a check.
        const [latest] = messagesOf(call.db, conversation.id, {}, { limit: 1, offset: 0 })
        return { latest: messageRecord(call, conversation, latest), cdate: latest.cdate }
      }),
    }
  },

  get_message_list_by_scene(call) {
    const query = call.params.record('query')
    return messages(call, query, {
      eventCodes: query.texts('eventCodes', undefined),
      before: query.integer('cdateMax', undefined),
    })
  },

  get_track_list(call) {
    const query = call.params.record('query')
    return messages(call, query, { noEventCodes: query.texts('noEventCodes', undefined) })
  },

  send(call) {
    if (call.params.text('app', undefined)) return messageCentre.send(call)
    const message = call.params.record('message')
    // The parties are settled before the content is looked at, so an error about them comes first.
    const [from, to] = [namedOwner(call, 'from_gid'), namedReceiver(call)]
    if (message.oneOf('msg_type', ['text', 'specimen']) === 'specimen') {
      // Only the id is taken from the message; biz_info from the caller is not used.
      return send(call, from, to, materialMessage(call, message.integer('biz_id')))
    }
    return send(call, from, to, {
      ...textMessage(message.record('body').message('text')),
      ...commentedMaterial(call, message),
    })
  },

  read_session(call) {
    if (call.params.text('from', undefined)) return messageCentre.read_session(call)
    const conversation = namedConversation(call)
    // Parties without a conversation have nothing to mark, and the call still answers true.
    if (conversation) markConversationRead(call.db, conversation.id)
    return { data: true }
  },

  read_session_by_ids(call) {
    markRead(call.db, ownCopies(call))
    return { data: true }
  },

  del(call) {
    const copies = ownCopies(call)
    // All or nothing: one copy that may not be hidden refuses the call before any is removed. With
    // no copies, every() is true and nothing happens.
    if (!copies.every((copy) => mayHide(call, copy))) throw noRight()
    removeCopies(call.db, copies)
    return { data: true }
  },

  /** Remarks of colleagues stay. */
  del_session(call) {
    const conversation = namedConversation(call)
    if (!conversation) return { data: true }
    // Takes the one page that the params describe, not the whole conversation. Copies that may not
    // be hidden are skipped here, where del would refuse.
    const copies = messagesOf(call.db, conversation.id, {}, pageOf(call.params))
    removeCopies(
      call.db,
      copies.filter((copy) => mayHide(call, copy)),
    )
    return { data: true }
  },
}

/**
 * Undefined when the two parties have no conversation yet, which the callers treat as empty and
 * not as an error.
 */
const namedConversation = (call: Call): Conversation | undefined =>
  findConversation(call.db, namedOwner(call, 'user_gid'), namedReceiver(call))

/**
 * Shared by messages and tracks, which differ only in the search they pass.
 */
function messages(call: Call, query: Params, search: Parameters<typeof messagesOf>[2]) {
  orderOf(query, { cdate: 'cdate' }, 'cdate desc')
  const conversation = namedConversation(call)
  if (!conversation) return { datalist: [] }
  const found = messagesOf(call.db, conversation.id, search, pageOf(query))
  return { datalist: found.map((message) => messageRecord(call, conversation, message)) }
}

/** The material that a text is about. */
function commentedMaterial(call: Call, message: Params) {
  const bizId = message.integer('biz_id', undefined)
  // A text about nothing adds no fields. Once biz_id is given, biz_type must name a material, and
  // the user must be able to read it before its details go into the message.
  if (bizId === undefined) return {}
  if (message.integer('biz_type') !== materialSubject) throw message.broken('biz_type')
  return subjectOf(readableMaterial(call, bizId))
}

/** The calls name messages alone: those of the company in which the user works at the moment, else his own. */
function ownCopies(call: Call): MessageCopy[] {
  const ids = call.params.ids('ids')
  const present = copiesOf(call.db, presentOwner(call), ids)
  const found = new Set(present.map(({ id }) => id))
  const own = copiesOf(call.db, { gid: 0, uid: call.uid }, ids)
  // The copies of the company come first, and own ones are added if their id is not there yet.
  // When both lookups are for the user himself, this keeps a copy from appearing twice. Ids that
  // match neither are dropped without an error.
  return [...present, ...own.filter(({ id }) => !found.has(id))]
}

function mayHide(call: Call, { bizType, bizId }: MessageCopy): boolean {
  // Only copies about a remark need a right. If the remark is no longer found, its copy may be
  // hidden by its holder.
  const remark = bizType === remarkSubject ? findRemark(call.db, bizId!) : undefined
  return !remark || mayRemove(call, remark)
}
