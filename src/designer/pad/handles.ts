/** What a finger hits. */
export const TOUCH = 44

const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(value, max))

/**
 * The middles of the two handles along one side of a component, in pixels of the screen. On a large one they are its
 * ends. They never overlap, and a small component lies free between them as long as there is room.
 */
export function placeHandles(start: number, end: number, room: { start: number; end: number }) {
  const length = end - start
  const apart = clamp(2 * TOUCH, length, length + TOUCH)
  const [min, max] = [room.start + TOUCH / 2, room.end - TOUCH / 2]
  const first = clamp((start + end - apart) / 2, min, max - TOUCH)
  return [first, clamp((start + end + apart) / 2, first + TOUCH, max)]
}
