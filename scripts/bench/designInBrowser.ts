import { afterFrame, frame } from './frames'
import { median } from './median'

// Runs in the browser, on the trial page of a designed page.

const ROUNDS = 41

/** In ms, from the change of a text to the drawn page. */
export async function editTime(): Promise<number> {
  const input = document.querySelector<HTMLInputElement>('input[aria-label="文字"]')!
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await frame()
    input.value = `第${round}次`
    const start = performance.now()
    input.dispatchEvent(new InputEvent('input'))
    await afterFrame()
    times.push(performance.now() - start)
  }
  return median(times)
}
