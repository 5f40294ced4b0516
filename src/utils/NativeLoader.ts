import { registries } from '@/framework/registries'
import { callPlugin, orNone } from './phonePlugins'

/** Every member is optional. */
export interface BridgeCall {
  params?: unknown
  success?: (answer: unknown) => void
  error?: (failure: unknown) => void
}

type BridgeObject = Record<string, (options?: BridgeCall) => void>

/** Hangs the phone's bridge objects on the window, for callers that know the phone by these alone. */
export class NativeLoader {
  private readonly objects = globalThis as unknown as Record<string, BridgeObject | undefined>

  constructor(callback?: () => void) {
    void this.execute().then(() => callback?.())
  }

  async execute(): Promise<true> {
    for (const [plugin, methods] of Object.entries(registries.config.native)) {
      this.registerPlus(plugin, methods)
    }
    return true
  }

  /** An object that is already there keeps its other members. */
  registerPlus(plugin: string, methods: string | readonly string[]): void {
    const object = (this.objects[plugin] ??= {})
    for (const method of [methods].flat()) object[method] = this.callNative(plugin, method)
  }

  callNative(plugin: string, method: string): BridgeObject[string] {
    return ({ params, success, error } = {}) => {
      void callPlugin(plugin, method, params, orNone(success), orNone(error))
    }
  }
}
