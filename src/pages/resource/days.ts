import { gridHeight, rowHeight, rowsNear } from '@/components/resource/grid'
import type { TimeRow } from '@/components/scroll/TimeList'
import type { View } from '@/components/scroll/followView'
import type { Repository, RepositoryTimeGroup } from '@/services/resourceRecords'
import { stack, type TimeBlock } from './timeBlocks'

const COLUMNS = 4

/** A day of the library. Far from what is seen it has only the chosen ones of its records. */
export interface Day extends TimeRow {
  title: string
  count: number
  records?: Repository[]
  chosen: Repository[]
  /** What the day's button does next is the opposite. */
  isSelectResource: boolean
}

export function dayOf(
  { time, timeStampMin, timeStampMax, repositoryDOList }: RepositoryTimeGroup,
  title: string,
): Day {
  const bounds = { time, title, timeStampMin, timeStampMax }
  return {
    ...bounds,
    count: repositoryDOList.length,
    records: repositoryDOList,
    chosen: [],
    isSelectResource: false,
  }
}

export const chosenOf = ({ records, chosen }: Day): Repository[] =>
  records ? records.filter(({ checked }) => checked) : chosen

export function dropRecords(day: Day) {
  day.chosen = chosenOf(day)
  day.records = undefined
}

export function returnRecords(day: Day, records: Repository[]) {
  const chosen = new Set(day.chosen.map(({ id }) => id))
  for (const record of records) record.checked = chosen.has(record.id)
  day.records = records
  day.count = records.length
  day.chosen = []
}

/** Answers the days that are left. */
export function withoutRecords(days: Day[], ids: number[]): Day[] {
  const gone = new Set(ids)
  const isLeft = ({ id }: Repository) => !gone.has(id)
  return days.filter((day) => {
    day.isSelectResource = false
    const former = day.records ?? day.chosen
    const left = former.filter(isLeft)
    day.count -= former.length - left.length
    if (day.records) day.records = left
    else day.chosen = left
    return day.count > 0
  })
}

/** The height of a day's banner, as a part of its width. */
export const BANNER = 2 / 3

/** Each day with its title, a banner and the grid of the others. */
export const layOutDays = (days: Day[], width: number, titleHeight: number): TimeBlock[] =>
  stack(days, ({ count }) => titleHeight + width * BANNER + 2 + gridHeight(count - 1, width, COLUMNS))

/** The rows to draw of a day's grid, which ends where the day does. */
export function rowsOf({ count }: Day, end: number, { from, to, width }: View) {
  const start = end - gridHeight(count - 1, width, COLUMNS)
  return rowsNear({ from: from - start, to: to - start, width }, COLUMNS)
}

/** One grid of all records, in which a day begins where the one before ends. */
export function layOutGrid(days: Day[], width: number): TimeBlock[] {
  const row = rowHeight(width, COLUMNS)
  let count = 0
  return days.map(({ time, title, count: own }) => {
    const first = Math.floor(count / COLUMNS)
    count += own
    return { time, title, top: first * row, height: (Math.ceil(count / COLUMNS) - first) * row }
  })
}
