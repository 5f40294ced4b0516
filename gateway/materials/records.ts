import type { Call } from '../calls'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { fullAddress } from '../addresses'
import { groupRecord, userCard } from '../records'
import { findAccount } from '../store/accounts'
import { findGroup } from '../store/groups'
import type { Material, ReadMaterial } from '../store/materials'
import { readDesign } from './designs'
import { isDesign } from './names'

const { USER, GROUP } = MaterialConstants.OwnerType

export const fileAddress = ({ key }: Pick<Material, 'key'>, origin: string) => `${origin}/oss/${key}`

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

/** With whom it belongs to, and the text of a design. */
export async function wholeRecord({ db, files, origin }: Call, material: ReadMaterial) {
  const group = material.ownerGid ? findGroup(db, material.ownerGid) : undefined
  return {
    ...materialRecord(material, origin),
    manager: userCard(findAccount(db, material.managerUid)!),
    ...(group && { ownerGroup: groupRecord(group) }),
    ...(isDesign(material.name) && { source: await readDesign(files, material.key) }),
  }
}
