import type { OutputResult } from '@/framework/BaseService'
import type { Material } from '@/framework/records'
import { hasId, type MaterialEntry, MaterialRecords } from './MaterialRecords'

type Id = number | string
type Query = Record<string, unknown>

const BY_RANK = 'rank desc,id desc'
/** The gateway's mark of the materials that the search shows before anything is typed. */
const FOR_SEARCH = 2 ** 22
const ALL_TAGS = '全部'

/** Single materials and lists of them. */
export class MaterialLists extends MaterialRecords {
  /** An empty record when there is no such material, or none that the user may read. */
  async getById(id: Id, isConsumer = false, checkUserRel = false): Promise<Partial<Material>> {
    const params = { id, consumer: isConsumer, check_user_rel: checkUserRel }
    const material = await this.output<Material | undefined>(
      this.request.materialApi('get_by_id', params),
      this.decorator(),
    )
    return material?.id ? material : {}
  }

  /** Without an id, the material of the current group that has this file. */
  getByEtag(etag: string, id?: number | null): Promise<Partial<Material> | undefined> {
    if (id && id > 0) return this.getById(id)
    const owner_gid = this.context.isCurrentUserGroup() ? 0 : this.groupId
    return this.output(
      this.request.materialApi('getByETag', { uid: this.groupUid, etag, owner_gid }),
      this.decorator(),
    )
  }

  getByRelId(relId: Id): Promise<Material | undefined> {
    return this.output(
      this.request.materialApi('get_by_rel_id', { uid: this.uid, rel_id: relId }),
      this.decorator(),
    )
  }

  /** The materials that have all fields of the given record. */
  getList(page: number, query: Partial<Material>, pageSize = 20): Promise<Material[]> {
    const params = { specimenDO: JSON.stringify(query), page, pageSize, orderBy: 'edate desc' }
    return this.materials(this.request.materialApi('getList', params))
  }

  /** Without a file name, a choice made by the gateway. */
  async getListByQuery(page = 1, pageSize = 20, fileName?: string): Promise<Material[]> {
    const query = {
      currentPage: page,
      pageSize,
      attributes: fileName ? undefined : [FOR_SEARCH],
      orderby: 'cdate desc',
      fileName: fileName || undefined,
    }
    const list = await this.output<Material[]>(
      this.request.materialApi('get_list_by_query', { query: JSON.stringify(query) }),
      this.decorator(),
    )
    return list.map((material) =>
      Object.assign(material, {
        sizeStr: this.util.helper.convertFlowSize(material.size),
        dateStr: this.util.dates.format(material.cdate ?? null, 'MM-DD HH:mm'),
        pageType: 'find',
        hasStarted: false,
        cardType: 'picture',
      }),
    )
  }

  /** The user's own files with this word in their names. */
  getOwnFiles(fileName: string, page: number, pageSize = 20): Promise<Material[]> {
    const params = { uid: this.uid, query: JSON.stringify({ fileName }), page, pageSize }
    return this.materials(this.request.materialApi('getListByQuery', params))
  }

  /** Answers the address of the file. */
  download(managerUid: Id | undefined, etag?: string, id?: number | null): Promise<string> {
    if (hasId(id)) return this.getDownloadUrl(managerUid, true, id)
    return this.output(this.request.materialApi('download', { uid: managerUid, etag }))
  }

  getDownloadUrl(uid: Id | undefined, consumer = true, id?: Id): Promise<string> {
    return this.output(this.request.materialApi('get_download_url', { uid: uid || this.uid, consumer, id }))
  }

  /** A user's own materials, or those of the group. */
  getOwnerList(
    uid: Id | undefined,
    ownerGid: Id | null = null,
    currentPage?: number,
    pageSize = 20,
    orderBy = BY_RANK,
  ): Promise<Material[]> {
    const noAttributes = this.hiddenAttributes()
    const query = { currentPage, pageSize, orderBy, ownerGid, data: { relType: 0 }, noAttributes }
    return this.materials(this.request.materialApi('get_owner_list', { uid, query: JSON.stringify(query) }))
  }

  getList4CurrentUser(currentPage: number, pageSize = 20, orderBy = BY_RANK): Promise<Material[]> {
    const ownerType = this.const.material.OwnerType.USER.value()
    const query = { currentPage, pageSize, orderBy, ownerType, noAttributes: this.hiddenAttributes() }
    return this.materials(this.request.materialApi('get_owner_list', { query: JSON.stringify(query) }))
  }

