import type { Answer } from './pluginMethods'

/** Callers of the bridge objects may hand over anything as a callback. */
export const orNone = (callback: unknown) =>
  typeof callback === 'function' ? (callback as Answer) : undefined

/** `success` may be called again and again, and never for a method without an answer. */
export async function callPlugin(
  plugin: string,
  method: string,
  params?: unknown,
  success: Answer = () => {},
  error?: Answer,
): Promise<void> {
  try {
    const { missing, plugins } = await import('./pluginMethods')
    const action = plugins[plugin]?.[method]
    if (!action) throw missing()
    await action(params ?? {}, success)
  } catch (failure) {
    console.warn(`${plugin}.${method}`, (failure as Error | undefined)?.message)
    error?.(failure)
  }
}

/** For methods that answer once. */
export function askPlugin<Result>(plugin: string, method: string, params?: unknown): Promise<Result> {
  return new Promise((resolve, reject) => {
    void callPlugin(plugin, method, params, resolve as Answer, reject)
  })
}
