import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'

type Host = Pick<ComponentPublicInstance, 'service' | 'ui' | 'errorText' | 'frontendTrace'>

interface Heart {
  /** What the gateway has, as far as it has answered. */
  isStored: boolean
  /** Settles with the latest change. Each waits for the one before, or the last tap might arrive first. */
  latest: Promise<unknown>
}

/** Those with changes on their way, by the material's id. */
const hearts = new Map<number, Heart>()

/** The heart changes at once. When the gateway refuses the last tap, it goes back to what is stored, with the reason. */
export async function setFavourite(host: Host, material: Material, isFavourite: boolean): Promise<void> {
  const { service, ui, frontendTrace } = host
  const { id } = material
  const heart = hearts.get(id) ?? { isStored: !!material.hasCollection, latest: Promise.resolve() }
  hearts.set(id, heart)
  material.hasCollection = isFavourite
  const change = heart.latest
    .catch(() => {})
    .then(() =>
      isFavourite ? service.material.favoriteMaterial(material) : service.material.cancelFavoriteMaterial(id),
    )
  heart.latest = change
  try {
    await change
    heart.isStored = isFavourite
  } catch (failure) {
    if (heart.latest !== change) return
    material.hasCollection = heart.isStored
    void ui.alert(host.errorText(failure))
    return
  } finally {
    if (heart.latest === change) hearts.delete(id)
  }
  if (isFavourite) service.material.sendMaterialFavoriteStat(frontendTrace.getInstance(), material)
}
