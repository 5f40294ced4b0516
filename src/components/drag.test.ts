// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { listenToDrag } from './drag'

/**
 * Plays one finger's whole drag, 30 pixels to the right, synchronously and with events that bubble
 * from the touched element.
 */
function swipe(element: HTMLElement): void {
  const touch = (type: string, clientX: number) => {
    const changedTouches = [{ identifier: 1, target: element, clientX, clientY: 0 }]
    element.dispatchEvent(
      Object.assign(new Event(type, { bubbles: true }), { touches: changedTouches, changedTouches }),
    )
  }
  touch('touchstart', 0)
  touch('touchmove', 30)
  touch('touchend', 30)
}

it('follows one drag after another, also on the element itself', () => {
  const element = document.body.appendChild(document.createElement('div'))
  const child = element.appendChild(document.createElement('i'))
  const onEnd = vi.fn()
  listenToDrag(element, { onEnd })
  // If an ended drag did not let go of its listeners, the next touchstart would be ignored and
  // fewer than four ends counted.
  for (const target of [child, element, element, child]) swipe(target)
  expect(onEnd).toHaveBeenCalledTimes(4)
})
