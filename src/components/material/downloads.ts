import { downloadEvents, DownloadState, type DownloadTask, listDownloads } from '@/phone/downloader'
import { openDocument, prepareViewer } from '@/phone/viewer/viewer'

type Listener = (task: DownloadTask, hasFailed: boolean) => void

const isListed = ({ options }: DownloadTask) => !!options.isAskedFor
const copyOf = (task: DownloadTask): DownloadTask => ({ ...task })

export const isFinished = ({ state }: DownloadTask) => state === DownloadState.FINISHED

/** They can be read without a network, too. */
function prepareToOpen(tasks: DownloadTask[]): void {
  if (tasks.length === 0) return
  prepareViewer(tasks.some(({ filename }) => /\.pdf$/i.test(filename))).catch(() => {})
}

/** What the person has asked for, oldest first. What the app fetches for itself stays out. */
export async function readDownloads(): Promise<DownloadTask[]> {
  const tasks = (await listDownloads()).filter(isListed).map(copyOf)
  prepareToOpen(tasks.filter(isFinished))
  return tasks
}

/** Tells of each step of these downloads until the answered function is called. */
export function watchDownloads(listener: Listener): () => void {
  const hear = ({ task, status }: { task: DownloadTask; status: number }) => {
    if (!isListed(task)) return
    const hasFailed = isFinished(task) && status !== 200
    if (isFinished(task) && !hasFailed) prepareToOpen([task])
    listener(copyOf(task), hasFailed)
  }
  downloadEvents.on('stateChanged', hear)
  return () => downloadEvents.off('stateChanged', hear)
}

/** With the phone's viewer for files of its kind. */
export const openDownload = ({ filename }: DownloadTask) => openDocument(filename)
