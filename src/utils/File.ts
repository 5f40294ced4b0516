import { toAbsolutePath } from '@/phone/files'
import { FileBase, type Progress } from './FileBase'

/** In the designer the two cached downloads have each other's names. */
export class File extends FileBase {
  /** Cached by etag, else by the address without its query. Resolves with the relative path. */
  getFile(url: string, filename?: string, etag?: string, process?: Progress): Promise<string> {
    const address = url.split('?', 1)[0]
    return this.cache(address, { key: etag || this.md5(address), etag, name: filename || undefined, process })
  }

  /** Cached by the whole address. */
  async download(url?: string, relative = false): Promise<string | undefined> {
    if (!url) return undefined
    const path = await this.cacheByAddress(url)
    return relative ? path : toAbsolutePath(path)
  }
}
