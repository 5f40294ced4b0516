// @vitest-environment happy-dom
import { createApp, h, nextTick, shallowReactive } from 'vue'
import { expect, it } from 'vitest'
import constants from '@/constants'
import MaterialView, { type ViewedMaterial } from './MaterialView.vue'

/**
 * With a text the material carries its own source; without one the viewer has to fetch the file.
 */
const design = (id: number, edate: number, text?: string): ViewedMaterial => ({
  id,
  edate,
  isFileTypeOl: true,
  source: text && `<page>${text}</page>`,
})

/** Files are fetched when the test says so. */
function mountViewer(material: ViewedMaterial) {
  // Replacing the material redraws the viewer, while the material objects themselves stay plain.
  const props = shallowReactive({ material })
  const loaded: unknown[] = []
  const arrivals: Record<string, () => void> = {}
  const app = createApp({
    render: () => h(MaterialView, { ...props, onLoadContent: (pages) => loaded.push(pages[0]) }),
  })
  Object.assign(app.config.globalProperties, {
    const: constants,
    service: {
      material: {
        // The id serves as address and file name too, so `arrivals` is keyed by it and the loaded
        // page names its material.
        download: async (_uid: unknown, _etag: unknown, id: number) => `${id}`,
        getViewTypeByAttr: () => 'VIEW_A4',
      },
    },
    util: {
      file: { fetchFile: (id: string) => new Promise((resolve) => (arrivals[id] = () => resolve(id))) },
      native: { readFromFile: async (id: string) => `<page>${id}</page>` },
    },
  })
  app.mount(document.createElement('div'))
  return { props, loaded, arrivals }
}

it.each<[string, ViewedMaterial, string[]]>([
  ['another material with the same date', design(2, 1, 'new'), ['old', 'new']],
  ['a newer edition', design(1, 2, 'new'), ['old', 'new']],
  ['nothing for a fresh copy of the same edition', design(1, 1, 'new'), ['old']],
])('loads %s', async (_case, next, expected) => {
  // Id and date together mark an edition. The third case changes only the source, so nothing is
  // loaded again.
  const { props, loaded } = mountViewer(design(1, 1, 'old'))
  props.material = next
  await nextTick()
  expect(loaded).toEqual(expected)
})

it('drops what arrives late for an earlier material', async () => {
  const { props, loaded, arrivals } = mountViewer(design(1, 1))
  await nextTick()
  props.material = design(2, 1)
  // Both fetches must be open before either is answered, or there would be no late arrival to
  // drop.
  await expect.poll(() => Object.keys(arrivals)).toEqual(['1', '2'])
  arrivals[2]()
  await expect.poll(() => loaded).toEqual(['2'])
  arrivals[1]()
  // Gives the late file time to pass through the remaining promises; otherwise the check could
  // succeed merely because it came too early.
  await new Promise((resolve) => setTimeout(resolve))
  expect(loaded).toEqual(['2'])
})
