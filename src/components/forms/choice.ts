/** Hosts mix numbers with their texts. */
export const isAlike = (one: unknown, other: unknown) => String(one) === String(other)
export const hasAlike = (list: unknown[], value: unknown) => list.some((other) => isAlike(other, value))

function removeFrom(list: unknown[], index: number): void {
  if (index >= 0) list.splice(index, 1)
}

/** The host's own list changes. A single choice stands there alone, also when it did before. */
export function toggleValue(list: unknown[], value: unknown, isSingle = false): void {
  if (isSingle) list.length = 0
  if (list.includes(value)) removeFrom(list, list.indexOf(value))
  else list.push(value)
}

/** The same for several values that come and go together. */
export function toggleValues(list: unknown[], values: unknown[], isSingle = false): void {
  if (isSingle) list.length = 0
  const missing = values.filter((value) => !hasAlike(list, value))
  if (missing.length > 0) list.push(...missing)
  else
    for (const value of values)
      removeFrom(
        list,
        list.findIndex((other) => isAlike(other, value)),
      )
}
