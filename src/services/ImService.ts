import { BaseService } from '@/framework/BaseService'

type Id = number | string

/** Who wrote a message. */
export interface MessageOwner {
  id: number
  avatar: string
  name: string
  /** The company for which he wrote. */
  gid: number
  group_avatar: string
  group_name: string
  isMyself: boolean
}

/** A message or a track event, seen from the user's side: `uid` and `user_…` are his own, `to_…` the other party. */
export interface ImMessage {
  id: number
  cdate: number
  flow: string
  readed: boolean
  content: string
  msg_type: string
  body: { text: string }
  biz_id: number | null
  biz_type: number | null
  biz_info: { name: string; cover: string } | null
  event_code: string
  /** How often the customer has viewed the material. */
  event_biz_count: number
  uid: number
  user_name: string
  user_avatar: string
  user_gid: number
  user_group_name: string
  user_group_logo: string
  to_uid: number
  to_user_name: string
  to_user_avatar: string
  to_gid: number
  to_group_name: string
  to_group_logo: string
  /** Missing on a record without a valid `flow`. */
  owner?: MessageOwner
}

export interface ImSession {
  latest?: ImMessage
}

/** A message as it is sent. A material has no `content`: the gateway takes it from what is stored. */
export type MessageForm = Pick<ImMessage, 'body' | 'msg_type' | 'biz_id' | 'biz_type' | 'biz_info'> & {
  content?: string
}

/** What the phone's input bar hands over. */
export interface SentMaterial {
  id: number
  /** With its extension. */
  name: string
  /** The address of its cover. */
  images: string
}

interface CamelMessage<Body> {
  msgType: string
  body: Body
  bizId?: Id
  bizType?: number
  bizInfo?: object
}

const PAGE_SIZE = 12
const NEWEST_FIRST = 'cdate desc'

export class ImMessageBuilder {
  static buildTextMessage(
    text: string,
    biz_id: number | null = null,
    biz_type: number | null = null,
    biz_info: ImMessage['biz_info'] = null,
  ): MessageForm | null {
    if (!text) return null
    const { TEXT } = BaseService.getBaseInstance().const.im.MsgType
    return { body: { text }, content: text, msg_type: TEXT.name(), biz_id, biz_type, biz_info }
  }

  static buildMaterialMessage(material?: SentMaterial | null): MessageForm | null {
    if (!material) return null
    const { MsgType, BizType } = BaseService.getBaseInstance().const.im
    const { id, name, images } = material
    return {
      body: { text: name.replace(/\.[^.]+$/, '') },
      msg_type: MsgType.SPECIMEN.name(),
      biz_id: id,
      biz_type: BizType.SPECIMEN.numberValue(),
      biz_info: { name, cover: images },
    }
  }
}

/** Conversations with customers, and the tracks that they leave. */
export class ImService extends BaseService {
  readonly builder = ImMessageBuilder

  /** The company in which the user works at the moment, else 0. */
  private get companyId(): number {
    return (this.context.isCurrentGroupTypeCompany() && this.context.getCurrentGroupId()) || 0
  }

  /**
   * For whom the user writes, and whose conversation he therefore reads. Only in a conversation of the
   * company, and to a person, he is its customer service; anywhere else he is himself.
   */
  senderGid(toGid: Id, entry = ''): number {
    const isOwnEntry = entry !== '' && entry !== this.const.im.Entry.SESSION_LIST.name()
    return Number(toGid) > 0 || isOwnEntry ? 0 : this.companyId
  }

  getSessionList(currentPage?: number, pageSize?: number): Promise<ImSession[] | undefined> {
    return this.output(
      this.request.basicApi('im.get_session_list', {
        user_gid: this.companyId,
        query: JSON.stringify({ currentPage, pageSize, orderBy: NEWEST_FIRST }),
      }),
    )
  }

  /** The newest first. An older page is asked for by the time of the oldest message that is there. */
  async getMessageList(
    to_uid: Id,
    to_gid: Id,
    cdateMax?: number,
    eventCodes = this.const.im.EventCode.getChatEventCodes(),
    entry?: string,
  ): Promise<ImMessage[]> {
    const { CUSTOMER_SERVICE, CONSUMER } = this.const.im.Scene
    const user_gid = this.senderGid(to_gid, entry)
    const query = { eventCodes, currentPage: 1, pageSize: PAGE_SIZE, orderBy: NEWEST_FIRST, cdateMax }
    const messages = await this.output<ImMessage[] | undefined>(
      this.request.basicApi('im.get_message_list_by_scene', {
        user_gid,
        scene: (user_gid > 0 ? CUSTOMER_SERVICE : CONSUMER).name(),
        to_uid,
        to_gid,
        query: JSON.stringify(query),
      }),
      (message: ImMessage) => this.convertMessage(message),
    )
    return messages ?? []
  }

