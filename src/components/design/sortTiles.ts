import type { default as Sortable, Options } from 'sortablejs'

interface Handlers {
  onStart?(): void
  /** `from` and `to` are places in the list. */
  onEnd(from: number, to: number): void
}

/** Held for so long, a tile comes along with the finger; sooner, the list scrolls. In ms. */
const HOLD = 300
const MOVE = 300
/** Nobody drags before he has looked. In ms. */
const AFTER_FIRST_SCREEN = 400

/**
 * Lets the tiles of a list be dragged to other places, once the code for it is there. The list itself stays drawn
 * by its host. Answers the function that ends it.
 */
export function sortTiles(list: HTMLElement, options: Options, { onStart, onEnd }: Handlers): () => void {
  let sortable: Sortable | undefined
  let hasEnded = false
  /** What follows the dragged tile, for putting it back. */
  let next: ChildNode | null = null
  /** A tile that was held is let go, not tapped. A click by the keyboard counts no taps. */
  let isHeld = false
  list.addEventListener('pointerdown', () => (isHeld = false), true)
  list.addEventListener(
    'click',
    (event) => {
      if (isHeld && event.detail > 0) event.stopPropagation()
    },
    true,
  )
  const settings: Options = {
    delay: HOLD,
    animation: MOVE,
    // A finger rests, but not like a stone.
    touchStartThreshold: 5,
    forceFallback: true,
    fallbackOnBody: false,
    fallbackTolerance: 3,
    scrollSensitivity: 60,
    bubbleScroll: false,
    ...options,
    onChoose: () => void (isHeld = true),
    onStart({ item }) {
      next = item.nextSibling
      // The copy under the finger may stand between them.
      while (next instanceof HTMLElement && next.matches('.sortable-fallback')) next = next.nextSibling
      onStart?.()
    },
    onEnd({ item, oldDraggableIndex = 0, newDraggableIndex = 0 }) {
      list.insertBefore(item, next)
      onEnd(oldDraggableIndex, newDraggableIndex)
    },
  }
  const timer = setTimeout(async () => {
    const { default: Sortable } = await import('sortablejs')
    if (!hasEnded) sortable = Sortable.create(list, settings)
  }, AFTER_FIRST_SCREEN)
  return () => {
    hasEnded = true
    clearTimeout(timer)
    sortable?.destroy()
  }
}
