import type { ComponentCustomProperties } from 'vue'
import type { UserGroup } from '@/framework/records'
import type { Customer } from '@/services/contactRecords'
import type { ImMessage, MessageForm, SentMaterial } from '@/services/ImService'
import { Outbox } from './Outbox'

type App = Pick<ComponentCustomProperties, 'callEvent' | 'context' | 'errorText' | 'service' | 'ui' | 'util'>

export type ChatCustomer = Partial<Customer> & {
  /** His chat account, without which no message can reach him. */
  mia?: string
}

export type CustomerGroup = Partial<Pick<UserGroup, 'groupName' | 'shortName' | 'logo'>> & { id: number }

/** A message of the gateway, or the echo of one that is on its way there and has neither id nor time. */
export type ChatMessage = Omit<ImMessage, 'id' | 'cdate'> & {
  id?: number
  cdate?: number
  /** Stays when the stored message takes the place of its echo. */
  key: string
  state?: 'sending' | 'failed'
  /** Of an echo: whatever the gateway stored until then is another message. */
  after?: number
  isShowDate?: boolean
}

interface Receiver {
  uid: number
  gid: number
  /** For whom the user writes. He may work in another group before all is sent. */
  fromGid?: number
  mia: string
  entry: string
  outbox: Outbox
}

const PAGE_SIZE = 12
const RETRY = 5000
/** How much the clocks of the phone and the gateway may differ. */
const CLOCKS_APART = 60_000

let lastEcho = 0

/**
 * One chat. What the gateway has is the truth; whatever arrives from outside only says that there is
 * something new to read.
 */
export class ImChatManager {
  /** What the gateway has, the oldest first. */
  private stored: ChatMessage[] = []
  /** Time of the oldest message that was read. */
  earlyTime?: number
  receiver?: Receiver

  private customer: ChatCustomer = {}
  private customerGroup?: CustomerGroup
  private chat = ''
  /** Counts the starts: answers to a former one are dropped. */
  private starts = 0
  private reading?: Promise<void>
  private isStale = false
  private isCatchingUp = false
  /** Whether the newest messages have been read once. */
  private isRead = false
  private sending: Promise<unknown> = Promise.resolve()
  private leaveOutbox = () => {}

  constructor(
    private readonly app: App,
    private readonly onList: (list: ChatMessage[]) => void,
  ) {}

  /** The oldest first. Echoes stand at the end. */
  get list(): ChatMessage[] {
    return [...this.stored, ...(this.receiver?.outbox.messages ?? [])]
  }

  /** The record of the same customer may change without an end to the chat. */
  set(customer: ChatCustomer, customerGroup?: CustomerGroup, entry = ''): void {
    const { customerUid, mia } = customer
    const gid = customerGroup?.id ?? 0
    const chat = [customerUid, mia, gid, entry].join()
    this.customer = customer
    this.customerGroup = customerGroup
    if (chat === this.chat) return

    this.close()
    this.chat = chat
    if (!customerUid || !mia) return
    const { context, service } = this.app
    // Found out by the first message, where it isn't known yet.
    const fromGid = context.getCurrentGroup() ? service.im.senderGid(gid, entry) : undefined
    const conversation = [context.userId(), fromGid ?? 0, customerUid, gid].join()
    const outbox = Outbox.of(context, conversation)
    this.receiver = { uid: customerUid, gid, fromGid, mia, entry, outbox }
    this.leaveOutbox = outbox.listen(() => this.show())
    if (outbox.messages.length > 0) this.show()
    void this.catchUp()
  }

  /** Reads what is new, and goes on trying while the gateway can't be reached. */
  async catchUp(): Promise<void> {
    const { starts } = this
    if (!this.receiver) return
    if (this.isCatchingUp) return this.readNewest().catch(() => {})
    this.isCatchingUp = true
    let isSilent = this.list.length > 0
    while (starts === this.starts) {
      try {
        await this.readNewest()
        break
      } catch (failure) {
        if (!isSilent && starts === this.starts) this.app.ui.toast(this.app.errorText(failure))
        isSilent = true
        await new Promise((resolve) => setTimeout(resolve, RETRY))
      }
    }
    if (starts === this.starts) this.isCatchingUp = false
  }

