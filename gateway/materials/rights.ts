import { AuthorizeConstants } from '@/constants/AuthorizeConstants'
import type { Call } from '../calls'
import { Failure, noRight } from '../failure'
import type { Params } from '../params'
import { namedRootGroup, requireMember } from '../rights'
import { isIndividualGroup } from '../store/groups'
import { findMaterial, type ReadMaterial } from '../store/materials'

export const { Permission } = AuthorizeConstants

/** For whom a new material is, or whose materials are listed. The individual group stands for the user himself. */
export function ownerOf(call: Call, name: string, params: Params = call.params) {
  const group = requireMember(call, namedRootGroup(call, name, params))
  return { ownerGid: isIndividualGroup(group) ? 0 : group.id, managerUid: group.ownerId }
}

export function readableMaterial(call: Call, id: number): ReadMaterial {
  const material = findMaterial(call.db, call.uid, id)
  if (!material?.ipermission) throw new Failure('样册不存在或已删除', '404')
  return material
}

/** The right is asked for before anything is said of the material, which may be none of the user's business. */
export function requireRight(
  material: ReadMaterial | undefined,
  right: (typeof Permission)['ROOT'],
): ReadMaterial {
  if (!material || !right.isAttrIn(material.ipermission)) throw noRight()
  return material
}

export const isDeletable = ({ ipermission }: ReadMaterial) => Permission.B_DEL.isAttrIn(ipermission)
export const isEditable = ({ ipermission }: ReadMaterial) => Permission.B_EDIT_CONTENT.isAttrIn(ipermission)
