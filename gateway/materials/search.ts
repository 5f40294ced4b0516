import { MaterialConstants } from '@/constants/MaterialConstants'
import type { Call } from '../calls'
import { orderOf, pageOf } from '../lists'
import { materialRecord } from './records'
import { onlyGiven, type Params } from '../params'
import { findGroup, isIndividualGroup } from '../store/groups'
import { byTagWeight, findMaterials, materialOrder, type MaterialSearch } from '../store/materials'

const { USER } = MaterialConstants.OwnerType

/** The members that the queries of all material lists have in common. */
export function readSearch(call: Call, query: Params): MaterialSearch {
  return onlyGiven({
    ...readOwner(call, query),
    scopes: query.ids('scope', undefined),
    etag: query.text('etag', undefined),
    fileName: query.text('fileName', query.text('name', undefined)),
    keywords: filled(query.name('keywords', '').split(/\s+/)),
    tags: filled(query.texts('tags', query.texts('tag', []))),
    anyTags: filled(query.texts('anyTags', []))?.map(readWeight),
    industryTags: filled(query.texts('industryTags', [])),
    attributes: query.ids('attributes', undefined),
    noAttributes: query.ids('noAttributes', undefined),
  })
}

/** Who is named by his individual group, or by none, means his own materials. */
function readOwner({ db, uid }: Call, query: Params): MaterialSearch {
  const managerUid = query.integer('managerUid', undefined)
  if (query.integer('ownerType', undefined) === USER.value()) {
    return { managerUid: managerUid ?? uid, ownerGid: 0 }
  }
  const ownerGid = query.integer('ownerGid', 0)
  if (!ownerGid) return { managerUid }
  const group = findGroup(db, ownerGid)
  return { managerUid: group?.ownerId, ownerGid: group && isIndividualGroup(group) ? 0 : ownerGid }
}

/** A list without a word in it asks for nothing in particular. */
function filled(texts: string[]): string[] | undefined {
  const found = texts.filter((text) => text.trim())
  return found.length ? found : undefined
}

/** Recommendations come as "实木^3": the tag, and how much it counts. */
function readWeight(text: string) {
  const weight = /\^(\d+(?:\.\d+)?)$/.exec(text)
  return weight ? { tag: text.slice(0, weight.index), weight: Number(weight[1]) } : { tag: text, weight: 1 }
}

/** The page that `query` asks for. */
export function listMaterials(
  call: Call,
  search: MaterialSearch,
  query: Params,
  usualOrder = 'rank desc,id desc',
) {
  // Without an order the best matching tags come first.
  const order = search.anyTags
    ? orderOf(query, { ...materialOrder, weight: byTagWeight }, 'weight desc')
    : orderOf(query, materialOrder, usualOrder)
  const checkUid = query.flag('checkUserRel') ? query.integer('checkUserId', call.uid) : undefined
  const materials = findMaterials(call.db, call.uid, search, { order, page: pageOf(query), checkUid })
  return materials.map((material) => materialRecord(material, call.origin))
}
