import type { FileProgress, Uploads } from '@/utils/upload/Uploads'
import type { StoredVideo } from '@/utils/upload/videos'

export interface UploadTile {
  url: string
  /** In whole percent. */
  process: number
  /** The local address. */
  tag: string
}

/** Sends pictures and videos, and shows how far each has come. */
export class PictureUpload {
  tiles: UploadTile[] = []
  /** What is being sent, before "上传中...". */
  subject = ''

  /** Answers the remote addresses in the same order. */
  send(uploads: Uploads, addresses: string[], subject = ''): Promise<string[]> {
    return follow(this, addresses, subject, (onProgress) => uploads.pictures(addresses, onProgress))
  }

  sendVideos(uploads: Uploads, addresses: string[]): Promise<StoredVideo[]> {
    return follow(this, addresses, '', (onProgress) => uploads.videos(addresses, onProgress))
  }
}

async function follow<Stored>(
  upload: PictureUpload,
  addresses: string[],
  subject: string,
  send: (onProgress: FileProgress) => Promise<Stored>,
): Promise<Stored> {
  upload.subject = subject
  upload.tiles = addresses.map((address) => ({ url: address, process: 0, tag: address }))
  try {
    return await send((address, percent) => {
      for (const tile of upload.tiles) if (tile.tag === address) tile.process = Math.floor(percent)
    })
  } finally {
    upload.subject = ''
  }
}
