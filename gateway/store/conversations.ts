/*
 * Stores messages between parties so that each side has its own view. A conversation belongs to
 * one party and points to another, so a dialog between two takes two mirrored rows. The text lies
 * once in messages, while messageCopies holds for each conversation whether the message went out,
 * whether it was read and its time. Sending and noting open the conversations as needed, insert
 * the message, then its copies. Whatever adds or removes copies must also refresh the
 * conversation's latest, because lists sort by it and new times are derived from it.
 */
import type { Database } from 'better-sqlite3'
import type { Page } from '../lists'

/** A company, whoever of its staff writes, or a person. The other member is 0. */
export interface Party {
  /**
   * Company 7 is { gid: 7, uid: 0 } and person 1001 is { gid: 0, uid: 1001 }; lookups compare both
   * members, so the unused one must be 0, not null.
   */
  gid: number
  uid: number
}

export interface Conversation {
  id: number
  ownerGid: number
  ownerUid: number
  toGid: number
  toUid: number
  /** Whom a message reaches: of a company, whoever wrote last. */
  contactUid: number
  /**
   * Time of the newest copy; null while there is none, which keeps the conversation out of
   * conversationsOf.
   */
  latest: number | null
}

export interface Message {
  id: number
  author: number
  eventCode: string
  msgType: string
  content: string
  bizType: number | null
  bizId: number | null
  /** As the material was called and looked at the time. */
  bizName: string | null
  bizCover: string | null
  referId: number | null
  /**
   * Raised by renewNote when the same note happens again.
   */
  count: number
  cdate: number
}

/** A message as one party has it. */
export interface MessageCopy extends Message {
  conversationId: number
  isOut: number
  isRead: number
}

export type MessageContent = Pick<Message, 'author' | 'eventCode' | 'content'> &
  Partial<Pick<Message, 'msgType' | 'bizType' | 'bizId' | 'bizName' | 'bizCover' | 'referId'>> & {
    /** Now, unless it happened earlier. */
    cdate?: number
  }

export function findConversation(db: Database, owner: Party, to: Party): Conversation | undefined {
  return db
    .prepare('SELECT * FROM conversations WHERE ownerGid = ? AND ownerUid = ? AND toGid = ? AND toUid = ?')
    .get(owner.gid, owner.uid, to.gid, to.uid) as Conversation | undefined
}

export const conversationById = (db: Database, id: number) =>
  db.prepare('SELECT * FROM conversations WHERE id = ?').get(id) as Conversation

/**
 * Finds the row or makes it, so callers run it inside their transaction. Until somebody of a
 * company has written, the contact is the owner of its group; addMessage replaces him later. The
 * new row is read back to get its id and the columns that the insert leaves out.
 */
function openConversation(db: Database, owner: Party, to: Party): Conversation {
  const found = findConversation(db, owner, to)
  if (found) return found
  const ownerOfGroup = db.prepare('SELECT ownerId FROM groups WHERE id = ?').pluck()
  const contactUid = to.gid ? (ownerOfGroup.get(to.gid) as number) : to.uid
  db.prepare(
    'INSERT INTO conversations (ownerGid, ownerUid, toGid, toUid, contactUid) VALUES (?, ?, ?, ?, ?)',
  ).run(owner.gid, owner.uid, to.gid, to.uid, contactUid)
  return findConversation(db, owner, to)!
}

/** The newest first. */
export function conversationsOf(db: Database, { gid, uid }: Party, page: Page): Conversation[] {
  return db
    .prepare(
      `SELECT * FROM conversations WHERE ownerGid = @gid AND ownerUid = @uid AND latest IS NOT NULL
       ORDER BY latest DESC, id LIMIT @limit OFFSET @offset`,
    )
    .all({ gid, uid, ...page }) as Conversation[]
}

/** Both parties get it, at a time that no other message of theirs has: older pages are asked for by time. */
export function addMessage(db: Database, from: Party, to: Party, content: MessageContent): number {
  return db.transaction(() => {
    const own = openConversation(db, from, to)
    const other = openConversation(db, to, from)
    // Both conversations count, since one message gets the same time in both. If it is 1000 now
    // and the latest are 1000 and 1004, the result is max(1000, 1001, 1005) = 1005. A time given
    // by the caller is taken as it is.
    const cdate = content.cdate ?? laterThan(own, other)
    const id = insertMessage(db, { ...content, cdate })
    addCopy(db, { conversationId: own.id, messageId: id, isOut: 1, isRead: 1, cdate })
    addCopy(db, { conversationId: other.id, messageId: id, isOut: 0, isRead: 0, cdate })
    if (from.gid) {
      // Only the receiver's conversation points to the company, so that is the row whose contact
      // becomes the author.
      db.prepare('UPDATE conversations SET contactUid = ? WHERE id = ?').run(content.author, other.id)
    }
    return id
  })()
}

