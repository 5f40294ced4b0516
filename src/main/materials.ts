/*
 * Answers the input bar's request for a page of materials from the current group, or from the
 * user's own materials when no group is open or the open one is of the individual type.
 */
import { registries } from '@/framework/registries'
import type { MaterialAccess } from '@/phone/inputBar/inputBar'

/** What the phone's input bar offers to send. */
export const materials: MaterialAccess = {
  async list(page, pageSize) {
    const { context, service } = registries
    const group = context.getCurrentGroup()
    const found =
      !group || context.isCurrentGroupTypeIndividual()
        ? await service.material.getList4CurrentUser(page, pageSize)
        : await service.material.getList4CurrentGroup(group.id, group.ownerId, page, pageSize)
    // The spread comes after the empty name, so a material's own name wins and one without that
    // field gets ''. A null or absent cover gives images ''.
    return found.map((material) => ({ name: '', ...material, images: material.cover ?? '' }))
  },
}
