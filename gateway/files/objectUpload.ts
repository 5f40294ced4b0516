/*
 * Takes an upload in two requests. The first checks the announced name, hash and size and answers
 * with a signed grant. The second brings that grant back in a form with the file, whose bytes must
 * match it before the store keeps them and the database records them. The server notes nothing
 * down in between: the sender carries the grant.
 */
import type { Database } from 'better-sqlite3'
import type { FastifyInstance } from 'fastify'
import { envelope, originOf, readParams, signedIn } from '../calls'
import { Failure } from '../failure'
import { largestDesign } from '../materials/designs'
import { isDesign } from '../materials/names'
import { replacedMaterial } from '../materials/replaced'
import { countUploadedPages, type Replaced, replaceFile } from '../materials/uploads'
import { findSessionUser } from '../store/sessions'
import { recordUpload, uploadGroupId } from '../store/uploads'
import { countPages } from './documents'
import type { FileStore } from './FileStore'
import { dropFiles, readForm } from './forms'
import { readGrant, signGrant } from './grants'

/** What one upload may store. */
interface ObjectGrant {
  uid: number
  groupId: number
  name: string
  key: string
  etag: string
  size: number
  editEtag: string | null
  replaced?: Replaced
}

/** Files go to the object store under a policy, which names the very bytes that it lets in. */
export function serveObjectUpload(server: FastifyInstance, db: Database, store: FileStore) {
  server.post('/drovane/aliyun/oss/material/policy', (request) => {
    const params = readParams(request)
    return envelope('upload policy', params, () => {
      const { uid, currentGroup } = signedIn(request, db, params)
      const name = params.name('file')
      const etag = params.text('etag').toLowerCase()
      const size = params.integer('size')
      // Without a dot the whole name counts as the extension, so `README` gives a key ending in
      // `.README`. Its case is kept.
      const extension = name.slice(name.lastIndexOf('.') + 1)
      if (!/^[0-9a-f]{32}$/.test(etag)) throw new Failure('参数 etag 有误')
      if (size < 0) throw new Failure('参数 size 有误')
      if (!/^[a-z0-9]{1,20}$/i.test(extension)) throw new Failure('文件名的后缀只能由字母和数字组成')
      checkSize(size, isDesign(name) ? Math.min(largestDesign, store.uploadLimit) : store.uploadLimit)

      const dir = `material/${uid}/`
      const grant: ObjectGrant = {
        uid,
        groupId: uploadGroupId(db, uid, currentGroup),
        name,
        key: `${dir}${etag}.${extension}`,
        etag,
        size,
        editEtag: params.text('edit_etag', null),
      }
      if (grant.editEtag) {
        const material = replacedMaterial({ db, uid, params }, { etag: grant.editEtag, name, newEtag: etag })
        grant.replaced = { id: material.id, etag: material.etag }
      }
      // The form itself says too late who sends it.
      const sender = new URLSearchParams({ session: params.text('session') })
      const policy = {
        host: `${originOf(request)}/oss/?${sender}`,
        accessid: 'gateway',
        callback: 'record',
        dir,
      }
      // Only the grant is signed. Of the second form's fields, the handler below reads `policy`,
      // `signature` and `key`.
      return { data: { ...policy, ...signGrant(grant) } }
    })
  })

  server.post('/oss/', async (request) => {
    let grant: ObjectGrant | undefined
    // Decides only whose count the form falls under; the record takes its uid from the grant.
    const uid = findSessionUser(db, readParams(request).text('session', ''))
    // These three fields must come before the file in the form, as the check sees only what has
    // been read by then.
    const form = await readForm(request, store, uid, ({ policy, signature, key }) => {
      grant = readGrant<ObjectGrant>(policy, signature)
      if (key !== grant.key) throw new Failure('文件的存放位置与授权不符', '403')
      return grant.size
    })
    try {
      const { file } = form.files
      if (!grant || !file) throw new Failure('缺少文件')
      // The limit on receiving stops longer files only; a shorter one gets this far.
      if (file.size !== grant.size || file.md5 !== grant.etag) throw new Failure('文件内容与授权不符', '403')
      const { replaced } = grant
      const upload = { ...grant, pageTotal: await countPages(file.path) }
      // Kept before it is recorded, so a failure here leaves no record that lacks its file.
      await store.keep(file.path, grant.key)
      const pageTotal = await countUploadedPages(store, upload)
      // The transaction runs synchronously, so everything awaited is done before it.
      db.transaction(() => {
        recordUpload(db, upload)
        if (replaced) replaceFile(db, { ...upload, pageTotal }, replaced)
      })()
      return { success: true }
    } finally {
      await dropFiles(form, store)
    }
  })
}

export function checkSize(size: number, limit: number) {
  // A size equal to the limit passes. The message rounds down: 10,000,000 bytes read as 9MB.
  if (size > limit) throw new Failure(`文件不能超过${Math.floor(limit / 1024 / 1024)}MB`, '413')
}
