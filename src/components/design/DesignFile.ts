import SparkMD5 from 'spark-md5'
import type { Material } from '@/framework/records'
import type { MaterialService } from '@/services/MaterialService'

/** What is known of the stored material of a design; nothing for one that was never saved. */
export type StoredMaterial = Pick<Partial<Material>, 'id' | 'name' | 'etag'>

/**
 * The file of a design. When the answer to a writing never came, the file may lie there all the same: the next
 * writing looks for it first, so that there is never a second material and none is refused as outdated.
 */
export class DesignFile {
  private unanswered: Required<Pick<Material, 'name' | 'etag'>> | undefined

  constructor(
    private readonly service: Pick<MaterialService, 'getById' | 'getByEtag' | 'uploadOl'>,
    /** Has id, name and etag of what is stored, from the moment it is. */
    readonly stored: StoredMaterial,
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
    this.unanswered = sent
    const replaced = this.stored.etag
    const id = await (send?.(replaced) ?? this.service.uploadOl(sent.name, replaced, content, cover))
    this.unanswered = undefined
    if (id) Object.assign(this.stored, sent, { id: this.stored.id || id })
    return isNew
  }

  private async recover(): Promise<void> {
    const { unanswered, stored } = this
    if (!unanswered) return
    const found = stored.id
      ? await this.service.getById(stored.id)
      : await this.service.getByEtag(unanswered.etag)
    if (found?.id && found.etag === unanswered.etag && (stored.id || found.name === unanswered.name)) {
      Object.assign(stored, { id: found.id, name: found.name, etag: found.etag })
    }
    this.unanswered = undefined
  }
}
