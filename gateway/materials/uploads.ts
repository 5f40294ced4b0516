import type { Database } from 'better-sqlite3'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { countPages } from '@/design/readContent'
import type { Call } from '../calls'
import type { FileStore } from '../files/FileStore'
import { findGroup } from '../store/groups'
import { createMaterial, findByEtag, findMaterial, type ReadMaterial, saveMaterial } from '../store/materials'
import { findUpload, type Upload, uploadGroupId } from '../store/uploads'
import { shownStatus } from './changes'
import { readDesign } from './designs'
import { isDesign } from './names'
import { isEditable } from './rights'

const { DEFAULT, DISPLAY, CONVERTED } = MaterialConstants.Status

/**
 * An upload of one's own becomes a material when the app first asks for it by its etag. Until information is saved
 * for it, it is a draft.
 */
export async function materialOfFile(
  call: Call,
  etag: string,
  ownerGid: number,
): Promise<ReadMaterial | undefined> {
  const { db, uid, files } = call
  const found = findByEtag(db, uid, etag, ownerGid)
  const own = found.find(isEditable)
  const stored = own ? undefined : findUpload(db, etag, uid)
  if (!stored) return own ?? found[0]

  // He may have left the group since.
  const upload = { ...stored, groupId: uploadGroupId(db, uid, stored.groupId) }
  const pageTotal = await countUploadedPages(files, upload)
  const known = findByEtag(db, uid, etag, upload.groupId).find(isEditable)
  return known ?? findMaterial(db, uid, createMaterial(db, { ...fromUpload(db, upload), pageTotal }))
}

const countUploadedPages = async (files: FileStore, { name, key, pageTotal }: Upload) =>
  isDesign(name) ? countPages((await readDesign(files, key)) ?? '') : pageTotal

function fromUpload(db: Database, { uid, groupId, name, etag, key, size, cover }: Upload) {
  return {
    ownerGid: groupId,
    managerUid: groupId ? findGroup(db, groupId)!.ownerId : uid,
    creator: uid,
    name,
    etag,
    key,
    size,
    cover: cover ? `/oss/${cover}` : '',
    status: DEFAULT.value(),
  }
}

/** A file that was uploaded to replace another one takes its place in the material. */
export async function replaceFile(db: Database, files: FileStore, upload: Upload) {
  const { uid, editEtag, etag, key, size } = upload
  if (!editEtag) return
  const pageTotal = await countUploadedPages(files, upload)
  const material = findByEtag(db, uid, editEtag).find(isEditable)
  if (!material) return
  const isShown = material.status === DISPLAY.value() || material.status === CONVERTED.value()
  saveMaterial(db, material.id, {
    etag,
    key,
    size,
    pageTotal,
    ...(isShown && { status: shownStatus({ name: material.name, pageTotal }) }),
  })
}
