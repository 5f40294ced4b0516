/** What the browser's history remembers of a page. */
export interface HistoryPage {
  readonly id: number
  readonly path: string
  /** The parameters as they were opened with: `key=value` pairs joined by "&". */
  readonly query: string
}

/** A page, or what stands in front of one. */
export type HistoryEntry = HistoryPage | { readonly id: number; readonly path?: undefined }

interface Mark {
  entries: HistoryEntry[]
}

const markOf = (entries: readonly HistoryEntry[]): Mark => ({
  entries: entries.map((entry) =>
    entry.path === undefined ? { id: entry.id } : { id: entry.id, path: entry.path, query: entry.query },
  ),
})

/** The page that the address names. */
export function readAddress(): { path: string; query: string } {
  const [path, query = ''] = location.hash.slice(1).split(/\?(.*)/s)
  return { path, query }
}

/**
 * Makes the browser's back button the phone's back key. The page stack is the truth and changes at
 * once; the browser moves late, so the history is brought in line with the stack step by step.
 *
 * Each page has an entry, and so has each thing that stands in front of one. An entry remembers the whole
 * stack up to its own place, which is how a reload finds it again. An empty one lies below the entry page,
 * to notice a press of the back button there.
 */
export class HistoryMirror {
  /** How much the browser's present entry remembers, as last seen. */
  private depth = 0
  private shownAddress = ''
  private isTravelling = false
  private isListening = false

  constructor(
    private readonly wanted: () => readonly HistoryEntry[],
    private readonly onBack: (steps: number) => void,
    private readonly onAddress: (path: string, query: string) => void,
  ) {}

  /** The pages that stood here before a reload. */
  remembered(): HistoryPage[] {
    return (this.marked() ?? []).filter((entry) => entry.path !== undefined)
  }

  follow(): void {
    this.listen()
    if (this.isTravelling) return
    const wanted = this.wanted()
    let present = this.marked()
    if (!present) {
      present = []
      history.replaceState(markOf([]), '', wanted[0]?.path === undefined ? undefined : '#/')
    }
    let shared = 0
    while (shared < present.length && present[shared].id === wanted[shared]?.id) shared++
    const surplus = present.length - shared
    const isReplaced = surplus === 1 && wanted.length > shared
    if (surplus > 0 && !isReplaced) {
      this.isTravelling = true
      history.go(-surplus)
      return
    }
    for (let count = shared + 1; count <= wanted.length; count++) {
      const entries = wanted.slice(0, count)
      const page = entries.findLast(({ path }) => path !== undefined)
      const address = page && `#${page.path}`
      const mark = markOf(entries)
      if (isReplaced && count === shared + 1) history.replaceState(mark, '', address)
      else history.pushState(mark, '', address)
    }
    this.settle()
  }

  private listen(): void {
    if (this.isListening) return
    this.isListening = true
    history.scrollRestoration = 'manual'
    addEventListener('popstate', () => this.onMove())
  }

  private marked(): HistoryEntry[] | undefined {
    return (history.state as Mark | null)?.entries
  }

  private settle(): void {
    this.depth = this.marked()?.length ?? 0
    this.shownAddress = location.hash
  }

  private onMove(): void {
    const entries = this.marked()
    if (!entries) return this.onTyped()
    const steps = this.depth - entries.length
    this.settle()
    if (this.isTravelling) {
      this.isTravelling = false
      this.follow()
    } else if (steps > 0) {
      this.onBack(steps)
    } else {
      // The forward button opens nothing.
      this.follow()
    }
  }

  private onTyped(): void {
    this.isTravelling = false
    const isSameAddress = location.hash === this.shownAddress
    const { path, query } = readAddress()
    // The new entry lies above the present one. Marked as a page that the stack doesn't have, it goes away again.
    const below = this.wanted().slice(0, this.depth)
    const marks = isSameAddress ? below : [...below, { id: 0, path, query }]
    history.replaceState(markOf(marks), '')
    this.settle()
    if (!isSameAddress) this.onAddress(path, query)
  }
}
