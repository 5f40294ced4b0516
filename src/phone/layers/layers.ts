import { type Component, markRaw, shallowReactive } from 'vue'
import { showToast } from '../feedback'
import { holdBackKey } from './backKey'

/** A screen or sheet of the phone itself, in front of the app. Its component raises "close" with the answer. */
export interface Layer {
  id: number
  component: Component
  props: object
  close(answer?: unknown): void
}

/** What stands in front of this program, the last one on top. */
export const layers = shallowReactive<Layer[]>([])

let lastId = 0
let isLoading = false

/**
 * Resolves with what the person hands over, without a value when he closes the layer. A second tap while
 * the code of a layer is on its way opens nothing.
 */
export async function showLayer<Answer>(
  load: () => Promise<{ default: Component }>,
  props: object = {},
): Promise<Answer | undefined> {
  if (isLoading) return undefined
  isLoading = true
  const { default: component } = await load().finally(() => (isLoading = false))
  return new Promise((resolve) => {
    const layer: Layer = {
      id: ++lastId,
      component: markRaw(component),
      props,
      close(answer) {
        const index = layers.indexOf(layer)
        if (index < 0) return
        layers.splice(index, 1)
        release()
        resolve(answer as Answer | undefined)
      },
    }
    layers.push(layer)
    const release = holdBackKey(() => layer.close(), { isLayer: true })
  })
}

/** For a screen of its own. Tells the person when its code can't be had; resolves once he has left it. */
export async function showScreen<Answer = void>(
  load: () => Promise<{ default: Component }>,
  props?: object,
): Promise<Answer | undefined> {
  try {
    return await showLayer<Answer>(load, props)
  } catch (error) {
    console.warn('screen', (error as Error).message)
    showToast('加载失败，请检查网络是否连接')
  }
}
