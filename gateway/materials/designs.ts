import { readFile } from 'node:fs/promises'
import { Readable } from 'node:stream'
import { countPages } from '@/design/readContent'
import type { Call } from '../calls'
import type { FileStore } from '../files/FileStore'
import { findByEtag, findMaterial, type ReadMaterial } from '../store/materials'
import { openedMaterial } from '../store/sessions'
import { keepExtension } from './names'
import { isEditable } from './rights'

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

/**
 * Designs are saved under the etag of the text that was opened. Two can have the same content: then the name tells
 * them apart, then which one this session opened last. Nothing is found when somebody else has saved or deleted that one
 * since.
 */
export function findDesignToSave(call: Call, etag: string, name: string): ReadMaterial | undefined {
  const { db, uid, params } = call
  const opened = openedMaterial(db, params.text('session'))
  const meant = opened?.etag === etag ? findMaterial(db, uid, opened.id) : undefined
  const others = findByEtag(db, uid, etag).filter((one) => one.id !== meant?.id && isEditable(one))
  const found = meant ? [meant, ...others] : others
  const material = found.find((one) => one.name === keepExtension(name, one.name)) ?? found[0]
  return material?.etag === etag && isEditable(material) ? material : undefined
}
