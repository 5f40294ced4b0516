import { Failure } from './failure'

/** Reads a call's parameters. An absent one gives the fallback, or ends the call when there is none; a broken one always does. */
export class Params {
  constructor(private readonly values: URLSearchParams) {}

  text(name: string): string
  text<T>(name: string, fallback: T): string | T
  text(name: string, ...fallback: unknown[]) {
    return this.find(name) ?? orFallback(name, fallback)
  }

  integer(name: string): number
  integer<T>(name: string, fallback: T): number | T
  integer(name: string, ...fallback: unknown[]) {
    const text = this.find(name)
    if (text === undefined) return orFallback(name, fallback)
    const value = Number(text)
    if (!Number.isSafeInteger(value)) throw broken(name)
    return value
  }

  oneOf<T extends string>(name: string, choices: readonly T[]): T {
    const text = this.text(name)
    const choice = choices.find((known) => known === text)
    if (choice === undefined) throw broken(name)
    return choice
  }

  private find(name: string): string | undefined {
    const text = this.values.get(name)
    return text === null || ['', 'null', 'undefined'].includes(text) ? undefined : text
  }
}

function orFallback(name: string, fallback: unknown[]) {
  if (!fallback.length) throw new Failure(`缺少参数 ${name}`)
  return fallback[0]
}

const broken = (name: string) => new Failure(`参数 ${name} 有误`)
