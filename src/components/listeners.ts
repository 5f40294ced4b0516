import type { ComponentInternalInstance } from 'vue'

/** Whether the host listens to an event that the component declares. Such listeners are not in `$attrs`. */
export function hasListener({ $ }: { $: ComponentInternalInstance }, event: string): boolean {
  return !!$.vnode.props?.[`on${event[0].toUpperCase()}${event.slice(1)}`]
}
