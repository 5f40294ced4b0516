/*
 * Answers how often materials are seen and read: for one material, for an owner's materials and
 * for those of the caller. The methods that count visits first settle whose figures are asked for,
 * through a rights check or `requireSelf`, and only then read sums from the stores. The search
 * words come from a store of their own and are merely split by kind.
 */
import type { Call, Methods } from '../calls'
import { ownerOf, Permission, requireRight } from '../materials/rights'
import { requireSelf } from '../rights'
import { findMaterial, countMaterials } from '../store/materials'
import { searchWordsOf } from '../store/searchWords'
import { pageVisitsOf, visitsOf, visitsOfOwner } from '../store/visits'

export const stats: Methods = {
  get_stats(call) {
    const { id, pageTotal } = staffMaterial(call, 'id')
    // Keyed by page index from 0, as `Array.from` counts below. With three pages and a row for
    // page 1 only, the list is default, row, default.
    const seen = new Map(pageVisitsOf(call.db, id).map(({ page, ...sums }) => [page, sums]))
    // The app divides by the number of visits.
    const subKeyList = Array.from(
      { length: pageTotal ?? 0 },
      (_, page) => seen.get(page) ?? { valTotal: 0, docTotal: 1 },
    )
    return { data: { ...visitsOf(call.db, id), innerPageStats: { subKeyList } } }
  },

  get_manager_stats(call) {
    requireSelf(call, 'uid')
    // An absent `owner_gid` and a 0 both mean the caller's own materials outside a group; another
    // id must pass `ownerOf`.
    const owner = call.params.integer('owner_gid', 0)
      ? ownerOf(call, 'owner_gid')
      : { managerUid: call.uid, ownerGid: 0 }
    const { uv, pv } = visitsOfOwner(call.db, owner)
    return { data: { uv, pv } }
  },

  get_stats_report(call) {
    const owner = ownerOf(call, 'owner_gid')
    const now = new Date()
    const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()]
    // Gives local midnight of a date whose month counts from 0. `Date` carries days below 1 into
    // the month before: on 3 May `day - 6` is -3, which is 27 April, so seven days include today.
    // For August, month 7, the quarter starts at 7 - 1 = 6, July.
    const since = (...date: [number, number, number]) =>
      visitsOfOwner(call.db, owner, new Date(...date).getTime())
    return {
      data: {
        materialCount: countMaterials(call.db, call.uid, owner).total,
        dailyAll: since(1970, 0, 1),
        daily1: since(year, month, day),
        daily7: since(year, month, day - 6),
        // The app calls these two "this month" and "this quarter".
        daily30: since(year, month, 1),
        daily90: since(year, month - (month % 3), 1),
      },
    }
  },

  get_search_keywords({ db, params }) {
    const words = searchWordsOf(db, params.integer('uid'))
    // `Boolean` makes a stored 0 or 1 comparable with `===`, so each word lands in exactly one of
    // the two lists.
    const of = (isTag: boolean) =>
      words.filter((word) => Boolean(word.isTag) === isTag).map(({ word }) => word)
    return { data: { hotKeywords: of(false), tags: of(true) } }
  },

  get_user_material_stats(call) {
    requireSelf(call, 'uid')
    const owner = { managerUid: call.uid }
    const { uv, pv } = visitsOfOwner(call.db, owner)
    return { data: { uv, pv, materialCount: countMaterials(call.db, call.uid, owner).total } }
  },
}

/** Whoever belongs to the material's owner may know who reads it. */
export const staffMaterial = (call: Call, name: string) =>
  requireRight(findMaterial(call.db, call.uid, call.params.integer(name)), Permission.B_SHARE)
