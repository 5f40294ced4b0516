import { open } from 'node:fs/promises'
import { WorkerPool } from './WorkerPool'

/** A single one, which keeps the latest document open: its pages are mostly asked for one after the other. */
const workers = new WorkerPool(new URL('./pdfWorker.mjs', import.meta.url), 1)

/** Null for anything but a PDF that can be read. */
export async function countPages(path: string): Promise<number | null> {
  if (!(await isPdf(path))) return null
  return workers.run({ path }).then(Number, () => null)
}

export const drawPage = (path: string, page: number, target: string, left?: AbortSignal) =>
  workers.run({ path, page, target }, left)

async function isPdf(path: string) {
  const file = await open(path)
  try {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(1024), 0, 1024, 0)
    return buffer.subarray(0, bytesRead).includes('%PDF-')
  } finally {
    await file.close()
  }
}
