import SparkMD5 from 'spark-md5'
import type { Material } from '@/framework/records'
import type { MaterialService } from '@/services/MaterialService'

/** What is known of the stored material of a design; nothing for one that was never saved. */
export interface StoredMaterial extends Pick<Partial<Material>, 'id' | 'name' | 'etag'> {
  /** A file that was sent, while nobody has answered. */
  sending?: { name: string; etag: string }
}

/**
 * The file of a design. When the answer to a writing never came, the file may lie there all the same: the next
 * writing looks for it first, so that there is never a second material and none is refused as outdated.
 */
export class DesignFile {
  constructor(
    private readonly service: Pick<MaterialService, 'getById' | 'getByEtag' | 'uploadOl'>,
    /** Has id, name and etag of what is stored, from the moment it is. */
    readonly stored: StoredMaterial,
    /** Keeps what is known of the material, should the phone end the app before the answer. */
    private readonly remember: () => Promise<void> | void = () => {},
  ) {}

  /**
   * Without a name, a new design is named by its digest. `send` stores the file in another way than as a
   * design's text: it hears the etag that is replaced and answers the id. False when the material was there already.
   */
  async write(
    content: string,
    cover?: string,
    name?: string,
    send?: (replaced?: string) => Promise<number>,
  ): Promise<boolean> {
    await this.recover()
    const isNew = !this.stored.id
    const etag = SparkMD5.hash(content)
    if (this.stored.id && this.stored.etag === etag) return false
    const sent = { name: name ?? `${etag}.ol`, etag }
    this.stored.sending = sent
    await this.remember()
    const replaced = this.stored.etag
    const id = await (send?.(replaced) ?? this.service.uploadOl(sent.name, replaced, content, cover))
    this.stored.sending = undefined
    if (id) Object.assign(this.stored, sent, { id: this.stored.id || id })
    return isNew
  }

  private async recover(): Promise<void> {
    const { stored } = this
    const { sending } = stored
    if (!sending) return
    const found = stored.id
      ? await this.service.getById(stored.id)
      : await this.service.getByEtag(sending.etag)
    if (found?.id && found.etag === sending.etag && (stored.id || found.name === sending.name)) {
      Object.assign(stored, { id: found.id, name: found.name, etag: found.etag })
    }
    stored.sending = undefined
  }
}
