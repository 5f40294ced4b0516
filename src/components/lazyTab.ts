import { type Component, defineAsyncComponent, h } from 'vue'
import { pageStack } from '@/phone/pages/pageStack'
import VyNoContent from './list/VyNoContent.vue'

/** A part of the entry page that comes when it is first shown, as if it were a page of its own. */
export const lazyTab = (load: () => Promise<{ default: Component }>) =>
  defineAsyncComponent({
    loader: async () => (await Promise.all([load(), pageStack.loadOthers()]))[0],
    errorComponent: () => h(VyNoContent, { text: '加载失败，请检查网络是否连接' }),
  })
