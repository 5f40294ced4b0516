/** Shorter lists are drawn quickly enough. */
const MANY = 60
/** Rows may lie in a box or two of their host's. */
const DEPTH = 3
/** Rows that rest together. */
const BLOCK = 20
/** Rows so many screens away are drawn, so that a fling finds them there. */
const MARGIN = 2

/** Hosts measure where their tall rows begin (days of pictures), and a row that is away can't tell. In pixels. */
const TALL = 240

interface Block {
  rows: HTMLElement[]
  isResting: boolean
}

/**
 * Spares the browser the rows of long lists that are far off the screen: the first of each block of rows
 * stands for all of them, as high as they were. (Leaving it to the browser's own `content-visibility: auto`
 * takes longer than drawing everything, since it watches every single row.)
 * Answers the function that ends it.
 */
export function restRows(area: Element, content: Element): () => void {
  const lists = new Map<Element, Block[]>()
  let lastTop = 0

  function look(): void {
    const { top, height } = area.getBoundingClientRect()
    if (height === 0) return
    lastTop = area.scrollTop
    for (const blocks of lists.values()) arrange(blocks, top - MARGIN * height, top + (1 + MARGIN) * height)
  }
  function onScroll(): void {
    if (lists.size > 0 && Math.abs(area.scrollTop - lastTop) > area.clientHeight / 2) look()
  }

  // Runs before anything is drawn: no row may stay away because the one that stood for it has gone.
  const changes = new MutationObserver(() => {
    for (const [list, blocks] of lists) lists.set(list, toBlocks(list, blocks))
  })
  // Runs when new rows have been laid out.
  const sizes = new ResizeObserver(() => {
    for (const list of longLists(content, DEPTH)) {
      if (lists.has(list)) continue
      lists.set(list, toBlocks(list, []))
      changes.observe(list, { childList: true })
    }
    look()
  })
  sizes.observe(content)
  area.addEventListener('scroll', onScroll, { passive: true })
  return () => {
    changes.disconnect()
    sizes.disconnect()
    area.removeEventListener('scroll', onScroll)
  }
}

function longLists(box: Element, depth: number): Element[] {
  if (box.childElementCount >= MANY) return [box]
  return depth > 1 ? [...box.children].flatMap((child) => longLists(child, depth - 1)) : []
}

/** Keeps the blocks before and behind a change and makes the others anew. */
function toBlocks(list: Element, blocks: Block[]): Block[] {
  const rows = [...list.children] as HTMLElement[]
  const isAt = ({ rows: known }: Block, place: number) =>
    known.every((row, index) => row === rows[place + index])
  let [first, start] = [0, 0]
  while (first < blocks.length && blocks[first].rows.length === BLOCK && isAt(blocks[first], start)) {
    first++
    start += BLOCK
  }
  let [last, end] = [blocks.length, rows.length]
  while (last > first) {
    const block = blocks[last - 1]
    const place = end - block.rows.length
    // Only at the end of the list a block may be short.
    const isWhole = block.rows.length === BLOCK || last === blocks.length
    if (!isWhole || place < start || !isAt(block, place)) break
    last--
    end = place
  }
  for (const block of blocks.slice(first, last)) wake(block)

  const added: Block[] = []
  // Above older rows the short block comes first, where the next ones join it.
  const short = last < blocks.length ? (end - start) % BLOCK : 0
  if (short > 0) added.push({ rows: rows.slice(start, start + short), isResting: false })
  for (let place = start + short; place < end; place += BLOCK) {
    added.push({ rows: rows.slice(place, Math.min(place + BLOCK, end)), isResting: false })
  }
  return [...blocks.slice(0, first), ...added, ...blocks.slice(last)]
}

/** Draws the blocks between two heights of the window and lets the others rest. */
function arrange(blocks: Block[], top: number, bottom: number): void {
  const places = blocks.map(placeOf)
  blocks.forEach((block, index) => {
    const { start, end, canRest } = places[index]
    const isNear = end > top && start < bottom
    if (isNear && block.isResting) wake(block)
    else if (!isNear && canRest) rest(block, end - start)
  })
}

function placeOf({ rows, isResting }: Block): { start: number; end: number; canRest: boolean } {
  const first = rows[0].getBoundingClientRect()
  if (isResting) return { start: first.top, end: first.bottom, canRest: false }
  const last = rows.at(-1)!.getBoundingClientRect()
  const canRest = rows.length === BLOCK && last.bottom - first.top < BLOCK * TALL && isOneColumn(rows)
  return { start: first.top, end: last.bottom, canRest }
}

/** Each row begins below the middle of the one before it. */
function isOneColumn(rows: HTMLElement[]): boolean {
  let middle = -Infinity
  return rows.every((row) => {
    const { top, height } = row.getBoundingClientRect()
    const isBelow = top >= middle
    middle = top + height / 2
    return isBelow
  })
}

function rest(block: Block, height: number): void {
  const [first, ...others] = block.rows
  first.style.setProperty('--rest-height', `${height}px`)
  first.dataset.rest = 'for-all'
  for (const row of others) row.dataset.rest = 'away'
  block.isResting = true
}

function wake(block: Block): void {
  for (const row of block.rows) delete row.dataset.rest
  block.isResting = false
}
