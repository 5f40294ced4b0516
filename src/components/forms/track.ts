import type { Drag, DragHandlers } from '../drag'

/**
 * Drags along a level track. `onMove` gets the finger's place as a share of its width: below 0 and above 1 the finger
 * is beyond the ends.
 */
export function dragAlong(
  track: () => Element,
  { onMove, ...handlers }: { onMove(share: number): void } & Pick<DragHandlers, 'onStart' | 'onEnd'>,
): DragHandlers {
  let left = 0
  let width = 0
  return {
    ...handlers,
    axis: 'x',
    onStart: (drag) => {
      ;({ left, width } = track().getBoundingClientRect())
      handlers.onStart?.(drag)
    },
    onMove: ({ x }: Drag) => onMove(width && (x - left) / width),
  }
}

const STEPS: Record<string, number> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  Home: -Infinity,
  End: Infinity,
}

/** The value to which a key leads. Nothing for keys that move no slider. */
export function moveByKey(event: KeyboardEvent, value: number, min: number, max: number): number | undefined {
  const step = STEPS[event.key]
  if (!step) return undefined
  event.preventDefault()
  return Math.min(Math.max(value + step, min), max)
}
