import { isKnownType } from './mediaTypes'
import { detectFormat } from './pictures'
import { readHead } from './readHead'

/** The extension that the content of a picture or video calls for, whatever the file's name says. */
export async function detectMedia(path: string): Promise<string | undefined> {
  const head = await readHead(path)
  const [, extension] = signatures.find(([signature]) => signature.test(head)) ?? []
  if (extension) return extension
  const format = await detectFormat(path)
  const known = format === 'jpeg' ? 'jpg' : format
  return known && isKnownType(known) ? known : undefined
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
