import { type LayoutSupply, writeAlbum } from '@/design/layout'
import { type PageItem, thumbnailOf, writeLiveList, writeMediaPages } from '@/design/mediaPages'
import { hasId, MaterialRecords } from './MaterialRecords'

type Id = number | string

/** What can be changed of a material. */
export interface MaterialInfo {
  cover?: string
  description?: string
  name?: string
  attribute?: number | null
  tag?: string
  startTime?: number
  endTime?: number
  location?: string
  lng?: number
  lat?: number
}

/** What a cleared field is stored as. */
const CLEARED = { description: '', tag: '', location: '', startTime: 0, endTime: 0 }

export type ClearableField = keyof typeof CLEARED

/** What a material is made of. */
export interface MaterialDraft {
  pages?: PageItem[]
  /** The name without its extension. */
  title?: string
  description?: string
  address?: string
  attribute?: number
  tag?: string
  ownerGid?: number | null
  lat?: number
  lng?: number
  time?: number
  startTime?: number
  endTime?: number
}

/** A material as it is sent to be made, or shown as a preview. */
export interface GenerationRecord {
  etag: string
  name: string
  content: string
  cover?: string
  description?: string
  location?: string
  attribute?: number
  owner_gid: number | null
  tag?: string
  lat?: number
  lng?: number
  start_time?: number
  end_time?: number
}

const LAYOUT_ID = 'editor_layout_new_id'
const GENERATION = '/drovane/file/gen/material'

/** New materials, and changes of those that are there. */
export class MaterialEdits extends MaterialRecords {
  /** Answers the id. `emptied` names the fields that the person has cleared; other empty ones stay as they are. */
  update(id: Id, info: MaterialInfo, emptied: ClearableField[] = []): Promise<number> {
    const cleared = Object.fromEntries(emptied.map((field) => [field, CLEARED[field]]))
    const request = JSON.stringify({ ...this.changeOf(info), ...cleared })
    const params = { uid: this.uid, id, push_company: false, request }
    return this.output(this.request.materialApi('edit', params))
  }

  /** What an edit sends: an empty field says nothing, but an attribute word of 0 does. */
  protected changeOf(info: MaterialInfo): MaterialInfo {
    const { cover, name, attribute, tag, startTime, endTime, location, lng, lat, description } = info
    return {
      cover: cover || undefined,
      name: name || undefined,
      attribute: attribute ?? undefined,
      tag: tag || undefined,
      startTime: startTime || undefined,
      endTime: endTime || undefined,
      location: location || undefined,
      lng: lng || undefined,
      lat: lat || undefined,
      description: description || undefined,
    }
  }

  /** Without an id, changes the material of the current group that has this file. Answers the id. */
  modifyMaterialInfo(
    etag: string,
    info: MaterialInfo,
    id?: number | null,
    emptied?: ClearableField[],
  ): Promise<number> {
    if (hasId(id)) return this.update(id, info, emptied)
    const specimen = JSON.stringify(this.describe(info))
    return this.output(this.request.materialApi('update', { uid: this.groupUid, etag, specimen }))
  }

  /** All that is given, an empty text or 0 too. */
  protected describe(info: MaterialInfo): MaterialInfo {
    const { cover, description, name, attribute, tag, startTime, endTime, location, lng, lat } = info
    return { cover, description, name, attribute, tag, startTime, endTime, location, lng, lat }
  }

  editScope(
    id: Id,
    scope: number,
    attribute: number,
    authUids: Id[] = [],
    authRoleids: Id[] = [],
  ): Promise<unknown> {
    const request = JSON.stringify({ id, scope, attribute, authUids, authRoleids })
    return this.output(this.request.materialApi('edit_scope', { request }))
  }

  editAttribute(id: Id, attribute: number): Promise<unknown> {
    return this.output(this.request.materialApi('edit', { id, request: JSON.stringify({ attribute }) }))
  }

  resetAttribute(materialId: Id, attribute: number): Promise<unknown> {
    const params = { uid: this.uid, id: materialId, attribute }
    return this.output(this.request.materialApi('reset_attribute', params))
  }

  deleteMaterial(etag: string, id?: number | null): Promise<unknown> {
    if (hasId(id)) return this.deleteMaterialById(id)
    return this.output(this.request.materialApi('delete', { uid: this.groupUid, etag }))
  }

  deleteMaterialById(id: Id): Promise<unknown> {
    return this.output(this.request.materialApi('delete_by_id', { id }))
  }

  /**
   * Stores the text of a designed material and answers its id. The etag tells which material's file it
   * replaces; without one it is a new material.
   */
  uploadOl(name: string, etag: string | null | undefined, pages: string, cover?: string): Promise<number> {
    return this.generate(this.config.url.designerUploadService, {
      name,
      content: pages,
      etag: etag || '',
      cover,
      owner_gid: this.groupId,
    })
  }

  /** The address holds the session, too: without it the gateway would not take the text of a large design. */
  private generate(root: string, record: object): Promise<number> {
    const session = encodeURIComponent(this.context.session() ?? '')
    return this.output(this.request.postJSON(`${root}${GENERATION}?session=${session}`, { ...record }))
  }

  /** Both programs count the ids of layouts on. */
  private get layoutSupply(): LayoutSupply {
    const newId = () => {
      const last = this.context.get(LAYOUT_ID)
      const id = typeof last === 'number' ? last + 1 : 0
      this.context.set(LAYOUT_ID, id)
      return id
    }
    return { newId, defaultPicture: `${this.config.url.ossUrl}background/home_0010_8.jpg` }
  }

  /** The mode "image" makes an album, which shows pictures only. */
  createMaterial(entity: MaterialDraft, isLive = false, mode?: string): GenerationRecord {
    const { pages = [], title = '', description, address, attribute, ownerGid, tag, lat, lng } = entity
    const { time, startTime, endTime } = entity
    const isAlbum = mode === 'image'
    const first = pages.at(0)
    const start = time || startTime
    return {
      etag: '',
      name: `${title}.ol`,
      content: isAlbum
        ? writeAlbum(pages, this.layoutSupply)
        : isLive
          ? writeLiveList(pages)
          : writeMediaPages(pages, this.const.templates),
      cover: isAlbum || first?.type === 'image' ? first?.url : first && thumbnailOf(first),
      description,
      location: address || '',
      attribute,
      owner_gid: ownerGid ?? this.context.getCurrentGroupId(),
      tag: tag || '',
      lat: lat || 0,
      lng: lng || 0,
      ...(start && { start_time: start }),
      ...(endTime && { end_time: endTime }),
    }
  }

  /** Makes the material and answers its id. */
  genMaterial(entity: MaterialDraft, isLive = false, mode?: string): Promise<number> {
    const record = this.createMaterial(entity, isLive, mode)
    const given = Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null))
    return this.generate(this.config.url.uploadService, given)
  }

  /** Puts a picked file into the object store. A failure is told to `error` and rejects. */
  async uploadPolicy(
    { file }: { file: File },
    process?: (uploadedSize: number, totalSize: number) => void,
    _success?: unknown,
    error?: (message: string) => void,
  ): Promise<void> {
    try {
      const { storeObject } = await import('@/utils/upload/objects')
      await storeObject(file, process)
    } catch (failure) {
      const { errorMessage, message } = failure as { errorMessage?: string; message?: string }
      error?.(errorMessage ?? message ?? '')
      throw failure
    }
  }

  upload(etag: string, name: string, size: number): Promise<unknown> {
    return this.output(this.request.materialApi('upload', { uid: this.uid, etag, name, size }))
  }
}