  close(): void {
    this.starts++
    this.chat = ''
    this.leaveOutbox()
    this.stored = []
    this.isRead = false
    this.earlyTime = undefined
    this.receiver = undefined
    this.reading = undefined
    this.isCatchingUp = false
  }

  sendTextMessage(text: string): void {
    const form = this.app.service.im.builder.buildTextMessage(text)
    if (form) this.post(form)
  }

  sendMaterialMessage(material: SentMaterial): void {
    const form = this.app.service.im.builder.buildMaterialMessage(material)
    if (form) this.post(form)
  }

  /** A message whose answer did not arrive may have been stored all the same. */
  async resend(message: ChatMessage): Promise<void> {
    const { starts, receiver } = this
    if (message.state !== 'failed' || !receiver) return
    const { outbox } = receiver
    outbox.mark(message, 'sending')
    try {
      await this.readNewest()
    } catch {
      return outbox.mark(message, 'failed')
    }
    if (starts !== this.starts) return outbox.mark(message, 'failed')
    if (outbox.messages.includes(message)) await this.send(message, receiver)
    else void this.ring(message, receiver)
  }

  /** Only what has not been sent. */
  discard(message: ChatMessage): void {
    if (message.state === 'failed') this.receiver?.outbox.remove(message)
  }

  /** The next older page. */
  async getMessageList(): Promise<void> {
    if (!this.receiver) return
    const { starts } = this
    try {
      if (!this.earlyTime) return await this.readNewest()
      const page = await this.ask(this.earlyTime)
      if (starts !== this.starts) return
      this.earlyTime = page.at(-1)?.cdate ?? this.earlyTime
      this.stored = [...this.unknownOf(page), ...this.stored]
      this.show()
    } catch (failure) {
      if (starts === this.starts) this.app.ui.toast(this.app.errorText(failure))
    }
  }

  /** Reads back to a message that is known. Asked again in the meantime, it reads once more. */
  readNewest(): Promise<void> {
    this.isStale = true
    if (this.reading) return this.reading
    const reading = this.readWhileStale(this.starts).finally(() => {
      if (this.reading === reading) this.reading = undefined
    })
    return (this.reading = reading)
  }

  markRead(): void {
    const unread = this.list.filter(({ flow, readed }) => flow === 'in' && !readed)
    const latest = unread.at(-1)
    if (!latest) return
    this.app.service.im.readSession(latest as ImMessage)?.then(
      () => this.app.callEvent('refreshMessageList'),
      () => {
        for (const message of unread) message.readed = false
      },
    )
    for (const message of unread) message.readed = true
  }

  private async readWhileStale(start: number): Promise<void> {
    while (this.isStale && start === this.starts && this.receiver) {
      this.isStale = false
      const found: ImMessage[] = []
      for (;;) {
        const page = await this.ask(found.at(-1)?.cdate)
        if (start !== this.starts) return
        found.push(...page)
        this.earlyTime ??= page.at(-1)?.cdate
        const isComplete = page.length < PAGE_SIZE || page.some(({ cdate }) => cdate <= this.earlyTime!)
        if (isComplete || this.unknownOf(page).length < page.length) break
      }
      this.isRead = true
      this.merge(this.unknownOf(found))
    }
  }

  /** The newest first. */
  private ask(before?: number): Promise<ImMessage[]> {
    const { uid, gid, entry } = this.receiver!
    return this.app.service.im.getMessageList(uid, gid, before, undefined, entry)
  }

  /** The oldest first. */
  private unknownOf(page: ImMessage[]): ChatMessage[] {
    const known = new Set(this.stored.map(({ id }) => id))
    return page
      .filter(({ id }) => !known.has(id))
      .map((message) => ({ ...message, key: String(message.id) }))
      .reverse()
  }

  private merge(messages: ChatMessage[]): void {
    const { outbox } = this.receiver!
    const echoes = [...outbox.messages]
    const arrived: ChatMessage[] = []
    for (const message of messages) {
      const echo = findEcho(echoes, message)
      if (!echo) continue
      echoes.splice(echoes.indexOf(echo), 1)
      arrived.push(echo)
      message.key = echo.key
    }
    const isOlder = (one: ChatMessage, other: ChatMessage) => one.cdate! - other.cdate!
    this.stored = [...this.stored, ...messages].sort(isOlder)
    if (arrived.length > 0) outbox.remove(...arrived)
    else this.show()
  }

