import { Draft } from '@/phone/Draft'

const PART = 'album'

/** An album of page markup that is kept on the phone while it is changed. */
export class AlbumDraft<Album extends object> {
  private readonly draft: Draft

  constructor(key: string, onFailure: () => void) {
    this.draft = new Draft(`editing.material:${key}`, onFailure)
  }

  /** The work that was left, if there is any. */
  async read(): Promise<Album | undefined> {
    const parts = await this.draft.read().catch(() => undefined)
    return parts?.get(PART) as Album | undefined
  }

  /** What `read` answers may be reactive, which the store can't take as it is. */
  keep(read: () => Album): void {
    this.draft.change(PART, () => JSON.parse(JSON.stringify(read())))
  }

  async remove(): Promise<void> {
    await this.draft.remove().catch(() => {})
  }

  /** Writes at once what still waits. Never rejects. */
  flush(): Promise<void> {
    return this.draft.flush()
  }
}
