import { createHash } from 'node:crypto'
import type { Database } from 'better-sqlite3'
import type { FileStore } from '../files/FileStore'
import { recordUpload } from '../store/uploads'

interface DemoFile {
  uid: number
  groupId: number
  name: string
  content: string | Buffer
  pageTotal?: number | null
}

export const digestOf = (content: string | Buffer) => createHash('md5').update(content).digest('hex')

/** Stores a file as if its owner had uploaded it, and answers what a material has to know of it. */
export function keepFile(db: Database, files: FileStore, { content, ...upload }: DemoFile) {
  const etag = digestOf(content)
  const extension = upload.name.split('.').pop()
  const file = { etag, key: `material/${upload.uid}/${etag}.${extension}`, size: Buffer.byteLength(content) }
  files.write(file.key, content)
  recordUpload(db, { ...upload, ...file })
  return file
}
