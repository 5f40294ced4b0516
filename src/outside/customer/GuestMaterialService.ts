import { joinClasses } from '@/framework/joinClasses'
import type { Material, User } from '@/framework/records'
import { MaterialLists } from '@/services/material/MaterialLists'
import { MaterialPlaying } from '@/services/material/MaterialPlaying'
import { MaterialProgrammes } from '@/services/material/MaterialProgrammes'
import { MaterialRelations, type PickContact } from '@/services/material/MaterialRelations'
import { MaterialStatistics } from '@/services/material/MaterialStatistics'
import type { SharedLink } from './link'

interface Guest {
  uid: number
  session: string
  /** The material that he may read. */
  id: number
}

/** As much of the material service as a reader needs. */
export class GuestMaterialService extends joinClasses(
  MaterialLists,
  MaterialRelations,
  MaterialStatistics,
  MaterialPlaying,
  MaterialProgrammes,
) {
  /** Makes this browser a guest, or finds the one that it was, and fetches what the link leads to. */
  async openLink({ id, etag }: SharedLink): Promise<Partial<Material>> {
    const guest = await this.output<Guest>(this.post('guest', { id, etag }))
    this.context.session(guest.session)
    this.context.user({ uid: guest.uid })
    return this.getById(guest.id, true, true)
  }

  /** Nothing for somebody who has published nothing. */
  getCard(uid: number): Promise<Partial<User> | undefined> {
    return this.output(this.post('guest/card', { uid }))
  }

  override async submitPickAuthInfo(
    { id }: Pick<Material, 'id'>,
    { mobile, email }: PickContact = {},
  ): Promise<[unknown, void]> {
    return [await this.output(this.post('guest/contact', { id, mobile, email })), undefined]
  }

  private post(name: string, params: Record<string, unknown>) {
    return this.request.postJSON(`${this.config.url.uploadService}/local/${name}`, params)
  }
}
