import type { Material, User } from '@/framework/records'
import { readRecord } from '../contactRecords'
import { FAVORITE, type MaterialEntry, MaterialRecords, VIEWED } from './MaterialRecords'

type Id = number | string

interface RelationQuery {
  relTypes: number[]
  checkUserRel: true
  checkUserId?: Id
  currentPage?: number
  pageSize?: number
  orderBy: string
}

/** How far the user has read. */
export interface ReadingProgress {
  /** Counted from 0. */
  currentIndex?: number
  pageTotal?: number
  /** 0 to 100, not rounded. */
  percent: number
}

/** The contact data that a customer leaves with a protected material. */
export interface PickContact {
  mobile?: string
  email?: string
  [name: string]: unknown
}

/** One comment or answer. */
export interface CommentDialog {
  id?: number
  /** Fetched as a time, shown as a text. */
  cdate?: number | string
  /** Fetched as JSON text. */
  msg?: unknown
}

interface CommentGroup {
  defaultDialog?: CommentDialog
  firstDialog?: CommentDialog
  dialogs?: (CommentDialog | null)[]
}

export interface CommentedFeed extends Material {
  replys?: Record<string, CommentGroup> | CommentGroup[]
}

/** What users do with materials: favourites, views, reading, comments. */
export class MaterialRelations extends MaterialRecords {
  favoriteMaterial(material: Pick<Material, 'id'>): Promise<unknown> {
    return this.output(this.request.materialApi('favorite', { uid: this.uid, id: material.id }))
  }

  cancelFavoriteMaterial(mtid: Id): Promise<unknown> {
    return this.delUserMaterialRel(mtid, FAVORITE)
  }

  delUserMaterialRel(mtid: Id, relType: number): Promise<unknown> {
    return this.output(this.request.usermtApi('delete_by_mtid', { mtid, rel_type: relType }))
  }

  viewMaterial(mtid: Id): Promise<unknown> {
    return this.output(this.request.usermtApi('add', { mtid, rel_type: VIEWED }))
  }

  /** Has an `id` when the material is one of the user's favourites. */
  getFavoriteRelation(mtid: Id): Promise<{ id?: number } | undefined> {
    return this.output(this.request.usermtApi('get', { mtid, uid: this.uid }))
  }

  /** With the relations of the user whose favourites they are. */
  getFavoriteMaterialList(page?: number, pageSize?: number, uid?: Id): Promise<Material[]> {
    const query = this.relationQuery(FAVORITE, uid || this.uid, page, pageSize, 'rank desc ,edate desc')
    return this._getUsermtMaterialList(query, uid)
  }

  /** Somebody's favourites, with the relations of the signed-in user. */
  getFavoriteMaterialListByUid(uid?: Id, page?: number, pageSize?: number): Promise<Material[]> {
    const query = this.relationQuery(FAVORITE, this.uid, page, pageSize, 'rank desc, edate desc')
    return this._getUsermtMaterialList(query, uid)
  }

  getHistoryList(page?: number, pageSize?: number, uid?: Id): Promise<Material[]> {
    const query = this.relationQuery(VIEWED, uid || this.uid, page, pageSize, 'rank desc , edate desc')
    return this._getUsermtMaterialList(query, uid)
  }

  private relationQuery(
    relType: number,
    checkUserId: Id | undefined,
    currentPage: number | undefined,
    pageSize: number | undefined,
    orderBy: string,
  ): RelationQuery {
    return { relTypes: [relType], checkUserRel: true, checkUserId, currentPage, pageSize, orderBy }
  }

  async _getUsermtMaterialList(query: RelationQuery, uid?: Id): Promise<Material[]> {
    const params = { query: JSON.stringify(query), uid: uid || this.uid }
    const entries = await this.output<MaterialEntry[]>(this.request.usermtApi('get_list', params))
    if (!Array.isArray(entries)) return []
    const decorate = this.decorator()
    return entries.flatMap(({ material, invalid, updated }) => {
      if (!material) return []
      decorate(Object.assign(material, { invalid, updated }))
      return [material]
    })
  }

