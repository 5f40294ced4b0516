/*
 * Reads page themes and their pages, with one request a call, and returns what `output` makes of
 * the answer. Searches send their conditions as one JSON text, and the search by style is a search
 * by condition.
 */
import { BaseService } from '@/framework/BaseService'

/** The catalogue of page themes, apart from the library of design templates. */
export class MaterialTemplateService extends BaseService {
  getTemplateById(): Promise<unknown> {
    return this.output(this.request.pellorApi('engine.view.get_by_id'))
  }

  /** The latest themes. */
  getTemplateList(): Promise<unknown[]> {
    // The paging is fixed: nobody gets more than the first page of nine.
    const query = { currentPage: 1, pageSize: 9, orderBy: 'edate desc' }
    return this.output(this.request.pellorApi('engine.view.get_theme_list', { query: JSON.stringify(query) }))
  }

  /** The pages of a theme. */
  getTemplatePageById(id: number | string): Promise<unknown[]> {
    return this.output(this.request.pellorApi('engine.view.get_page_list_by_theme_id', { theme_id: id }))
  }

  getTemplatePageByCondition(condition: Record<string, unknown>): Promise<unknown[]> {
    return this.output(
      this.request.pellorApi('engine.view.get_page_list', { query: JSON.stringify(condition) }),
    )
  }

  getTemplatePagesByStyle(styles?: unknown): Promise<unknown[]> {
    // An undefined `styles` drops out of the JSON, so the query is then `{}` and sets no
    // condition.
    return this.getTemplatePageByCondition({ styles })
  }
}
