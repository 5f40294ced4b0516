/** Tells a late answer from the current one: whoever asks begins a turn, and only the latest one counts. */
export class LatestTurn {
  turns = 0

  /** The answered function tells whether it is still the latest one. */
  begin(): () => boolean {
    const turn = ++this.turns
    return () => turn === this.turns
  }

  /** Nobody waits for an answer any more. */
  stop(): void {
    this.turns++
  }
}
