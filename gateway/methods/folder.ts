/*
 * Manages the folders of the calling user: requireSelf checks the user_id param first, then the
 * store is asked with call.uid, not with the param.
 */
import type { Methods } from '../calls'
import { Failure } from '../failure'
import { requireSelf } from '../rights'
import { addFolder, foldersOf, removeFolder, renameFolder } from '../store/folders'

export const folder: Methods = {
  get(call) {
    requireSelf(call, 'user_id')
    return { datalist: foldersOf(call.db, call.uid) }
  },

  add(call) {
    requireSelf(call, 'user_id')
    return { data: { id: addFolder(call.db, call.uid, call.params.name('name')) } }
  },

  rename(call) {
    requireSelf(call, 'user_id')
    const isRenamed = renameFolder(call.db, call.uid, call.params.integer('id'), call.params.name('name'))
    // renameFolder tells by its result whether a folder was renamed; false becomes an error rather
    // than an answer with data false.
    if (!isRenamed) throw new Failure('文件夹不存在', '404')
    return { data: true }
  },

  del(call) {
    requireSelf(call, 'user_id')
    removeFolder(call.db, call.uid, call.params.integer('id'))
    return { data: true }
  },
}
