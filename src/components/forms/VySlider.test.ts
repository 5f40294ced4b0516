// @vitest-environment happy-dom
import { createApp, h, nextTick, reactive } from 'vue'
import { expect, it } from 'vitest'
import VySlider from './VySlider.vue'

// Each row gives the first props, those assigned afterwards and the button's place as a share of
// the range. A value of 7 with a maximum of 4 is not cut to 100%: the button stays at 2 of 4,
// which is 50%.
it.each([
  ['the value it is created with', { value: 3, max: 4 }, {}, '75%'],
  ['a value within its bounds', { value: 1, max: 4 }, { value: 2 }, '50%'],
  ['nothing beyond them', { value: 2, max: 4 }, { value: 7 }, '50%'],
  ['a value whose bound comes later', { value: 3, max: 0 }, { max: 4 }, '75%'],
  ['the only place of a single page', { value: 0, max: 0 }, {}, '0%'],
])('shows %s', async (_case, first, later, expected) => {
  const props = reactive(first)
  const root = document.createElement('div')
  createApp({ render: () => h(VySlider, props) }).mount(root)
  Object.assign(props, later)
  await nextTick()
  expect(root.querySelector<HTMLElement>('.vy-slider-btn')!.style.left).toBe(expected)
})

it('is moved by keys, which it tells like a finger that lets go', () => {
  const released: number[] = []
  const root = document.createElement('div')
  createApp({
    render: () => h(VySlider, { value: 1, max: 3, onRelease: (value) => released.push(value) }),
  }).mount(root)
  // From 1 the keys lead to 2, 3, 3 (held at the maximum), nothing for 'a', then 0 and 0. The prop
  // stays 1 throughout, so each step starts from the slider's own value.
  for (const key of ['ArrowRight', 'End', 'ArrowRight', 'a', 'Home', 'ArrowLeft']) {
    root.firstElementChild!.dispatchEvent(new KeyboardEvent('keydown', { key }))
  }
  expect(released).toEqual([2, 3, 3, 0, 0])
})
