import type { Database } from 'better-sqlite3'
import { RepositoryTagConstant } from '@/constants/RepositoryTagConstant'
import { Failure } from '../failure'
import type { FileStore } from '../files/FileStore'
import { isVideo } from '../files/mediaTypes'
import { libraryTile, makeCopy, readCameraTime } from '../files/pictures'
import { addMedia, libraryOf, type MediaTag, picture, video } from '../store/mediaRecords'
import type { NewUpload } from '../store/uploads'
import { canFill } from './rights'

const { CUSTOM } = RepositoryTagConstant.Type

type Fields = Record<string, string>

const isWanted = ({ isSaveToResource }: Fields) => isSaveToResource === '1'
/** Everything else only passes on its way into a cover or a design. */
export const isMeant = (fields: Fields) => isWanted(fields) && fields.isForLibrary === '1'

/** Whoever fills a library hears that he may not; a cover or the picture of a design is stored all the same. */
export function checkFilling(db: Database, uid: number, groupId: number, isForLibrary: boolean) {
  if (isForLibrary && !canFill({ db, uid }, groupId)) throw new Failure('没有上传到共享空间的权限', '403')
}

/** Puts a stored upload into the library of the group, or of the user, as far as it is wanted and allowed there. */
export async function fileUpload(db: Database, store: FileStore, upload: NewUpload & { digest: string }) {
  const { uid, groupId, etag, digest, key, cover = null, duration = null, fields = {} } = upload
  if (!isWanted(fields) || !canFill({ db, uid }, groupId)) return
  const path = (await store.find(key))!
  const shown = isVideo(key) ? cover : key
  // Whoever looks at the library next is not to wait for it.
  if (shown) await makeCopy(store, (await store.find(shown))!, shown, libraryTile).catch(() => {})

  const words = new Set((fields.tag ?? '').split(',').map((word) => word.trim()))
  words.delete('')
  addMedia(db, {
    library: libraryOf(groupId, uid),
    type: isVideo(key) ? video : picture,
    etag,
    digest,
    key,
    cover,
    duration,
    creator: uid,
    nativeDate: (await dateTaken(path)) ?? readDate(fields.fileDate) ?? Date.now(),
    isMeant: isMeant(fields),
    tags: [...words].map((word): MediaTag => [CUSTOM.value(), word]),
  })
}

/** Cameras write the time of the place, as a rule without its zone. */
async function dateTaken(path: string): Promise<number | undefined> {
  const taken = await readCameraTime(path)
  return taken && readDate(String(Date.parse(taken.time + (taken.zone ?? ''))))
}

/** A camera without a set clock, or a sender that tells nonsense, must not put a picture beyond all others. */
function readDate(text = ''): number | undefined {
  const date = Number(text)
  const day = 24 * 60 * 60 * 1000
  return Number.isInteger(date) && date > 0 && date < Date.now() + day ? date : undefined
}
