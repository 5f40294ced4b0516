import type { KeyValueStore } from '@/phone/keyValueStore'
import { expireAfter, getUnexpired } from './expiring'
import type { KeyValues } from './registries'
import { readStoredText } from './storedText'

const CURRENT_USER = 'current.user'
const NEXT_ID = 'NEXT_ID'

export interface StoredItem {
  keyname: string | null
  keyvalue: unknown
}

export interface LocalStorageOptions {
  /** Takes what the local store refuses. The operations that end in "Plus" concern this store alone. */
  fallback?: KeyValueStore
  /** Writes go to the fallback store only. */
  isDebug?: boolean
}

/** Values of one program, kept apart per user unless a key is marked global. */
export class LocalStorage implements KeyValues {
  private readonly fallback?: KeyValueStore
  private readonly isDebug: boolean

  constructor(
    private readonly local: KeyValueStore,
    { fallback, isDebug = false }: LocalStorageOptions = {},
  ) {
    this.fallback = fallback
    this.isDebug = isDebug
  }

  /** What is absent reads as the empty text, and so do 0 and false. */
  get<T = unknown>(key: string, isGlobal = false): T | '' {
    return (this.read(isGlobal ? key : this.rawKey(key)) as T) || ''
  }

  /** Setting "user" or "shop" also makes that user's keys the ones in use. */
  set(key: string, value: unknown, isGlobal = false): void {
    if (!isGlobal && key === 'user') this._setItem(CURRENT_USER, (value as { id?: unknown } | null)?.id)
    if (!isGlobal && key === 'shop') this._setItem(CURRENT_USER, (value as { uid?: unknown } | null)?.uid)
    this._setItem(isGlobal ? key : this.rawKey(key), value)
  }

  /** Appends to the list under the key, or replaces the entry at the index. */
  add(key: string, value: unknown, index?: number): void {
    const stored = this.get(key)
    const list = Array.isArray(stored) ? stored : []
    list[index ?? list.length] = value
    this.set(key, list)
  }

  /** Removes the value, or empties one place of its list: the other entries keep their positions. */
  remove(key: string, index?: number): void {
    if (index == null) {
      this.removeItem(this.rawKey(key))
      return
    }
    const list = this.get(key)
    if (Array.isArray(list) && list.length > index) list[index] = null
    this.set(key, list)
  }

  setex(key: string, value: unknown, time = 0): void {
    this.set(key, expireAfter(value, time))
  }

  getex<T = unknown>(key: string): T | null {
    return getUnexpired(this, key, (error) => console.warn('getex出错了', key, error))
  }

  getNewId(): number {
    const id = (this.get<number>(NEXT_ID) || 0) + 1
    this.set(NEXT_ID, id)
    return id
  }

  removeItem(rawKey: string): void {
    this.local.removeItem(rawKey)
    this.removeItemPlus(rawKey)
  }

  removeItemPlus(rawKey: string): void {
    this.fallback?.removeItem(rawKey)
  }

  clear(): void {
    this.local.clear()
    this.fallback?.clear()
  }

  getLength(): number {
    return this.local.length
  }

  getLengthPlus(): number {
    return this.fallback?.length ?? 0
  }

  key(index: number): string | null {
    return this.local.key(index)
  }

  keyPlus(index: number): string | null {
    return this.fallback?.key(index) ?? null
  }

  getItemByIndex(index: number): StoredItem {
    const keyname = this.key(index)
    return { keyname, keyvalue: keyname === null ? null : this._getItem(keyname) }
  }

  getItemByIndexPlus(index: number): StoredItem {
    const keyname = this.keyPlus(index)
    return { keyname, keyvalue: keyname === null ? null : this._getItemPlus(keyname) }
  }

  /** Every entry whose raw key contains the text, those of the local store first. */
  getItems(text = ''): StoredItem[] {
    return [
      ...Array.from({ length: this.getLength() }, (_, index) => this.getItemByIndex(index)),
      ...Array.from({ length: this.getLengthPlus() }, (_, index) => this.getItemByIndexPlus(index)),
    ].filter(({ keyname }) => keyname?.includes(text))
  }

  /** Removes every entry whose raw key contains one of the texts. */
  removeItemByKeys(keys: string | string[], done?: () => void): void {
    const texts = [keys].flat()
    // Collected first, because a removal moves the positions.
    for (const { keyname } of this.getItems()) {
      if (keyname !== null && texts.some((text) => keyname.includes(text))) this.removeItem(keyname)
    }
    done?.()
  }

  private rawKey(key: string): string {
    const user = this._getCurrentUser()
    return user ? `${key}.${user}` : key
  }

  private _getCurrentUser(): unknown {
    return this.read(CURRENT_USER)
  }

  /** A value moved to the fallback store leaves none behind, so whatever the local store holds is newer. */
  private read(rawKey: string): unknown {
    return this.local.getItem(rawKey) === null ? this._getItemPlus(rawKey) : this._getItem(rawKey)
  }

  private _getItem(rawKey: string): unknown {
    const text = this.local.getItem(rawKey)
    return text === null ? null : readStoredText(text)
  }

  private _getItemPlus(rawKey: string): unknown {
    const text = this.fallback?.getItem(rawKey) ?? null
    return text === null ? null : readStoredText(text)
  }

  private _setItem(rawKey: string, value: unknown): void {
    const text = JSON.stringify({ data: value ?? null })
    const { local, fallback } = this
    try {
      if (!fallback) local.setItem(rawKey, text)
      else if (this.isDebug || !tryToStore(local, rawKey, text)) {
        fallback.setItem(rawKey, text)
        local.removeItem(rawKey)
      }
    } catch (error) {
      // The older value is still there. The new one may be private, so it is not logged.
      console.error(`"${rawKey}" could not be stored`, (error as Error).name)
    }
  }
}

function tryToStore(store: KeyValueStore, rawKey: string, text: string): boolean {
  try {
    store.setItem(rawKey, text)
    return true
  } catch {
    return false
  }
}
