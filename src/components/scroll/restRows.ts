/** Lists shorter than this are drawn quickly enough. */
const MANY = 60
/** Rows may lie in a box or two of their host's. */
const DEPTH = 3

/**
 * Spares the browser the rows of long lists that are far off the screen. Each row is laid out once, in the
 * ordinary way, and keeps its height from then on, so that hosts can measure where their rows stand.
 * Answers the function that ends it.
 */
export function restRows(content: HTMLElement): () => void {
  const observer = new ResizeObserver(() => {
    for (const list of longLists(content, DEPTH)) rest(newRows(list))
  })
  observer.observe(content)
  return () => observer.disconnect()
}

function longLists(box: Element, depth: number): Element[] {
  if (box.childElementCount >= MANY) return [box]
  return depth > 1 ? [...box.children].flatMap((child) => longLists(child, depth - 1)) : []
}

const isResting = (row: Element) => (row as HTMLElement).style.contentVisibility === 'auto'

/** Rows come at the end, or before the first. */
function newRows(list: Element): HTMLElement[] {
  const rows: Element[] = []
  for (let row = list.lastElementChild; row && !isResting(row); row = row.previousElementSibling) {
    rows.push(row)
  }
  for (let row = list.firstElementChild; row && !isResting(row) && rows.length < list.childElementCount;) {
    rows.push(row)
    row = row.nextElementSibling
  }
  return rows as HTMLElement[]
}

function rest(rows: HTMLElement[]): void {
  const heights = rows.map((row) => row.getBoundingClientRect().height)
  rows.forEach(({ style }, index) => {
    style.containIntrinsicHeight = `auto ${heights[index]}px`
    style.contentVisibility = 'auto'
  })
}
