import { type Component, type ComponentPublicInstance, createApp, watch } from 'vue'
import { pageKey, pageStack } from '@/phone/pages/pageStack'

/** Builds an overlay by a call, in the page in front, and fills its state. It goes by `removeOverlay`, or with its page. */
export function addOverlay<Overlay extends ComponentPublicInstance>(
  component: Component,
  state: Partial<Overlay>,
): Overlay {
  const element = document.createElement('div')
  const app = createApp(component)
  const { top } = pageStack
  if (top) {
    app.provide(pageKey, top)
    app.onUnmount(
      watch(
        () => pageStack.pages.includes(top),
        () => removeOverlay(overlay),
      ),
    )
  }
  // Layers look for the page that they stand in.
  const page = document.querySelector('[data-page]:not([inert])') ?? document.body
  page.append(element)
  const overlay = app.mount(element) as Overlay
  const given = Object.entries(state).filter(([, value]) => value !== undefined)
  Object.assign(overlay, Object.fromEntries(given))
  return overlay
}

export function removeOverlay(overlay: Pick<ComponentPublicInstance, '$' | '$el'>): void {
  if (overlay.$.isUnmounted) return
  const element = (overlay.$el as Element).parentElement
  overlay.$.appContext.app.unmount()
  element?.remove()
}
