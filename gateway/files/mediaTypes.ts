import { open } from 'node:fs/promises'
import sharp from 'sharp'

const types = new Map(
  Object.entries({
    jpg: 'image/jpeg',
    jpeg: 'image/jpeg',
    png: 'image/png',
    gif: 'image/gif',
    webp: 'image/webp',
    avif: 'image/avif',
    heic: 'image/heic',
    bmp: 'image/bmp',
    tif: 'image/tiff',
    tiff: 'image/tiff',
    svg: 'image/svg+xml',
    mp4: 'video/mp4',
    m4v: 'video/mp4',
    mov: 'video/quicktime',
    webm: 'video/webm',
    mkv: 'video/x-matroska',
    avi: 'video/x-msvideo',
    flv: 'video/x-flv',
    mp3: 'audio/mpeg',
    m4a: 'audio/mp4',
    wav: 'audio/wav',
    ogg: 'audio/ogg',
    aac: 'audio/aac',
    pdf: 'application/pdf',
    doc: 'application/msword',
    docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    xls: 'application/vnd.ms-excel',
    xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    ppt: 'application/vnd.ms-powerpoint',
    pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
    zip: 'application/zip',
    json: 'application/json',
    txt: 'text/plain; charset=utf-8',
    csv: 'text/csv; charset=utf-8',
    html: 'text/html; charset=utf-8',
    // A designed material.
    ol: 'text/plain; charset=utf-8',
  }),
)

export const extensionOf = (name: string) => name.slice(name.lastIndexOf('.') + 1).toLowerCase()

/** Scripts are not among the types: a page that was tricked into loading an uploaded one gets bytes that it won't run. */
export const typeOf = (name: string) => types.get(extensionOf(name)) ?? 'application/octet-stream'

export const isVideo = (name: string) => typeOf(name).startsWith('video/')

/** The extension that the content of a picture or video calls for, whatever the file's name says. */
export async function detectMedia(path: string): Promise<string | undefined> {
  const head = await readHead(path)
  const [, extension] = signatures.find(([signature]) => signature.test(head)) ?? []
  if (extension) return extension
  const picture = await sharp(path)
    .metadata()
    .catch(() => undefined)
  const format = picture?.format === 'jpeg' ? 'jpg' : picture?.format
  return format && types.has(format) ? format : undefined
}

/** Of what the picture library does not read, byte by byte as characters. */
const signatures: [RegExp, string][] = [
  [/^BM.{4}\0{4}/s, 'bmp'],
  [/^.{4}ftyp(heic|heix|mif1|msf1)/s, 'heic'],
  [/^.{4}ftypavi[fs]/s, 'avif'],
  [/^.{4}ftypqt/s, 'mov'],
  [/^.{4}ftyp/s, 'mp4'],
  [/^\x1a\x45\xdf\xa3.*webm/s, 'webm'],
  [/^\x1a\x45\xdf\xa3/s, 'mkv'],
  [/^RIFF.{4}AVI /s, 'avi'],
  [/^FLV\x01/s, 'flv'],
]

async function readHead(path: string) {
  const file = await open(path)
  try {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(64), 0, 64, 0)
    return buffer.toString('latin1', 0, bytesRead)
  } finally {
    await file.close()
  }
}
