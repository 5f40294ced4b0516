import { type TemplateRow, TplInsService } from '@/services/TplInsService'

export class DesignerTplInsService extends TplInsService {
  /** A design can't start without a set, so the caller has to know. */
  protected override readDefaultSubject(): Promise<Partial<TemplateRow>> {
    return this.getDefaultSubject()
  }
}
