// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import PhoneMedia from './PhoneMedia.vue'

/**
 * Holds the resolver of each pending "file:" address, so that the test decides when a slow picture
 * arrives.
 */
const answers: Record<string, (url: string) => void> = {}
vi.mock('../files', () => ({
  isFileAddress: (address: string) => address.startsWith('file:'),
  drawableUrl: async (address: string) => {
    if (address.includes('gone')) throw new Error('not there')
    return address.startsWith('file:') ? new Promise((resolve) => (answers[address] = resolve)) : address
  },
}))

it('shows the picture that was asked for last, and none for a file that is gone', async () => {
  const props = reactive({ src: 'file://slow', alt: '封面' })
  const host = document.createElement('div')
  createApp({ render: () => h(PhoneMedia, props) }).mount(host)
  const shown = async () => {
    // One tick is not enough: the address resolves through a chain of promises, and the render
    // comes after that.
    for (let tick = 0; tick < 9; tick++) await nextTick()
    return host.querySelector('img')?.getAttribute('src')
  }
  expect(await shown()).toBeUndefined()
  props.src = 'https://oss/b.jpg'
  expect(await shown()).toBe('https://oss/b.jpg')
  // The slow file arrives only after its successor is on show. A late answer must not replace the
  // newer picture.
  answers['file://slow']('blob:slow')
  expect(await shown()).toBe('https://oss/b.jpg')
  expect(host.querySelector('img')!.alt).toBe('封面')
  props.src = 'file://gone'
  expect(await shown()).toBeUndefined()
})
