// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { type App, type ComponentPublicInstance, createApp, h } from 'vue'
import VyScroll, { type Next, type PageAnswer } from './VyScroll.vue'

let app: App
let list: ComponentPublicInstance<typeof VyScroll>
let loads: { page: number; next: Next }[]
const pages = () => loads.map(({ page }) => page)

// Loads are only noted here, so each stays open until a test calls its `next`. The clock stands
// still until `rest` moves it.
beforeEach(() => {
  vi.useFakeTimers()
  loads = []
  const onLoad = (page: number, _pageSize: number, next: Next) => loads.push({ page, next })
  app = createApp({ render: () => h(VyScroll, { ref: 'list', pageSize: 3, onLoad }) })
  const host = app.mount(document.body.appendChild(document.createElement('div')))
  list = host.$refs.list as typeof list
})
afterEach(() => {
  app.unmount()
  vi.useRealTimers()
})

/** Nothing is laid out here, so the list is always at its end. */
function moveOn(): void {
  list.$el.querySelector('.vy-scroll__area').dispatchEvent(new WheelEvent('wheel', { deltaY: 10 }))
}
/**
 * Far longer than the 150 ms after which Scroller gives a movement up, so the next wheel step
 * begins a new one.
 */
function rest(): void {
  vi.advanceTimersByTime(1000)
}

// With three rows to a page, a short or empty later page ends the list, but a short first page
// doesn't: page 2 is still followed by 3. After "again" the same page number is asked for once
// more.
it.each<[string, PageAnswer, PageAnswer, number[]]>([
  ['a short first page', [1], [1, 2, 3], [1, 2, 3]],
  ['a short later page', [1, 2, 3], [1, 2], [1, 2]],
  ['an empty later page', [1, 2, 3], [], [1, 2]],
  ['the end', [1, 2, 3], 'end', [1, 2]],
  ['pages with more to follow', 'more', 'more', [1, 2, 3]],
  ['a failed first page', 'again', 'more', [1, 1, 2]],
  ['a failed later page', [1, 2, 3], 'again', [1, 2, 2]],
])('after %s it asks for the right pages', (_case, first, second, expected) => {
  list.refresh()
  loads[0].next(first)
  moveOn()
  loads[1].next(second)
  rest()
  moveOn()
  expect(pages()).toEqual(expected)
})

it('asks once for each movement, and not while it loads', () => {
  // Nothing was refreshed, so the list takes page 1 as present and asks for page 2 first.
  moveOn()
  loads[0].next('more')
  moveOn()
  expect(pages()).toEqual([2])
  rest()
  moveOn()
  rest()
  // Page 3 is still unanswered, so even a new movement asks for nothing.
  moveOn()
  expect(pages()).toEqual([2, 3])
})

it('starts afresh after a load that never ended, and takes no late answer to it', () => {
  moveOn()
  list.refresh()
  // An empty answer would end the list if it counted. That page 2 is asked for afterwards shows
  // that it was ignored.
  loads[0].next([])
  loads[1].next('more')
  rest()
  moveOn()
  expect(pages()).toEqual([2, 1, 2])
})

it('goes back to the first page without asking for it', () => {
  moveOn()
  // The empty page ends the list. Asking for page 2 again shows that `reScroll` forgets that end
  // along with the page number.
  loads[0].next([])
  list.reScroll()
  rest()
  moveOn()
  expect(pages()).toEqual([2, 2])
})
