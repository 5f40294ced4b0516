import { stat } from 'node:fs/promises'
import { join } from 'node:path'
import { mostPages } from '@/design/sizes'
import { readHead } from './readHead'
import { WorkerPool } from './WorkerPool'

/** Each keeps its latest document open: pages are mostly asked for one after the other. */
const workers = new WorkerPool(join(import.meta.dirname, 'pdfWorker.mjs'), 3, 20_000)

/** Null for anything but a PDF that can be read. */
export async function countPages(path: string): Promise<number | null> {
  if (!(await readHead(path, 1024)).includes('%PDF-')) return null
  const count = await workers.run({ source: path }).then(Number, () => null)
  return count === null || isHeldBy((await stat(path)).size, count) ? count : null
}

/** A document says itself how many pages it has. However well it is packed, each takes a byte. */
const isHeldBy = (size: number, count: number) => count <= Math.min(size, mostPages)

export const drawPage = (source: string, page: number, target: string, left?: AbortSignal) =>
  workers.run({ source, page, target }, left)
