import { BaseService } from '@/framework/BaseService'
import { readRecord } from './contactRecords'

type Id = number | string

/** A note on a customer. */
export interface LogRecord {
  id: number
  content: string
  /** As it is shown, such as "03月03日 09:05". */
  cdate: string
  ext: { ownerGid?: number }
}

const LEVEL = 2

/** What staff note about a customer while they deal with him. */
export class LogsService extends BaseService {
  /** Resolves with the id of the remark. */
  async add(outId: Id, objectName: string | undefined, content: string): Promise<number> {
    await this.service.userGroup.requireGroup()
    const owner = this.context.getCurrentGroupUid()
    const ownerGid = this.context.getCurrentGroupId()
    const request = {
      userId: owner,
      outId,
      content,
      object: 'partner',
      type: 'remark',
      objectName,
      level: LEVEL,
      creator: owner,
      ext: ownerGid ? JSON.stringify({ ownerGid }) : undefined,
    }
    return this.output(this.request.basicApi('acl.logs.create', { request: JSON.stringify(request) }))
  }

  del(ids: Id | Id[]): Promise<unknown> {
    return this.output(this.request.basicApi('acl.logs.del', { ids: typeof ids === 'string' ? [ids] : ids }))
  }

  edit(id: Id, content: string): Promise<unknown> {
    return this.output(this.request.basicApi('acl.logs.edit', { request: JSON.stringify({ id, content }) }))
  }

  /** The latest first. */
  async getList(
    outId?: Id | null,
    page = 1,
    pageSize = 20,
    search: Record<string, unknown> = {},
  ): Promise<LogRecord[]> {
    if (!outId) return []
    const completed = {
      ...search,
      userId: this.context.getCurrentGroupUid(),
      outId,
      currentPage: page,
      pageSize,
      object: 'partner',
      orderBy: 'id desc',
      groupBy: 'user_id,out_id,event_code',
    }
    const remarks = await this.output<(Omit<LogRecord, 'cdate'> & { cdate?: number })[] | undefined>(
      this.request.basicApi('acl.logs.get_list', { search: JSON.stringify(completed) }),
    )
    return (remarks || []).map((remark) => ({
      ...remark,
      // Without a time the format would take the present one.
      cdate: remark.cdate ? this.util.dates.format(remark.cdate, 'MM月DD日 HH:mm') : '',
      ext: readRecord<LogRecord['ext']>(remark.ext),
    }))
  }
}
