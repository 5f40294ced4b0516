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
  key: string
  item?: { itemIndex: number; itemData: CheckableItem }
}

const recordIds = new WeakMap<object, number>()
let lastId = 0

/** A record keeps its line when others come and go before it. */
function idOf(item: CheckableItem): number {
  const record = toRaw(item)
  const id = recordIds.get(record) ?? ++lastId
  recordIds.set(record, id)
  return id
}

export function toLines(map: GroupMap | undefined): Line[] {
  return Object.entries(map ?? {}).flatMap(([groupKey, groupData], groupIndex) => {
    const group = { groupKey, groupIndex, groupData }
    const items = groupData.map((itemData, itemIndex) => ({
      ...group,
      key: `${groupKey}/${idOf(itemData)}`,
      item: { itemIndex, itemData },
    }))
    return [{ ...group, key: groupKey }, ...items]
  })
}

/** In the order of the map, then of each list. */
export function checkedItems(map: GroupMap): CheckableItem[] {
  return Object.values(map).flatMap((items) => {
    // Reading thousands of marks through Vue's observers would be felt on every tap.
    const marks = toRaw(items).map((item) => toRaw(item).check)
    return marks.some(Boolean) ? items.filter((_item, index) => marks[index]) : []
  })
}
