import { registries } from '@/framework/registries'
import { isFileAddress } from '@/phone/files'
import { inParallel } from '@/phone/parallel'
import type { SizeProgress } from './answers'
import type { StoredVideo, VideoTransfer } from './videos'

/** Heard for each file, with 100 once the other side has taken it. */
export type FileProgress = (address: string, percent: number) => void
type Send<Stored> = (address: string, onProgress: SizeProgress) => Promise<Stored>

const PARALLEL_FILES = 3

/**
 * Takes addresses of local files and answers, in their order, where the files lie now. The first failure
 * rejects with the record of a failed gateway call. A refused file doesn't keep the others; without an answer none
 * goes on.
 *
 * An instance remembers what has arrived. A page that keeps its instance and tries again after a failure
 * sends only the rest, and goes on in the middle of a video.
 */
export class Uploads {
  private readonly storedPictures = new Map<string, string>()
  private readonly storedVideos = new Map<string, StoredVideo>()
  private readonly storedDocuments = new Map<string, string>()
  private readonly transfers = new Map<string, VideoTransfer>()
  /** The group in which the first file was sent: the person may change to another before all are. */
  private ownerGid = ''

  /** Tags, joined by commas, of pictures and videos that are meant for the media library. All others only pass through. */
  libraryTag?: string

  /** Pictures also go into the media library. An address that is remote already stays. */
  async pictures(addresses: string[], onProgress?: FileProgress): Promise<string[]> {
    const { storePicture } = await import('./pictures')
    const fields = { folder: 'material', ...this.libraryFields }
    return send(this.storedPictures, addresses, onProgress, async (address, onProgress) =>
      isFileAddress(address) ? storePicture(address, fields, onProgress) : address,
    )
  }

  async videos(addresses: string[], onProgress?: FileProgress): Promise<StoredVideo[]> {
    const { storeVideo } = await import('./videos')
    const fields = this.libraryFields
    return send(this.storedVideos, addresses, onProgress, (address, onProgress) => {
      const transfer = this.transfers.get(address) ?? {}
      this.transfers.set(address, transfer)
      return storeVideo(address, fields, onProgress, transfer)
    })
  }

  /**
   * Files of any other kind. Answers the MD5 of each, by which its material is found. `replaced` is that of the file
   * whose place a single one takes.
   */
  async documents(addresses: string[], onProgress?: FileProgress, replaced?: string): Promise<string[]> {
    const [{ storeObject }, { readPicked }] = await Promise.all([import('./objects'), import('./answers')])
    return send(this.storedDocuments, addresses, onProgress, async (address, onProgress) =>
      storeObject(await readPicked(address), onProgress, replaced),
    )
  }

  private get libraryFields(): Record<string, string> {
    this.ownerGid ||= String(registries.context.getCurrentGroupId() ?? '')
    return {
      tag: this.libraryTag ?? '',
      isSaveToResource: '1',
      ownerGid: this.ownerGid,
      ...(this.libraryTag !== undefined && { isForLibrary: '1' }),
    }
  }
}

async function send<Stored>(
  arrived: Map<string, Stored>,
  addresses: string[],
  onProgress: FileProgress | undefined,
  sendOne: Send<Stored>,
): Promise<Stored[]> {
  const refusals: unknown[] = []
  await inParallel([...new Set(addresses)], PARALLEL_FILES, async (address) => {
    try {
      if (!arrived.has(address)) {
        const stored = await sendOne(address, (sent, size) => {
          if (size > 0) onProgress?.(address, Math.min(99, (sent / size) * 100))
        })
        arrived.set(address, stored)
      }
      onProgress?.(address, 100)
    } catch (failure) {
      const { hasNoAnswer } = await import('./answers')
      if (hasNoAnswer(failure)) throw failure
      refusals.push(failure)
    }
  })
  if (refusals.length > 0) throw refusals[0]
  return addresses.map((address) => arrived.get(address)!)
}
