import type { OutputResult } from '@/framework/BaseService'
import {
  type Repository,
  type RepositorySearchResult,
  type RepositoryTag,
  type RepositoryTagAggregation,
  type RepositoryTimeGroup,
  ResourceRecords,
  type SimilarFace,
} from './resourceRecords'

export type * from './resourceRecords'

export type TimeType = 'DAY' | 'MONTH' | 'YEAR'
export type TimeOrder = 'asc' | 'desc'
/** Milliseconds, a date, or its text. */
export type TimeBound = number | string | Date | null

/** The owner's id is that of a user, or of a group. */
export type OwnerKind = 'USER_GROUP' | 'COMPANY_GROUP'

export interface LibraryOwner {
  type: OwnerKind
  uid: number
}

/** Members of the gateway's query, such as the `tag` of records or the `tagName` of a search. */
export type RepositoryQuery = Record<string, unknown>

/** The kind of a tag, by its name. */
export type TagKind = 'SCENE' | 'FACE' | 'LOCATION' | 'CUSTOM' | 'MOMENT' | 'CREATOR'

const PICTURES_AND_VIDEOS = [1, 3]
const DELETED = -1
const STYLE = 'camel'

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

/** The media library of the current group, or of the user while that is his own. */
export class ResourceService extends ResourceRecords {
  /** The faces on a stored picture, with the names by which the library knows them. */
  getSimilarFace(imageUri: string): Promise<SimilarFace[]> {
    const params = { uid: this.context.userId(), imageUri }
    return this.output(this.request.pellorApi('res.repositoryAnalyse.getSimilarFaces', params))
  }

  getRepositoryListByTime(
    timeType: TimeType,
    timeOrderType: TimeOrder,
    fullRepositoryList: boolean,
    nativeDateMin: TimeBound = null,
    nativeDateMax: TimeBound = null,
    currentPage = 1,
    pageSize = 20,
  ): Promise<RepositoryTimeGroup[]> {
    const { type, uid } = this.currentOwner
    const search = [timeType, timeOrderType, fullRepositoryList, nativeDateMin, nativeDateMax] as const
    return this.getRepositoryListByTimeAndUid(type, uid, ...search, currentPage, pageSize)
  }

  /** The newest days up to a time, with all that was taken then. */
  getRepositoryListForHome(
    type: OwnerKind,
    uid: number,
    date: TimeBound = new Date(),
  ): Promise<RepositoryTimeGroup[]> {
    return this.getRepositoryListByTimeAndUid(type, uid, 'DAY', 'desc', true, null, date, 1, 5)
  }

  /** Without `fullRepositoryList` each bucket holds what it is shown by. Empty buckets never come. */
  async getRepositoryListByTimeAndUid(
    type: OwnerKind = 'USER_GROUP',
    uid: number,
    timeType: TimeType,
    timeOrderType: TimeOrder,
    fullRepositoryList: boolean,
    nativeDateMin: TimeBound = null,
    nativeDateMax: TimeBound = null,
    currentPage = 1,
    pageSize = 20,
  ): Promise<RepositoryTimeGroup[]> {
    const repositoryQuery = JSON.stringify({
      ...this.ownerQuery({ type, uid }),
      types: PICTURES_AND_VIDEOS,
      ...given({ currentPage, pageSize, nativeDateMin, nativeDateMax }),
      orderBy: 'native_date desc',
    })
    const params = { timeType, timeOrderType, fullRepositoryList, repositoryQuery, style: STYLE }
    const buckets = await this.output<RepositoryTimeGroup[]>(
      this.request.pellorApi('res.repositoryAnalyse.getRepositoryListByTime', params),
    )
    if (!buckets?.length) return buckets
    const filled = buckets.filter(({ repositoryDOList }) => repositoryDOList?.length)
    for (const { repositoryDOList } of filled) repositoryDOList.forEach(ResourceService.filterData)
    return filled
  }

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

  /** Without an owner the records of the current one. A number means a user. */
  getResourceListByOwnerId(
    ownerId: number | LibraryOwner | null,
    tagParam?: RepositoryQuery | null,
    type?: number | null,
    nativeDateMin: TimeBound = null,
    nativeDateMax: TimeBound = null,
    currentPage = 1,
    pageSize = 20,
    orderBy: string | null = null,
  ): Promise<Repository[]> {
    const owner = typeof ownerId === 'number' ? ({ type: 'USER_GROUP', uid: ownerId } as const) : ownerId
    const query = {
      currentPage,
      pageSize,
      ...this.ownerQuery(owner || this.currentOwner),
      ...tagParam,
      ...given({ type }),
      types: PICTURES_AND_VIDEOS,
      ...given({ orderBy, nativeDateMax, nativeDateMin }),
    }
    const params = { style: STYLE, query: JSON.stringify(query) }
    return this.output(
      this.request.pellorApi('res.repository.searchList', params),
      ResourceService.filterData,
    )
  }

