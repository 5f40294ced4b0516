import type { Database } from 'better-sqlite3'
import type { FastifyInstance } from 'fastify'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { answerUnreadable, envelope, originOf, readParams, signedIn, waysOf } from '../calls'
import { Failure } from '../failure'
import type { FileStore } from '../files/FileStore'
import { readChanges } from './changes'
import { keepDesign } from './designs'
import { keepExtension } from './names'
import { replacedMaterial } from './replaced'
import { ownerOf } from './rights'
import { createMaterial, saveMaterial } from '../store/materials'

const { VIEW_LIVE } = MaterialConstants.Attribute

/** Takes the text of a designed material, a new one or one that is saved again. */
export function serveDesignUpload(server: FastifyInstance, db: Database, files: FileStore) {
  const options = { bodyLimit: 32 * 1024 * 1024, errorHandler: answerUnreadable }
  server.post('/drovane/file/gen/material', options, (request) => {
    const params = readParams(request)
    return envelope('design upload', params, async () => {
      const caller = signedIn(request, db, params)
      const call = { db, files, params, ...waysOf(request), ...caller }
      const name = params.name('name')
      const changes = readChanges(params, originOf(request))
      // A live material may start without any page.
      const isLive = VIEW_LIVE.isAttrIn(changes.attribute)
      const content = params.changedText('content') ?? (isLive ? '[]' : undefined)
      if (content === undefined) throw new Failure('缺少参数 content')
      const etag = params.text('etag', undefined)
      const owner = etag ? undefined : ownerOf(call, 'owner_gid')

      const design = await keepDesign(files, caller.uid, content)
      if (owner) {
        const made = { ...changes, ...design, ...owner, creator: caller.uid }
        return { data: createMaterial(db, { ...made, name: keepExtension(name, '.ol') }) }
      }
      const material = replacedMaterial(call, { etag: etag!, name, newEtag: design.etag })
      saveMaterial(db, material.id, { ...design, ...(changes.cover && { cover: changes.cover }) })
      return { data: material.id }
    })
  })
}
