import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'

type Host = Pick<ComponentPublicInstance, 'errorText' | 'service' | 'ui'>

/** Asks first. Answers whether the material is gone; the person has been told. */
export async function deleteMaterial(host: Host, { etag = '', id }: Partial<Material>): Promise<boolean> {
  const { ui, service } = host
  if (!(await ui.isConfirmed('是否删除该样册?'))) return false
  try {
    await service.material.deleteMaterial(etag, id)
    ui.toast('删除成功！')
    return true
  } catch (failure) {
    ui.toast(`删除失败,${host.errorText(failure)}`)
    return false
  }
}
