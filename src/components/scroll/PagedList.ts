import type { Next } from './VyScroll.vue'

/**
 * The rows of a list that comes page by page, to be handed to a scroll list. What comes late, is known already or
 * has been removed stays out; a failure is told and leaves the rows, and the next scroll asks again. A page only
 * draws the rows and the state.
 */
export class PagedList<Row> {
  rows: Row[] = []
  state: 'loading' | 'ready' | 'failed' = 'loading'
  // What follows is its own affair. It isn't private, since Vue's types for a component's data know no such members.
  /** Counts the loads, to tell a late answer. */
  loads = 0
  renewals = 0
  /** Counts how often the list was given up for another one. */
  lists = 0
  /** Rows taken out since the last load: what follows them at the gateway moves up by as many. */
  removed = 0
  /** By how many pages the scroll list is ahead, since pages with moved rows are asked for again. */
  lead = 0
  /** How many rows stand here still that the gateway no longer lists. */
  stale = 0
  /** Keys of the rows that are being taken out, or were since the first page was asked for. */
  readonly gone = new Map<unknown, 'leaving' | 'left'>()

  constructor(
    readonly read: (page: number, pageSize: number) => Promise<Row[] | null | undefined>,
    readonly keyOf: (row: Row) => unknown = (row) => (row as { id?: unknown }).id,
    /** False for a row that stays in view after the person has changed it, and that the gateway no longer lists. */
    readonly isListed: (row: Row) => boolean = () => true,
  ) {}

  async load(page: number, pageSize: number, next: Next): Promise<void> {
    const load = ++this.loads
    this.state = 'loading'
    if (page === 1) this.startAgain()
    else this.countStale()
    this.lead += Math.ceil(this.removed / pageSize)
    this.removed = 0
    try {
      const found = (await this.read(Math.max(1, page - this.lead), pageSize)) ?? []
      if (load !== this.loads) return
      const kept = page === 1 ? [] : this.rows
      const known = new Set([...kept.map(this.keyOf), ...this.gone.keys()])
      this.rows = [...kept, ...found.filter((row) => !known.has(this.keyOf(row)))]
      this.state = 'ready'
      next(found)
    } catch (failure) {
      if (load !== this.loads) return
      this.state = 'failed'
      next('again', failure)
    }
  }

  /** Brings what is new or has moved up to the top, without a sign of it: the person may be reading farther down. */
  async renew(pageSize: number): Promise<void> {
    const load = ++this.renewals
    const { loads } = this
    const found = (await this.read(1, pageSize)) ?? []
    if (load !== this.renewals || loads !== this.loads) return
    const fresh = found.filter((row) => !this.gone.has(this.keyOf(row)))
    const known = new Set(fresh.map(this.keyOf))
    const isWhole = found.length < pageSize
    this.rows = isWhole ? fresh : [...fresh, ...this.rows.filter((row) => !known.has(this.keyOf(row)))]
  }

  /** Gives the rows up, as for another group. No answer still on its way counts. */
  clear(): void {
    this.loads++
    this.lists++
    this.gone.clear()
    this.startAgain()
    this.rows = []
    this.state = 'loading'
  }

  /** The row goes at once. When the request is refused it comes back to its place, and this rejects. */
  async remove(row: Row, request?: () => Promise<unknown>): Promise<void> {
    const key = this.keyOf(row)
    const place = this.rows.findIndex((other) => this.keyOf(other) === key)
    if (place < 0) return
    const [taken] = this.rows.splice(place, 1)
    const { lists, loads } = this
    this.gone.set(key, 'leaving')
    this.removed++
    try {
      await request?.()
      this.gone.set(key, 'left')
      // A page that was asked for in the meantime may have come from before.
      if (loads !== this.loads) this.removed++
    } catch (failure) {
      if (lists === this.lists) {
        this.gone.delete(key)
        this.rows.splice(place, 0, taken)
      }
      throw failure
    }
  }

  countStale(): void {
    const stale = this.rows.filter((row) => !this.isListed(row)).length
    this.removed += Math.max(0, stale - this.stale)
    this.stale = stale
  }

  startAgain(): void {
    this.removed = 0
    this.stale = 0
    this.lead = 0
    for (const [key, state] of this.gone) if (state === 'left') this.gone.delete(key)
  }
}