  /** Makes the material a favourite and leaves the user's contact data with it. */
  async submitPickAuthInfo(
    material: Pick<Material, 'id' | 'manager'>,
    contact?: PickContact,
  ): Promise<[unknown, void]> {
    const { name, uid, avatar } = this.context.user() || ({} as Partial<User>)
    // The form comes back only for a material that is no favourite, so that comes last.
    await this.service.user.editUserContact(
      contact ?? ({ name, uid, avatar, managerUid: material.manager?.uid } as PickContact),
    )
    return [await this.favoriteMaterial(material), undefined]
  }

  private progressKey(): string {
    return `material.percentInfo.${this.context.userId()}`
  }

  private readingKey(): string {
    return `material.reading.${this.context.userId()}`
  }

  /** Remembers where the user is reading. The page is counted from 0. */
  setLocalMaterial(material?: Partial<Material> | null, index?: number, pageTotal?: number): void {
    if (pageTotal) this.context.set(this.progressKey(), { currentIndex: index, pageTotal })
    if (material) this.context.set(this.readingKey(), material)
  }

  /** Forgets where the user stopped reading the last document. */
  removeLocalMaterial(): void {
    this.context.remove(this.progressKey()).remove(this.readingKey())
  }

  getLocalPercentInfo(): ReadingProgress | '' | null {
    const progress = this.context.get<ReadingProgress>(this.progressKey())
    if (!progress) return progress
    const { currentIndex = 0, pageTotal } = progress
    return { ...progress, percent: pageTotal ? (100 * (currentIndex + 1)) / pageTotal : 0 }
  }

  getLocalMaterial(): { material: Partial<Material>; percent: number } {
    const { percent } = this.getLocalPercentInfo() || { percent: 0 }
    const material = this.context.get<Partial<Material>>(this.readingKey()) || {}
    this.decorator()(material)
    return { material, percent }
  }

  /** The materials on which a customer has commented, with their comments. */
  async getCommentedFeedsList(customerUid?: Id): Promise<CommentedFeed[]> {
    if (!customerUid) return []
    const query = JSON.stringify({ ownerUid: customerUid })
    return this.output(
      this.request.materialApi('get_user_commented_feeds_list', { owner: false, query }),
      MaterialRelations.convertFeedsReplys,
    )
  }

  async getCommentList(
    mtid?: Id,
    customerUid?: Id,
    currentPage?: number,
    pageSize?: number,
  ): Promise<CommentDialog[]> {
    if (!mtid || !customerUid) {
      console.error('mtid or customerUid is missing')
      return []
    }
    const query = JSON.stringify({ currentPage, pageSize })
    return this.output(
      this.request.materialApi('get_comment_list', { uid: customerUid, id: mtid, query }),
      MaterialRelations.convertDialog,
    )
  }

  /** Without a dialog it is a new comment. */
  replyComment(mtid: Id, content: string, dialog_id: Id = 0, _customerUid?: Id): Promise<unknown> {
    return this.output(this.request.materialApi('reply_comment', { id: mtid, content, dialog_id }))
  }

  readComment(dialog_ids: Id[]): Promise<unknown> {
    return this.output(this.request.materialApi('read_comment', { ids: JSON.stringify(dialog_ids) }))
  }

  delComment(dialog_ids: Id[]): Promise<unknown> {
    return this.output(this.request.materialApi('del_comment', { ids: JSON.stringify(dialog_ids) }))
  }

  static convertFeedsReplys(feeds: CommentedFeed): void {
    for (const { defaultDialog, firstDialog, dialogs = [] } of Object.values(feeds.replys ?? {})) {
      for (const dialog of [defaultDialog, firstDialog, ...dialogs]) {
        if (dialog) MaterialRelations.convertDialog(dialog)
      }
    }
  }

  /** Makes the time a text and the message a record. */
  static convertDialog(dialog: CommentDialog): void {
    const { dates } = MaterialRelations.getBaseInstance().util
    if (dialog.cdate) dialog.cdate = dates.format(dialog.cdate, 'MM月DD日 HH:mm')
    dialog.msg = readRecord(dialog.msg)
  }
}