  async getTrackList(to_uid: Id, currentPage?: number, pageSize = PAGE_SIZE): Promise<ImMessage[]> {
    const noEventCodes = this.const.im.EventCode.getChatEventCodes()
    const tracks = await this.output<ImMessage[] | undefined>(
      this.request.basicApi('im.get_track_list', {
        user_gid: this.companyId,
        to_uid,
        to_gid: 0,
        query: JSON.stringify({ noEventCodes, currentPage, pageSize, orderBy: NEWEST_FIRST }),
      }),
    )
    return tracks ?? []
  }

  /** `fromGid` is what `senderGid` told when the message was written, should that have been a while ago. */
  async send(
    to_uid: Id,
    to_gid: Id,
    message: MessageForm,
    entry?: string,
    fromGid?: number,
  ): Promise<unknown> {
    await this.service.userGroup.requireGroup()
    return this.output(
      this.request.basicApi('im.send', {
        from_gid: fromGid ?? this.senderGid(to_gid, entry),
        to_uid,
        to_gid,
        message: JSON.stringify(message),
      }),
    )
  }

  sendText(
    toUid: Id,
    toGid: Id,
    text: string,
    bizId?: number | null,
    bizType?: number | null,
    bizInfo?: ImMessage['biz_info'],
    entry?: string,
  ): Promise<unknown> | undefined {
    const message = ImMessageBuilder.buildTextMessage(text, bizId, bizType, bizInfo)
    return message ? this.send(toUid, toGid, message, entry) : undefined
  }

  sendSpecimen(
    toUid: Id,
    toGid: Id,
    material?: SentMaterial | null,
    entry?: string,
  ): Promise<unknown> | undefined {
    const message = ImMessageBuilder.buildMaterialMessage(material)
    return message ? this.send(toUid, toGid, message, entry) : undefined
  }

  readSession({ flow, readed, user_gid, to_uid, to_gid }: ImMessage): Promise<unknown> | undefined {
    if (flow !== this.const.im.Flow.IN.name() || readed) return undefined
    return this.output(this.request.basicApi('im.read_session', { user_gid, to_uid, to_gid }))
  }

  readSessionByIds(ids: Id | Id[]): Promise<unknown> {
    return this.output(this.request.basicApi('im.read_session_by_ids', { ids }))
  }

  /** For the user's side only. */
  del(ids: Id | Id[]): Promise<unknown> {
    return this.output(this.request.basicApi('im.del', { ids }))
  }

  delSession(message?: ImMessage): Promise<unknown> | undefined {
    if (!message) return undefined
    const { user_gid, to_uid, to_gid } = message
    return this.output(this.request.basicApi('im.del_session', { user_gid, to_uid, to_gid }))
  }

  convertMessage(message: ImMessage): void {
    this.convertMessageOwner(message)
  }

  private convertMessageOwner(message: ImMessage): void {
    const { IN, OUT } = this.const.im.Flow
    if (message.flow === OUT.name()) {
      message.owner = {
        id: message.uid,
        avatar: message.user_avatar,
        name: message.user_name,
        gid: message.user_gid,
        group_avatar: message.user_group_logo,
        group_name: message.user_group_name,
        isMyself: true,
      }
    } else if (message.flow === IN.name()) {
      message.owner = {
        id: message.to_uid,
        avatar: message.to_user_avatar,
        name: message.to_user_name,
        gid: message.to_gid,
        group_avatar: message.to_group_logo,
        group_name: message.to_group_name,
        isMyself: false,
      }
    } else {
      console.error('message error', message.id)
    }
  }

  buildMessage<Body>(
    msgType: string,
    body: Body,
    bizId?: Id,
    bizType?: number,
    bizInfo?: object,
  ): CamelMessage<Body> {
    return {
      msgType,
      body,
      ...(bizId && { bizId }),
      ...(bizType && { bizType }),
      ...(bizInfo && { bizInfo }),
    }
  }

  buildImageMessage(url: string, size: number, sizeType: string, width: number, height: number) {
    return this.buildMessage(this.const.im.MsgType.IMAGE.name(), { url, size, sizeType, width, height })
  }

  buildVideoMessage(
    url: string,
    format: string,
    second: number,
    size: number,
    thumbSize: number,
    thumbUrl: string,
    thumbWidth: number,
    thumbHeight: number,
  ) {
    const thumb = { thumbSize, thumbUrl, thumbWidth, thumbHeight }
    return this.buildMessage(this.const.im.MsgType.VIDEO.name(), { url, format, second, size, ...thumb })
  }
}
