import type { Database } from 'better-sqlite3'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { firstPageOf } from '../addresses'
import type { Call } from '../calls'
import type { FileStore } from '../files/FileStore'
import { findGroup } from '../store/groups'
import { createMaterial, findByEtag, findMaterial, type ReadMaterial, saveMaterial } from '../store/materials'
import { findUpload, type NewUpload, type Upload, uploadGroupId } from '../store/uploads'
import { shownStatus } from './changes'
import { countDesignPages, findDesign } from './designs'
import { isDesign } from './names'
import { changedMeanwhile } from './replaced'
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

export async function countUploadedPages(files: FileStore, { name, key, pageTotal = null }: NewUpload) {
  if (!isDesign(name)) return pageTotal
  const path = await findDesign(files, key)
  return path ? countDesignPages(path) : 0
}

function fromUpload(db: Database, { uid, groupId, name, etag, key, size, cover, pageTotal }: Upload) {
  return {
    ownerGid: groupId,
    managerUid: groupId ? findGroup(db, groupId)!.ownerId : uid,
    creator: uid,
    name,
    etag,
    key,
    size,
    cover: cover ? `/oss/${cover}` : firstPicture({ etag, pageTotal }),
    status: DEFAULT.value(),
  }
}

const firstPicture = ({ etag, pageTotal }: Pick<NewUpload, 'etag' | 'pageTotal'>) =>
  pageTotal ? firstPageOf(etag) : ''

/** Which material a file is to replace the file of, and the etag that this one had. */
export interface Replaced {
  id: number
  etag: string
}

/** Puts an uploaded file into the place of the one that it was made from. */
export function replaceFile(db: Database, upload: NewUpload, replaced: Replaced) {
  const { uid, etag, key, size, pageTotal = null } = upload
  const material = findMaterial(db, uid, replaced.id)
  if (!material || !isEditable(material) || ![replaced.etag, etag].includes(material.etag))
    throw changedMeanwhile()
  const isShown = material.status === DISPLAY.value() || material.status === CONVERTED.value()
  saveMaterial(db, material.id, {
    etag,
    key,
    size,
    pageTotal,
    // It must not go on showing a page of the former file.
    ...(material.cover.includes(replaced.etag) && { cover: firstPicture(upload) }),
    ...(isShown && { status: shownStatus({ name: material.name, pageTotal }) }),
  })
}
