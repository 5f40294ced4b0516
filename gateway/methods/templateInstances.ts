/*
 * Creates, edits, unpublishes, lists and deletes template instances, each addressed by the code
 * that `deploy` returns. Edits and deletions pass through `ownInstance`, which loads the row and
 * checks that the caller made it. The lists hand the caller's uid to the store along with the uids
 * asked for.
 */
import type { Call, Methods } from '../calls'
import { Failure, noRight } from '../failure'
import { orderOf } from '../lists'
import { requireSelf } from '../rights'
import {
  addInstance,
  deleteInstance,
  findInstance,
  instanceOrder,
  instancesOf,
  saveInstance,
  type TemplateInstance,
} from '../store/templateInstances'

const published = 1
const draft = 0

/** Calls change what the user himself has made. */
export const templateInstances: Methods = {
  deploy(call) {
    const request = call.params.record('request')
    requireSelf(call, 'uid', request)
    const status = request.integer('status', published)
    // `integer` proves only that a whole number came, so a 2 has to be refused here.
    if (status !== published && status !== draft) throw request.broken('status')
    const code = addInstance(call.db, {
      uid: call.uid,
      tplType: request.integer('tplType'),
      tplId: request.integer('tplId', 0),
      name: request.name('name', ''),
      status,
      content: request.json('content') ?? 'null',
      bizDatas: request.json('bizDatas') ?? 'null',
    })
    return { data: { code } }
  },

  modify(call) {
    const request = call.params.record('request')
    // The place of the code picks the branch: beside `request` it means an edit, inside it a
    // withdrawal. With neither, `request.text('code')` ends the call.
    const code = call.params.text('code', undefined)
    if (code === undefined) {
      // A record that names nothing but the code takes the instance back.
      saveInstance(call.db, { ...ownInstance(call, request.text('code')), status: draft })
      return { data: true }
    }
    const instance = ownInstance(call, code)
    // An absent or empty name keeps the old one. For the JSON members only absence does, since an
    // explicit null becomes the text `null` and overwrites. The status stays, so an edit never
    // publishes a draft.
    saveInstance(call.db, {
      ...instance,
      name: request.name('name', instance.name),
      content: request.json('content') ?? instance.content,
      bizDatas: request.json('bizDatas') ?? instance.bizDatas,
    })
    return { data: true }
  },

  getListByOwnerUid: ({ db, uid }) => ({ datalist: instancesOf(db, uid, [uid]) }),

  getListByUids({ db, uid, params }) {
    const order = orderOf(params.record('query'), instanceOrder, 'edate desc')
    return { datalist: instancesOf(db, uid, params.ids('uids'), params.ids('tplTypes', []), order) }
  },

  deleteByCode(call) {
    const code = call.params.text('codes')
    // Looking first lets the deletion of an unknown code succeed, where `ownInstance` alone would
    // answer 404.
    if (findInstance(call.db, code)) deleteInstance(call.db, ownInstance(call, code).code)
    return { data: true }
  },
}

function ownInstance({ db, uid }: Call, code: string): TemplateInstance {
  const instance = findInstance(db, code)
  if (!instance) throw new Failure('模板不存在或已删除', '404')
  if (instance.uid !== uid) throw noRight()
  return instance
}
