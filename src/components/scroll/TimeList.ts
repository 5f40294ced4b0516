import type { Next } from './VyScroll.vue'

/** What was taken in one day, month or year. */
export interface TimeRow {
  /** Its first day, "2020-05-12". */
  time: string
  timeStampMin: number
  timeStampMax: number
}

/** `asc` asks for the rows from `min` on, the oldest first; `desc` for those up to `max`, the newest first. */
export interface TimeSpan {
  order: 'asc' | 'desc'
  min: number | null
  /** Milliseconds, or a day, which begins where the gateway says. */
  max: number | string | null
}

/**
 * Days, months or years, the newest first, to be handed to a scroll list: its first page brings newer ones, each
 * further page older ones. What they hold and how they look is the page's affair.
 */
export class TimeList<Row extends TimeRow> {
  rows: Row[] = []
  state: 'loading' | 'ready' | 'failed' = 'ready'
  /** The row at the top of what is seen. */
  currentTime = ''
  /** No older rows follow. */
  isWhole = false
  // What follows is its own affair. It isn't private, since Vue's types for a component's data know no such members.
  /** The first day that is too new for the rows to begin with. */
  before?: string
  /** Counts how often the list was begun anew, to tell a late answer. */
  lists = 0
  /** Older rows on their way. */
  older?: Promise<void>

  constructor(
    readonly read: (span: TimeSpan, pageSize: number) => Promise<Row[]>,
    readonly pageSize: number,
  ) {}

  /** Gives the rows up, as for another month. No answer still on its way counts. */
  begin(before?: string): void {
    this.lists++
    this.older = undefined
    this.before = before
    this.rows = []
    this.currentTime = ''
    this.isWhole = false
    this.state = 'ready'
  }

  async load(page: number, _pageSize: number, next: Next): Promise<void> {
    const isFirst = this.rows.length === 0
    if (isFirst) this.begin(this.before)
    const { lists } = this
    let failure: unknown
    try {
      await (isFirst ? this.loadFirst() : page === 1 ? this.loadNewer() : this.loadOlder())
    } catch (reason) {
      failure = reason
    }
    if (lists !== this.lists) return
    // A newer page that has failed is asked for by the next pull. At the end older ones follow all the same.
    const isAgain = failure && (isFirst || page > 1)
    next(isAgain ? 'again' : this.isWhole ? 'end' : 'more', failure)
  }

  loadFirst(): Promise<void> {
    return this.add({ order: 'desc', min: null, max: this.before ?? null })
  }

  loadNewer(): Promise<void> {
    return this.add({ order: 'asc', min: this.rows[0].timeStampMax + 1, max: null })
  }

  /** One page at a time: whoever asks meanwhile waits for the same rows. */
  loadOlder(): Promise<void> {
    if (this.older) return this.older
    const max = this.rows.at(-1)!.timeStampMin - 1
    const older = this.add({ order: 'desc', min: null, max }).finally(() => {
      if (this.older === older) this.older = undefined
    })
    this.older = older
    return older
  }

  async add(span: TimeSpan): Promise<void> {
    const { lists } = this
    this.state = 'loading'
    try {
      const found = await this.read(span, this.pageSize)
      if (lists !== this.lists) return
      const { before } = this
      const known = new Set(this.rows.map(({ time }) => time))
      const isFirst = known.size === 0
      const fresh = found.filter(({ time }) => !known.has(time) && !(isFirst && before && time >= before))
      if (span.order === 'desc') this.isWhole = found.length < this.pageSize
      this.rows = span.order === 'asc' ? [...fresh.reverse(), ...this.rows] : [...this.rows, ...fresh]
      if (isFirst) this.currentTime = this.rows[0]?.time ?? ''
      this.state = 'ready'
    } catch (failure) {
      if (lists !== this.lists) return
      this.state = 'failed'
      throw failure
    }
  }
}