/** Something that only one party gets to know of the other. */
export function addNote(
  db: Database,
  owner: Party,
  about: number,
  { isRead, ...content }: MessageContent & { isRead: boolean },
) {
  db.transaction(() => {
    const conversation = openConversation(db, owner, { gid: 0, uid: about })
    const cdate = content.cdate ?? laterThan(conversation)
    const messageId = insertMessage(db, { ...content, cdate })
    // SQLite has no booleans and better-sqlite3 refuses to bind one, hence the number.
    addCopy(db, { conversationId: conversation.id, messageId, isOut: 0, isRead: Number(isRead), cdate })
  })()
}

/** A note shows again, as a new one, also to those who had removed it. */
export function renewNote(db: Database, id: number, owner: Party, about: number, content: string) {
  db.transaction(() => {
    const conversation = openConversation(db, owner, { gid: 0, uid: about })
    const cdate = laterThan(conversation)
    db.prepare('UPDATE messages SET count = count + 1, cdate = ?, content = ? WHERE id = ?').run(
      cdate,
      content,
      id,
    )
    // The message row stays when copies are removed, so a copy can be inserted again; one that
    // still exists is replaced and becomes unread.
    addCopy(db, { conversationId: conversation.id, messageId: id, isOut: 0, isRead: 0, cdate })
  })()
}

const laterThan = (...conversations: Conversation[]) =>
  Math.max(Date.now(), ...conversations.map(({ latest }) => (latest ?? 0) + 1))

function insertMessage(db: Database, message: MessageContent): number {
  // Named parameters must all be present, so the optional ones get defaults first. A member passed
  // explicitly as undefined would still override its default.
  const { lastInsertRowid } = db
    .prepare(
      `INSERT INTO messages (author, eventCode, msgType, content, bizType, bizId, bizName, bizCover, referId, cdate)
       VALUES (@author, @eventCode, @msgType, @content, @bizType, @bizId, @bizName, @bizCover, @referId, @cdate)`,
    )
    .run({
      msgType: 'text',
      bizType: null,
      bizId: null,
      bizName: null,
      bizCover: null,
      referId: null,
      ...message,
    })
  return Number(lastInsertRowid)
}

function addCopy(
  db: Database,
  copy: { conversationId: number; messageId: number; isOut: number; isRead: number; cdate: number },
) {
  db.prepare(
    `INSERT OR REPLACE INTO messageCopies (conversationId, messageId, isOut, isRead, cdate)
     VALUES (@conversationId, @messageId, @isOut, @isRead, @cdate)`,
  ).run(copy)
  noteLatest(db, [copy.conversationId])
}

/**
 * Computes the time from the copies that remain instead of only raising it, so it also falls after
 * a removal and becomes null when none is left.
 */
function noteLatest(db: Database, conversationIds: number[]) {
  const update = db.prepare(
    `UPDATE conversations SET latest = (SELECT max(cdate) FROM messageCopies WHERE conversationId = @id)
     WHERE id = @id`,
  )
  for (const id of new Set(conversationIds)) update.run({ id })
}

/**
 * The time is the copy's own, because renewNote gives a message a new time without touching copies
 * in other conversations.
 */
const copyColumns = `messages.id, author, eventCode, msgType, content, bizType, bizId, bizName, bizCover,
  referId, count, messageCopies.cdate, conversationId, isOut, isRead`

export interface MessageSearch {
  eventCodes?: string[]
  noEventCodes?: string[]
  /** Only older ones. */
  before?: number
  /** Only newer ones, which then come in their order. */
  after?: number
}

/** The newest first. */
export function messagesOf(
  db: Database,
  conversationId: number,
  { eventCodes, noEventCodes, before, after }: MessageSearch,
  page: Page,
): MessageCopy[] {
  // Members left out give a falsy entry that is filtered away. An empty eventCodes list still
  // counts as given and matches nothing, while an empty noEventCodes excludes nothing.
  const conditions = [
    'conversationId = @conversationId',
    eventCodes && 'eventCode IN (SELECT value FROM json_each(@eventCodes))',
    noEventCodes && 'eventCode NOT IN (SELECT value FROM json_each(@noEventCodes))',
    before !== undefined && 'messageCopies.cdate < @before',
    after !== undefined && 'messageCopies.cdate > @after',
  ]
  // The direction decides which rows the limit keeps. With copies at 10, 20, 30 and 40, after 10
  // and limit 2 give 20 and 30; descending order would give 40 and 30 and skip 20.
  return db
    .prepare(
      `SELECT ${copyColumns} FROM messageCopies JOIN messages ON messages.id = messageId
       WHERE ${conditions.filter(Boolean).join(' AND ')}
       ORDER BY messageCopies.cdate ${after === undefined ? 'DESC' : 'ASC'}, messageId DESC
       LIMIT @limit OFFSET @offset`,
    )
    .all({
      conversationId,
      eventCodes: JSON.stringify(eventCodes),
      noEventCodes: JSON.stringify(noEventCodes),
      before,
      after,
      ...page,
    }) as MessageCopy[]
}

