// @vitest-environment happy-dom
import mitt from 'mitt'
import { createApp, nextTick } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { bus } from '@/framework/bus'
import { installMembers } from '@/framework/install'
import { stackPages } from '@/framework/navigation'
import { pageAccess } from '@/framework/pageAccess'
import { pageMixin } from '@/framework/pageMixin'
import type { PushPayload } from '@/phone/push'
import FooterTab from './FooterTab.vue'

// They would need the whole app.
vi.mock('./HomePage.vue', () => ({ default: { render: () => null } }))
// Vitest lifts these calls above the imports, so FooterTab gets the empty pages although its
// import stands higher.
vi.mock('../groups/ManageSelect.vue', () => ({ default: { render: () => null } }))
vi.mock('../contacts/AddressBook.vue', () => ({ default: { render: () => null } }))
vi.mock('../message/MessageBox.vue', () => ({ default: { render: () => null } }))

const FAVORITE = JSON.stringify({ topic: 'com.tamsel.selvane.specimen.favorite' })

/**
 * Plays the phone's part: what a test emits here reaches the component through $phone.push.
 */
const push = mitt<{ click: PushPayload; receive: PushPayload }>()
const beep = vi.fn()
/**
 * Holds what the component puts into its context, so that a test can see whether a notification
 * still waits.
 */
const store = new Map<string, unknown>()
const element = document.createElement('div')
let app: ReturnType<typeof createApp>

beforeEach(() => {
  store.clear()
  beep.mockClear()
  app = createApp(FooterTab)
  Object.assign(pageAccess, stackPages)
  app.mixin(pageMixin)
  // Has to come before mount, which creates the component and runs its hooks.
  installMembers(app, {
    $phone: { push, beep },
    context: {
      set: (key: string, value: unknown) => store.set(key, value),
      remove: (key: string) => store.delete(key),
    },
    config: { system: { isCompany: true } },
    util: { helper: { setStatusBarBackgroundLight: () => {} } },
    callEvent: bus.emit,
  })
  app.mount(element)
})
// The element, push and the bus outlive a test, so the old app has to go before the next one is
// mounted.
afterEach(() => app.unmount())

const selected = () => element.querySelector('[aria-current=true]')?.textContent?.trim()
const dot = () => element.querySelector('.tab-item__dot')

describe('a push message', () => {
  // The flag stands for both the dot and the beep. All four payloads must be stored unchanged and
  // leave the first tab selected, even the text that is no JSON.
  it.each([
    ['a favourite shows the dot and beeps', { content: FAVORITE }, true],
    ['another topic is only kept', { content: '{"topic":"x"}' }, false],
    ['an unreadable one is only kept', { content: 'text' }, false],
    ['one without content is only kept', {}, false],
  ])('%s', async (_case, payload, isFavorite) => {
    push.emit('receive', payload)
    // Vue renders a change only in the next tick; before that the old elements would be read.
    await nextTick()
    expect(store.get('notification')).toEqual(payload)
    expect(dot() !== null).toBe(isFavorite)
    expect(beep).toHaveBeenCalledTimes(isFavorite ? 1 : 0)
    expect(selected()).toBe('云媒体')
  })

  it('that is tapped opens the contact records, which use it up; the dot stays until their button is tapped', async () => {
    push.emit('receive', { content: FAVORITE })
    // Comes after the receipt, as on a phone, so there is a stored notification that the tap can
    // use up.
    push.emit('click', { content: FAVORITE })
    await nextTick()
    expect(selected()).toBe('联系记录')
    expect(store.has('notification')).toBe(false)
    expect(dot()).not.toBeNull()
    // The tab is selected already, so this shows that tapping it again still clears the dot.
    dot()!.parentElement!.click()
    await nextTick()
    expect(dot()).toBeNull()
  })
})

it('comes back to a tab for other pages', async () => {
  // Uses the real bus, the one behind callEvent, as another page would.
  bus.emit('returnParams', { from: 'groupManage' })
  await nextTick()
  expect(selected()).toBe('通讯录')
})
