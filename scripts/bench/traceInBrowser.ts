import { BrowserLogger } from '@/trace/BrowserLogger'
import { median } from './median'

// Runs in the browser, on a page of its own.

const FEW = 100
const MANY = 1000
const ROUNDS = 15

/** Until each of so many events is on its way, for one of them. */
function timeEvents(reporter: BrowserLogger, count: number): number {
  const start = performance.now()
  for (let event = 0; event < count; event++) reporter.bizLog('bench', { event, val: 1, action: 'view' })
  reporter.clear()
  return (performance.now() - start) / count
}

/** The time for an event among many that are reported at once, as a multiple of that among few. */
export function eventCost(): number {
  // The browser's own work with so many requests is not what is measured.
  const answered = Promise.resolve(new Response())
  window.fetch = () => answered
  const reporter = new BrowserLogger({ pid: 'bench', imgUrl: '/r.png?', uid: 'bench', disableHook: true })
  timeEvents(reporter, MANY)
  const rounds = Array.from({ length: ROUNDS }, () => timeEvents(reporter, MANY) / timeEvents(reporter, FEW))
  return median(rounds)
}
