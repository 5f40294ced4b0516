import { Failure } from './failure'

/** As long as file systems let a file name be. */
const longestName = 255

/** Whatever somebody writes stands in lists of others, some of which hold it a hundred times. */
const longestText = 20_000

/** Nobody picks more at a time, and some lists are searched for each row of a table. */
const mostEntries = 10_000

/** What is nested thousands of times can be read, but not written or gone through. */
const deepest = 500

const isNestedWithin = (levels: number, value: unknown): boolean =>
  value === null ||
  typeof value !== 'object' ||
  (levels > 0 && Object.values(value).every((inner) => isNestedWithin(levels - 1, inner)))

/** Reads the parameters of a call, or the members of a record among them. An absent one gives the fallback, or ends the call when there is none; a broken one always does. */
export class Params {
  constructor(
    private readonly values: URLSearchParams | Record<string, unknown>,
    private readonly path = '',
  ) {}

  text(name: string): string
  text<T>(name: string, fallback: T): string | T
  text(name: string, ...fallback: unknown[]) {
    const value = this.find(name)
    if (value === undefined) return this.orFallback(name, fallback)
    if (typeof value !== 'string' && typeof value !== 'number') throw this.broken(name)
    return String(value)
  }

  /** What people call something, which lists show. */
  name(name: string): string
  name<T>(name: string, fallback: T): string | T
  name(name: string, ...fallback: unknown[]) {
    const text = this.text(name, undefined)
    if (text === undefined) return this.orFallback(name, fallback)
    if (text.length > longestName) throw new Failure(`名称不能超过${longestName}个字`)
    return text
  }

  /** What people write to each other. */
  message(name: string): string {
    return checkLength(this.text(name))
  }

  /** In a record of changes an absent text stays as it is, and an empty one clears. */
  changedText(name: string, longest = longestText): string | undefined {
    return this.read(name) === '' ? '' : checkLength(this.text(name, undefined), longest)
  }

  number(name: string): number
  number<T>(name: string, fallback: T): number | T
  number(name: string, ...fallback: unknown[]) {
    const text = this.text(name, undefined)
    if (text === undefined) return this.orFallback(name, fallback)
    const value = Number(text)
    if (!text.trim() || !Number.isFinite(value)) throw this.broken(name)
    return value
  }

  integer(name: string): number
  integer<T>(name: string, fallback: T): number | T
  integer(name: string, ...fallback: unknown[]) {
    const value = this.number(name, undefined)
    if (value === undefined) return this.orFallback(name, fallback)
    if (!Number.isSafeInteger(value)) throw this.broken(name)
    return value
  }

  /** Whatever stands there, as JSON text. */
  json(name: string): string | undefined {
    return JSON.stringify(this.read(name))
  }

  flag(name: string): boolean {
    return [true, 'true', 1, '1'].includes(this.find(name) as string)
  }

  oneOf<T extends string>(name: string, choices: readonly T[]): T {
    const text = this.text(name)
    const choice = choices.find((known) => known === text)
    if (choice === undefined) throw this.broken(name)
    return choice
  }

  /** Ids come as a JSON list, a single id, a comma list or a repeated parameter. */
  ids(name: string, fallback: undefined): number[] | undefined
  ids(name: string, fallback?: number[]): number[]
  ids(name: string, ...fallback: unknown[]) {
    const list = this.list(name)
    if (!list) return this.orFallback(name, fallback)
    const ids = list.map(Number)
    if (!ids.every((id) => Number.isSafeInteger(id) && id > 0)) throw this.broken(name)
    return [...new Set(ids)]
  }

  texts(name: string): string[]
  texts<T>(name: string, fallback: T): string[] | T
  texts(name: string, ...fallback: unknown[]) {
    const list = this.list(name)
    return list ? list.flatMap((text) => (text == null ? [] : String(text))) : this.orFallback(name, fallback)
  }

  /** In a record of changes. */
  changedTexts(name: string): string[] | undefined {
    const texts = this.texts(name, undefined)
    checkLength(texts?.join(''))
    return texts
  }

  /** A record travels as JSON text, or as it is inside another record. */
  record(name: string): Params
  record<T>(name: string, fallback: T): Params | T
  record(name: string, ...fallback: unknown[]) {
    const value = this.decoded(name)
    if (value === undefined) return this.orFallback(name, fallback)
    if (value === null || typeof value !== 'object' || Array.isArray(value)) throw this.broken(name)
    return new Params(value as Record<string, unknown>, `${this.path}${name}.`)
  }

  broken(name: string) {
    return new Failure(`参数 ${this.path}${name} 有误`)
  }

  private list(name: string): unknown[] | undefined {
    const list = this.readList(name)
    const isPlain = (entry: unknown) => entry === null || typeof entry !== 'object'
    if (list && (list.length > mostEntries || !list.every(isPlain))) throw this.broken(name)
    return list
  }

  private readList(name: string): unknown[] | undefined {
    if (this.values instanceof URLSearchParams) {
      const repeated = [...this.values.getAll(name), ...this.values.getAll(`${name}[]`)]
      if (repeated.length > 1 || this.values.has(`${name}[]`)) return repeated
    }
    const value = this.find(name)
    if (value === undefined || Array.isArray(value)) return value
    const text = String(value)
    if (!text.startsWith('[')) return text.split(',')
    const list = this.decoded(name)
    if (!Array.isArray(list)) throw this.broken(name)
    return list
  }

  private decoded(name: string): unknown {
    const value = this.find(name)
    if (typeof value !== 'string') return value
    try {
      const decoded = JSON.parse(value)
      if (isNestedWithin(deepest, decoded)) return decoded
    } catch {
      // Told below.
    }
    throw this.broken(name)
  }

  private find(name: string): unknown {
    const value = this.read(name)
    if (value === null || value === '') return undefined
    // The address has no other way to say that a value is missing.
    const isMissing =
      this.values instanceof URLSearchParams && ['null', 'undefined'].includes(value as string)
    return isMissing ? undefined : value
  }

  private read(name: string): unknown {
    if (this.values instanceof URLSearchParams) return this.values.get(name)
    return Object.hasOwn(this.values, name) ? this.values[name] : undefined
  }

  private orFallback(name: string, fallback: unknown[]) {
    if (!fallback.length) throw new Failure(`缺少参数 ${this.path}${name}`)
    return fallback[0]
  }
}

/** The members that were given: an absent one must not overwrite what is stored. */
export function onlyGiven<T extends object>(record: T): Partial<T> {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as Partial<T>
}

function checkLength<T extends string | undefined>(text: T, longest = longestText): T {
  if (text && text.length > longest) throw new Failure(`内容不能超过${longest}个字`)
  return text
}
