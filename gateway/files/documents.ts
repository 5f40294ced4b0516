import { open } from 'node:fs/promises'
import { Worker } from 'node:worker_threads'

interface Task {
  path: string
  /** Without one, the pages are counted. */
  page?: number
  target?: string
}

const timeLimit = 30_000

let worker: Worker | undefined
let lastId = 0
let queue: Promise<unknown> = Promise.resolve()

/** Null for anything but a PDF that can be read. */
export async function countPages(path: string): Promise<number | null> {
  if (!(await isPdf(path))) return null
  return run({ path }).then(Number, () => null)
}

export function drawPage(path: string, page: number, target: string) {
  return run({ path, page, target })
}

async function isPdf(path: string) {
  const file = await open(path)
  try {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(1024), 0, 1024, 0)
    return buffer.subarray(0, bytesRead).includes('%PDF-')
  } finally {
    await file.close()
  }
}

/** One task after the other: each may need all the memory that the thread has. */
function run(task: Task): Promise<unknown> {
  const result = queue.then(() => send(task))
  queue = result.catch(() => {})
  return result
}

function send(task: Task) {
  const thread = (worker ??= startWorker())
  const id = ++lastId
  return new Promise((resolve, reject) => {
    const end = (failure?: unknown, result?: unknown) => {
      clearTimeout(timer)
      thread.off('message', onMessage).off('exit', onExit)
      if (failure) reject(new Error(String(failure)))
      else resolve(result)
    }
    const onMessage = (answer: { id: number; failure?: string; result?: unknown }) => {
      if (answer.id === id) end(answer.failure, answer.result)
    }
    const onExit = () => end('The document took too much time or memory.')
    const timer = setTimeout(() => void thread.terminate(), timeLimit)
    thread.on('message', onMessage).on('exit', onExit)
    thread.postMessage({ id, ...task })
  })
}

function startWorker() {
  const thread = new Worker(new URL('./pdfWorker.mjs', import.meta.url), {
    resourceLimits: { maxOldGenerationSizeMb: 1024 },
  })
  thread.unref()
  thread.on('error', (error) => console.error('The thread for documents failed:', error))
  thread.once('exit', () => {
    if (worker === thread) worker = undefined
  })
  return thread
}
