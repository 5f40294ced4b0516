import { getDocument, GlobalWorkerOptions, type PDFDocumentProxy } from 'pdfjs-dist'
import workerUrl from 'pdfjs-dist/build/pdf.worker.min.mjs?url'

/** Chinese text needs character maps, and old documents leave out the common fonts: both come with the app. */
const files = import.meta.glob<string>(
  [
    '/node_modules/pdfjs-dist/cmaps/*.bcmap',
    '/node_modules/pdfjs-dist/standard_fonts/*.{pfb,ttf}',
    '/node_modules/pdfjs-dist/wasm/*.wasm',
  ],
  { query: '?url&no-inline', import: 'default', eager: true },
)
const addresses = new Map(Object.entries(files).map(([path, address]) => [path.split('/').pop(), address]))

GlobalWorkerOptions.workerSrc = workerUrl

class PackageFiles {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const address = addresses.get(filename)
    if (!address) throw new Error(`"${filename}" is not among the files for documents`)
    return new Uint8Array(await (await fetch(address)).arrayBuffer())
  }
}

/** The browser keeps it for the first document. */
export async function prepareWorker(): Promise<void> {
  await (await fetch(workerUrl)).blob()
}

export async function openPdf(file: Blob): Promise<PDFDocumentProxy> {
  return getDocument({
    data: await file.arrayBuffer(),
    BinaryDataFactory: PackageFiles,
    useWorkerFetch: false,
    isEvalSupported: false,
  }).promise
}
