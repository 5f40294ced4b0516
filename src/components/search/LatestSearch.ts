/** Somebody who types on is not searching yet. */
const REST = 300

/** Runs a search that follows a field. Only the one that was asked for last counts. */
export class LatestSearch {
  timer = 0
  searches = 0

  constructor(readonly run: () => unknown) {}

  /** Once the person has stopped typing. */
  runSoon(): void {
    clearTimeout(this.timer)
    this.timer = window.setTimeout(() => this.run(), REST)
  }

  /** A search begins. The answered function tells whether it is still the latest one. */
  begin(): () => boolean {
    this.stop()
    const search = this.searches
    return () => search === this.searches
  }

  /** Nobody waits for an answer any more. */
  stop(): void {
    clearTimeout(this.timer)
    this.searches++
  }
}
