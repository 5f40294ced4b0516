import mitt from 'mitt'
import { openDatabase } from './database'
import { fileExists, removeFile, saveFile, toRelativePath } from './files'
import { firstOwner } from './firstOwner'
import type { HttpFailure } from './http'
import { transfer } from './transfer'

export const DownloadState = { WAITING: 0, CONNECTING: 1, RECEIVING: 3, FINISHED: 4 } as const

/** What the starter of a download wants kept with it. */
export interface DownloadOptions {
  /** Where the file should go. One that ends in "/" is a folder, in which it has its own name. */
  filename?: string
  /** Tells the content from all others. */
  etag?: string
  /** The person who wants the file himself. What the app fetches for itself has none. */
  askedBy?: number | null
  /** In records from before it was noted who. */
  isAskedFor?: boolean
  [name: string]: unknown
}

export interface DownloadTask {
  id: number
  url: string
  /** Where the file really is: a name that another file has is never taken over. */
  filename: string
  /** One of `DownloadState`. */
  state: number
  downloadedSize: number
  totalSize: number
  options: DownloadOptions
  startedAt: number
  /** The file's own name; without one, that of its path. */
  name?: string
}

export interface DownloadExtras {
  /** See `DownloadTask`. */
  name?: string
  onProgress?: (downloadedSize: number, totalSize: number) => void
}

/** A failed download also ends in the state `FINISHED`, but with another status than 200. */
export const downloadEvents = mitt<{ stateChanged: { task: DownloadTask; status: number } }>()

/** The tasks under way in this program, by what they fetch and where to. */
const running = new Map<string, { task: DownloadTask; end: Promise<DownloadTask> }>()

const nameOf = (url: string) => url.split(/[?#]/, 1)[0].split('/').pop() || 'download'

function targetOf(url: string, { filename }: DownloadOptions): string {
  if (!filename) return `_downloads/${nameOf(url)}`
  return filename.endsWith('/') ? filename + nameOf(url) : filename
}

export const askerOf = ({ options }: DownloadTask) =>
  options.askedBy ?? (options.isAskedFor ? firstOwner() : undefined)

/** What a person has asked for is one file, wherever it comes from at the moment. */
function transferKeyOf(url: string, options: DownloadOptions): string {
  const { askedBy, etag } = options
  return askedBy && etag ? `${askedBy} ${etag}` : `${targetOf(url, options)} ${url}`
}

/** What a person has asked for before isn't fetched again. It takes the name that it has by now. */
async function findAsked(options: DownloadOptions, name?: string): Promise<DownloadTask | undefined> {
  const { askedBy, etag } = options
  if (!askedBy || !etag) return undefined
  const db = await openDatabase()
  const present = (await db.getAll('downloads')).find(
    (task) =>
      task.state === DownloadState.FINISHED && askerOf(task) === askedBy && task.options.etag === etag,
  )
  if (!present) return undefined
  if (!(await fileExists(present.filename))) {
    await db.delete('downloads', present.id)
    return undefined
  }
  const task = { ...present, name, options: { ...options } }
  await db.put('downloads', task)
  return task
}

/**
 * Fetches a file into the file store, where it appears only once it is complete.
 * Who asks for a file that is still on its way gets the same task.
 */
export async function download(
  url: string,
  options: DownloadOptions = {},
  { name, onProgress }: DownloadExtras = {},
): Promise<DownloadTask> {
  const asked = await findAsked(options, name)
  if (asked) return asked
  const transferKey = transferKeyOf(url, options)
  if (!running.has(transferKey)) start(transferKey, newTask(url, options, name))
  const { task, end } = running.get(transferKey)!
  const report = (event: { task: DownloadTask }) => {
    if (event.task === task && task.state !== DownloadState.FINISHED) {
      onProgress?.(task.downloadedSize, task.totalSize)
    }
  }
  downloadEvents.on('stateChanged', report)
  try {
    return await end
  } finally {
    downloadEvents.off('stateChanged', report)
  }
}

function newTask(url: string, options: DownloadOptions, name?: string): DownloadTask {
  return {
    id: 0,
    url,
    filename: toRelativePath(targetOf(url, options)),
    state: DownloadState.WAITING,
    downloadedSize: 0,
    totalSize: 0,
    // A copy: a page's living record can't be stored.
    options: { ...options },
    startedAt: Date.now(),
    name,
  }
}

function start(transferKey: string, task: DownloadTask): void {
  const end = fetchFile(task).finally(() => running.delete(transferKey))
  // Whoever waits for the task hears of its failure; one taken up again has nobody.
  end.catch(() => {})
  running.set(transferKey, { task, end })
}

function change(task: DownloadTask, changes: Partial<DownloadTask>, status = 0): void {
  Object.assign(task, changes)
  downloadEvents.emit('stateChanged', { task, status })
}

async function fetchFile(task: DownloadTask): Promise<DownloadTask> {
  const db = await openDatabase()
  if (task.id) {
    await db.put('downloads', task)
  } else {
    const record: Partial<DownloadTask> = { ...task }
    delete record.id
    task.id = await db.add('downloads', record as DownloadTask)
  }
  try {
    change(task, { state: DownloadState.CONNECTING })
    const content = await transfer({
      method: 'GET',
      url: task.url,
      onProgress: (downloadedSize, totalSize) =>
        change(task, { state: DownloadState.RECEIVING, downloadedSize, totalSize }),
    })
    const path = targetOf(task.url, task.options)
    const address = await saveFile(content, { path, name: task.name, isKeepingOthers: true })
    const finished = {
      filename: toRelativePath(address),
      state: DownloadState.FINISHED,
      downloadedSize: content.size,
      totalSize: content.size,
    }
    await db.put('downloads', { ...task, ...finished })
    change(task, finished, 200)
    return task
  } catch (error) {
    await db.delete('downloads', task.id)
    change(task, { state: DownloadState.FINISHED }, (error as HttpFailure).answer?.statusCode ?? 0)
    throw error
  }
}

/** Takes a file away that came down damaged, so that the next download fetches it anew. */
export async function forgetDownload(url: string, path: string): Promise<void> {
  const db = await openDatabase()
  const filename = toRelativePath(path)
  for (const task of await db.getAll('downloads')) {
    if (task.filename === filename && task.state === DownloadState.FINISHED)
      await db.delete('downloads', task.id)
  }
  await removeFile(filename)
  // The browser, too, keeps what it has fetched.
  await fetch(url, { cache: 'reload' }).then(
    (answer) => answer.blob(),
    () => {},
  )
}

/**
 * What a person has asked for, finished or under way, oldest first; a failed task leaves the list. Tasks under way are
 * the living records, whose sizes go on changing. One that ended with its page is taken up again.
 */
export async function listDownloads(uid: number): Promise<DownloadTask[]> {
  const all = await (await openDatabase()).getAll('downloads')
  const stored = all.filter((task) => askerOf(task) === uid)
  const living = new Map([...running.values()].map(({ task }) => [task.id, task]))
  // The designer runs inside the main app's page: what began after that page did is still at work there.
  const begin = (window.top ?? window).performance.timeOrigin
  for (const task of stored) {
    const transferKey = transferKeyOf(task.url, task.options)
    if (task.state === DownloadState.FINISHED || running.has(transferKey) || task.startedAt > begin) continue
    // The other program must see that somebody is at it.
    task.startedAt = Date.now()
    start(transferKey, task)
  }
  return stored.map((task) => living.get(task.id) ?? task)
}