  /** Live materials have their own place, unless the user has switched the service window on. */
  protected hiddenAttributes(): number[] | undefined {
    return this.context.setting('service') ? undefined : [this.const.material.Attribute.VIEW_LIVE.value()]
  }

  /** What these accounts offer to customers. The given query record is completed in place. */
  getForConsumer(
    manager_uids: (Id | undefined)[],
    query: Query | null,
    currentPage: number,
    pageSize = 20,
    orderBy = 'id desc',
  ): Promise<Material[]> {
    const completed = Object.assign(query ?? {}, { currentPage, pageSize, orderBy })
    return this.materials(
      this.request.materialApi('get_for_consumer', {
        manager_uids: JSON.stringify(manager_uids),
        query: JSON.stringify(completed),
      }),
    )
  }

  /** What the user can hand out: his own materials and those of his company. */
  getForShare(currentPage: number, pageSize?: number, orderBy?: string): Promise<Material[]> {
    const companyUid = this.context.defaultCompanyUid()
    const managers = companyUid ? [this.uid, companyUid] : [this.uid]
    return this.getForConsumer(managers, null, currentPage, pageSize, orderBy)
  }

  /** What a group grants its members. The given query record is completed in place. */
  getAuthorizedList(
    ownerGid: Id | null,
    query: Query | null,
    isConsumer = false,
    currentPage?: number,
    pageSize = 20,
    orderBy = BY_RANK,
  ): Promise<Material[]> {
    const completed = Object.assign(query ?? {}, { ownerGid, currentPage, pageSize, orderBy })
    return this.materials(
      this.request.materialApi('get_authorized_list', {
        consumer: isConsumer,
        query: JSON.stringify(completed),
      }),
    )
  }

  /** As its owner or as a member, whatever the user is in that group. */
  getList4CurrentGroup(ownerGid: Id, ownerId: Id, page: number, pageSize?: number): Promise<Material[]> {
    return String(this.uid) === String(ownerId)
      ? this.getOwnerList(this.uid, ownerGid, page, pageSize)
      : this.getAuthorizedList(ownerGid, null, false, page, pageSize)
  }

  /** Of the current group unless another is named. */
  async getCompanyMaterialList(
    ownerGid: number | null | undefined,
    page: number,
    pageSize?: number,
    consumer = false,
  ): Promise<Material[]> {
    const groupId = ownerGid || this.groupId
    if (!groupId || groupId <= 0) return []
    return this.getAuthorizedList(groupId, { checkUserRel: true }, consumer, page, pageSize)
  }

  /** The materials of one market, or without one those that a user is related to. */
  async getMktList(
    page: number,
    pageSize = 20,
    search?: Query | null,
    uid?: Id,
    isTotal = false,
    mkt_id?: Id,
    is_favorite = false,
    orderBy = BY_RANK,
  ): Promise<Material[] | OutputResult<Material[]>> {
    const query: Query = {
      currentPage: page,
      pageSize,
      orderBy: is_favorite ? 'id desc' : orderBy,
      stats: true,
      ...(!is_favorite && { checkUserId: this.uid, checkUserRel: true }),
      ...search,
    }
    if (query.tags) query.tags = withoutAll(query.tags as string | string[])
    const params = { query: JSON.stringify(query), uid: uid || undefined }
    const answer = mkt_id
      ? this.request.materialMktApi('get_list', { ...params, mkt_id, mkt_type: 1 })
      : this.request.usermtApi('get_list', params)
    if (isTotal) return this.dealMaterialList(await this.outputResult<MaterialEntry[]>(answer), true)
    return this.dealMaterialList(await this.output<MaterialEntry[]>(answer))
  }

