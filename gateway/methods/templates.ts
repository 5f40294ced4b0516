/*
 * Searches the stored designs by attribute, set and tags, and gives each hit the member names that
 * the app reads. The reply holds one page and no total.
 */
import type { Methods } from '../calls'
import { orderOf, pageOf } from '../lists'
import { fullAddress } from '../addresses'
import { findTemplates, templateOrder } from '../store/templates'

/** The library of designs to begin with. */
export const templates: Methods = {
  get_list({ db, params, origin }) {
    const query = params.record('query')
    // `relId` is the app's name for `setId`, here and in the reply, which leaves it out where the
    // set is null.
    const search = {
      attributes: query.ids('attributes', undefined),
      setId: query.integer('relId', undefined),
      tags: query.texts('tags', []),
    }
    const found = findTemplates(db, search, orderOf(query, templateOrder, 'id asc'), pageOf(query))
    return {
      datalist: found.map(({ id, setId, code, name, cover, tag, attribute, content }) => ({
        id,
        tplCode: code,
        tplName: name,
        cover: fullAddress(cover, origin),
        content,
        tag,
        ...(setId !== null && { relId: setId }),
        attribute,
      })),
    }
  },
}
