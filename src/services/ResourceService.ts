import { BaseService } from '@/framework/BaseService'

/** A file of the platform's own library, such as a piece of music. */
export interface SystemResource {
  id: number
  name: string
  type: number
  /** Category. */
  tag?: number
  /** Address of the file. */
  out_resource: string
  /** JSON text, which may hold the address of a `cover`. */
  ext?: string
  checked: boolean
}

/** The media library. */
export class ResourceService extends BaseService {
  /** `tag` holds further members of the query, such as the `tag` of a category. */
  async getSystemResourceList(
    tag?: Record<string, unknown> | null,
    type?: number,
    _timeRange?: string,
    currentPage = 1,
    pageSize = 20,
  ): Promise<SystemResource[]> {
    const query = {
      ownerUid: this.const.wx.PLATFORM_UID,
      currentPage,
      pageSize,
      ...tag,
      ...(type && { type }),
    }
    const rows = await this.output<SystemResource[]>(
      this.request.pellorApi('res.repository.getList', { query: JSON.stringify(query) }),
    )
    const { ossOriginUrl, ossUrl } = this.config.url
    return (rows || []).map((row) => ({
      ...row,
      out_resource: row.out_resource.replace(ossOriginUrl, ossUrl),
      checked: false,
    }))
  }
}
