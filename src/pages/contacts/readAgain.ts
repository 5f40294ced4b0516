import type { PagedList } from '@/components/scroll/PagedList'
import type { UserRelationDTO } from '@/services/contactRecords'

/** Shows in the rows what has changed of them. All stay where they are, also who isn't in the list any more. */
export async function readAgain(list: PagedList<UserRelationDTO>): Promise<void> {
  if (list.rows.length === 0) return
  const fresh = await list.read(1, list.rows.length).catch(() => undefined)
  const people = new Map(fresh?.map((row) => [row.id, row]))
  for (const row of list.rows) Object.assign(row, people.get(row.id))
}