  private show(): void {
    this.onList(this.list)
  }

  private post(form: MessageForm): void {
    const { receiver } = this
    if (!receiver) return
    const echo = this.createEcho(form, receiver)
    receiver.outbox.add(echo)
    // One after the other, or they might be stored in another order.
    this.sending = this.sending.then(() => this.send(echo, receiver))
  }

  private async send(message: ChatMessage, receiver: Receiver): Promise<void> {
    const { starts } = this
    const { uid, gid, fromGid, entry, outbox } = receiver
    try {
      await this.app.service.im.send(uid, gid, formOf(message), entry, fromGid)
    } catch (failure) {
      if (!outbox.messages.includes(message)) return this.ring(message, receiver)
      this.app.ui.toast(this.app.errorText(failure))
      return outbox.mark(message, 'failed')
    }
    outbox.mark(message)
    void this.ring(message, receiver)
    this.app.callEvent('refreshMessageList')
    if (starts === this.starts) await this.readNewest().catch(() => {})
  }

  /** Nobody may be listening; then the other side reads the message later. */
  private async ring(message: ChatMessage, { uid, gid, mia }: Receiver): Promise<void> {
    const { service, util } = this.app
    const isText = message.msg_type === 'text'
    const text = isText ? message.body.text : JSON.stringify(formOf(message))
    try {
      // In a company whoever wrote last is the one to answer.
      const contact = gid ? this.stored.at(-1)?.to_uid : uid
      const account = contact && contact !== uid ? (await service.customer.getUserById(contact))?.miA : mia
      if (account) await util.native.sendImMessage(account, text, isText ? undefined : message.msg_type)
    } catch {
      // It is stored, that is what counts.
    }
  }

  private createEcho(form: MessageForm, { uid, gid, fromGid: user_gid = 0 }: Receiver): ChatMessage {
    const { context, service } = this.app
    const { customer, customerGroup } = this
    const user = context.user() || undefined
    const group = (user_gid && context.getCurrentGroup()) || undefined
    const echo: ChatMessage = {
      ...form,
      content: form.content ?? form.body.text,
      key: `echo${Date.now()}.${++lastEcho}`,
      after: this.isRead ? (this.stored.at(-1)?.cdate ?? 0) : Date.now() - CLOCKS_APART,
      state: 'sending',
      flow: 'out',
      readed: true,
      event_code: 'chat',
      event_biz_count: 0,
      uid: user?.uid ?? 0,
      user_name: user?.name ?? '',
      user_avatar: service.user.storedAvatarOf(user),
      user_gid,
      user_group_name: group?.groupName ?? '',
      user_group_logo: group?.logo ?? '',
      to_uid: uid,
      to_user_name: customer.remarkName || customer.nickname || '',
      to_user_avatar: customer.avatar ?? '',
      to_gid: gid,
      to_group_name: customerGroup?.groupName ?? '',
      to_group_logo: customerGroup?.logo ?? '',
    }
    service.im.convertMessage(echo as ImMessage)
    return echo
  }
}

/** Without what the echo adds. */
function formOf({ body, msg_type, biz_id, biz_type, biz_info }: ChatMessage): MessageForm {
  const form = { body, msg_type, biz_id, biz_type, biz_info }
  return msg_type === 'text' ? { ...form, content: body.text } : form
}

/** The echo of a message that has just turned up; rather one under way than one that has failed. */
function findEcho(echoes: ChatMessage[], message: ChatMessage): ChatMessage | undefined {
  const alike = echoes.filter(
    ({ after, uid, msg_type, biz_id, body }) =>
      message.flow === 'out' &&
      message.cdate! > after! &&
      uid === message.uid &&
      msg_type === message.msg_type &&
      (msg_type === 'text' ? body.text === message.body.text : biz_id === message.biz_id),
  )
  return alike.find(({ state }) => state !== 'failed') ?? alike[0]
}
