import type { Material } from '@/framework/records'
import type { GenerationRecord, MaterialDraft, MaterialInfo } from '@/services/material/MaterialEdits'
import type { Viewer } from '@/services/material/MaterialRecords'
import { MaterialService } from '@/services/MaterialService'

/** The designer knows neither places on the map nor the user's settings, and makes no albums. */
export class DesignerMaterialService extends MaterialService {
  protected override decorate(material: Partial<Material>, viewer: Viewer): void {
    super.decorate(material, viewer)
    delete material.isVideo
  }

  protected override hiddenAttributes(): undefined {}

  /** An empty text clears the field. */
  protected override changeOf(info: MaterialInfo): MaterialInfo {
    return this.describe(info)
  }

  protected override describe(info: MaterialInfo): MaterialInfo {
    return { ...super.describe(info), lng: undefined, lat: undefined }
  }

  override createMaterial(entity: MaterialDraft, isLive = false): GenerationRecord {
    return {
      ...super.createMaterial(entity, isLive),
      location: entity.address,
      owner_gid: this.context.getCurrentGroupId(),
      tag: entity.tag,
      lat: undefined,
      lng: undefined,
    }
  }

  /** Answers the address alone, in spite of the type, which is that of the main app. */
  override async getDefaultPlayInfo(videoId?: string): Promise<never> {
    return (await super.getDefaultPlayInfo(videoId))?.playURL as never
  }
}
