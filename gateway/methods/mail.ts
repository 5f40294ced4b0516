/*
 * Puts e-mails about a material into the outbox, either with the address of its file or with a
 * link to its page, once the caller's right to read or share it is checked.
 */
import type { Call, Methods } from '../calls'
import { requiredEmail } from '../emails'
import { fileAddress } from '../materials/records'
import { Permission, requireRight } from '../materials/rights'
import { putIntoOutbox } from '../outbox'
import { requireSelf } from '../rights'
import { findByEtag } from '../store/materials'

const { B_READ, B_SHARE, C_SHARE } = Permission

/** Stands for the link in what the app writes. */
const LINK = '${MATERIAL_EXTRACT_URL}'

export const mail: Methods = {
  createPickByEmail(call) {
    const material = requireRight(materialOf(call), B_READ)
    const to = requiredEmail(call.params)
    const text = [call.params.text('content', ''), material.name, fileAddress(material, call.origin)]
    putIntoOutbox(call.db, { kind: 'email', to, text: text.join('\n') })
    return { data: true }
  },

  sendMail(call) {
    requireSelf(call, 'materialUid')
    const material = materialOf(call)
    // The customers' right decides where the material grants it, otherwise the staff's is
    // required. A missing material counts as granting nothing.
    const isCustomer = C_SHARE.isAttrIn(material?.ipermission ?? 0)
    const { id } = requireRight(material, isCustomer ? C_SHARE : B_SHARE)
    const to = requiredEmail(call.params)
    const link = `${call.origin}/open/h5?id=${id}&sharer_uid=${call.uid}`
    const text = call.params.text('content').replaceAll(LINK, link)
    putIntoOutbox(call.db, { kind: 'email', to, text })
    return { data: true }
  },
}

const materialOf = ({ db, uid, params }: Call) => findByEtag(db, uid, params.text('etag')).at(0)
