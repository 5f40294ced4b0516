/*
 * Builds the two shapes in which a stored message is sent. The first is told from the reader's
 * side: uid and its companions are the own side, toUid and its companions the partner, whichever
 * way the message went. The second is made from the first by swapping the sides of an incoming
 * message, so a change to the first reaches both.
 */
import type { Call } from '../calls'
import { fullAddress } from '../addresses'
import { findAccount } from '../store/accounts'
import type { Conversation, MessageCopy } from '../store/conversations'
import { groupContactsOf } from '../store/groupContacts'
import { findGroup } from '../store/groups'
import { relationsOf } from '../store/relations'

/** A message as the owner of the conversation sees it. */
export function messageRecord(call: Call, conversation: Conversation, message: MessageCopy) {
  const { ownerGid, toGid } = conversation
  // Colleagues can write for the same company, so an outgoing message shows its author; an
  // incoming one shows the caller as the own side.
  const writer = message.isOut ? message.author : call.uid
  const account = findAccount(call.db, writer)!
  const company = ownerGid ? findGroup(call.db, ownerGid) : undefined
  const partner = partnerOf(call, conversation, message)
  const toCompany = toGid ? findGroup(call.db, toGid) : undefined
  return {
    id: message.id,
    cdate: message.cdate,
    flow: message.isOut ? 'out' : 'in',
    readed: message.isRead === 1,
    content: message.content,
    msgType: message.msgType,
    body: { text: message.content },
    bizId: message.bizId,
    bizType: message.bizType,
    bizInfo: message.bizName && { name: message.bizName, cover: fullAddress(message.bizCover!, call.origin) },
    eventCode: message.eventCode,
    eventBizCount: message.count,
    uid: writer,
    userName: account.name,
    userAvatar: account.profile.avatar,
    userGid: ownerGid,
    userGroupName: company?.groupName ?? '',
    userGroupLogo: company?.logo ?? '',
    toUid: partner.uid,
    toUserName: partner.name,
    toUserAvatar: partner.avatar,
    toGid,
    toGroupName: toCompany?.groupName ?? '',
    toGroupLogo: toCompany?.logo ?? '',
  }
}

/** The same for those who tell sender and receiver apart by their ids. */
export function centreRecord(call: Call, conversation: Conversation, message: MessageCopy) {
  // Fields not named here, such as flow and msgType, land in sides and go no further.
  const { id, cdate, readed, content, eventCode, bizId, bizInfo, ...sides } = messageRecord(
    call,
    conversation,
    message,
  )
  const own = [sides.uid, sides.userName, sides.userAvatar] as const
  const partner = [sides.toUid, sides.toUserName, sides.toUserAvatar] as const
  // If 1001 reads what 1002 wrote to him, own is 1001 and isOut is false, so from becomes 1002 and
  // to becomes 1001.
  const [[from, fromName, fromAvatar], [to, toName, toAvatar]] = message.isOut
    ? [own, partner]
    : [partner, own]
  return {
    ...{ id, cdate, readed, content, eventCode },
    ...{ from, fromName, fromAvatar, to, toName, toAvatar },
    ...(bizInfo && { bizData: { id: `specimen_${bizId}`, ...bizInfo } }),
  }
}

/** By the name under which the owner knows him. */
function partnerOf(
  call: Call,
  { ownerGid, ownerUid, toGid, contactUid }: Conversation,
  message: MessageCopy,
) {
  // Behind a company different people may answer, so its incoming messages name their author,
  // others the contact of the conversation.
  const uid = toGid && !message.isOut ? message.author : contactUid
  const [contact] = ownerGid
    ? groupContactsOf(call.db, ownerGid, { personId: uid })
    : relationsOf(call.db, ownerUid, { personId: uid })
  if (contact) return { uid, name: contact.name, avatar: contact.avatar }
  const { name, profile } = findAccount(call.db, uid)!
  return { uid, name, avatar: profile.avatar }
}
