import { isDesignType } from '@/design/title'
import type { AttributeWord } from '@/framework/BaseConstant'
import { BaseService, type OutputResult } from '@/framework/BaseService'
import type { GatewayResponse } from '@/framework/GatewayClient'
import type { Material } from '@/framework/records'

export const hasId = (id?: number | null): id is number => !!id && id > 0

export const FAVORITE = 1
export const VIEWED = 3

/** A row of a list: the material itself, or the user's relation with it. */
export type MaterialEntry = Partial<Material> & { material?: Material }

/** Who looks at a material. */
export interface Viewer {
  uid: number | null
  /** Of the company in which he is working. */
  companyUid: number | null
}

const isSame = (one: unknown, other: unknown) => one != null && other != null && String(one) === String(other)

/** What a material record tells, and how pages get it. The members that fetch and change materials build on it. */
export class MaterialRecords extends BaseService {
  protected get uid(): number | undefined {
    return this.context.userId() ?? undefined
  }

  protected get groupId(): number | undefined {
    return this.context.getCurrentGroupId() ?? undefined
  }

  /** Who owns the current group. */
  protected get groupUid(): number | undefined {
    return this.context.getCurrentGroupUid() ?? undefined
  }

  protected async materials(answer: Promise<GatewayResponse>): Promise<Material[]> {
    const list = await this.output<Material[]>(answer, this.decorator())
    return Array.isArray(list) ? list : []
  }

  /** Adds the user's rights and what pages show. A record that is not stored stays as it is. */
  static filterData(material: Partial<Material>): void {
    MaterialRecords.getBaseInstance().service.material.decorator()(material)
  }

  /** `filterData` for the records of one answer: the store is read only once for all of them. */
  decorator(): (material: Partial<Material>) => void {
    let viewer: Viewer | undefined
    return (material) => {
      if (!material?.id) return
      viewer ??= { uid: this.context.userId(), companyUid: this.context.defaultCompanyUid() }
      this.decorate(material, viewer)
    }
  }

  protected decorate(material: Partial<Material>, viewer: Viewer): void {
    const { util, const: constants } = this
    const { name, ipermission = 0, managerUid, userRelTypes } = material
    const { Attribute, Scope } = constants.material
    const { Permission } = constants.authorize
    // Unlike an address, a name may hold "/" and "?".
    const [, fileName, extension = ''] = /^(.*?)(?:\.([^.]*))?$/s.exec(name || 'x.ol')!
    const fileType = extension.toLowerCase()

    const root = Permission.ROOT.isAttrIn(ipermission)
    const owner = isSame(managerUid, viewer.uid)
    const employee = isSame(managerUid, viewer.companyUid)
    material.iPermissions = {
      read: Permission.B_READ.isAttrIn(ipermission),
      share: Permission.B_SHARE.isAttrIn(ipermission) || Permission.C_SHARE.isAttrIn(ipermission),
      editContent: Permission.B_EDIT_CONTENT.isAttrIn(ipermission),
      editScope: Permission.B_EDIT_SCOPE.isAttrIn(ipermission),
      del: Permission.B_DEL.isAttrIn(ipermission),
      root,
      owner,
      employee,
      consumer: !root && !owner && !employee,
    }
    material.fileName = fileName
    material.fileType = fileType
    material.fileTypeView = util.file.getFileTypeView(fileType)
    material.isFileTypeOl = isDesignType(fileType)
    material.isVideo = util.file.isVideoFile(name)
    if (material.isFileTypeOl) material.isLive = Attribute.VIEW_LIVE.isAttrIn(material.attribute ?? 0)
    material.isScopePrivate = material.scope === Scope.PRIVATE.value()
    material.sizeStr = util.helper.convertFlowSize(material.size)
    // Without a date the formatter would take the present time.
    material.dateStr = util.dates.format(material.cdate ?? null, 'MM-DD HH:mm')
    material.hasCollection = Array.isArray(userRelTypes) && userRelTypes.includes(FAVORITE)
  }

  /** Sets what cards show of the file. */
  dealFile(material: Partial<Material>): void {
    const { name, size } = material
    if (!name) return
    const { file, helper } = this.util
    const suffix = file.getFileNameSuffix(name).toLowerCase()
    material.fileType = suffix
    material.fileName = name.endsWith(`.${suffix}`) ? name.slice(0, -suffix.length - 1) : name
    material.sizeStr = helper.convertFlowSize(size)
  }

  /** Takes the materials out of the rows of a list, or of a counted list, and decorates them. */
  dealMaterialList(resp: MaterialEntry[] | undefined, isTotal?: false): Material[]
  dealMaterialList(resp: OutputResult<MaterialEntry[]>, isTotal: true): OutputResult<Material[]>
  dealMaterialList(
    resp: MaterialEntry[] | OutputResult<MaterialEntry[]> | undefined,
    isTotal = false,
  ): Material[] | OutputResult<Material[]> {
    if (isTotal) {
      const result = resp as OutputResult<MaterialEntry[]>
      return Object.assign(result, { data: this.dealMaterialList(result.data) })
    }
    if (!Array.isArray(resp)) return []
    const decorate = this.decorator()
    return resp.map((entry) => {
      const material = this.materialOf(entry)
      decorate(material)
      return material
    })
  }

  private materialOf(entry: MaterialEntry): Material {
    const material = entry.material ?? (entry as Material)
    const { invalid, updated } = entry
    if (invalid != null && [invalid, material.invalid].some((mark) => typeof mark === 'boolean')) {
      material.invalid = invalid
    }
    if (updated != null) material.updated = updated
    this.dealFile(material)
    material.isCollected = (material.userRelTypes ?? []).some((type) => Number(type) === FAVORITE)
    return material
  }

  /** The empty text when it can't be told. */
  getMaterialFileType(material?: Partial<Material> | null): string {
    if (!material) return ''
    const { fileType, outResource, resource } = material
    if (fileType) return fileType
    if (!outResource) {
      console.warn('resource is null', material)
      return ''
    }
    const { file } = this.util
    const address = [outResource, resource].find((address) => file.isValidFile(address?.toLowerCase()))
    return file.getFileNameSuffix(address)
  }

  /** The view in which a designed material opens. With several in the word, the constants' `getViewAttr` prefers another. */
  getViewTypeByAttr(attribute: AttributeWord): string {
    const { VIEW_ORIGIN, VIEW_FULL_SCREEN, VIEW_FULL_SCREEN_ANIMATION, VIEW_3D, VIEW_A4 } =
      this.const.material.Attribute
    const views = [VIEW_ORIGIN, VIEW_FULL_SCREEN, VIEW_FULL_SCREEN_ANIMATION, VIEW_3D]
    return (views.find((view) => view.isAttrIn(attribute)) ?? VIEW_A4).name()
  }

  isNeedEmail(attribute: AttributeWord): boolean {
    return this.const.material.Attribute.EXTRACT_MAIL.isAttrIn(attribute)
  }

  isNeedMobile(attribute: AttributeWord): boolean {
    return this.const.material.Attribute.EXTRACT_MOBILE.isAttrIn(attribute)
  }
}
