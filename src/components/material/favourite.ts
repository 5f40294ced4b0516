import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'

type Host = Pick<ComponentPublicInstance, 'service' | 'ui' | 'errorText' | 'frontendTrace'>

/** The heart changes at once, and changes back with the reason when the gateway refuses. */
export async function setFavourite(host: Host, material: Material, isFavourite: boolean): Promise<void> {
  const { service, ui, frontendTrace } = host
  material.hasCollection = isFavourite
  try {
    if (isFavourite) await service.material.favoriteMaterial(material)
    else await service.material.cancelFavoriteMaterial(material.id)
  } catch (failure) {
    material.hasCollection = !isFavourite
    void ui.alert(host.errorText(failure))
    return
  }
  if (isFavourite) service.material.sendMaterialFavoriteStat(frontendTrace.getInstance(), material)
}
