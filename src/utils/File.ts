import { FileBase, type Progress } from './FileBase'

/** In the designer the two cached downloads have each other's names. */
export class File extends FileBase {
  /** Cached by etag, else by the address without its query. Resolves with the relative path. */
  getFile(url: string, name?: string, etag?: string, process?: Progress): Promise<string> {
    return this.fetchFile(url.split('?', 1)[0], { name, etag, process })
  }

  /** Cached by the whole address. */
  download(url?: string, relative = false): Promise<string | undefined> {
    return this.fetchPath(url, relative)
  }
}
