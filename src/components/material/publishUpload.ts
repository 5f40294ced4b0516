import type { Material } from '@/framework/records'
import type { MaterialService } from '@/services/MaterialService'

/**
 * Makes a material of an uploaded file and answers its id. It is a draft, which nobody else can see, until its
 * information is stored; so its scope comes first.
 */
export async function publishUpload(
  service: Pick<MaterialService, 'getByEtag' | 'editScope'>,
  etag: string,
  { scope = 1, attribute }: Pick<Partial<Material>, 'scope' | 'attribute'>,
): Promise<number> {
  const draft = await service.getByEtag(etag)
  if (!draft?.id) throw { errorMessage: '上传失败，请稍后重试' }
  await service.editScope(draft.id, scope, attribute || 0)
  return draft.id
}
