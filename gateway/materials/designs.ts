import { readFile } from 'node:fs/promises'
import { Readable } from 'node:stream'
import { countPages } from '@/design/readContent'
import type { FileStore } from '../files/FileStore'

export async function readDesign(files: FileStore, key: string) {
  const path = await files.find(key)
  return path && readFile(path, 'utf8')
}

/** Stores the text of a design and says what the material has to know of it. */
export async function keepDesign(files: FileStore, uid: number, content: string) {
  const { path, md5, size } = await files.receive(Readable.from([Buffer.from(content)]))
  const key = `material/${uid}/${md5}.ol`
  await files.keep(path, key)
  return { etag: md5, key, size, pageTotal: countPages(content) }
}
