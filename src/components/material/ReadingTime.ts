import type { Stay } from '@/services/material/MaterialStatistics'

const begin = (page?: number): Stay => ({
  id: `${Date.now().toString(36)}${Math.random().toString(36).slice(2, 10)}`,
  page,
  duration: 0,
})

/** Counts one visit to a material, and the stays on its pages, while they can be seen. */
export class ReadingTime {
  private visit?: Stay
  private page?: Stay
  /** Up to when the time is counted; 0 while nothing is seen. */
  private counted = 0

  constructor(private readonly send: (stay: Stay) => void) {}

  begin(): void {
    if (this.visit) return
    this.visit = begin()
    this.counted = Date.now()
  }

  /** Called with the page that is in front now, or with none. */
  turnTo(page?: number): void {
    if (page === this.page?.page) return
    this.count()
    if (this.visit && this.page) this.send({ ...this.page })
    this.page = page === undefined ? undefined : begin(page)
  }

  /** Something else lies over the material, or the app is in the background. */
  rest(): void {
    this.count()
    this.counted = 0
  }

  goOn(): void {
    if (this.visit) this.counted ||= Date.now()
  }

  /** Sends what is known so far: the reader leaves, or may not come back. */
  report(): void {
    this.count()
    for (const stay of [this.page, this.visit]) if (this.visit && stay) this.send({ ...stay })
  }

  private count(): void {
    if (!this.counted) return
    const now = Date.now()
    for (const stay of [this.page, this.visit]) if (stay) stay.duration += now - this.counted
    this.counted = now
  }
}
