// @vitest-environment happy-dom
import { createApp, defineComponent, h, nextTick } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { pageStack } from '@/phone/pages/pageStack'
import PageStack from '@/phone/pages/PageStack.vue'
import { bus } from './bus'
import { installProgram } from './install'
import { stackPages } from './navigation'
import { type Registries, registries } from './registries'

/**
 * Types only: it lets `bus.emit('ping', 1)` and the `ping` handlers pass the type check and leaves
 * nothing at run time.
 */
declare module './events' {
  interface AppEvents {
    ping: number
  }
}

// Imports are evaluated before these two stubs, so they only serve code that reads the globals
// later, from `installProgram` on.
vi.stubGlobal('__APP_VERSION__', '1.2.3')
vi.stubGlobal('matchMedia', () => ({ matches: true }))

const calls: unknown[][] = []
/**
 * `void` makes it return undefined, on which the `??` in the settings page's `beforeBack` relies.
 */
const note = (...call: unknown[]) => void calls.push(call)

/** A page that notes what happens to it. */
const pageNamed = (name: string, more = {}) =>
  defineComponent({
    name,
    created() {
      note(name, 'created', this.$currentRoute)
    },
    init(params: unknown) {
      note(name, 'init', params)
    },
    event: () => ({ ping: (payload: unknown) => note(name, 'ping', payload) }),
    returnResult: (result: unknown) => note(name, 'result', result),
    onShow: () => note(name, 'show'),
    onHide: () => note(name, 'hide'),
    render: () => h('p', name),
    ...more,
  })

const pages = {
  '/pages/footer/FooterTab': pageNamed('entry'),
  '/pages/Version': pageNamed('version'),
  '/pages/mine/MeSetting': pageNamed('settings', {
    // Notes whether it was given `done`, then calls it at once, so this page never holds up its
    // own closing.
    beforeBack: (done?: () => void) => note('settings', 'beforeBack', !!done) ?? done?.(),
  }),
}

const app = createApp(PageStack)
installProgram(app, {
  registries: { util: {} } as Registries,
  pages: stackPages,
  createTrace: () => ({ getInstance: vi.fn() }),
})
pageStack.start(
  Object.entries(pages).map(([path, page]) => ({ path, component: async () => ({ default: page }) })),
)
const root = app.mount(document.createElement('div'))

/**
 * The timer lets pending promises run and `nextTick` the rendering after them. `splice(0)` empties
 * the log, so each call returns only what was noted since the one before.
 */
async function settled(): Promise<unknown[][]> {
  await new Promise((resolve) => setTimeout(resolve))
  await nextTick()
  return calls.splice(0)
}

beforeEach(async () => {
  // Ten is more than any test opens; the entry page stays. The calls that closing causes are
  // thrown away by `settled`.
  pageStack.back(10)
  await settled()
})

it('starts a page with its route and decoded parameters, and hides the one below', async () => {
  await root.open('version', { user: { id: 7 }, page: 0 } as never)
  const route = {
    name: 'version',
    path: '/pages/Version',
    refererName: 'index',
    refererPath: '/pages/footer/FooterTab',
  }
  // The order matters: the mixin registers `init` before the watcher that calls `onShow`, so a
  // page has its parameters before it is shown. The 0 given for `page` arrives as an empty string.
  expect(await settled()).toEqual([
    ['entry', 'hide'],
    ['version', 'created', route],
    ['version', 'init', { user: { id: 7 }, page: '' }],
    ['version', 'show'],
  ])
})

it('calls the event handlers of living pages only', async () => {
  await root.open('/pages/Version')
  await settled()
  bus.emit('ping', 1)
  expect(await settled()).toEqual([
    ['entry', 'ping', 1],
    ['version', 'ping', 1],
  ])
  pageStack.back()
  await settled()
  // The closed page took its handler off the bus when it was unmounted, so 2 reaches the entry
  // page alone.
  bus.emit('ping', 2)
  expect(await settled()).toEqual([['entry', 'ping', 2]])
})

it('hands a result to every living page, the closing ones included', async () => {
  await root.open('version')
  await root.open('version')
  await settled()
  // The root component has no `beforeBack`, so `goBack` closes at once, and `delta: 2` takes both
  // version pages away.
  root.goBack({ delta: 2, deleted: true })
  const results = (await settled()).filter(([, what]) => what === 'result')
  expect(results).toEqual(
    ['entry', 'version', 'version'].map((name) => [name, 'result', { delta: 2, deleted: true }]),
  )
  expect(pageStack.pages).toHaveLength(1)
  // With one page left `$isFirstPage` is true, so nothing is closed and no result is sent.
  root.goBack()
  expect(await settled()).toEqual([])
})

it('asks a page before it is left by the back key', async () => {
  await root.open('meSetting')
  await settled()
  // The handler calls `beforeBack` without `done`, hence the false. It only tells the page;
  // closing is up to whoever calls it.
  pageStack.top!.onBackKey!()
  expect(await settled()).toEqual([['settings', 'beforeBack', false]])
})

it('tells a page once that its header leaves it, and the page below only of a result', async () => {
  const outcomes = []
  for (const result of [undefined, { refresh: true }]) {
    await root.open('meSetting')
    await settled()
    root.leavePage(result)
    // Results are kept whoever got them, so the first outcome also proves that leaving without one
    // sends none to the entry page.
    outcomes.push((await settled()).filter(([name, what]) => name === 'settings' || what === 'result'))
    expect(pageStack.pages).toHaveLength(1)
  }
  expect(outcomes[0]).toEqual([['settings', 'beforeBack', false]])
  expect(outcomes[1]).toContainEqual(['entry', 'result', { refresh: true }])
})

it('refuses a page that is not listed', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  await expect(root.open('noSuchPage' as 'version')).rejects.toThrow('noSuchPage' as 'version')
  expect(log).toHaveBeenCalledWith('navigateTo err', expect.anything())
  expect(pageStack.pages).toHaveLength(1)
})

it('says of an address without a page that there is none, before anything is done for it', async () => {
  const removeLocalMaterial = vi.fn()
  // `installProgram` was given only `util`, so the service that `openMaterialDetail` could reach
  // is added here.
  Object.assign(registries, { service: { material: { removeLocalMaterial } } })
  const texts = () => [...document.querySelectorAll('.van-toast__text')].map(({ textContent }) => textContent)
  await expect(root.open('quickEdit')).rejects.toThrow('/pages/material/quick-edit')
  await expect.poll(texts).toEqual(['该功能暂未开放'])
  // A record with neither `isFileTypeOl` nor `isVideo` leads to the document page, which isn't
  // among the three listed. `canOpen` refuses it before the local material is removed.
  expect(await root.openMaterialDetail({ id: 1 })).toBe(false)
  expect(removeLocalMaterial).not.toHaveBeenCalled()
  expect(pageStack.pages).toHaveLength(1)
})
