import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'

type Host = Pick<ComponentPublicInstance, 'service' | 'ui' | 'errorText' | 'frontendTrace'>

/** By the material's id. A change waits for the one before, or the last tap might arrive first. */
const changes = new Map<number, Promise<unknown>>()

/** The heart changes at once, and changes back with the reason when the gateway refuses. */
export async function setFavourite(host: Host, material: Material, isFavourite: boolean): Promise<void> {
  const { service, ui, frontendTrace } = host
  material.hasCollection = isFavourite
  const change = Promise.resolve(changes.get(material.id)).then(() =>
    isFavourite
      ? service.material.favoriteMaterial(material)
      : service.material.cancelFavoriteMaterial(material.id),
  )
  changes.set(
    material.id,
    change.catch(() => {}),
  )
  try {
    await change
  } catch (failure) {
    material.hasCollection = !isFavourite
    void ui.alert(host.errorText(failure))
    return
  }
  if (isFavourite) service.material.sendMaterialFavoriteStat(frontendTrace.getInstance(), material)
}
