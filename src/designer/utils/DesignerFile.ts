import { FileBase, plainSuffix, type Progress } from '@/utils/FileBase'

/** In the main app the two cached downloads have each other's names. */
export class DesignerFile extends FileBase {
  /** Cached by etag, else by the whole address. Resolves with the relative path. */
  download(url: string, name?: string, etag?: string, process?: Progress): Promise<string> {
    return this.fetchFile(url, { name, etag, process, suffix: plainSuffix(url.split('?', 1)[0]) })
  }

  /** Cached by the whole address. */
  getFile(url: string, relative = false): Promise<string | undefined> {
    return this.fetchPath(url, relative)
  }

  override getFileSuffix(url?: string): string {
    return super.getFileSuffix(url).split('?', 1)[0]
  }
}
