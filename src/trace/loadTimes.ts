import { withoutQueries } from './addresses'
import type { Fields } from './Base'
import { screenInfo } from './browser'

type Marks = Partial<Record<string, number>>

/** Of each metric, the marks at its end and at its start. */
const metrics: [name: string, end: string, start: string][] = [
  ['dns', 'domainLookupEnd', 'domainLookupStart'],
  ['tcp', 'connectEnd', 'connectStart'],
  ['ssl', 'connectEnd', 'secureConnectionStart'],
  ['ttfb', 'responseStart', 'requestStart'],
  ['trans', 'responseEnd', 'responseStart'],
  ['dom', 'domInteractive', 'responseEnd'],
  ['res', 'loadEventStart', 'domContentLoadedEventEnd'],
  ['firstbyte', 'responseStart', 'domainLookupStart'],
  ['fpt', 'responseEnd', 'fetchStart'],
  ['tti', 'domInteractive', 'fetchStart'],
  ['ready', 'domContentLoadedEventEnd', 'fetchStart'],
  ['load', 'loadEventStart', 'fetchStart'],
]

const HOUR = 3_600_000
const MAX_BANDWIDTH = 999
/** Of pages that load in less nothing is told, and of those that take less than the second only one in 20. */
const QUICK = 2000
const SLOW = 8000

function readMarks() {
  const [entry] = performance.getEntriesByType?.('navigation') ?? []
  const older = performance.timing as PerformanceTiming | undefined
  return { marks: (entry ?? older) as unknown as Marks | undefined, isOlder: !entry, older }
}

/** `isMarked`: only where both marks were reached. */
function measure(marks: Marks, isMarked: boolean): Record<string, number> {
  const times = metrics
    .filter(([, end, start]) => !isMarked || (marks[end]! > 0 && marks[start]! > 0))
    .map(([name, end, start]): [string, number] => [name, Math.round(marks[end]! - marks[start]!)])
  return Object.fromEntries(times.filter(([, time]) => time >= 0 && time < HOUR))
}

interface Connection {
  downlinkMax?: number
  bandwidth?: number
}

/** How long the page took to load. Nothing where the browser doesn't tell. */
export function measureLoad(): Fields | undefined {
  const { marks, isOlder, older } = readMarks()
  if (!marks) return undefined
  const times = measure(marks, isOlder)
  const paint = performance.getEntriesByName?.('first-paint').at(0)
  if (isOlder && paint) times.fpt = Math.round(paint.startTime)
  const { downlinkMax, bandwidth } = (navigator as { connection?: Connection }).connection ?? {}
  const type = isOlder ? performance.navigation?.type : (marks as { type?: unknown }).type
  const start = isOlder ? older?.fetchStart : times.load && Date.now() - times.load
  return {
    ...times,
    ct: screenInfo.ct,
    bandwidth: Math.min(downlinkMax || bandwidth || -1, MAX_BANDWIDTH),
    navtype: type === 1 || type === 'reload' ? 'Reload' : 'Other',
    begin: start || Date.now(),
  }
}

/** What the page loaded, mostly of slow pages. */
export function measureResources(): Fields | undefined {
  const { marks, older } = readMarks()
  if (!marks || !performance.getEntriesByType) return undefined
  const { dom, load } = measure(marks, true)
  if (load <= QUICK || (load <= SLOW && Math.random() < 0.95)) return undefined
  const resources = performance.getEntriesByType('resource').map((entry) => entry.toJSON() as Fields)
  const res = JSON.stringify(
    resources.map((entry) => ({ ...entry, name: withoutQueries(String(entry.name)) })),
  )
  return { dom, load, res, begin: older?.fetchStart || Date.now() }
}
