import type { PagedList } from '@/components/scroll/PagedList'
import type { Repository } from '@/services/resourceRecords'

/** Takes records that have been deleted out of a list. */
export function removeRecords(list: Pick<PagedList<Repository>, 'rows' | 'remove'>, ids: number[]) {
  for (const record of list.rows.filter(({ id }) => ids.includes(id))) void list.remove(record)
}
