import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'

type Host = Pick<ComponentPublicInstance, 'context' | 'frontendTrace' | 'service' | 'util'>

/** Begins to fetch a material's file into the person's downloads. The answered `end` resolves with its path. */
export async function downloadMaterial(
  { context, frontendTrace, service, util }: Host,
  material: Partial<Material>,
  process?: (done: number, total: number) => void,
): Promise<{ end: Promise<string> }> {
  const { manager, etag, id, name = '' } = material
  const url = await service.material.download(manager?.uid, etag, id)
  const options = {
    // Somebody else chose the name: it must not lead into another folder.
    filename: `_downloads/${name.replace(/[\\/]/g, '_')}`,
    etag,
    simpleName: name,
    createTime: util.dates.format(new Date(), 'YYYY.M.D'),
    askedBy: context.userId(),
  }
  const fetchFile = async () => {
    const { filename } = await util.helper.download(url, options, process)
    service.material.sendMaterialDownloadStat(frontendTrace.getInstance(), material)
    return filename
  }
  return { end: fetchFile() }
}
