/*
 * Lists, records and removes what ties users to materials, and lists the materials of a market.
 * Both lists read their filters through `readSearch` and return the rows with a total and a sum of
 * views. Relations are shaped by `record`, which has to cope with materials that are no longer
 * valid.
 */
import type { Call, Methods } from '../calls'
import { orderOf, pageOf } from '../lists'
import { view } from '../materials/readers'
import { fullAddress } from '../addresses'
import { materialRecord } from '../materials/records'
import { readableMaterial } from '../materials/rights'
import { listMaterials, readSearch } from '../materials/search'
import { requireSelf } from '../rights'
import {
  favourite,
  findFavourite,
  type MaterialRelation,
  materialRelationsOf,
  relationOrder,
  removeMaterialRelation,
  viewed,
} from '../store/materialRelations'
import { countMaterials } from '../store/materials'

/** What users hold of materials: favourites and history. */
export const usermt: Methods = {
  get_list(call) {
    const query = call.params.record('query')
    // Asking for another user's history is not refused: that type is taken out of the request, and
    // favourites remain if they were asked for.
    const uid = call.params.integer('uid', call.uid)
    // What somebody has read is nobody else's business.
    const relTypes = query
      .ids('relTypes', [favourite])
      .filter((relType) => uid === call.uid || relType === favourite)
    // `uid` is the user whose list is read, `reader` the caller who reads it; they differ when
    // somebody looks at another's favourites.
    const { relations, total, pv } = materialRelationsOf(
      call.db,
      { uid, reader: call.uid, relTypes },
      readSearch(call, query),
      {
        order: orderOf(query, relationOrder, 'edate desc'),
        page: pageOf(query),
        checkUid: query.integer('checkUserId', call.uid),
      },
    )
    return { datalist: relations.map((relation) => record(call, relation)), total, aggsData: { pv } }
  },

  /** A view does not count: who has only looked is asked for his contact data again. */
  get: {
    alsoForGuests(call) {
      requireSelf(call, 'uid')
      const mtid = call.params.integer('mtid')
      const id = findFavourite(call.db, call.uid, mtid)
      return id ? { data: { id, mtid, relType: favourite } } : {}
    },
  },

  add: {
    alsoForGuests(call) {
      // Only views can be added here. `readableMaterial` runs before `view`, so nothing is
      // recorded for a material that it refuses.
      call.params.oneOf('rel_type', [String(viewed)])
      view(call, readableMaterial(call, call.params.integer('mtid')))
      return { data: true }
    },
  },

  delete_by_mtid({ db, params, uid }) {
    const relType = Number(params.oneOf('rel_type', [String(favourite), String(viewed)]))
    // Works on the caller's own relations and asks for no right to the material, so a favourite
    // can be dropped even after access has ended.
    removeMaterialRelation(db, uid, params.integer('mtid'), relType)
    return { data: true }
  },
}

function record({ origin }: Call, relation: MaterialRelation) {
  const { id, relType, isInvalid, isUpdated, material, seenName, seenCover } = relation
  const { userRelTypes } = material
  // An invalid relation shows the name and cover kept with it, in place of the material's present
  // record.
  return {
    id,
    mtid: material.id,
    relType,
    invalid: isInvalid,
    updated: isUpdated,
    material: isInvalid
      ? { id: material.id, name: seenName, cover: fullAddress(seenCover, origin), userRelTypes }
      : materialRecord(material, origin),
  }
}

/** The materials of an industry market. */
export const market: Methods = {
  get_list(call) {
    call.params.oneOf('mkt_type', ['1'])
    const query = call.params.record('query')
    // One search serves both the count and the list, so the total fits the rows. `mkt_id` is
    // required and is set after the filters, so none of them can replace it.
    const search = { ...readSearch(call, query), marketUid: call.params.integer('mkt_id') }
    const { total, pv } = countMaterials(call.db, call.uid, search)
    return { datalist: listMaterials(call, search, query), total, aggsData: { pv } }
  },
}
