// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Animate } from './Animate'

// Fake timers drive the `setTimeout` that `Animate.start` waits on, so the tests step through a
// transition without waiting and can look at the element just before it ends.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

it('fades an element out in 300 ms unless told otherwise, and hides it only then', async () => {
  const dom = document.createElement('div')
  const end = new Animate(dom).fadeOut({ transform: 'scale(0.5)' }, 0)
  // The promise isn't awaited yet: `start` sets the styles before it first waits, so they already
  // show here, while `display` stays untouched until the time is up.
  expect(dom.style).toMatchObject({
    transition: '0.3s all ease',
    opacity: '0',
    transform: 'scale(0.5)',
    display: '',
  })
  await vi.advanceTimersByTimeAsync(299)
  expect(dom.style.display).toBe('')
  await vi.advanceTimersByTimeAsync(1)
  await end
  expect(dom.style).toMatchObject({ transition: '', display: 'none' })
})

it('slides an element to a point', async () => {
  const dom = document.createElement('div')
  const end = new Animate(dom).slideTo({ x: 10, y: 20 }, 500)
  expect(dom.style).toMatchObject({
    transition: '0.5s all ease',
    position: 'absolute',
    left: '10px',
    top: '20px',
  })
  await vi.advanceTimersByTimeAsync(500)
  await end
})
