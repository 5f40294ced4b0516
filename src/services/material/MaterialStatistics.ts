import type { Material } from '@/framework/records'
import type { MarketingFields } from '@/utils/SpmUtils'
import { MaterialRecords } from './MaterialRecords'

type Id = number | string

/** How long a material, or one of its pages, has been before the reader. */
export interface Stay {
  /** A stay that is reported again goes on: it counts once, with its latest duration. */
  id: string
  /** From 0; none for the whole visit. */
  page?: number
  /** In milliseconds. */
  duration: number
}

interface PageStatistics {
  /** Milliseconds that all viewers together spent on the page. */
  valTotal: number
  docTotal: number
}

export interface MaterialStats {
  pv: number
  uv: number
  shareNum: number
  /** Such as "2分5秒". */
  avgViewTime: string
  innerPageStats?: { subKeyList?: PageStatistics[] }
  /** The average seconds on each page, in page order. */
  pageTimeArr: number[]
}

export interface ViewTotals {
  uv: number
  pv: number
}

type PeriodStats = ViewTotals & { shareNum: number }

export interface GroupReport {
  materialCount: number
  dailyAll: PeriodStats
  daily1: PeriodStats
  daily7: PeriodStats
  daily30: PeriodStats
  daily90: PeriodStats
}

/** The part of the trace reporter that takes business events. */
interface Monitor {
  bizLog(event: string, record: object): unknown
}

type TracedMaterial = Partial<
  Pick<Material, 'id' | 'name' | 'managerUid' | 'ownerGid' | 'carrierUid' | 'sharerUid'>
>

const MAX_PAGE_TIME = 1_000_000

/** The figures around materials, and the events from which they are counted. */
export class MaterialStatistics extends MaterialRecords {
  async getStats(materialId: Id): Promise<MaterialStats> {
    const stats = await this.output<Omit<MaterialStats, 'avgViewTime'> & { avgViewTime?: number }>(
      this.request.statsApi('get_stats', { id: materialId }),
    )
    const pages = stats.innerPageStats?.subKeyList ?? []
    return Object.assign(stats, {
      pageTimeArr: pages.map(({ valTotal, docTotal }) =>
        docTotal ? Math.floor(valTotal / (1000 * docTotal)) : 0,
      ),
      avgViewTime: this.util.dates.getDateView(stats.avgViewTime ?? 0),
    })
  }

  /** Of the current company or social group, else of the user. */
  async getManagerStats(): Promise<ViewTotals> {
    const params = this.context.isCurrentGroupTypeGroup() ? { owner_gid: this.groupId } : { uid: this.uid }
    const stats = await this.output<Partial<ViewTotals> | undefined>(
      this.request.statsApi('get_manager_stats', params),
    )
    return { uv: stats?.uv || 0, pv: stats?.pv || 0 }
  }

  /** Of the current group. */
  getMaterialStatistic(): Promise<GroupReport> {
    return this.output(this.request.statsApi('get_stats_report', { owner_gid: this.groupId }))
  }

  getSearchKeywords(uid: Id): Promise<{ hotKeywords?: string[]; tags?: string[] }> {
    return this.output(this.request.statsApi('get_search_keywords', { uid }))
  }

  queryViewUser(materialId: Id): Promise<{ uid: number; name?: string; avatar?: string; cdate?: number }[]> {
    return this.output(this.request.cdrsApi('queryViewUser', { materialId }))
  }

  query4Stats(materialId: Id): Promise<unknown> {
    return this.output(this.request.cdrsApi('query4Stats', { materialId }))
  }

  createCdrs(materialId: Id): Promise<unknown> {
    return this.output(this.request.managerApi('cdrs.createCdrs', { materialId, source: 'APP' }))
  }

  /** What every event tells of its material, and of the link that brought the user to it. */
  getTraceMaterial(material: TracedMaterial, mktBizLogParam?: MarketingFields): Record<string, unknown> {
    const hasMembers = mktBizLogParam && Object.keys(mktBizLogParam).length > 0
    return {
      key: material.id,
      key_title: material.name,
      company_uid: material.managerUid,
      owner_gid: material.ownerGid || 0,
      carrier_uid: material.carrierUid,
      sharer_uid: material.sharerUid,
      ...(hasMembers ? mktBizLogParam : this.util.spm.getMktBizLogParam()),
    }
  }

  /** The user has looked at the material for so many milliseconds. */
  sendPv(
    monitor: Monitor,
    material: TracedMaterial,
    duration?: number,
    mktBizLogParam?: MarketingFields,
  ): void {
    const traced = this.getTraceMaterial(material, mktBizLogParam)
    monitor.bizLog('orlith/material/pv', { ...traced, val: duration || 1, action: 'view' })
  }

  /** The user leaves a page that he has had before him since `startTimeStamp`. */
  sendMaterialDetailPv(
    monitor: Monitor,
    material: TracedMaterial,
    materialIndex: number,
    startTimeStamp?: number,
    mktBizLogParam?: MarketingFields,
  ): void {
    if (!material.id || !startTimeStamp) return
    const duration = Date.now() - startTimeStamp
    // Nobody reads one page for so long: the phone was put aside.
    if (duration > MAX_PAGE_TIME) return
    monitor.bizLog('orlith/material/detail', {
      ...this.getTraceMaterial(material, mktBizLogParam),
      sub_key: materialIndex,
      val: duration,
      action: 'mt.detail.view',
    })
  }

  /** One that is sent again, under the same id, goes on. */
  sendStay(monitor: Monitor, material: TracedMaterial, { id, page, duration }: Stay): void {
    const fields = { ...this.util.spm.getMktBizLogParam(), stay: id }
    if (page === undefined) this.sendPv(monitor, material, duration, fields)
    else this.sendMaterialDetailPv(monitor, material, page, Date.now() - duration, fields)
  }

  sendMaterialShareStat(monitor: Monitor, material: TracedMaterial, mktBizLogParam?: MarketingFields): void {
    const traced = this.getTraceMaterial(material, mktBizLogParam)
    monitor.bizLog('orlith/material/share', { ...traced, val: 1, action: 'share', channel_name: 'mpa' })
  }

  sendMaterialFavoriteStat(
    monitor: Monitor,
    material: TracedMaterial,
    mktBizLogParam?: MarketingFields,
  ): void {
    const traced = this.getTraceMaterial(material, mktBizLogParam)
    monitor.bizLog('orlith/material/favorite', { ...traced, val: 1, action: 'collect' })
  }

  sendMaterialDownloadStat(
    monitor: Monitor,
    material: TracedMaterial,
    mktBizLogParam?: MarketingFields,
  ): void {
    const traced = this.getTraceMaterial(material, mktBizLogParam)
    monitor.bizLog('orlith/material/download', { ...traced, val: 1, action: 'download' })
  }
}
