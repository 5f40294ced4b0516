/*
 * Sets one material aside for the caller, named by its etag, and later answers with its record;
 * the right to read is looked at again then, as it may have changed.
 */
import type { Call, Methods } from '../calls'
import { materialRecord } from '../materials/records'
import { Permission, requireRight } from '../materials/rights'
import { requireSelf } from '../rights'
import { findByEtag, findMaterial } from '../store/materials'
import { pickedMaterial, pickMaterial } from '../store/picks'

/** The one material that a user has set aside. */
export const picks: Methods = {
  projectPick(call) {
    requireSelf(call, 'materialUid')
    pickMaterial(call.db, call.uid, namedByEtag(call).id)
    return { data: true }
  },

  getProjectPick(call) {
    requireSelf(call, 'materialUid')
    const id = pickedMaterial(call.db, call.uid)
    const material = id === undefined ? undefined : findMaterial(call.db, call.uid, id)
    // Nothing picked, a material not found and one without any permission for the caller all give
    // the same empty answer.
    return material?.ipermission ? { data: materialRecord(material, call.origin) } : {}
  },
}

const namedByEtag = (call: Call) =>
  requireRight(findByEtag(call.db, call.uid, call.params.text('etag'))[0], Permission.B_READ)
