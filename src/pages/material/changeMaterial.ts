import type { ComponentPublicInstance } from 'vue'
import { changeWord } from '@/components/changeWord'
import { LatestTurn } from '@/components/LatestTurn'
import { GONE } from '@/components/material/gone'
import type { AttributeWord } from '@/framework/BaseConstant'
import type { Material } from '@/framework/records'

type Page = Pick<ComponentPublicInstance, 'callEvent' | 'service'>

const latest = new LatestTurn()

/**
 * Changes some flags of a stored material, and its scope if one is given. Resolves with the new word. All pages that
 * show the material follow, also when the answer gets lost or the person has left.
 */
export async function changeMaterial(
  { callEvent, service: { material } }: Page,
  id: number,
  change: (word: AttributeWord) => number,
  scope?: number,
): Promise<number> {
  const isLatest = latest.begin()
  let stored: Partial<Material> = {}
  const read = async () => {
    stored = await material.getById(id)
    if (!stored.id) throw GONE
    return stored
  }
  const tell = (present: Partial<Material>) => {
    if (!isLatest()) return
    callEvent('materialStored', { id, scope: present.scope, attribute: present.attribute })
    callEvent('reloadMaterialDetail')
    callEvent('reloadMaterialList')
  }
  try {
    const attribute = await changeWord(read, change, (word) =>
      scope ? material.editScope(id, scope, word) : material.editAttribute(id, word),
    )
    tell({ scope: scope ?? stored.scope, attribute })
    return attribute
  } catch (failure) {
    // It may have arrived all the same.
    read().then(tell, () => {})
    throw failure
  }
}
