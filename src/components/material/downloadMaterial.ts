import type { ComponentPublicInstance } from 'vue'
import type { Material } from '@/framework/records'

type Host = Pick<ComponentPublicInstance, 'frontendTrace' | 'service' | 'util'>

/** Begins to fetch a material's file into the person's downloads. The answered `end` settles with the file. */
export async function downloadMaterial(
  { frontendTrace, service, util }: Host,
  material: Partial<Material>,
  process?: (done: number, total: number) => void,
): Promise<{ end: Promise<void> }> {
  const { manager, etag, id, name = '' } = material
  const url = await service.material.download(manager?.uid, etag, id)
  const options = {
    // Somebody else chose the name: it must not lead into another folder.
    filename: `_downloads/${name.replace(/[\\/]/g, '_')}`,
    etag,
    simpleName: name,
    createTime: util.dates.format(new Date(), 'YYYY.M.D'),
    isAskedFor: true,
  }
  const fetchFile = async () => {
    await util.helper.download(url, options, process)
    service.material.sendMaterialDownloadStat(frontendTrace.getInstance(), material)
  }
  return { end: fetchFile() }
}
