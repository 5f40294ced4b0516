import type { Methods } from '../calls'
import { pageOf } from '../lists'
import { findSystemResources } from '../store/systemResources'

/** The platform's own media. */
export const library: Methods = {
  getList({ db, params }) {
    const query = params.record('query')
    if (query.integer('ownerUid') !== 1000) throw query.broken('ownerUid')
    const search = { type: query.integer('type', undefined), tag: query.integer('tag', undefined) }
    // Without a host, as designs hold them: a chosen piece is known by its address on any port.
    return {
      datalist: findSystemResources(db, search, pageOf(query)).map(
        ({ address, cover, tag, ...resource }) => ({
          ...resource,
          ...(tag !== null && { tag }),
          outResource: address,
          ext: cover ? JSON.stringify({ cover }) : '',
        }),
      ),
    }
  },
}

/** A second catalogue of themes, which holds none here. */
export const themes: Methods = {
  get_by_id: () => ({}),
  get_theme_list: () => ({ datalist: [] }),
  get_page_list_by_theme_id: () => ({ datalist: [] }),
  get_page_list: () => ({ datalist: [] }),
}
