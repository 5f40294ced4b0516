import type { ObjectDirective } from 'vue'
import { Scroller } from './Scroller'

const scrollers = new WeakMap<HTMLElement, Scroller>()

/** `v-strip` lets a mouse drag what scrolls sideways by its own style, as a finger does. */
export const strip: ObjectDirective<HTMLElement> = {
  mounted(element) {
    scrollers.set(element, new Scroller(element, { isSideways: () => true }))
  },
  beforeUnmount(element) {
    scrollers.get(element)?.destroy()
  },
}
