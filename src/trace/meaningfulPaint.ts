interface Entry {
  score: number
  t: number
}

const CHECK_INTERVAL = 500
const QUIET_TIME = 2 * CHECK_INTERVAL
const SHOWS_NOTHING = /^(SCRIPT|STYLE|META|HEAD)$/

/** Counts what stands on the first screen, deeper elements for more. */
function scoreOf(element: Element, depth: number, isForced: boolean): number {
  if (SHOWS_NOTHING.test(element.tagName)) return 0
  const sum = [...element.children].reduceRight(
    (score, child) => score + scoreOf(child, depth + 1, score > 0),
    0,
  )
  if (sum === 0 && !isForced && element.getBoundingClientRect().top >= innerHeight) return 0
  return sum + 1 + 0.5 * depth
}

/** Leaves out what fell behind an earlier score, until the scores only rise. */
function rising(entries: Entry[]): Entry[] {
  const kept = entries.filter(({ score }, index) => index === 0 || score >= entries[index - 1].score)
  return kept.length === entries.length ? kept : rising(kept)
}

/** When the largest part of the page appeared. */
export function findPaint(entries: Entry[]): number | undefined {
  const kept = rising(entries)
  let largest = -Infinity
  let time: number | undefined
  for (let index = 1; index < kept.length; index++) {
    const rise = kept[index].score - kept[index - 1].score
    if (kept[index].t < kept[index - 1].t || rise < largest) continue
    largest = rise
    time = kept[index].t
  }
  return time
}

/** Watches the page until it rests, at most so long, and tells when most of it had appeared. */
export function observePaint(start: number, time: number, tell: (fmp?: number) => void): void {
  if (!('MutationObserver' in window)) {
    console.warn('[trace] first meaningful paint can not be retrieved')
    tell()
    return
  }
  const entries: Entry[] = []
  const elapsed = () => Date.now() - start
  const observer = new MutationObserver(() => {
    entries.push({ score: document.body ? scoreOf(document.body, 1, false) : 0, t: elapsed() })
  })
  observer.observe(document, { childList: true, subtree: true })

  const end = () => {
    clearInterval(timer)
    removeEventListener('beforeunload', end)
    observer.disconnect()
    tell(findPaint(entries))
  }
  const timer = setInterval(() => {
    const isQuiet = elapsed() - (entries.at(-1)?.t ?? 0) > QUIET_TIME
    if (document.readyState === 'complete' && (isQuiet || elapsed() > time)) end()
  }, CHECK_INTERVAL)
  addEventListener('beforeunload', end)
}
