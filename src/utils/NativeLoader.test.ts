// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { type Registries, registries } from '@/framework/registries'
import { shellStore } from '@/phone/keyValueStore'
import { type BridgeCall, NativeLoader } from './NativeLoader'

type Bridge = Record<string, (options?: BridgeCall) => void>

const objects = globalThis as unknown as Record<string, Bridge>
const own = () => {}

// Data is made anew for each test, with a member of its own that registering must keep. The loader
// calls back only after all methods are registered, so waiting for it makes them ready to call.
beforeEach(async () => {
  objects.Data = { own }
  // Methods may be given as a list or as a single name.
  const native = { Data: ['getSession', 'getClientId', 'openKeyboard'], Media: 'openLive' }
  Object.assign(registries, { config: { native } } as unknown as Registries)
  await new Promise<void>((resolve) => new NativeLoader(resolve))
})

/**
 * Turns the two callbacks into a promise: whichever is called first settles it.
 */
const answerOf = (method: string) => new Promise((success, error) => objects.Data[method]({ success, error }))

it('adds the listed methods to what an object has', () => {
  expect(Object.keys(objects.Data)).toEqual(['own', 'getSession', 'getClientId', 'openKeyboard'])
  expect(Object.keys(objects.Media)).toEqual(['openLive'])
})

it('answers records as JSON text and texts as they are', async () => {
  const session = { session: 'token', user: { id: 1 } }
  shellStore.setItem('session', JSON.stringify(session))
  expect(JSON.parse((await answerOf('getSession')) as string)).toEqual(session)
  expect(await answerOf('getClientId')).toMatch(/^[0-9a-f]{32}$/)
})

it('names a method that the phone does not have, and never answers success', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  // A call of success would resolve the promise and fail this line, so it also proves that success
  // did not come first.
  await expect(answerOf('openKeyboard')).rejects.toThrow('手机暂不支持此功能')
  expect(warn.mock.calls[0]).toContain('Data.openKeyboard')
})
