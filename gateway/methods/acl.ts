/*
 * Hands out registration codes by SMS and keeps the remarks that users write about people. A code
 * takes two calls made without a session: one draws a puzzle for a mobile and a from value, the
 * other needs its solution before the message goes out. A remark is stored with its creator and a
 * group id or null, and this pair settles who may remove it later.
 */
import type { Call, Methods } from '../calls'
import { Failure, noRight } from '../failure'
import { orderOf, pageOf } from '../lists'
import { requiredMobile } from '../mobiles'
import { drawPuzzle, solvePuzzle } from '../puzzle'
import { namedRootGroup, requireMember, requirePeople } from '../rights'
import { checkSmsPause, sendSmsCode } from '../smsCodes'
import { findGroup, type Group, groupInPlay, isAdministrator, isIndividualGroup } from '../store/groups'
import {
  addRemark,
  findRemark,
  type Remark,
  remarkOrder,
  remarksAbout,
  removeRemark,
  saveRemark,
} from '../store/remarks'

export const aclPassport: Methods = {
  getImgCaptcha: {
    async withoutSession({ params, from }) {
      params.oneOf('smsType', ['REGISTER_VERIFY'])
      return { data: await drawPuzzle({ mobile: requiredMobile(params, 'mobile'), from }) }
    },
  },

  sendDefaultCaptcha: {
    withoutSession({ db, params, from }) {
      const purpose = params.oneOf('smsType', ['REGISTER_VERIFY'])
      const mobile = requiredMobile(params, 'mobile')
      // Or a solved puzzle would be used up without a code.
      checkSmsPause(db, mobile)
      // Takes the same mobile and from that the puzzle was drawn with.
      solvePuzzle({ mobile, from }, params.number('imgCaptcha', undefined))
      sendSmsCode(db, mobile, purpose)
      return { data: true }
    },
  },
}

export const logs: Methods = {
  create(call) {
    const request = call.params.record('request')
    const content = request.message('content')
    const [personId] = requirePeople(call, [request.integer('outId')])
    const ext = request.record('ext', undefined)
    // No ext leaves group undefined, which sharingId stores as null. With ext the caller must be a
    // member of the group it names.
    const group = ext && requireMember(call, namedRootGroup(call, 'ownerGid', ext))
    return {
      data: addRemark(call.db, { creator: call.uid, groupId: sharingId(group), personId, content }),
    }
  },

  edit(call) {
    const request = call.params.record('request')
    const content = request.message('content')
    const remark = findRemark(call.db, request.integer('id'))
    if (!remark) throw new Failure('备注不存在', '404')
    // Stricter than del: an administrator may remove a colleague's remark but not reword it.
    if (remark.creator !== call.uid) throw noRight()
    saveRemark(call.db, remark.id, content)
    return { data: true }
  },

  del(call) {
    // Ids without a remark drop out, so deleting twice succeeds. One remark the caller may not
    // remove stops the whole batch before the first deletion.
    const remarks = call.params.ids('ids').flatMap((id) => findRemark(call.db, id) ?? [])
    if (!remarks.every((remark) => mayRemove(call, remark))) throw noRight()
    call.db.transaction(() => {
      for (const { id } of remarks) removeRemark(call.db, id)
    })()
    return { data: true }
  },

  get_list(call) {
    const search = call.params.record('search')
    const owner = search.integer('userId', call.uid)
    const group = groupInPlay(call.db, call, owner)
    if (!group && owner !== call.uid) throw noRight()
    const remarks = remarksAbout(
      call.db,
      { personId: search.integer('outId'), groupId: sharingId(group), uid: call.uid },
      orderOf(search, remarkOrder, 'id desc'),
      pageOf(search),
    )
    // Null turns into undefined, which JSON.stringify leaves out: ext is {} for groupId null and
    // {"ownerGid":7} for groupId 7.
    const datalist = remarks.map(({ id, content, cdate, groupId }) => ({
      id,
      content,
      cdate,
      ext: JSON.stringify({ ownerGid: groupId ?? undefined }),
    }))
    return { datalist }
  },
}

/** In the individual group somebody writes for himself. */
const sharingId = (group?: Group) => (!group || isIndividualGroup(group) ? null : group.id)

/**
 * With groupId null, or a group that is gone, nobody but the creator passes.
 */
export function mayRemove({ db, uid }: Call, { creator, groupId }: Remark): boolean {
  const group = groupId === null ? undefined : findGroup(db, groupId)
  return creator === uid || (group !== undefined && isAdministrator(db, uid, group))
}
