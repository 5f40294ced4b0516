import { type Component, defineAsyncComponent, h, ref } from 'vue'
import { pageStack } from '@/phone/pages/pageStack'
import ListNotice from './list/ListNotice.vue'

const PAUSE = 1000

/** Whether its host shows a menu or dialog; undefined for any other part. */
const shownBy = (props: Record<string, unknown>) => props.show ?? props.isShow ?? props['is-show']

/**
 * A part that is fetched when it is first shown, together with what the program's first screen does without: so it
 * may use every service and utility. Until it stands it shows that it loads, and says so when it can't; it is tried
 * again until the network is back. Another component may stand in its place in the meantime.
 */
export function latePart<Part extends Component>(
  load: () => Promise<{ default: Part }>,
  waiting?: Component,
) {
  const hasFailed = ref(false)
  return defineAsyncComponent({
    loader: async () => {
      const [part] = await Promise.all([load(), pageStack.loadOthers()])
      return part
    },
    loadingComponent:
      waiting ??
      ((props) => {
        const isShown = shownBy(props)
        if (isShown === false) return null
        return h(ListNotice, {
          state: hasFailed.value ? 'failed' : 'loading',
          failure: '加载失败，请检查网络是否连接',
          place: isShown ? 'front' : 'list',
        })
      }),
    onError(failure, retry) {
      if (!hasFailed.value) console.warn('part of a page', failure)
      hasFailed.value = true
      setTimeout(retry, PAUSE)
    },
  })
}
