import { afterFrame, frame } from './frames'
import { median } from './median'

// Runs in the browser, on the kit page.

const PAGE = 20
/** The trial list answers after this time. */
const ANSWER = 300
const SLOW_FRAME = 50
/** Pixels a frame, as fast as a hard fling. */
const FLING = 500
const ROUNDS = 21

/** Makes the trial list answer at once, and tells how long each answer takes to be drawn. */
function timeAnswers(): () => Promise<number> {
  let report: (time: number) => void
  const wait = window.setTimeout
  window.setTimeout = ((callback: () => void, ms?: number, ...values: unknown[]) => {
    if (ms !== ANSWER) return wait(callback, ms, ...values)
    return requestAnimationFrame(() => {
      const start = performance.now()
      callback()
      void afterFrame().then(() => report(performance.now() - start))
    })
  }) as typeof window.setTimeout
  return () => new Promise((resolve) => (report = resolve))
}

function swipeUp(area: Element): void {
  const touch = (type: string, clientY: number) => {
    const point = new Touch({ identifier: 1, target: area, clientX: 100, clientY })
    const touches = type === 'touchend' ? [] : [point]
    area.dispatchEvent(new TouchEvent(type, { bubbles: true, touches, changedTouches: [point] }))
  }
  touch('touchstart', 400)
  touch('touchmove', 300)
  touch('touchend', 300)
}

/** Loads all pages; the time for the last ones as a multiple of that for those around the tenth. */
export async function pageGrowth(pages: number): Promise<number> {
  const area = document.querySelector('#vy-scroll .kit-list .vy-scroll__area')!
  const nextAnswer = timeAnswers()
  const times: number[] = []
  for (let page = 2; page <= pages; page++) {
    area.scrollTo(0, area.scrollHeight)
    await frame()
    const answer = nextAnswer()
    swipeUp(area)
    times[page] = await answer
  }
  const rows = area.querySelectorAll('.vy-list-item').length
  if (rows !== pages * PAGE) throw new Error(`the list shows ${rows} rows`)
  return median(times.slice(-5)) / median(times.slice(8, 13))
}

/** Scrolls from the first row to the last. */
export async function fling(section: string, row: string): Promise<{ mostRows: number; slowFrames: number }> {
  const area = [...document.querySelectorAll(`${section} .vy-scroll__area`)].at(-1)!
  area.scrollTo(0, 0)
  let last = await frame()
  let frames = 0
  let slowFrames = 0
  let mostRows = 0
  while (area.scrollTop + area.clientHeight < area.scrollHeight - 1) {
    area.scrollBy(0, FLING)
    const now = await frame()
    frames++
    if (now - last > SLOW_FRAME) slowFrames++
    last = now
    mostRows = Math.max(mostRows, area.querySelectorAll(row).length)
  }
  return { mostRows, slowFrames: slowFrames / frames }
}

/** In ms, from the tap to the drawn mark. */
export async function checkTime(): Promise<number> {
  const list = document.querySelector('#vy-indexed-list-inner .vy-indexed-list')!
  const item = list.querySelector<HTMLElement>('.vy-indexed-list__line--first')!
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    await frame()
    const start = performance.now()
    item.click()
    await afterFrame()
    times.push(performance.now() - start)
  }
  return median(times)
}
