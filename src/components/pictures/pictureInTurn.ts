import type { ObjectDirective } from 'vue'

/** So many pictures are begun in one frame: more would cost a fling its smoothness. */
const AT_ONCE = 3

interface Waiting {
  picture: HTMLImageElement
  address: string
  /** Of the frame in which it came. */
  time: number
}

const waiting = new Map<HTMLImageElement, Waiting>()
let frame = 0

function beginNext() {
  const next = [...waiting.values()].sort((one, other) => other.time - one.time).slice(0, AT_ONCE)
  for (const { picture, address } of next) {
    waiting.delete(picture)
    picture.src = address
  }
  frame = waiting.size > 0 ? requestAnimationFrame(beginNext) : 0
}

function wait(picture: HTMLImageElement, address: string) {
  waiting.set(picture, { picture, address, time: Number(document.timeline.currentTime) })
  frame ||= requestAnimationFrame(beginNext)
}

/**
 * The address of a picture in a list that may run by fast. A few are fetched each frame, those that came last first,
 * and none that has left again.
 */
export const pictureInTurn: ObjectDirective<HTMLImageElement, string> = {
  mounted: (picture, { value }) => wait(picture, value),
  updated(picture, { value, oldValue }) {
    if (value !== oldValue) wait(picture, value)
  },
  beforeUnmount(picture) {
    waiting.delete(picture)
    // The browser would go on loading it.
    if (!picture.complete) picture.removeAttribute('src')
  },
}
