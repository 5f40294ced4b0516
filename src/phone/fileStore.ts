import { openDatabase } from './database'
import { fileRecord, lastSegment, type StoredFile } from './files'

/** The file as it is stored. */
export async function lookUp(path: string): Promise<StoredFile | undefined> {
  return (await openDatabase()).get('files', path)
}

/** The paths of all files below a folder, which ends in "/". */
export async function listFolder(folder: string): Promise<string[]> {
  return (await openDatabase()).getAllKeys('files', IDBKeyRange.bound(folder, `${folder}\uffff`))
}

/**
 * Puts a new content in the place of the given revision, or without one of no file. Resolves with its own
 * revision, or with nothing when another tab was faster: then that tab's content stays.
 */
export async function replaceFile(
  path: string,
  content: Blob,
  revision?: string,
): Promise<string | undefined> {
  const { store, done } = (await openDatabase()).transaction('files', 'readwrite')
  const isPresent = (await store.get(path))?.revision === revision
  const replacement = fileRecord(path, lastSegment(path), content)
  await Promise.all([isPresent && store.put(replacement), done])
  return isPresent ? replacement.revision : undefined
}
