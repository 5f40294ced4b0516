import { stat } from 'node:fs/promises'
import { join } from 'node:path'
import { Readable } from 'node:stream'
import { mostPages } from '@/design/sizes'
import type { FileStore } from '../files/FileStore'
import { WorkerPool } from '../files/WorkerPool'

/** In bytes. Every reader's phone has to hold it whole. */
export const largestDesign = 32 * 1024 * 1024

/** A text can be made so that it takes seconds to parse. */
const counters = new WorkerPool(join(import.meta.dirname, 'designWorker.mjs'), 2)

/** Answers the path of a design's text; nothing when it is larger than designs may be. */
export async function findDesign(files: FileStore, key: string) {
  const path = await files.find(key)
  return path && (await stat(path)).size <= largestDesign ? path : undefined
}

/** How many pages the design in this file has; 0 when it can't be read, or has more than anybody can be shown. */
export async function countDesignPages(path: string): Promise<number> {
  const count = await counters.run({ source: path }).then(Number, () => 0)
  return count <= mostPages ? count : 0
}

/** Stores the text of a design and says what the material has to know of it. */
export async function keepDesign(files: FileStore, uid: number, content: string) {
  const { path, md5, size } = await files.receive(Readable.from([Buffer.from(content)]))
  const pageTotal = await countDesignPages(path)
  const key = `material/${uid}/${md5}.ol`
  await files.keep(path, key)
  return { etag: md5, key, size, pageTotal }
}
