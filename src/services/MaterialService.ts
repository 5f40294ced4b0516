import { BaseService } from '@/framework/BaseService'

const VIDEO_EXTENSIONS = ['mp4', 'mov', 'wav', 'flv', 'm4v']

export interface Material {
  id: number
  name?: string
  attribute?: number
  /** A designed material; a record without a name counts as one. */
  isFileTypeOl?: boolean
  isVideo?: boolean
  /** On designed materials only: shown on the live display. */
  isLive?: boolean
}

export class MaterialService extends BaseService {
  /** An empty record when there is no such material, or none that the user may read. */
  async getById(id: number, consumer = false, check_user_rel = false): Promise<Partial<Material>> {
    const material = await this.output<Material | undefined>(
      this.request.materialApi('get_by_id', { id, consumer, check_user_rel }),
      MaterialService.filterData,
    )
    return material?.id ? material : {}
  }

  /** Forgets where the user stopped reading the last document. */
  removeLocalMaterial(): void {
    const uid = this.context.userId()
    this.context.remove(`material.percentInfo.${uid}`).remove(`material.reading.${uid}`)
  }

  static filterData(material: Material): void {
    if (!material.id) return
    const extension = /\.([^.]*)$/.exec(material.name || 'x.ol')?.[1].toLowerCase() ?? ''
    material.isFileTypeOl = extension === 'ol'
    material.isVideo = VIDEO_EXTENSIONS.includes(extension)
    if (material.isFileTypeOl) {
      const { VIEW_LIVE } = MaterialService.getBaseInstance().const.material.Attribute
      material.isLive = VIEW_LIVE.isAttrIn(material.attribute)
    }
  }
}
