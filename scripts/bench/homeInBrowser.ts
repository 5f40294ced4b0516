import { median } from './median'

// Runs in the browser, on the home page.

/** In ms, from the gateway's answer to the laid out cards. */
async function addPage(area: Element, cards: Element): Promise<number> {
  const grown = new Promise<number>((resolve) => {
    const observer = new MutationObserver(() => {
      observer.disconnect()
      void area.scrollHeight
      resolve(performance.now())
    })
    observer.observe(cards, { childList: true, subtree: true })
  })
  performance.clearResourceTimings()
  area.scrollTo(0, area.scrollHeight)
  area.dispatchEvent(new WheelEvent('wheel', { deltaY: 1 }))
  const end = await grown
  const answer = performance.getEntriesByType('resource').find(({ name }) => name.includes('get_owner_list'))
  // The list scrolls on only after it has come to rest.
  await new Promise((resolve) => setTimeout(resolve, 200))
  return end - (answer as PerformanceResourceTiming).responseEnd
}

/** Scrolls to the end; the time for the last pages as a multiple of that for the second and those after it. */
export async function homeGrowth(pages: number): Promise<number> {
  const area = document.querySelector('.home-page .vy-scroll__area')!
  const cards = area.querySelector('.home-page__cards')!
  const times: number[] = []
  for (let page = 2; page <= pages; page++) times.push(await addPage(area, cards))
  return median(times.slice(-5)) / median(times.slice(0, 5))
}
