import { useVirtualizer, type Virtualizer } from '@tanstack/vue-virtual'
import { computed, onBeforeUnmount, onMounted, reactive, type Ref, ref, shallowRef } from 'vue'
import { scrollerOf } from '../scroll/followView'

/** A title, or with an `item` one of the rows. */
interface NearLine {
  key: string
  item?: object
}

/** Lines drawn above and below the visible part, so that a fling finds them there. */
const OVERSCAN = 10

/** In fractions of a pixel: rounded heights would make the list tremble while it scrolls. */
function measure(
  line: Element,
  entry: ResizeObserverEntry | undefined,
  virtualizer: Virtualizer<Element, Element>,
): number {
  const { getItemKey, estimateSize } = virtualizer.options
  const index = virtualizer.indexFromElement(line)
  const known = virtualizer.itemSizeCache.get(getItemKey(index))
  const isShown = line.getClientRects().length > 0
  if (!isShown || (!entry && known !== undefined)) return known ?? estimateSize(index)
  return entry?.borderBoxSize[0].blockSize ?? line.getBoundingClientRect().height
}

/** Finds the lines near the visible part of a list that stands in somebody else's scroller. */
export function useNearLines<Line extends NearLine>(lines: Ref<Line[]>, list: Ref<HTMLElement | undefined>) {
  const scroller = shallowRef<Element | null>(null)
  /** What the host shows above the list, in the same scroller. */
  const above = ref(0)
  /** The height of the first title and of the first item stand for those not seen yet. */
  const typical = reactive({ title: 0, item: 0 })

  const virtualizer = useVirtualizer<Element, Element>(
    computed(() => {
      const all = lines.value
      const { title, item } = typical
      return {
        count: all.length,
        enabled: scroller.value !== null,
        getScrollElement: () => scroller.value,
        initialOffset: () => scroller.value?.scrollTop ?? 0,
        // A new function makes it reckon anew with the typical heights.
        getItemKey: (index: number) => all[index].key,
        estimateSize: (index: number) => (all[index].item ? item || 60 : title || 30),
        measureElement: measure,
        scrollMargin: above.value,
        overscan: OVERSCAN,
      }
    }),
  )

  function look(): void {
    const area = scroller.value!
    const distance = list.value!.getBoundingClientRect().top - area.getBoundingClientRect().top
    above.value = Math.round(distance + area.scrollTop)
  }
  // Whatever grows above the list makes a box around both grow.
  const observer = new ResizeObserver(look)

  onMounted(() => {
    scroller.value = scrollerOf(list.value!)
    look()
    for (let box = list.value!.parentElement; box && box !== scroller.value; box = box.parentElement) {
      observer.observe(box)
    }
  })
  onBeforeUnmount(() => observer.disconnect())

  return {
    near: computed(() =>
      virtualizer.value.getVirtualItems().map(({ index }) => ({ index, line: lines.value[index] })),
    ),
    height: computed(() => virtualizer.value.getTotalSize()),
    /** Where the first line that is drawn begins. */
    start: computed(() => {
      const [first] = virtualizer.value.getVirtualItems()
      return first ? first.start - above.value : 0
    }),
    measureLine(element: unknown): void {
      const line = element as HTMLElement | null
      virtualizer.value.measureElement(line)
      if (!line) return
      const kind = lines.value[Number(line.dataset.index)]?.item ? 'item' : 'title'
      typical[kind] ||= line.getBoundingClientRect().height
    },
  }
}
