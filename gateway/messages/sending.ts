/*
 * Prepares the content of chat messages and delivers them from one party to another. A party is a
 * company with its gid, or a person with gid 0 and a uid. The content builders leave the author
 * out; send fills it in from the call, so a caller cannot choose it.
 */
import { IMConstants } from '@/constants/IMConstants'
import { shownTitle } from '@/design/title'
import type { Call } from '../calls'
import { wakeChats } from '../events/index'
import { Failure } from '../failure'
import { subjectOf } from '../materials/readers'
import { readableMaterial } from '../materials/rights'
import { chatAccount } from '../records'
import { requirePeople } from '../rights'
import { findAccount } from '../store/accounts'
import { addMessage, type MessageContent, type Party } from '../store/conversations'
import { findGroup } from '../store/groups'

const { MsgType, EventCode } = IMConstants

/** Name and picture of a material are never taken from the sender. */
export function materialMessage(call: Call, id: number): Omit<MessageContent, 'author'> {
  const material = readableMaterial(call, id)
  return {
    eventCode: EventCode.CHAT.name(),
    msgType: MsgType.SPECIMEN.name(),
    content: shownTitle(material.name),
    ...subjectOf(material),
  }
}

export const textMessage = (content: string): Omit<MessageContent, 'author'> => ({
  eventCode: EventCode.CHAT.name(),
  content,
})

export function send(call: Call, from: Party, to: Party, content: Omit<MessageContent, 'author'>) {
  // Two people both have gid 0, so gids are compared only if the receiver is a company.
  if (to.uid === call.uid || (to.gid && to.gid === from.gid)) throw new Failure('不能给自己发消息')
  if (!to.gid) requirePeople(call, [to.uid])
  if (!to.gid && !chatAccount(findAccount(call.db, to.uid)!)) throw new Failure('对方还不能接收消息')
  addMessage(call.db, from, to, { ...content, author: call.uid })
  // Parties with gid 0 are people and have no group to look up.
  for (const { gid } of [from, to]) if (gid) wakeChats(call.db, findGroup(call.db, gid)!, call.uid)
  return { data: true }
}
