import { afterFrame, frame } from './frames'
import { median } from './median'

// Runs in the browser, in the designer's pad with a picture selected.

const STEPS = 60

/** In ms, from a movement of the opacity slider to the drawn page. */
export async function stepTime(): Promise<number> {
  const handle = document.querySelector('.slider__handle[aria-label="透明度"]')!
  const { left, width } = handle.parentElement!.getBoundingClientRect()
  const mouse = (type: string, share: number) => {
    const at = { clientX: left + width * share, clientY: 0, bubbles: true }
    handle.dispatchEvent(new MouseEvent(type, at))
  }
  const times: number[] = []
  mouse('mousedown', 1)
  for (let step = 1; step <= STEPS; step++) {
    await frame()
    const start = performance.now()
    mouse('mousemove', 1 - step / STEPS)
    await afterFrame()
    times.push(performance.now() - start)
  }
  mouse('mouseup', 0)
  return median(times)
}
