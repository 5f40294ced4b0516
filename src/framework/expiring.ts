/** A value that is void once `expired`, a time in ms, has passed. */
export interface Expiring {
  value: unknown
  expired: number
}

export function expireAfter(value: unknown, ms: number): Expiring {
  return { value, expired: Date.now() + ms }
}

/** Reads what a store holds under a key. Stores of other programs may hand the record over as its JSON text. */
export function readExpiring(stored: unknown): Expiring | null {
  const record = typeof stored === 'string' ? (JSON.parse(stored) as unknown) : stored
  return record && typeof record === 'object' ? (record as Expiring) : null
}

export function hasExpired({ expired }: Expiring): boolean {
  return expired < Date.now()
}
