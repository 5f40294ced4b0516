/** A value that is void once `expired`, a time in ms, has passed. */
export interface Expiring {
  value: unknown
  expired: number
}

export function expireAfter(value: unknown, ms: number): Expiring {
  return { value, expired: Date.now() + ms }
}

interface ExpiringStore {
  get(key: string): unknown
  remove(key: string): unknown
}

/**
 * The value under the key, null once it is void; then the entry goes. Other programs may have stored
 * the record as its JSON text.
 */
export function getUnexpired<T>(
  store: ExpiringStore,
  key: string,
  onUnreadable: (error: unknown) => void,
): T | null {
  let record = store.get(key)
  try {
    if (typeof record === 'string' && record) record = JSON.parse(record) as unknown
  } catch (error) {
    onUnreadable(error)
    return null
  }
  if (!record || typeof record !== 'object') return null
  const { value, expired } = record as Expiring
  if (expired >= Date.now()) return value as T
  store.remove(key)
  return null
}
