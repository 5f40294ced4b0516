import { toRaw } from 'vue'

/** A record of the host's; the list keeps its check mark in it. */
export interface CheckableItem {
  check?: boolean
  disabled?: boolean
}

/** Lists by their titles. */
export type GroupMap = Record<string, CheckableItem[]>

interface Group {
  groupKey: string
  groupIndex: number
  groupData: CheckableItem[]
}

/** What stands in one line: a group's title, or one of its items. */
export type Line = Group & {
  key: number | string
  item?: { itemIndex: number; itemData: CheckableItem }
}

const itemKeys = new WeakMap<object, number>()
let lastKey = 0

/** The same record keeps its line, wherever it moves to. */
function keyOf(item: CheckableItem, fallback: string): number | string {
  const record: unknown = toRaw(item)
  if (typeof record !== 'object' || record === null) return fallback
  const key = itemKeys.get(record) ?? ++lastKey
  itemKeys.set(record, key)
  return key
}

export function toLines(map: GroupMap | undefined): Line[] {
  return Object.entries(map ?? {}).flatMap(([groupKey, groupData], groupIndex) => {
    const group = { groupKey, groupIndex, groupData }
    const items = groupData.map((itemData, itemIndex) => ({
      ...group,
      key: keyOf(itemData, `${groupKey}/${itemIndex}`),
      item: { itemIndex, itemData },
    }))
    return [{ ...group, key: groupKey }, ...items]
  })
}

/** In the order of the map, then of each list. */
export function checkedItems(map: GroupMap): CheckableItem[] {
  return Object.values(map).flatMap((items) => {
    // Reading thousands of marks through Vue's observers would be felt on every tap.
    const marks = toRaw(items).map((item) => toRaw(item)?.check)
    return marks.some(Boolean) ? items.filter((_item, index) => marks[index]) : []
  })
}
