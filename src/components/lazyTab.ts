import { type Component, defineComponent, h, markRaw } from 'vue'
import { pageStack } from '@/phone/pages/pageStack'
import TabError from './TabError.vue'

/** A part of the entry page that comes when it is first shown, as if it were a page of its own. */
export function lazyTab(load: () => Promise<{ default: Component }>) {
  let loaded: Component | undefined

  return defineComponent({
    name: 'LazyTab',
    data: () => ({ tab: loaded, hasFailed: false }),
    created() {
      if (!this.tab) void this.load()
    },
    methods: {
      async load() {
        this.hasFailed = false
        try {
          const [{ default: tab }] = await Promise.all([load(), pageStack.loadOthers()])
          this.tab = loaded = markRaw(tab)
        } catch {
          this.hasFailed = true
        }
      },
    },
    render() {
      if (this.tab) return h(this.tab)
      return this.hasFailed ? h(TabError, { onReload: this.load }) : null
    },
  })
}
