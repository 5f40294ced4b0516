import { LatestTurn } from '../LatestTurn'

/** Somebody who types on is not searching yet. */
const REST = 300

/** Runs a search that follows a field. Only the one that was asked for last counts. */
export class LatestSearch extends LatestTurn {
  timer = 0

  constructor(readonly run: () => unknown) {
    super()
  }

  /** Once the person has stopped typing. */
  runSoon(): void {
    clearTimeout(this.timer)
    this.timer = window.setTimeout(() => this.run(), REST)
  }

  override begin(): () => boolean {
    clearTimeout(this.timer)
    return super.begin()
  }

  override stop(): void {
    clearTimeout(this.timer)
    super.stop()
  }
}
