import type { PageSize } from '@/design/sizes'
import { BaseService } from '@/framework/BaseService'

type Id = number | string

/** A template set or one page of a set. */
export interface TemplateRow {
  id: number
  /** Ends in "-" and the template's position. */
  tpl_code: string
  tpl_name?: string
  cover?: string
  /** Of a set JSON text, of a page its markup. */
  content?: string
  /** Joined by commas. */
  tag?: string
  /** The set of a page. */
  rel_id?: number
}

/** What a shop has made of a template. */
export interface TemplateInstance {
  code: string
  uid: number
  tpl_type: number
  tpl_id: number
  name: string
  /** 1 published, 0 a draft. */
  status: number
  /** JSON text, as is `biz_datas`. */
  content: string
  biz_datas: string
  edate: number
}

export interface TemplateSet extends Omit<TemplateRow, 'content'> {
  content?: { size?: PageSize }
  size: PageSize
}

export interface TemplateQuery {
  attributes?: number[]
  relId?: Id
  tags?: string[]
  currentPage?: number
  pageSize?: number
  orderBy?: string
}

const SET = 1
const PAGE = 2
const DEFAULT_SET = SET + 2 ** 8

const PAGES_LIFETIME = 1_800_000
const ALL_TAGS = '全部'

/** A code without a position stands behind the others. */
function positionOf({ tpl_code = '' }: TemplateRow): number {
  const position = parseFloat(tpl_code.split('-').pop()!)
  return Number.isNaN(position) ? Number.MAX_VALUE : position
}

/** The kind of template that an instance without a template of its own is made from. */
const OWN_KIND = 4

/** The library of design templates, and what a shop has made of them. */
export class TplInsService extends BaseService {
  /** Publishes an instance. */
  deploy(name: string, content: unknown, bizDatas?: unknown): Promise<{ code: string }> {
    const uid = this.context.userId()
    const request = { tplType: OWN_KIND, uid, tplId: 0, name, status: 1, content, bizDatas }
    return this.callInstances('deploy', { appKey: 'orlith', request: JSON.stringify(request) })
  }

  /** Without a code there is no instance yet: it is published. */
  update(code: string | undefined, name: string, content: unknown, bizDatas?: unknown): Promise<unknown> {
    return code ? this.modify(code, name, content, bizDatas) : this.deploy(name, content, bizDatas)
  }

  modify(code: string, name: string, content: unknown, bizDatas?: unknown): Promise<unknown> {
    const request = { uid: this.context.userId(), name, content, bizDatas }
    return this.callInstances('modify', { code, request: JSON.stringify(request) })
  }

  saveAsDraft(
    tplType: number,
    tplId: Id,
    name: string,
    content: unknown,
    bizDatas?: unknown,
  ): Promise<{ code: string }> {
    const request = { tplType, uid: this.context.userId(), name, status: 0, tplId, content, bizDatas }
    return this.callInstances('deploy', { request: JSON.stringify(request) })
  }

  /** Takes a published instance back. */
  saveAsDraftByCode(code: string): Promise<unknown> {
    return this.callInstances('modify', { request: JSON.stringify({ code }) })
  }

  getListByOwnerUid(): Promise<TemplateInstance[]> {
    return this.callInstances('getListByOwnerUid')
  }

  /** The latest first. */
  getListByUids(uids: Id[], tplTypes: number[]): Promise<TemplateInstance[]> {
    return this.callInstances('getListByUids', {
      uids: JSON.stringify(uids),
      tplTypes: JSON.stringify(tplTypes),
      query: JSON.stringify({ orderBy: 'edate desc' }),
    })
  }

  deleteByCode(code: string): Promise<unknown> {
    return this.callInstances('deleteByCode', { codes: code })
  }

  private callInstances<T>(method: string, params?: Record<string, unknown>): Promise<T> {
    return this.output(this.request.pellorApi(`ins.tplins.${method}`, params))
  }

  /** The first page templates that are made for covers. */
  getCoverTemplates(): Promise<TemplateRow[]> {
    return this.getTemplateListByTags(1, 20, ['封面'])
  }

  /** Page templates. The choice "all" is taken out of the given tags. */
  getTemplateListByTags(page = 1, pageSize = 20, tags?: string[]): Promise<TemplateRow[]> {
    if (tags?.includes(ALL_TAGS)) tags.splice(tags.indexOf(ALL_TAGS), 1)
    return this.getTemplateList({ currentPage: page, pageSize, tags, attributes: [PAGE] })
  }

  async getSubjectListByTags(page = 1, pageSize = 20, tags?: string | string[]): Promise<TemplateSet[]> {
    const rows = await this.getTemplateList({
      attributes: [SET],
      currentPage: page,
      pageSize,
      orderBy: 'edate desc',
      tags: typeof tags === 'string' ? (tags ? [tags] : undefined) : tags,
    })
    return (rows || []).map((row) => {
      const content = row.content ? (JSON.parse(row.content) as TemplateSet['content']) : undefined
      const { width, height } = this.config.system.materialA4
      return Object.assign(row, { content, size: content?.size ?? { width, height } })
    })
  }

  /** The set with which a design starts, its content still text; an empty record when there is none. */
  async getDefaultSubject(): Promise<Partial<TemplateRow>> {
    return (await this.getTemplateList({ attributes: [DEFAULT_SET] }))?.[0] ?? {}
  }

  /** The default set with the markup of its pages. A set that can't be read is left out. */
  async getDefaultSubjectWithPages(): Promise<{ subject?: Partial<TemplateRow>; pages?: string[] }> {
    const subject = await this.readDefaultSubject()
    if (!subject) return {}
    if (!subject.id) return { subject }
    const pages = await this.getTemplateListBySubjectId(subject.id)
    return Array.isArray(pages) ? { subject, pages: pages.map(({ content = '' }) => content) } : { subject }
  }

  protected async readDefaultSubject(): Promise<Partial<TemplateRow> | undefined> {
    try {
      return await this.getDefaultSubject()
    } catch (failure) {
      console.log('getDefaultSubject', failure)
      return undefined
    }
  }

  /** In the order of their positions. */
  async getTemplateList(query: TemplateQuery): Promise<TemplateRow[]> {
    const rows = await this.output<TemplateRow[]>(
      this.request.pellorApi('res.tpl.get_list', { query: JSON.stringify(query) }),
    )
    return Array.isArray(rows) ? rows.sort((one, other) => positionOf(one) - positionOf(other)) : rows
  }

  /** The pages of a set, read anew after half an hour. */
  async getTemplateListBySubjectId(subjectId: Id): Promise<TemplateRow[]> {
    const listKey = `template.pages.${subjectId}`
    const dateKey = `template.pages.date.${subjectId}`
    const stored = this.storage.get<TemplateRow[]>(listKey)
    const readAt = Number(this.storage.get(dateKey) || 0)
    if (stored && Date.now() - readAt <= PAGES_LIFETIME) return stored

    const pages = await this.getTemplateList({ relId: subjectId, attributes: [PAGE] })
    this.storage.set(listKey, pages)
    this.storage.set(dateKey, Date.now())
    return pages
  }

  getPageListByTag(_tag: string, _page = 1): void {}
}
