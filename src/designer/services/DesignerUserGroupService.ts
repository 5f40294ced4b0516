/*
 * Adapts the group service to the designer: no group is dropped, contacts come from a request of
 * its own, and each filtered group passes through one more step.
 */
import type { GatewayResponse } from '@/framework/GatewayClient'
import type { UserGroup } from '@/framework/records'
import { UserGroupService } from '@/services/UserGroupService'

/** The designer works in whatever group the main app has chosen, the person's own one included. */
export class DesignerUserGroupService extends UserGroupService {
  protected override readonly groupFilter = DesignerUserGroupService.filterData

  protected override isKept(): boolean {
    return true
  }

  protected override requestContactsByLetter(params: Record<string, unknown>): Promise<GatewayResponse> {
    return this.request.basicApi('user.user_x_group.get_contacts_grouped_by_letter', params)
  }

  static override filterData(group: UserGroup): UserGroup {
    const filtered = UserGroupService.filterData(group)
    // A text or a missing value gives way to an empty object, so that its properties can be read.
    if (filtered && typeof filtered.ext !== 'object') filtered.ext = {}
    return filtered
  }
}
