// @vitest-environment happy-dom
import { createApp, h, withDirectives } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { bus } from './bus'
import { directives } from './directives'
import { type Registries, registries } from './registries'

let isSignedIn = false

beforeEach(() => {
  vi.useFakeTimers()
  // The arrow function reads the variable at each call, so a test can change `isSignedIn` without
  // building a new context.
  registries.context = { checkLogin: () => isSignedIn } as Registries['context']
})

/**
 * Mounts a bare link carrying one directive and returns the element, with its listeners and its
 * display already in place.
 */
function mount(name: keyof typeof directives, value?: unknown, arg?: string): HTMLElement {
  const host = document.createElement('div')
  createApp({ render: () => withDirectives(h('a'), [[directives[name], value, arg]]) }).mount(host)
  return host.firstElementChild as HTMLElement
}

// The timer is due at 300 ms, so lifting the finger at 299 cancels it. The extra second shows that
// no late or second call follows.
it.each([
  [299, 0],
  [300, 1],
])('a finger that stays %d ms presses long %d times', (time, times) => {
  const onPress = vi.fn()
  const element = mount('longpress', onPress)
  element.dispatchEvent(new Event('touchstart'))
  vi.advanceTimersByTime(time)
  element.dispatchEvent(new Event('touchend'))
  vi.advanceTimersByTime(1000)
  expect(onPress).toHaveBeenCalledTimes(times)
})

// For a guest, the value true is enough, and the argument counts only when no value is bound: 1
// with `false` stays hidden. For somebody signed in, the argument alone decides.
it.each([
  [false, true, undefined, true],
  [false, undefined, 'false', true],
  [false, undefined, 'true', false],
  [false, 1, 'false', false],
  [true, true, undefined, false],
  [true, undefined, 'true', true],
  [true, 1, 'true', true],
])('signed in %s: v-login-show with %s and the argument %s shows: %s', (signedIn, value, arg, isShown) => {
  isSignedIn = signedIn
  expect(mount('login-show', value, arg).style.display).toBe(isShown ? '' : 'none')
})

it('a tap that needs a sign-in asks for it and goes no further', () => {
  const onAsked = vi.fn()
  bus.on('showLogin', onAsked)
  // `dispatchEvent` answers false once `preventDefault` was called, which works only on a
  // cancelable event.
  const tap = () => mount('login', true).dispatchEvent(new Event('click', { cancelable: true }))
  isSignedIn = true
  expect([tap(), onAsked.mock.calls.length]).toEqual([true, 0])
  isSignedIn = false
  expect([tap(), onAsked.mock.calls.length]).toEqual([false, 1])
})
