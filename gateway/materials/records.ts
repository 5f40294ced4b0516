/*
 * Turns a stored material into what the client is sent. The short record serves lists; the whole
 * answer starts from the same record, puts a user card in place of the bare manager id, adds the
 * owning group if there is one, and awaits the file store for a design. Addresses are built with
 * the origin of the call.
 */
import type { Answer, Call } from '../calls'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { fullAddress } from '../addresses'
import { groupRecord, userCard } from '../records'
import { findAccount } from '../store/accounts'
import { findGroup } from '../store/groups'
import type { Material, ReadMaterial } from '../store/materials'
import { findDesign } from './designs'
import { isDesign } from './names'

const { USER, GROUP } = MaterialConstants.OwnerType

export const fileAddress = ({ key }: Pick<Material, 'key'>, origin: string) => `${origin}/oss/${key}`

/**
 * The key leaves only as part of an address, and creator is dropped. A pageTotal of 0 or null is
 * left out, since spreading a falsy value adds nothing.
 */
export function materialRecord({ key, pageTotal, ...material }: ReadMaterial, origin: string) {
  const { creator: _creator, ...shown } = material
  return {
    ...shown,
    cover: fullAddress(material.cover, origin),
    ownerType: (material.ownerGid ? GROUP : USER).value(),
    manager: { uid: material.managerUid },
    resource: fileAddress({ key }, origin),
    outResource: fileAddress({ key }, origin),
    // Designs say themselves how many pages they have.
    ...(pageTotal && !isDesign(material.name) && { pageTotal }),
  }
}

/** The record with whom it belongs to, and the text of a design. */
export async function wholeAnswer({ db, files, origin }: Call, material: ReadMaterial): Promise<Answer> {
  const group = material.ownerGid ? findGroup(db, material.ownerGid) : undefined
  const data = {
    ...materialRecord(material, origin),
    manager: userCard(findAccount(db, material.managerUid)!),
    ...(group && { ownerGroup: groupRecord(group) }),
  }
  return { data, source: isDesign(material.name) ? await findDesign(files, material.key) : undefined }
}
