/** Texts under text keys, read and written at once. `setItem` throws when the store is full. */
export interface KeyValueStore {
  readonly length: number
  /** The key at a position, null past the end. Any write or removal may move the others. */
  key(index: number): string | null
  getItem(key: string): string | null
  setItem(key: string, value: string): void
  removeItem(key: string): void
  clear(): void
}

/** Nothing where the browser refuses it: the store is empty then, and can't be written. */
function storage(): Storage | undefined {
  try {
    return localStorage
  } catch {
    return undefined
  }
}

/** One of several stores in the browser's storage. None of them sees, counts or clears another's entries. */
export class PrefixedStore implements KeyValueStore {
  constructor(private readonly prefix: string) {}

  private keys(): string[] {
    return Object.keys(storage() ?? {})
      .filter((key) => key.startsWith(this.prefix))
      .map((key) => key.slice(this.prefix.length))
  }

  get length(): number {
    return this.keys().length
  }

  key(index: number): string | null {
    return this.keys()[index] ?? null
  }

  getItem(key: string): string | null {
    return storage()?.getItem(this.prefix + key) ?? null
  }

  setItem(key: string, value: string): void {
    localStorage.setItem(this.prefix + key, value)
  }

  removeItem(key: string): void {
    storage()?.removeItem(this.prefix + key)
  }

  clear(): void {
    for (const key of this.keys()) this.removeItem(key)
  }
}

/** Gone when the window closes. */
export class MemoryStore implements KeyValueStore {
  private readonly entries = new Map<string, string>()

  get length(): number {
    return this.entries.size
  }

  key(index: number): string | null {
    return [...this.entries.keys()][index] ?? null
  }

  getItem(key: string): string | null {
    return this.entries.get(key) ?? null
  }

  setItem(key: string, value: string): void {
    this.entries.set(key, value)
  }

  removeItem(key: string): void {
    this.entries.delete(key)
  }

  clear(): void {
    this.entries.clear()
  }
}

/** What both programs keep for each other. */
export const sharedStore: KeyValueStore = new PrefixedStore('shared:')
/** What one program keeps for itself. */
export const mainStore: KeyValueStore = new PrefixedStore('main:')
export const designerStore: KeyValueStore = new PrefixedStore('designer:')
/** What the phone keeps for the app: its session, saved data, the push client's id. Signing out leaves it alone. */
export const shellStore: KeyValueStore = new PrefixedStore('shell:')
