import { openDatabase } from './database'

/** How long changes are gathered before they are written. */
const GATHERING = 300

/**
 * Unsaved work that outlives the app, should the phone end it. It consists of named parts, so that a change
 * writes no more than the part that it touched.
 */
export class Draft {
  /** How to read each part that waits to be written; nothing for one that is to go. */
  private waiting = new Map<string, (() => unknown) | undefined>()
  private timer: ReturnType<typeof setTimeout> | undefined
  private writing: Promise<void> = Promise.resolve()

  constructor(
    private readonly key: string,
    /** Told each time that the phone can't store the work. */
    private readonly onFailure: (error: unknown) => void = () => {},
  ) {}

  /** Takes a part up anew. It is read when it is written; without `read` it goes. */
  change(part: string, read?: () => unknown): void {
    this.waiting.set(part, read)
    this.timer ??= setTimeout(() => void this.flush(), GATHERING)
  }

  /** Writes at once what still waits. */
  flush(): Promise<void> {
    clearTimeout(this.timer)
    this.timer = undefined
    this.writing = this.writing.then(() => this.write())
    return this.writing
  }

  private async write(): Promise<void> {
    if (this.waiting.size === 0) return
    const parts = [...this.waiting]
    this.waiting.clear()
    try {
      const contents = parts.map(([part, read]) => [part, read?.()] as const)
      // Strict: a phone that ends the app soon ends itself, too.
      const { store, done } = (await openDatabase()).transaction('drafts', 'readwrite', {
        durability: 'strict',
      })
      const writes = contents.map(([part, content]) =>
        content === undefined ? store.delete([this.key, part]) : store.put(content, [this.key, part]),
      )
      await Promise.all([...writes, done])
    } catch (error) {
      // The next change tries these parts again.
      for (const [part, read] of parts) if (!this.waiting.has(part)) this.waiting.set(part, read)
      this.onFailure(error)
    }
  }

  /** The parts by name, or nothing where no work was left. */
  async read(): Promise<Map<string, unknown> | undefined> {
    const { store } = (await openDatabase()).transaction('drafts')
    const [keys, contents] = await Promise.all([store.getAllKeys(this.range), store.getAll(this.range)])
    return keys.length ? new Map(keys.map(([, part], index) => [part, contents[index]])) : undefined
  }

  /** Drops the work, also what still waits to be written. */
  remove(): Promise<void> {
    clearTimeout(this.timer)
    this.timer = undefined
    this.waiting.clear()
    this.writing = this.writing.then(async () => {
      await (await openDatabase()).delete('drafts', this.range)
    })
    // A failure must not stop the writes after it.
    const removal = this.writing
    this.writing = removal.catch(() => {})
    return removal
  }

  private get range(): IDBKeyRange {
    return IDBKeyRange.bound([this.key, ''], [this.key, '\uffff'])
  }
}
