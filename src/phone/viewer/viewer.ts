import { readFile } from '../files'
import { showLayer } from '../layers/layers'
import { saveToDevice } from '../media/saveToDevice'

export type Kind = 'image' | 'video' | 'pdf'

function kindOf({ name, type }: File): Kind | undefined {
  if (type === 'application/pdf' || /\.pdf$/i.test(name)) return 'pdf'
  if (type.startsWith('image/') || /\.(jpe?g|png|gif|bmp|webp|svg)$/i.test(name)) return 'image'
  if (type.startsWith('video/') || /\.(mp4|mov|m4v|webm)$/i.test(name)) return 'video'
}

/** Shows a document in front of the app; what can't be shown is saved to the computer. Rejects for a missing file. */
export async function openDocument(path: string): Promise<void> {
  const file = await readFile(path)
  const kind = kindOf(file)
  if (kind) await showLayer(() => import('./DocumentViewer.vue'), { file, path, kind })
  else saveToDevice(file)
}

/** Fetches what shows documents, which can then be opened without a network. */
export async function prepareViewer(isForPdf: boolean): Promise<void> {
  await import('./DocumentViewer.vue')
  if (!isForPdf) return
  await Promise.all([import('./PdfPages.vue'), import('./pdf').then(({ prepareWorker }) => prepareWorker())])
}
