import type { Material } from '@/framework/records'
import type { ClearableField } from '@/services/material/MaterialEdits'
import type { MaterialService } from '@/services/MaterialService'
import { changeTags } from '../changeTags'

type Info = Partial<Material>

const FIELDS = [
  'name',
  'cover',
  'description',
  'tag',
  'location',
  'lng',
  'lat',
  'startTime',
  'endTime',
] as const
const CLEARABLE: ClearableField[] = ['description', 'tag']

/**
 * Stores what a person has changed of what is known about a material, and answers the id. Who may see it and how it is
 * shown is stored where he chooses that, and never from here: the form may be older.
 */
export async function storeInfo(
  service: Pick<MaterialService, 'getById' | 'modifyMaterialInfo'>,
  edit: Info,
  /** As the form has found it. */
  found: Info = {},
): Promise<number> {
  const { id, etag = '', attribute } = edit
  const former = id ? found : {}
  const changed = FIELDS.filter((field) => edit[field] !== former[field])
  const info: Info = Object.fromEntries(changed.map((field) => [field, edit[field]]))
  if (id && changed.includes('tag')) {
    info.tag = changeTags((await service.getById(id)).tag, former.tag, edit.tag)
  }
  const emptied = CLEARABLE.filter((field) => changed.includes(field) && former[field] && !info[field])
  // Only the call that knows no id makes a material.
  return service.modifyMaterialInfo(etag, id ? info : { ...info, attribute }, id, emptied)
}
