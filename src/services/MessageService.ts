/*
 * Reads, marks, sends and deletes messages through the gateway's `im` calls. Where a call needs
 * the current user or group, it asks the context at that moment, so a change of group takes effect
 * with the next call. Messages from getListByTime, getSessionList and getList are handed to
 * convertMessage, which writes the other party and the parts of `biz_data.id` into the message
 * itself. getCommentList builds on getList and then marks the message in each thread that a reply
 * would answer.
 */
import { BaseService, type OutputResult } from '@/framework/BaseService'
import type { SentMaterial } from './ImService'

type Id = number | string

export interface ChatUser {
  uid: number
  name: string
  avatar: string
}

/** A message of the message centre, which tells sender and receiver apart by their ids. */
export interface CentreMessage {
  id: number
  from: number
  from_name: string
  from_avatar: string
  to: number
  to_name: string
  to_avatar: string
  content: string
  cdate: number
  /** The object that it is about, such as "specimen_42". */
  biz_data?: { id?: string; name: string; cover: string }
  /** The replies to a comment. */
  children?: CentreMessage[]
  /** The other party. */
  chat_user?: ChatUser
  biz_data_id?: string | 0
  biz_data_type?: string
  /** The message that a reply of the user would answer. */
  isToReply?: boolean
}

/**
 * Both members may be missing in the gateway's answer; getSessionList leaves such sessions out.
 */
export interface CentreSession {
  cdate?: number
  latest?: CentreMessage
}

const APP = 'halvek'

/** Sessions by an id of their own, and comments with their replies. */
export class MessageService extends BaseService {
  private get groupId(): number | null {
    return this.context.getCurrentGroupId()
  }

  /**
   * Both parties must arrive at the same id, so the parts are sorted before they are hashed. They
   * are sorted as text: user 10 and peer 9 without a group give "0,10,9" from either side. The
   * group is part of the id, so the same two people have another session in each group.
   */
  getSessionId(peerUid: Id = 0): string {
    const parts = [peerUid, this.context.userId(), this.groupId ?? 0].map(String)
    return this.util.helper.md5Str(parts.sort().join())
  }

  getLastMessageList(im_session_id: string): Promise<unknown> {
    return this.output(this.request.basicApi('im.get_latest_list', { im_session_id }))
  }

  getListByTime(
    im_session_id: string,
    time: number,
    size = 20,
    before = true,
    query?: object,
  ): Promise<CentreMessage[]> {
    return this.output(
      this.request.basicApi('im.get_list_by_time', {
        im_session_id,
        time,
        size,
        before,
        ...(query && { query: JSON.stringify(query) }),
      }),
      (message: CentreMessage) => this.convertMessage(message),
    )
  }

  async getSessionList(page?: number, size?: number): Promise<CentreSession[]> {
    const sessions = await this.output<CentreSession[] | undefined>(
      this.request.basicApi('im.get_session_list', {
        uid: this.context.userId(),
        group_id: this.groupId,
        page: page || 1,
        size: size || 20,
        version: 1,
      }),
    )
    // A session without a date or a latest message is dropped, so a page can come out shorter than
    // `size`.
    const shown = (sessions ?? []).filter(({ cdate, latest }) => cdate && latest)
    for (const { latest } of shown) this.convertMessage(latest)
    return shown
  }

  /**
   * Writes the paging, the order and the side into the caller's own `query`. The side comes last
   * and therefore wins over a `groupId` or, outside a group, a `to` that the caller has set. A
   * page or size of 0 falls back to 1 or 20.
   */
  getList(
    query: Record<string, unknown>,
    page?: number,
    size?: number,
    orderBy?: string,
  ): Promise<OutputResult<CentreMessage[] | undefined>> {
    const side = this.groupId ? { groupId: this.groupId } : { groupId: 0, to: this.context.userId() }
    Object.assign(query, { currentPage: page || 1, pageSize: size || 20 }, orderBy && { orderBy }, side)
    return this.outputResult(
      this.request.basicApi('im.get_list', { query: JSON.stringify(query) }),
      (message: CentreMessage) => this.convertMessage(message),
    )
  }

