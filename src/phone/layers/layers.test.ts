// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { layers, showLayer } from './layers'

it('opens one layer when a hurried finger asks twice, and another one later', async () => {
  const load = async () => ({ default: {} })
  const first = showLayer<string>(load)
  expect(await showLayer(load)).toBeUndefined()
  // Loading is asynchronous, so the layer may not be listed yet when the second call has answered.
  await expect.poll(() => layers.length).toBe(1)
  layers[0].close('answer')
  expect(await first).toBe('answer')

  // A failed load reaches the caller, and must not keep the next call from opening its layer.
  await expect(showLayer(() => Promise.reject(new Error('offline')))).rejects.toThrow('offline')
  void showLayer(load)
  await expect.poll(() => layers.length).toBe(1)
})
