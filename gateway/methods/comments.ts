/*
 * Lets a customer and the people behind a material exchange comments. A dialog has no record of
 * its own: its opening comment has no dialogId, and the answers carry the id of that opening
 * comment. Lists are read by customer, filtered through mayRead and then grouped in memory by
 * material and by dialog. The store's order, newest first, is kept on the way, and dialogs relies
 * on it to pick the latest and the oldest comment by position.
 */
import type { Call, Methods } from '../calls'
import { noRight } from '../failure'
import { pageOf } from '../lists'
import { materialRecord } from '../materials/records'
import { isEditable, Permission, readableMaterial } from '../materials/rights'
import {
  addComment,
  type Comment,
  commentsOf,
  findComment,
  markCommentsRead,
  removeComments,
} from '../store/comments'
import { findMaterial } from '../store/materials'

/** Dialogs between a customer and those who look after a material. */
export const comments: Methods = {
  get_user_commented_feeds_list(call) {
    const customerUid = call.params.record('query').integer('ownerUid')
    const byMaterial = groupBy(readable(call, customerUid), ({ materialId }) => materialId)
    // findMaterial cannot come back empty here: mayRead already dropped comments whose material it
    // does not find.
    return {
      datalist: [...byMaterial].map(([materialId, found]) => ({
        ...materialRecord(findMaterial(call.db, call.uid, materialId)!, call.origin),
        replys: dialogs(found),
      })),
    }
  },

  get_comment_list(call) {
    const materialId = call.params.integer('id')
    const { limit, offset } = pageOf(call.params.record('query'))
    const found = readable(call, call.params.integer('uid')).filter((one) => one.materialId === materialId)
    // Cut after the filter, so hidden comments do not shorten a page. Limit 20 with offset 40
    // gives rows 40 to 59; a negative limit means no end.
    return { datalist: found.slice(offset, limit < 0 ? undefined : offset + limit).map(record) }
  },

  /** Without a dialog it begins one of the user's own. */
  reply_comment(call) {
    const material = readableMaterial(call, call.params.integer('id'))
    const content = call.params.message('content')
    const dialogId = call.params.integer('dialog_id', 0)
    const dialog = dialogId ? findComment(call.db, dialogId) : undefined
    if (dialogId && (!dialog || dialog.materialId !== material.id || !mayRead(call, dialog))) throw noRight()

    // The customer is taken from the comment answered, so an answer by somebody else stays in that
    // customer's dialog. Answering reply 8 of dialog 5 stores dialogId 5, answering the opening
    // comment 5 stores 5 too, and without a dialog null marks a new opening.
    addComment(call.db, {
      materialId: material.id,
      customerUid: dialog?.customerUid ?? call.uid,
      dialogId: dialog?.dialogId ?? dialog?.id ?? null,
      author: call.uid,
      content,
    })
    return { data: true }
  },

  read_comment(call) {
    markCommentsRead(call.db, named(call))
    return { data: true }
  },

  del_comment(call) {
    const found = named(call)
    // named has checked mayRead before, and mayRemove needs that: it takes for granted that the
    // material is found.
    if (!found.every((comment) => mayRemove(call, comment))) throw noRight()
    removeComments(call.db, found)
    return { data: true }
  },
}

/** The newest first. */
const readable = (call: Call, customerUid: number) =>
  commentsOf(call.db, customerUid).filter((comment) => mayRead(call, comment))

/**
 * Without an ipermission nobody reads the comment, not even the customer himself. Otherwise he
 * does, and so does whoever has B_SHARE in it.
 */
function mayRead({ db, uid }: Call, { materialId, customerUid }: Comment): boolean {
  const material = findMaterial(db, uid, materialId)
  if (!material?.ipermission) return false
  return customerUid === uid || Permission.B_SHARE.isAttrIn(material.ipermission)
}

const mayRemove = ({ db, uid }: Call, { materialId, author }: Comment) =>
  author === uid || isEditable(findMaterial(db, uid, materialId)!)

/** Those that are gone already need nothing any more. */
function named(call: Call): Comment[] {
  const found = call.params.ids('ids').flatMap((id) => findComment(call.db, id) ?? [])
  if (!found.every((comment) => mayRead(call, comment))) throw noRight()
  return found
}

function groupBy(comments: Comment[], keyOf: (comment: Comment) => number): Map<number, Comment[]> {
  const groups = new Map<number, Comment[]>()
  // A Map keeps its keys in order of first appearance, so newest-first comments also put the group
  // with the latest one first.
  for (const comment of comments) {
    const key = keyOf(comment)
    groups.set(key, [...(groups.get(key) ?? []), comment])
  }
  return groups
}

const record = ({ id, author, content, isRead, cdate }: Comment) => ({
  id,
  uid: author,
  isRead: Boolean(isRead),
  cdate,
  msg: JSON.stringify({ content }),
})

function dialogs(comments: Comment[]) {
  const byDialog = groupBy(comments, ({ id, dialogId }) => dialogId ?? id)
  // found[0] is the latest comment and found.at(-1) the oldest one left. The ids become integer
  // keys, which JavaScript lists in ascending order, so the dialogs come out by id and not by
  // latest comment.
  return Object.fromEntries(
    [...byDialog].map(([id, found]) => [
      id,
      { defaultDialog: record(found[0]), firstDialog: record(found.at(-1)!), dialogs: found.map(record) },
    ]),
  )
}
