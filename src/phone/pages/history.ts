/** What the browser's history remembers of a page. */
export interface HistoryPage {
  readonly id: number
  readonly path: string
  /** The parameters as they were opened with: `key=value` pairs joined by "&". */
  readonly query: string
}

interface Mark {
  pages: HistoryPage[]
}

/**
 * Makes the browser's back button the phone's back key. The page stack is the truth and changes at
 * once; the browser moves late, so the history is brought in line with the stack step by step.
 *
 * Each entry remembers the whole stack up to its page, which is how a reload finds it again. One entry
 * without pages lies below the entry page, to notice a press of the back button there.
 */
export class HistoryMirror {
  /** Pages in the browser's present entry, as last seen. */
  private depth = 0
  private shownAddress = ''
  private isTravelling = false

  constructor(
    private readonly wanted: () => readonly HistoryPage[],
    private readonly onBack: (steps: number) => void,
    private readonly onAddress: (path: string, query: string) => void,
  ) {}

  start(): HistoryPage[] {
    history.scrollRestoration = 'manual'
    addEventListener('popstate', () => this.onMove())
    return this.marked() ?? []
  }

  /** The page that the address names, for an address that somebody typed. */
  address(): { path: string; query: string } {
    const [path, query = ''] = location.hash.slice(1).split(/\?(.*)/s)
    return { path, query }
  }

  follow(): void {
    if (this.isTravelling) return
    const wanted = this.wanted()
    let present = this.marked()
    if (!present) {
      present = []
      history.replaceState({ pages: [] } satisfies Mark, '', '#/')
    }
    let shared = 0
    while (shared < present.length && present[shared].id === wanted[shared]?.id) shared++
    if (shared < present.length) {
      this.isTravelling = true
      history.go(shared - present.length)
      return
    }
    for (let count = shared + 1; count <= wanted.length; count++) {
      const pages = wanted.slice(0, count).map(({ id, path, query }) => ({ id, path, query }))
      history.pushState({ pages } satisfies Mark, '', `#${wanted[count - 1].path}`)
    }
    this.settle()
  }

  private marked(): HistoryPage[] | undefined {
    return (history.state as Mark | null)?.pages
  }

  private settle(): void {
    this.depth = this.marked()?.length ?? 0
    this.shownAddress = location.hash
  }

  private onMove(): void {
    const pages = this.marked()
    if (!pages) return this.onTyped()
    const steps = this.depth - pages.length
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
    const { path, query } = this.address()
    // The new entry lies above the present one. Marked as a page that the stack doesn't have, it goes away again.
    const below = this.wanted().slice(0, this.depth)
    const marks = isSameAddress ? below : [...below, { id: 0, path, query }]
    history.replaceState(
      { pages: marks.map(({ id, path, query }) => ({ id, path, query })) } satisfies Mark,
      '',
    )
    this.settle()
    if (!isSameAddress) this.onAddress(path, query)
  }
}
