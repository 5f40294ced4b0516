/*
 * Takes in a picture or video from a signed-in caller and answers the key under which it is kept.
 * The form is read first, then the group and the type of the content are settled, and after that
 * the file is moved, recorded and handed to fileUpload. Once the form is read, it goes to
 * dropFiles whether the rest succeeds or fails.
 */
import type { Database } from 'better-sqlite3'
import type { FastifyInstance } from 'fastify'
import { envelope, readParams, signedIn } from '../calls'
import { Failure } from '../failure'
import { checkFilling, fileUpload, isMeant } from '../library/uploads'
import { recordUpload, uploadGroupId } from '../store/uploads'
import { detectMedia } from './detectMedia'
import type { FileStore } from './FileStore'
import { dropFiles, readForm } from './forms'

/** Pictures and videos that need no policy: covers, portraits, what a page is made of. */
export function serveCoverUpload(server: FastifyInstance, db: Database, store: FileStore) {
  server.post('/drovane/file/upload/cover', (request) =>
    envelope('cover upload', readParams(request), async () => {
      const { uid, currentGroup } = signedIn(request, db)
      const form = await readForm(request, store, uid)
      try {
        const { file } = form.files
        if (!file) throw new Failure('缺少文件')
        const groupId = uploadGroupId(db, uid, currentGroup, form.fields)
        checkFilling(db, uid, groupId, isMeant(form.fields))
        const extension = await detectMedia(file.path)
        if (!extension) throw new Failure('只能上传图片和视频')

        // Anything but 'material' falls back to 'cover', so the sender's own text never becomes
        // part of the key.
        const folder = form.fields.folder === 'material' ? 'material' : 'cover'
        const key = `${folder}/${uid}/${file.md5}.${extension}`
        await store.keep(file.path, key)
        const upload = {
          uid,
          groupId,
          name: file.name || `${file.md5}.${extension}`,
          etag: file.md5,
          key,
          size: file.size,
          fields: form.fields,
        }
        // The file has been moved by now, so a failed move leaves no record.
        recordUpload(db, upload)
        await fileUpload(db, store, { ...upload, digest: file.md5 })
        return { data: key }
      } finally {
        await dropFiles(form, store)
      }
    }),
  )
}
