import type { GatewayClient } from './GatewayClient'
import type { SessionContext } from './SessionContext'

// Each index file (services, utilities, constants, configuration) declares its members on one of these.
export interface ServiceRegistry {}
export interface UtilRegistry {}
export interface ConstRegistry {}
export interface ConfigRegistry {}
export interface DaoRegistry {}

/** What the session context and the designer's own local store have in common. */
export interface KeyValues {
  get<T = unknown>(key: string): T | '' | null
  set(key: string, value: unknown): void
  remove(key: string): unknown
  setex(key: string, value: unknown, time?: number): void
  getex<T = unknown>(key: string): T | null
}

export interface Registries {
  service: ServiceRegistry
  util: UtilRegistry
  const: ConstRegistry
  config: ConfigRegistry
  /** The main app's alone. */
  dao?: DaoRegistry
  context: SessionContext
  /** The session context again in the main app, the program's own local store in the designer. */
  storage: KeyValues
  request: GatewayClient
}

/** The running program's registries. Start-up fills them, so read a member when it is needed, not while a module loads. */
export const registries = {} as Registries

type Classes = Record<string, new () => object>
export type Instances<C extends Classes> = { readonly [Name in keyof C]: InstanceType<C[Name]> }

/** Every read of a member builds a new instance: services and utilities keep no state. */
export function createRegistry<C extends Classes>(classes: C): Instances<C> {
  const registry = {} as Instances<C>
  for (const name of Object.keys(classes)) {
    Object.defineProperty(registry, name, {
      configurable: true,
      enumerable: true,
      get: () => new classes[name](),
    })
  }
  return registry
}

/**
 * For developers: who reads a member that is not there yet is told what to do, instead of going on without it.
 * Vue and the console look for members of their own, which begin with "_" or are symbols.
 */
export function watchAbsent<Registry extends object>(registry: Registry, name: string): Registry {
  if (!import.meta.env.DEV && !__TRIAL_PAGES__) return registry
  return new Proxy(registry, {
    get(target, member) {
      const isOwn = typeof member === 'symbol' || member in target || /^_|^toJSON$|^then$/.test(member)
      if (isOwn) return Reflect.get(target, member)
      throw new Error(
        `${name}.${member} is not there yet: the program's first screen does without it. ` +
          'Put the part that reads it behind latePart(), or add it to what start-up brings along.',
      )
    },
  })
}

/** Takes over all members of another registry, also in the place of its own. */
export function addMembers(registry: object, others: object): void {
  Object.defineProperties(registry, Object.getOwnPropertyDescriptors(others))
}
