/**
 * Tells whether a value has nothing to enumerate, and compares two values member by member. The
 * comparison first checks that keys and types match on both sides, then descends through
 * isSameValue, which calls equals again for nested objects and uses strict equality for the rest.
 */
type Members = Record<string, unknown>

const isObject = (value: unknown) => typeof value === 'object' && value !== null

export class Objects {
  isEmptyObject(value: unknown): boolean {
    if (!value) return true
    for (const _key in value) return false
    return true
  }

  /** Compares records and lists by their own members, at any depth. */
  equals(object1: unknown, object2: unknown): boolean {
    // Null and undefined equal only themselves, not each other.
    if (object1 == null || object2 == null) return object1 === object2
    const first = Object(object1) as Members
    const second = Object(object2) as Members
    const isAlike = (key: string) =>
      Object.hasOwn(first, key) === Object.hasOwn(second, key) && typeof first[key] === typeof second[key]

    for (const key in first) if (!isAlike(key)) return false
    // The second pass finds keys that the first side lacks.
    for (const key in second) {
      if (!isAlike(key)) return false
      if (Object.hasOwn(first, key) && !this.isSameValue(first[key], second[key])) return false
    }
    return true
  }

  private isSameValue(first: unknown, second: unknown): boolean {
    return isObject(first) && isObject(second) ? this.equals(first, second) : first === second
  }
}
