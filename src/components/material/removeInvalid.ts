import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'
import type { PagedList } from '../scroll/PagedList'

type Host = Pick<ComponentPublicInstance, 'errorText' | 'service' | 'ui'>

const VIEWED = 3

/** Takes a material that is gone out of a list, and out of the favourites or views when it is theirs. */
export function removeInvalid(host: Host, list: PagedList<Material>, kind: string, material: Material): void {
  const { material: materials } = host.service
  const requests: Partial<Record<string, () => Promise<unknown>>> = {
    FAV: () => materials.cancelFavoriteMaterial(material.id),
    VISIT: () => materials.delUserMaterialRel(material.id, VIEWED),
  }
  list.remove(material, requests[kind]).catch((failure) => host.ui.toast(host.errorText(failure)))
}
