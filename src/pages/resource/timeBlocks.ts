import type { TimeType } from '@/services/ResourceService'

/** A day, month or year among others, in pixels from the top of their list. */
export interface TimeBlock {
  /** Its first day, as the gateway writes it. */
  time: string
  title: string
  top: number
  height: number
}

/** Puts blocks below each other. */
export function stack<Bucket extends { time: string; title: string }>(
  buckets: Bucket[],
  heightOf: (bucket: Bucket) => number,
): TimeBlock[] {
  let top = 0
  return buckets.map((bucket) => {
    const height = heightOf(bucket)
    top += height
    return { time: bucket.time, title: bucket.title, top: top - height, height }
  })
}

/** The one that lies at this distance from the top. Browsers scroll to whole pixels, blocks begin between them. */
export const blockAt = (blocks: TimeBlock[], distance: number) =>
  blocks.findLast(({ top }) => top < distance + 1)

const MONTHS = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二']

/** "2020-05-01" as "2020年 五月". */
export function monthTitle(time: string): string {
  const [year, month] = time.split('-')
  return `${year}年 ${MONTHS[Number(month) - 1]}月`
}

/** The first day after the day, month or year in which a day lies. "2020-05" stands for its first day. */
export function dayAfter(time: string, timeType: TimeType): string | undefined {
  const [year, month = 1, day = 1] = time.match(/\d+/g)?.map(Number) ?? []
  const next = {
    DAY: Date.UTC(year, month - 1, day + 1),
    MONTH: Date.UTC(year, month),
    YEAR: Date.UTC(year + 1, 0),
  }[timeType]
  return Number.isNaN(next) ? undefined : new Date(next).toISOString().slice(0, 10)
}
