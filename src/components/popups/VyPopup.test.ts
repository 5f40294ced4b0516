// @vitest-environment happy-dom
import { createApp, h, nextTick } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import VyPopup from './VyPopup.vue'

const onClose = vi.fn()
const app = createApp({ render: () => h(VyPopup, { ref: 'sheet', title: '选择分组', onClose }) })
app.config.globalProperties.callEvent = () => {}
const page = document.body.appendChild(document.createElement('div'))
page.dataset.page = ''
const root = app.mount(page.appendChild(document.createElement('div')))
const sheet = root.$refs.sheet as InstanceType<typeof VyPopup>
const isOnPage = () => !!page.querySelector('.vy-popup')

// One mounted popup serves all the tests, so it is shown anew before each, and earlier calls of
// `onClose` are forgotten.
beforeEach(async () => {
  vi.useFakeTimers()
  await sheet.show()
  onClose.mockClear()
})

it('tells of its closing before it is gone', async () => {
  await sheet.close()
  // Both borders are pinned to the millisecond: `onClose` comes 400 ms after closing, the element
  // leaves at 700.
  vi.advanceTimersByTime(399)
  expect(onClose).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect(onClose).toHaveBeenCalledOnce()
  vi.advanceTimersByTime(299)
  await nextTick()
  expect(isOnPage()).toBe(true)
  vi.advanceTimersByTime(1)
  await nextTick()
  expect(isOnPage()).toBe(false)
})

// 200 falls before the call of `onClose` at 400 ms, 500 between that call and the removal at 700.
it.each([
  ['while it slides out', 200],
  ['after it told of its closing', 500],
])('stays when it is opened again %s', async (_case, delay) => {
  await sheet.close()
  vi.advanceTimersByTime(delay)
  // At 500 the close has been told already; only calls after the reopening count.
  onClose.mockClear()
  await sheet.show()
  vi.advanceTimersByTime(2000)
  await nextTick()
  expect(isOnPage()).toBe(true)
  expect(onClose).not.toHaveBeenCalled()
})
