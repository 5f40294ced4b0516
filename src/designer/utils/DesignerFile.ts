import { toAbsolutePath } from '@/phone/files'
import { FileBase, plainSuffix, type Progress } from '@/utils/FileBase'

/** In the main app the two cached downloads have each other's names. */
export class DesignerFile extends FileBase {
  /** Cached by etag, else by the whole address. Resolves with the relative path. */
  download(downloadUrl: string, filename?: string, etag?: string, process?: Progress): Promise<string> {
    const key = etag || this.md5(downloadUrl)
    const suffix = plainSuffix(downloadUrl.split('?', 1)[0])
    return this.cache(downloadUrl, { key, suffix, etag, name: filename || undefined, process })
  }

  /** Cached by the whole address. */
  async getFile(url: string, relative = false): Promise<string | undefined> {
    if (!url) return undefined
    const path = await this.cacheByAddress(url)
    return relative ? path : toAbsolutePath(path)
  }

  override getFileSuffix(url?: string): string {
    return super.getFileSuffix(url).split('?', 1)[0]
  }
}
