import type { Material } from '@/framework/records'
import type { PickContact } from '@/services/material/MaterialRelations'
import { MaterialService } from '@/services/MaterialService'
import type { SharedLink } from './link'

interface Guest {
  uid: number
  session: string
  /** The material that he may read. */
  id: number
}

export class GuestMaterialService extends MaterialService {
  /** Makes this browser a guest, or finds the one that it was, and fetches what the link leads to. */
  async openLink({ id, etag }: SharedLink): Promise<Partial<Material>> {
    const guest = await this.output<Guest>(this.post('guest', { id, etag }))
    this.context.session(guest.session)
    this.context.user({ uid: guest.uid })
    return this.getById(guest.id, true, true)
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