  /** A tag may carry its weight: "展会^3". */
  getDiscoveryList(
    tags?: string[],
    keywords?: string,
    page?: number,
    pageSize?: number,
    isTotal?: true,
    orderBy?: string,
  ): Promise<OutputResult<Material[]>>
  getDiscoveryList(
    tags: string[] | undefined,
    keywords: string | undefined,
    page: number | undefined,
    pageSize: number | undefined,
    isTotal: false,
    orderBy?: string,
  ): Promise<Material[]>
  async getDiscoveryList(
    tags?: string[],
    keywords?: string,
    page = 1,
    pageSize = 8,
    isTotal = true,
    orderBy = 'id desc',
  ): Promise<Material[] | OutputResult<Material[]>> {
    const answer = this.discover(
      {
        currentPage: page,
        pageSize,
        checkUserRel: true,
        orderBy: orderBy || undefined,
        anyTags: tags?.length ? tags : undefined,
        keywords: keywords || undefined,
      },
      this.uid,
    )
    if (isTotal) return this.dealMaterialList(await this.outputResult<MaterialEntry[]>(answer), true)
    return this.dealMaterialList(await this.output<MaterialEntry[]>(answer))
  }

  private discover(query: Query, uid?: number) {
    return this.request.materialApi('get_for_discovery', { uid, query: JSON.stringify(query) })
  }

  /** What a user or a group shows on the home page. */
  async getMaterialForHome(
    id: Id,
    type = this.const.material.OwnerType.USER.value(),
    page = 1,
    pageSize = 20,
    tags?: unknown,
  ): Promise<Material[]> {
    const query = {
      ownerType: type,
      currentPage: page,
      pageSize,
      checkUserRel: true,
      tags,
      ...this.ownerOf(id, type),
    }
    return this.dealMaterialList(await this.output<MaterialEntry[]>(this.discover(query)))
  }

  private ownerOf(id: Id | null, type: number): Query {
    return type === this.const.material.OwnerType.USER.value() ? { managerUid: id } : { ownerGid: id }
  }

  /** How often the materials of a user or a group were viewed. */
  async getAggs(id: Id, type = this.const.material.OwnerType.USER.value()): Promise<number> {
    const query = JSON.stringify({ ownerType: type, ...this.ownerOf(id, type) })
    const { aggs } = await this.outputResult(this.request.materialApi('get_aggs', { query }))
    return (aggs.pv as number | undefined) || 0
  }

  /** Joined by commas. */
  getUserRecommendTags(): Promise<string | undefined> {
    return this.output(this.request.managerApi('manager.get_user_recommend_tags'))
  }

  /** Null for a user without recommended tags. */
  async getRecommendMaterials(): Promise<Material[] | null> {
    const tags = await this.getUserRecommendTags()
    if (!tags) return null
    const query = {
      currentPage: 1,
      pageSize: 20,
      checkUserRel: true,
      orderBy: 'edate desc',
      industryTags: tags.split(','),
    }
    return this.dealMaterialList(await this.output<MaterialEntry[]>(this.discover(query)))
  }

  /** The live materials of the current group, all of which the user may change. */
  async getLiveMaterials(): Promise<Material[]> {
    const { OwnerType, Attribute } = this.const.material
    const isOwn = this.context.isCurrentGroupTypeIndividual()
    const query = {
      currentPage: 1,
      pageSize: 20,
      checkUserRel: true,
      attributes: [Attribute.VIEW_LIVE.value()],
      orderBy: 'edate desc',
      ...(isOwn
        ? { managerUid: this.uid, ownerType: OwnerType.USER.value() }
        : { ownerGid: this.context.getCurrentGroupId(), ownerType: OwnerType.GROUP.value() }),
    }
    const materials = this.dealMaterialList(await this.output<MaterialEntry[]>(this.discover(query)))
    for (const material of materials) material.iPermissions = { root: true }
    return materials
  }

  /** The live material that stands for the user, as the gateway keeps it. */
  getDefaultMaterial(): Promise<Material | undefined> {
    return this.output(this.request.materialApi('get_default_live'))
  }

  /** The live material that stands for the current group, or null. */
  async getDefaultMaterialByGid(): Promise<Material | null> {
    const material = this.context.isCurrentGroupTypeIndividual()
      ? await this.getDefaultMaterial()
      : await this.output<Material | undefined>(
          this.request.materialApi('get_user_default_live', { uid: this.uid, owner_gid: this.groupId }),
        )
    return material ? this.dealMaterialList([material])[0] : null
  }
}

/** The choice "all" is no tag. */
function withoutAll(tags: string | string[]): string[] {
  const list = [tags].flat()
  const all = list.indexOf(ALL_TAGS)
  return all < 0 ? list : list.toSpliced(all, 1)
}