  /** The comments of a person with their replies, those with the latest reply first. */
  async getCommentList(from: Id, page?: number, size = 8, minCdate?: number): Promise<CentreMessage[]> {
    const eventCodes = this.const.im.EventCode.getChatEventCodes()
    const query = { eventCodes, referId: 0, children: true, from, ...(minCdate && { minCdate }) }
    const { data } = await this.getList(query, page, size, 'latest_rdate desc')
    for (const comment of data ?? []) {
      // `reverse` turns the replies round in place, so the caller gets them in this order too.
      // With the comment in front, findLast meets the replies from the end and takes the comment
      // itself only if no reply is by `from`. Replies that arrive as c3, c2, c1 become c1, c2, c3;
      // if only c2 is by `from`, c2 is marked.
      const thread = [comment, ...(comment.children?.reverse() ?? [])]
      const answered = thread.findLast((message) => String(message.from) === String(from))
      if (answered) answered.isToReply = true
    }
    return data ?? []
  }

  readSession(from: Id): Promise<unknown> {
    const uid = this.context.getCurrentGroupUid()
    return this.output(this.request.basicApi('im.read_session', { uid, from }))
  }

  readSessionByIds(ids: Id | Id[]): Promise<unknown> {
    return this.output(this.request.basicApi('im.read_session_by_ids', { ids: listOf(ids) }))
  }

  readSessionBySessionIds(session_ids?: string[]): Promise<unknown> | undefined {
    if (!session_ids?.length) return undefined
    return this.output(this.request.basicApi('im.read_session_by_session_ids', { session_ids }))
  }

  /**
   * Without a text or a receiver nothing is sent and the result is undefined, not a promise;
   * sendMaterialMessage rejects in that case.
   */
  sendTextMessage(content?: string, toUid?: Id): Promise<unknown> | undefined {
    if (!content || !toUid) return undefined
    return this.output(
      this.request.basicApi('im.send', {
        app: APP,
        from: this.context.userId(),
        to_uids: JSON.stringify([toUid]),
        message: JSON.stringify({ content }),
        group_id: this.groupId,
      }),
    )
  }

  sendMaterialMessage(material?: SentMaterial, to?: Id): Promise<unknown> {
    if (!material || !to) return Promise.reject()
    const { id, name, images } = material
    return this.output(
      this.request.basicApi('im.send_specimen', {
        app: APP,
        from: this.context.userId(),
        to,
        message: JSON.stringify({ content: name, bizData: { id: `specimen_${id}`, name, cover: images } }),
        group_id: this.groupId,
      }),
    )
  }

  /** `to` is whoever wrote the message that is answered. */
  reply(refer_id: Id, content: string, to: Id): Promise<unknown> {
    return this.output(this.request.basicApi('im.reply', { refer_id, content, to }))
  }

  del(ids: Id | Id[]): Promise<unknown> {
    return this.output(this.request.basicApi('im.del', { ids: listOf(ids) }))
  }

  convertMessage(message?: CentreMessage): void {
    if (!message) return
    // "specimen_42" gives the type "specimen" and the id "42", which stays text. Without an
    // underscore the type is empty and the id is the number 0.
    const [type, id] = message.biz_data?.id?.includes('_') ? message.biz_data.id.split('_') : ['', 0 as const]
    message.chat_user = this.getChatUser(message)
    message.biz_data_id = id
    message.biz_data_type = type
  }

  /** `ownUids` are further accounts that count as the user's own. */
  getChatUser(message: CentreMessage, ownUids: Id[] = []): ChatUser {
    const { from, from_name, from_avatar, to, to_name, to_avatar } = message
    // Ids come as numbers or as text, so they are compared as text.
    const own = [this.context.userId(), this.context.getCurrentGroupUid(), ...ownUids].map(String)
    const { getAvatar } = this.util.image
    // A message without a sender counts as someone else's. Without the first test a missing `from`
    // would match a missing own id, since both turn into "undefined". For user 7, a message from 7
    // to 9 and one from 9 to 7 both give 9.
    return from && own.includes(String(from))
      ? { uid: to, name: to_name, avatar: getAvatar(to_avatar) }
      : { uid: from, name: from_name, avatar: getAvatar(from_avatar) }
  }
}

const listOf = (ids: Id | Id[]) => (typeof ids === 'string' ? [ids] : ids)
