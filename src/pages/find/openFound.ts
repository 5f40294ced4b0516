import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'

type Host = Pick<ComponentPublicInstance, 'open' | 'openMaterialDetail' | 'service'>

/** Opens a material that the platform recommends or a search has found. Videos open like other files. */
export function openFound(host: Host, material: Material, type?: string): void {
  if (material.isFileTypeOl) return void host.openMaterialDetail(material, type)
  material.updated = false
  host.service.material.removeLocalMaterial()
  void host.open('/pages/material/file-detail', { material, type })
}
