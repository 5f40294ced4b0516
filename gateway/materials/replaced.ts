import type { Call } from '../calls'
import { Failure, noRight } from '../failure'
import { findByEtag, findMaterial, type ReadMaterial } from '../store/materials'
import { noteOpenedMaterial, openedMaterial } from '../store/sessions'
import { keepExtension } from './names'
import { isEditable } from './rights'

export const changedMeanwhile = () => new Failure('样册已被修改，请重新打开', '409')

/**
 * The material whose file, known by the etag it had when it was opened, is about to be replaced by another one. Two
 * can have the same content: then the name tells them apart, then which one this session opened last. Ends the call
 * when somebody else has replaced or deleted that one since.
 */
export function replacedMaterial(
  call: Pick<Call, 'db' | 'uid' | 'params'>,
  { etag, name, newEtag }: { etag: string; name: string; newEtag: string },
): ReadMaterial {
  const { db, uid, params } = call
  const session = params.text('session')
  const opened = openedMaterial(db, session)
  const meant = opened?.etag === etag ? findMaterial(db, uid, opened.id) : undefined
  const readable = findByEtag(db, uid, etag)
  const others = readable.filter((one) => one.id !== meant?.id && isEditable(one))
  const found = meant ? [meant, ...others] : others
  const material = found.find((one) => one.name === keepExtension(name, one.name)) ?? found[0]
  // Who sends the same again, because a later step failed, still knows the former etag alone.
  const isCurrent = material?.etag === etag || (material === meant && material?.etag === newEtag)
  if (!found.some(isEditable) && [...found, ...readable].some(({ ipermission }) => ipermission))
    throw noRight()
  if (!material || !isCurrent || !isEditable(material)) throw changedMeanwhile()
  noteOpenedMaterial(db, session, { id: material.id, etag })
  return material
}
