import type { ComponentPublicInstance } from 'vue'
import type { Repository } from '@/services/resourceRecords'

let isAsking = false

/** Asks first, and tells a failure. Answers the ids of what is gone now. */
export async function deleteChosen(
  { ui, service, errorText }: Pick<ComponentPublicInstance, 'ui' | 'service' | 'errorText'>,
  chosen: Pick<Repository, 'id'>[],
): Promise<number[] | undefined> {
  if (chosen.length === 0 || isAsking) return undefined
  const ids = chosen.map(({ id }) => id)
  isAsking = true
  try {
    if (!(await ui.decide('是否确认删除？'))) return undefined
    await service.resource.deleteResources(ids)
    return ids
  } catch (failure) {
    ui.toast(errorText(failure))
    return undefined
  } finally {
    isAsking = false
  }
}
