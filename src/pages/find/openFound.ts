import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'

type Host = Pick<ComponentPublicInstance, 'errorText' | 'open' | 'openMaterialDetail' | 'service' | 'ui'>

/** Opens a material that the platform recommends or a search has found. Videos open like other files. */
export function openFound(host: Host, material: Material, type?: string): void {
  if (material.isFileTypeOl) return openDetail(host, material, type)
  material.updated = false
  host.service.material.removeLocalMaterial()
  void host.open('/pages/material/file-detail', { material, type })
}

/** Opens any material on the page for its kind. */
export function openDetail(host: Host, material: Material, type?: string): void {
  material.updated = false
  host.openMaterialDetail(material, type).catch((failure) => {
    // Of a page that isn't there the person has been told.
    if (!(failure instanceof Error)) host.ui.toast(host.errorText(failure))
  })
}
