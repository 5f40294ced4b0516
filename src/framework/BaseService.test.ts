/*
 * Exercises BaseService with hand-made envelopes, without any gateway call. The tests share one
 * service and one mutable session value: the fake context reads that value whenever it is asked,
 * so a test can change the session while a call is under way. Envelopes go in as settled promises
 * and come out as a payload, a result record, a default or a rejection. The login event is watched
 * through the shared bus, whose handlers are reset before each test of that group.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { BaseService } from './BaseService'
import { bus } from './bus'
import type { GatewayResponse } from './GatewayClient'
import { registries } from './registries'
import type { SessionContext } from './SessionContext'

let session = 'first'
// Has to precede the construction below, because the service copies `registries.context` into a
// field when it is created.
registries.context = { session: () => session } as SessionContext
const service = new BaseService()
const mark = (record: { seen?: boolean }) => void (record.seen = true)
const settle = (envelope: unknown) => Promise.resolve(envelope as GatewayResponse)

describe('output', () => {
  it.each([
    ['data, filtered once', { success: true, data: { id: 1 } }, { id: 1, seen: true }],
    ['each record of a list', { success: true, datalist: [{}, {}] }, [{ seen: true }, { seen: true }]],
    ['a plain list, never filtered', { success: true, list: [{}] }, [{}]],
    ['the number where data is 0', { success: true, data: 0, total: 7 }, 7],
    ['nothing', { success: true }, undefined],
  ])('resolves with %s', async (_case, envelope, payload) => {
    // In the case with `data: 0`, the chain of `||` passes over 0 and the two absent lists and
    // ends at `total`, which gives 7.
    expect(await service.output(settle(envelope), mark)).toEqual(payload)
  })

  it('rejects a bare true and passes failures on', async () => {
    // `true` has no `success` property, so it counts as a failure and is thrown itself, not
    // wrapped in an error.
    await expect(service.output(settle(true))).rejects.toBe(true)
    await expect(service.output(Promise.reject(false))).rejects.toBe(false)
  })
})

it('outputResult adds the number of matches and the aggregations', async () => {
  const envelope = { success: true, datalist: [{}], total: 2 }
  expect(await service.outputResult(settle(envelope), mark)).toEqual({
    data: [{ seen: true }],
    total: 2,
    aggs: {},
  })
})

it('outputWithDefault answers the default and logs the failure', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await service.outputWithDefault(Promise.reject('why'), null, [])).toEqual([])
  expect(log).toHaveBeenCalledWith('[error]:接口请求失败', 'why')
})

describe('an ended session', () => {
  const onLogin = vi.fn()
  beforeEach(() => {
    onLogin.mockClear()
    // Without this the handler would be registered once more for each test, and the count of calls
    // below would no longer hold.
    bus.all.clear()
    bus.on('login', onLogin)
  })

  it.each(['1088', 1088])('is reported and rejects: %o', async (error_code) => {
    await expect(service.output(settle({ error_code }))).rejects.toEqual({ error_code })
    await expect(service.outputResult(settle({ error_code }))).rejects.toEqual({ error_code })
    // One report comes from `output` and one from `outputResult`; the code matches as text or
    // number because it is compared as a string.
    expect(onLogin).toHaveBeenCalledTimes(2)
  })

  it('is not reported by a late answer once the person has signed in again', async () => {
    // The session is read synchronously, before the first `await`, so this call has already noted
    // "first" when the next line changes it.
    const answer = service.output(settle({ error_code: '1088' }))
    session = 'second'
    await expect(answer).rejects.toBeDefined()
    expect(onLogin).not.toHaveBeenCalled()
  })

  it('is not what a failed envelope of that code means', async () => {
    const failed = { success: false, error_code: '1088' }
    // The rejection leaves at `await promise`, before the code is looked at.
    await expect(service.output(Promise.reject(failed))).rejects.toBe(failed)
    expect(onLogin).not.toHaveBeenCalled()
  })
})
