// @vitest-environment happy-dom
import { createApp, h } from 'vue'
import { expect, it, vi } from 'vitest'
import { holders } from '@/phone/layers/backKey'
import { chooseProgram } from '../program'
import VyHeader from './VyHeader.vue'

/**
 * Shared by all tests here, so each mount clears its earlier calls.
 */
const leavePage = vi.fn()

function mountHeader(props: object) {
  leavePage.mockClear()
  const app = createApp({ render: () => h(VyHeader, props) })
  // Set before mounting, so that the first render already finds what the header reads from the
  // app.
  Object.assign(app.config.globalProperties, {
    leavePage,
    $currentRoute: { path: '/pages/mine/detail', name: 'mineDetail' },
    isIos: false,
    isPhoneFullscreen: false,
  })
  const element = document.createElement('div')
  app.mount(element)
  return { app, pressBack: () => element.querySelector('button')!.click() }
}

const user = { id: 7 }
/**
 * The route name expected in a result is the current path without its leading slash.
 */
const record = { refresh: false, backRouteName: 'pages/mine/detail' }

// An empty `returnParams` counts as no result at all, so the page is left with undefined rather
// than a bare record.
it.each([
  ['nothing to tell', {}, undefined],
  ['an empty result', { returnParams: {} }, undefined],
  ['a wish to refresh', { backRefresh: true }, { ...record, refresh: true }],
  ['a result', { returnParams: user }, { ...record, returnParams: user }],
])('leaves the page with %s', (_case, props, result) => {
  mountHeader(props).pressBack()
  expect(leavePage).toHaveBeenCalledExactlyOnceWith(result)
})

it('leaves the way back to a host that listens', () => {
  const onBack = vi.fn()
  mountHeader({ onBack }).pressBack()
  expect(onBack).toHaveBeenCalledExactlyOnceWith(record)
  expect(leavePage).not.toHaveBeenCalled()
})

// The first press reaches only the header mounted last. Once that one is unmounted, the second
// press reaches the one below. After both are gone the third finds no holder, which leaves one
// call for each.
it('holds the back key of the designer for a host that listens, until it goes', () => {
  chooseProgram('designer')
  const [below, above] = [vi.fn(), vi.fn()]
  const press = () => holders.at(-1)?.onPress()
  const page = mountHeader({ onBack: below })
  const view = mountHeader({ onBack: above })
  press()
  view.app.unmount()
  press()
  page.app.unmount()
  press()
  expect([below.mock.calls.length, above.mock.calls.length]).toEqual([1, 1])
  // The chosen program outlives this test, so it is set back.
  chooseProgram('main')
})