  /** The moments. */
  getResourceTagList(page = 1, pageSize = 10): Promise<RepositoryTag[]> {
    const query = {
      type: this.const.repositoryTag.Type.MOMENT.value(),
      currentPage: page,
      pageSize,
      orderBy: 'id asc',
      ownerUid: this.context.isCurrentUserGroup() ? this.context.userId() : this.context.getCurrentGroupUid(),
    }
    const params = { style: STYLE, query: JSON.stringify(query) }
    return this.output(
      this.request.pellorApi('res.repositoryTag.getList', params),
      ResourceService.filterRepositoryTagData,
    )
  }

  /** `timeRange` holds two times, joined by a comma in any order. */
  getResourceList(
    tag?: RepositoryQuery | null,
    type?: number | null,
    timeRange?: string | null,
    currentPage = 1,
    pageSize = 20,
    orderBy: string | null = null,
  ): Promise<Repository[]> {
    const [min = null, max = null] = timeRange ? timeRange.split(',').sort() : []
    return this.getResourceListByOwnerId(null, tag, type, min, max, currentPage, pageSize, orderBy)
  }

  /** Completes the query that it is given. */
  async search(repositoryQuery: RepositoryQuery = {}): Promise<RepositorySearchResult> {
    Object.assign(repositoryQuery, this.ownerQuery(this.currentOwner))
    repositoryQuery.orderBy ||= 'nativeDate desc'
    const params = { style: STYLE, query: JSON.stringify(repositoryQuery) }
    const answer = await this.output<RepositorySearchResult>(
      this.request.pellorApi('res.repositoryAnalyse.search', params),
    )
    if (!answer) return answer
    answer.repositorys?.forEach(ResourceService.filterData)
    for (const tags of [answer.locationTags, answer.faceTags, answer.sceneTags, answer.tags]) {
      tags?.forEach(ResourceService.filterRepositoryTagData)
    }
    return answer
  }

  /** The tags of the kinds named, or of all. A kind without any has no member. A `pageSize` of 0 means all tags. */
  aggTagsByQuery(
    aggTypes?: TagKind[],
    currentPage?: number,
    pageSize?: number,
    timeType?: TimeType,
    timeOrderType?: TimeOrder,
    isTotal?: false,
  ): Promise<RepositoryTagAggregation>
  /** With the number that the gateway gives beside them. */
  aggTagsByQuery(
    aggTypes: TagKind[] | undefined,
    currentPage: number | undefined,
    pageSize: number | undefined,
    timeType: TimeType | undefined,
    timeOrderType: TimeOrder | undefined,
    isTotal: true,
  ): Promise<OutputResult<RepositoryTagAggregation>>
  aggTagsByQuery(
    aggTypes: TagKind[] = [],
    currentPage = 1,
    pageSize = 20,
    timeType?: TimeType,
    timeOrderType?: TimeOrder,
    isTotal = false,
  ) {
    const query = {
      types: PICTURES_AND_VIDEOS,
      currentPage,
      pageSize,
      ...this.ownerQuery(this.currentOwner),
    }
    const params = {
      style: STYLE,
      repositoryQuery: JSON.stringify(query),
      ...(aggTypes.length > 0 && { aggTypes: JSON.stringify(aggTypes) }),
      ...given({ timeType, timeOrderType }),
    }
    const answer = this.request.pellorApi('res.repositoryAnalyse.aggTagsByQuery', params)
    return isTotal
      ? this.outputResult<RepositoryTagAggregation>(answer, ResourceService.filterAggData)
      : this.output<RepositoryTagAggregation>(answer, ResourceService.filterAggData)
  }

  getRepositoryById(id: number): Promise<Repository> {
    const params = { id, style: STYLE }
    return this.output(
      this.request.pellorApi('res.repository.getDTOById', params),
      ResourceService.filterData,
    )
  }

  deleteResource(id: number): Promise<unknown> {
    return this.output(this.request.pellorApi('res.repository.update_status', { id, status: DELETED }))
  }

  /** All or none. */
  deleteResources(ids: number[] = []): Promise<unknown> {
    const params = { ids: JSON.stringify(ids), status: DELETED }
    return this.output(this.request.pellorApi('res.repository.update_status_batch', params))
  }

  private get currentOwner(): LibraryOwner {
    return this.context.isCurrentUserGroup()
      ? { type: 'USER_GROUP', uid: this.context.userId()! }
      : { type: 'COMPANY_GROUP', uid: this.context.getCurrentGroupId()! }
  }

  private ownerQuery({ type, uid }: LibraryOwner) {
    return type === 'USER_GROUP'
      ? { ownerUid: uid, ownerType: this.const.material.OwnerType.USER.value() }
      : { ownerGid: uid }
  }
}

/** Without the members that say nothing. */
const given = (members: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(members).filter(([, value]) => value))
