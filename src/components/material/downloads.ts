import { askerOf, downloadEvents, DownloadState, type DownloadTask, listDownloads } from '@/phone/downloader'
import { openDocument, prepareViewer } from '@/phone/viewer/viewer'

type Listener = (task: DownloadTask, hasFailed: boolean) => void

const copyOf = (task: DownloadTask): DownloadTask => ({ ...task })

export const isFinished = ({ state }: DownloadTask) => state === DownloadState.FINISHED

/** They can be read without a network, too. */
function prepareToOpen(tasks: DownloadTask[]): void {
  if (tasks.length === 0) return
  prepareViewer(tasks.some(({ filename }) => /\.pdf$/i.test(filename))).catch(() => {})
}

/** The files that a person has asked for on this phone, and nobody else's. */
export class Downloads {
  constructor(private readonly uid: () => number | null) {}

  private isOwn(task: DownloadTask): boolean {
    const uid = this.uid()
    return !!uid && askerOf(task) === uid
  }

  /** Oldest first. What the app fetches for itself stays out. */
  async read(): Promise<DownloadTask[]> {
    const tasks = (await listDownloads(this.uid() ?? 0)).map(copyOf)
    prepareToOpen(tasks.filter(isFinished))
    // Files that were fetched more than once have several records.
    return [...new Map(tasks.map((task) => [task.options.etag || task.id, task])).values()]
  }

  /** Tells of each step until the answered function is called. */
  watch(listener: Listener): () => void {
    const hear = ({ task, status }: { task: DownloadTask; status: number }) => {
      if (!this.isOwn(task)) return
      const hasFailed = isFinished(task) && status !== 200
      if (isFinished(task) && !hasFailed) prepareToOpen([task])
      listener(copyOf(task), hasFailed)
    }
    downloadEvents.on('stateChanged', hear)
    return () => downloadEvents.off('stateChanged', hear)
  }

  /** With the phone's viewer for files of its kind. Somebody else may have signed in since the list was read. */
  async open(task: DownloadTask): Promise<void> {
    if (!this.isOwn(task)) throw new Error('the file belongs to somebody else')
    await openDocument(task.filename)
  }
}