export interface CommentSearch {
  eventCodes?: string[]
  /** Only what answers this message; 0 stands for what answers none. */
  referId?: number
  author?: number
  minCdate?: number
}

/**
 * SQL expressions for the order of findMessages, which puts that text into its query unbound. The
 * last one sorts by the newest answer, or by the message's own time when it has none.
 */
export const commentOrder = {
  id: 'messages.id',
  cdate: 'messageCopies.cdate',
  latestRdate:
    'coalesce((SELECT max(cdate) FROM messages replies WHERE replies.referId = messages.id), messageCopies.cdate)',
}

/** From all conversations of a party, with the number of all that fit. */
export function findMessages(
  db: Database,
  { gid, uid }: Party,
  { eventCodes, referId, author, minCdate }: CommentSearch,
  order: string,
  page: Page,
): { messages: MessageCopy[]; total: number } {
  const conditions = [
    'ownerGid = @gid AND ownerUid = @uid',
    eventCodes && 'eventCode IN (SELECT value FROM json_each(@eventCodes))',
    referId !== undefined && 'ifnull(referId, 0) = @referId',
    author !== undefined && 'author = @author',
    minCdate !== undefined && 'messageCopies.cdate >= @minCdate',
  ]
  // The list and the count share this text, so total follows the same conditions and only the list
  // is cut to a page.
  const from = `FROM conversations JOIN messageCopies ON conversationId = conversations.id
    JOIN messages ON messages.id = messageId WHERE ${conditions.filter(Boolean).join(' AND ')}`
  const values = { gid, uid, eventCodes: JSON.stringify(eventCodes), referId, author, minCdate }
  return {
    messages: db
      .prepare(`SELECT ${copyColumns} ${from} ORDER BY ${order} LIMIT @limit OFFSET @offset`)
      .all({ ...values, ...page }) as MessageCopy[],
    total: db.prepare(`SELECT count(*) ${from}`).pluck().get(values) as number,
  }
}

/** The copies that the party has of these messages. */
export function copiesOf(db: Database, { gid, uid }: Party, ids: number[]): MessageCopy[] {
  // Ids of which the party has no copy are left out without an error, and the order of the result
  // is not fixed.
  return db
    .prepare(
      `SELECT ${copyColumns} FROM messageCopies JOIN messages ON messages.id = messageId
       JOIN conversations ON conversations.id = conversationId
       WHERE messageId IN (SELECT value FROM json_each(@ids)) AND ownerGid = @gid AND ownerUid = @uid`,
    )
    .all({ ids: JSON.stringify(ids), gid, uid }) as MessageCopy[]
}

export function markConversationRead(db: Database, id: number) {
  db.prepare('UPDATE messageCopies SET isRead = 1 WHERE conversationId = ? AND isRead = 0').run(id)
}

export function markRead(db: Database, copies: MessageCopy[]) {
  // A message id alone would also match the other party's copy, so the conversation is part of the
  // condition.
  const mark = db.prepare('UPDATE messageCopies SET isRead = 1 WHERE messageId = ? AND conversationId = ?')
  db.transaction(() => copies.forEach(({ id, conversationId }) => mark.run(id, conversationId)))()
}

/** The other party keeps its own. */
export function removeCopies(db: Database, copies: MessageCopy[]) {
  const remove = db.prepare('DELETE FROM messageCopies WHERE messageId = ? AND conversationId = ?')
  db.transaction(() => {
    for (const { id, conversationId } of copies) remove.run(id, conversationId)
    // Comes after the deletes, since it reads the copies that are left.
    noteLatest(
      db,
      copies.map(({ conversationId }) => conversationId),
    )
  })()
}

/** For both parties. */
export function removeMessages(db: Database, ids: number[]) {
  const placesOf = db.prepare('SELECT conversationId FROM messageCopies WHERE messageId = ?').pluck()
  const remove = db.prepare('DELETE FROM messages WHERE id = ?')
  db.transaction(() => {
    // The conversations are collected before the deletes, because they are looked up through the
    // copies of the messages that are about to go.
    const places = ids.flatMap((id) => placesOf.all(id) as number[])
    for (const id of ids) remove.run(id)
    noteLatest(db, places)
  })()
}
