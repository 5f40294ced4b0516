import {
  type ComponentOptions,
  type ComponentPublicInstance,
  inject,
  onBeforeMount,
  onBeforeUnmount,
  watch,
} from 'vue'
import { holdBackKey } from '@/phone/layers/backKey'
import { isOutermost, tellPrograms } from '@/phone/layers/programs'
import PageFrame from '@/phone/pages/PageFrame.vue'
import { type Page, pageKey, pageStack } from '@/phone/pages/pageStack'
import { bus } from './bus'
import type { EventHandlers, EventName } from './events'
import { decodeParams, type RouteRecord, routeOf } from './navigation'
import { pageAccess } from './pageAccess'
import type { RawParams } from './pages'

/** What a page or component may define for the mixin. */
export interface PageOptions {
  /** The page's start, with its parameters. In the designer every component may have one. */
  init?(params: never): unknown
  /** Handlers of the global bus by event name; only a named result type finds a misspelt one. Stands after `methods`, or its `this` has none yet. */
  event?(): EventHandlers
  /** Runs before the page is left. With `done`, the page waits until it is called. */
  beforeBack?(done?: () => void): unknown
  /** Gets the result of every closing page; tell them apart by their fields. */
  returnResult?(result: never): unknown
  /** The page has become the one in front. */
  onShow?(): unknown
  onHide?(): unknown
}

function listen(instance: ComponentPublicInstance, events: EventHandlers): void {
  const handlers = Object.entries(events) as [EventName, () => unknown][]
  for (const [name, handler] of handlers) bus.on(name, handler)
  onBeforeUnmount(() => {
    for (const [name, handler] of handlers) bus.off(name, handler)
  }, instance.$)
}

function startPage(instance: ComponentPublicInstance, page: Page): void {
  const { beforeBack, onShow, onHide } = instance.$options
  instance.$currentRoute = routeOf(page)
  page.onBackKey = () => beforeBack?.call(instance)
  // In a frame the page itself is what the key closes, and it may ask first.
  if (!isOutermost) {
    const onPress = () => tellPrograms('back') || instance.goBack()
    onBeforeUnmount(holdBackKey(onPress), instance.$)
  }

  const show = () => {
    instance.frontendTrace?.pageShow?.()
    return onShow?.call(instance)
  }
  const hide = () => {
    instance.frontendTrace?.pageHide?.()
    return onHide?.call(instance)
  }
  onBeforeMount(() => {
    watch(
      () => pageStack.top === page && pageStack.isAwake,
      (isShown, wasShown) => (isShown ? show() : wasShown && hide()),
      { immediate: true },
    )
  }, instance.$)
  onBeforeUnmount(() => instance.frontendTrace?.pageHide?.(), instance.$)
}

/**
 * Reaches every component, those of libraries included. So it only listens for components that ask for
 * it; the members that all of them share are set once for the whole app.
 */
export const pageMixin: ComponentOptions = {
  created(this: ComponentPublicInstance) {
    const { event, init, returnResult } = this.$options
    const handlers = event?.call(this)
    if (handlers) listen(this, handlers)
    if (returnResult) listen(this, { returnParams: (result) => returnResult.call(this, result as never) })
    const page = this.$.parent?.type === PageFrame && inject(pageKey)
    if (page) this.$originalParams = decodeParams(page.query)
    if (init) {
      const params = pageAccess.readParams(this.$originalParams)
      if (params) onBeforeMount(() => init.call(this, params as never), this.$)
    }
    if (page) startPage(this, page)
  },
}

declare module 'vue' {
  interface ComponentCustomOptions extends PageOptions {}
  interface ComponentCustomProperties {
    $originalParams: RawParams
    $currentRoute: RouteRecord
  }
}
