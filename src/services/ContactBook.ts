import { BaseService } from '@/framework/BaseService'
import type { TagAgg } from './contactRecords'

/** For whom contacts are kept. */
export class ContactService extends BaseService {
  /** In a company everything is kept for its owner. */
  protected get actingOwner(): number | null {
    return this.context.defaultCompanyUid() || this.context.userId()
  }

  /** Contacts, tags and so on are those of the group that is current at the time of the call. */
  protected get owner_gid(): number | undefined {
    return this.context.getCurrentGroupId() ?? undefined
  }
}

/** A service that keeps contacts, and with them their tags. */
export abstract class ContactBook extends ContactService {
  /** The part of the gateway that has the contacts' rows. */
  protected abstract readonly contactRows: string

  abstract renameTag(original: string, target: string): Promise<unknown>

  abstract getTagAggList(): Promise<TagAgg[]>

  /** The ids are those of the contacts' rows, not of the people. */
  tagOperateBatch(ids: number[] = [], tags: string[] = [], operate = ''): Promise<unknown> {
    return this.output(
      this.request.basicApi(`${this.contactRows}.tagOperateBatch`, {
        ids: JSON.stringify(ids),
        tags: JSON.stringify(tags),
        operate,
      }),
    )
  }

  tagAddBatch(ids?: number[], tags?: string[]): Promise<unknown> {
    return this.tagOperateBatch(ids, tags, 'add')
  }

  tagRemoveBatch(ids?: number[], tags?: string[]): Promise<unknown> {
    return this.tagOperateBatch(ids, tags, 'remove')
  }
}
