/*
 * Runs `uploadParts` over a ten-byte blob on fake timers, with a sender that fails chosen parts a
 * set number of times and records what went through.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { uploadParts } from './uploader'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const file = new Blob(['abcdefghij'])

function upload(failures: Record<number, number>) {
  const state = { atOnce: 0, most: 0, sent: [] as string[], reports: [] as number[] }
  const end = uploadParts({
    file,
    partSize: 3,
    parallel: 2,
    retries: 3,
    onProgress: (uploadedSize) => state.reports.push(uploadedSize),
    async sendPart(part, number) {
      state.most = Math.max(state.most, ++state.atOnce)
      await new Promise((resolve) => setTimeout(resolve, 10))
      state.atOnce--
      // A part without an entry passes at once: decrementing undefined gives NaN, and NaN > 0 is
      // false.
      if (failures[number]-- > 0) throw new Error(`part ${number}`)
      state.sent[number] = await part.text()
    },
  })
  return { state, end }
}

it('sends every part, a failed one again, and no more at once than allowed', async () => {
  // Three failures use up the three retries, so the fourth attempt still gets through.
  const { state, end } = upload({ 2: 3 })
  await vi.runAllTimersAsync()
  await end
  expect(state.sent.join('')).toBe('abcdefghij')
  expect(state.most).toBe(2)
  expect(state.reports.at(-1)).toBe(file.size)
})

it('gives up when a part fails too often, and begins no further one', async () => {
  const { state, end } = upload({ 1: 4, 2: 4 })
  // Attached before the timers run, or the rejection would go unhandled in the meantime.
  const failure = expect(end).rejects.toThrow('part')
  await vi.runAllTimersAsync()
  await failure
  expect(state.sent).toEqual([])
})
