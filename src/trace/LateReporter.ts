import type { Reporter } from './Reporter'

/** Takes what the business counts. */
export interface EventReporter {
  bizLog(...event: Parameters<Reporter['bizLog']>): unknown
  /** Sends at once what waits. */
  clear(): void
}

/** Stands in for a reporter whose code comes late, so that no program starts slower for its sake. */
export class LateReporter implements EventReporter {
  private reporter?: Reporter
  private loading?: Promise<Reporter>

  constructor(private readonly load: () => Promise<Reporter>) {}

  getInstance(): EventReporter {
    return this.reporter ?? this
  }

  bizLog(...event: Parameters<Reporter['bizLog']>): void {
    void this.prepare().then((reporter) => reporter?.bizLog(...event))
  }

  clear(): void {
    if (this.loading) void this.prepare().then((reporter) => reporter?.clear())
  }

  /** Without a connection the code can't come, but nobody could be reported to either. */
  async prepare(): Promise<Reporter | undefined> {
    this.loading ??= this.load()
    try {
      return (this.reporter = await this.loading)
    } catch {
      this.loading = undefined
      return undefined
    }
  }
}
