import type { Uploads } from '@/utils/upload/Uploads'

export interface UploadTile {
  url: string
  /** In whole percent. */
  process: number
  /** The local address. */
  tag: string
}

/** Sends pictures and shows how far each has come. */
export class PictureUpload {
  tiles: UploadTile[] = []
  /** What is being sent, before "上传中...". */
  subject = ''

  /** Answers the remote addresses in the same order. */
  async send(uploads: Uploads, addresses: string[], subject = ''): Promise<string[]> {
    this.subject = subject
    this.tiles = addresses.map((address) => ({ url: address, process: 0, tag: address }))
    try {
      return await uploads.pictures(addresses, (address, percent) => {
        for (const tile of this.tiles) if (tile.tag === address) tile.process = Math.floor(percent)
      })
    } finally {
      this.subject = ''
    }
  }
}
