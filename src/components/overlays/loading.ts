import { addOverlay } from '../layer/overlay'
import VyLoading from './VyLoading.vue'

type Loading = InstanceType<typeof VyLoading>

/** Covers the page until it is closed or tapped, or for `timeout` ms. */
export function $loading(text?: string, timeout = 0): Loading {
  const loading = addOverlay<Loading>(VyLoading, { text, timeout })
  loading.$el.parentElement.addEventListener('click', () => loading.close())
  if (timeout > 0) loading.close(timeout)
  return loading
}
