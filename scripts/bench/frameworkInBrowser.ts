/*
 * Answers two questions about the page framework: what the page mixin adds to mounting components,
 * and whether closed pages leave listeners or elements behind. `mixinCost` mounts the same tree in
 * new Vue apps with and without `installPages`. `leftBehind` mounts a page stack in the document,
 * opens and closes a tiny page 500 times and compares the counts before and after.
 */
import { type App, createApp, defineComponent, h, nextTick } from 'vue'
import { bus } from '@/framework/bus'
import { installMembers } from '@/framework/install'
import { pageMethods, pageValues } from '@/framework/pageMembers'
import { pageMixin } from '@/framework/pageMixin'
import { pageStack } from '@/phone/pages/pageStack'
import PageStack from '@/phone/pages/PageStack.vue'
import { watchSystemInfo } from '@/phone/systemInfo'
import { median } from './median'

// Runs in the browser, on pages of its own.

const COMPONENTS = 5000
const ROUNDS = 15
const OPENINGS = 500

/**
 * It renders next to nothing, so the work of the mixin isn't hidden behind that of the component.
 */
const Small = defineComponent({ props: { text: String }, render: () => h('i') })
const Many = defineComponent({
  render: () => Array.from({ length: COMPONENTS }, (_, index) => h(Small, { text: String(index) })),
})

/**
 * Members and mixins belong to one Vue app, so each new app needs this before it is mounted.
 */
function installPages(app: App): void {
  installMembers(app, pageMethods)
  installMembers(app, pageValues(watchSystemInfo()))
  app.mixin(pageMixin)
}

function timeMount(install: (app: App) => void): number {
  const app = createApp(Many)
  install(app)
  const start = performance.now()
  // The element is not in the document, so neither layout nor painting enters the time. Mounting
  // is synchronous, and unmounting comes after the clock has been read.
  app.mount(document.createElement('div'))
  const time = performance.now() - start
  app.unmount()
  return time
}

/** Mounting small components with the page mixin, as a multiple of the same without it. */
export function mixinCost(): number {
  // Each round divides two mounts made right after each other, so a slow spell of the machine
  // touches both; the median then drops stray rounds.
  const rounds = Array.from({ length: ROUNDS }, () => timeMount(installPages) / timeMount(() => {}))
  return median(rounds)
}

/** Listeners and elements after opening and closing a page many times, as multiples of those before. */
export async function leftBehind(): Promise<{ listeners: number; elements: number }> {
  const Page = defineComponent({
    event: () => ({ login: () => {} }),
    returnResult: () => {},
    render: () => h('p'),
  })
  // Without an animation, no transition has to run in any of the 500 openings.
  pageStack.start([
    { path: '/page', component: async () => ({ default: Page }), window: { animation: 'none' } },
  ])
  const app = createApp(PageStack)
  installPages(app)
  app.mount(document.body.appendChild(document.createElement('div')))
  const count = async () => {
    // Gives work still under way time to finish, so that it isn't counted as left behind.
    await new Promise((resolve) => setTimeout(resolve, 50))
    const listeners = [...bus.all.values()].reduce((sum, handlers) => sum + handlers!.length, 0)
    return { listeners, elements: document.querySelectorAll('*').length }
  }

  // Taken with the stack already mounted. These counts are the divisors below, so at least one
  // listener must be on the bus by now.
  const before = await count()
  for (let opening = 0; opening < OPENINGS; opening++) {
    await pageStack.open('/page')
    // Lets Vue render the opened page before it is closed again. Otherwise both changes could fall
    // into one update, and no page would be mounted at all.
    await nextTick()
    pageStack.back()
    await nextTick()
  }
  const after = await count()
  // If every opening left one listener, 4 before would become 504 after, a ratio of 126.
  return { listeners: after.listeners / before.listeners, elements: after.elements / before.elements }
}
