/*
 * Receives the text of a design over one POST route and stores it as a new material or as the new
 * content of an existing one. The sender is checked before a large body is read, then again with
 * the parsed parameters. An etag among these decides which of the two happens, and the answer is
 * the material's id or what createMaterial returns.
 */
import type { Database } from 'better-sqlite3'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { answerUnreadable, envelope, failed, originOf, readParams, signedIn, waysOf } from '../calls'
import { Failure } from '../failure'
import type { FileStore } from '../files/FileStore'
import { UnderWay } from '../files/UnderWay'
import { readChanges } from './changes'
import { keepDesign, largestDesign } from './designs'
import { keepExtension } from './names'
import { replacedMaterial } from './replaced'
import { ownerOf } from './rights'
import { createMaterial, saveMaterial } from '../store/materials'

const { VIEW_LIVE } = MaterialConstants.Attribute

const designs = new UnderWay(5)
/** In bytes; so much the other calls take from anybody, too. */
const largestFromStrangers = 1024 * 1024

/** Takes the text of a designed material, a new one or one that is saved again. */
export function serveDesignUpload(server: FastifyInstance, db: Database, files: FileStore) {
  /** A large body is taken only when the address tells who sends it. */
  async function checkSender(request: FastifyRequest, reply: FastifyReply) {
    // Without a Content-Length the number is NaN and the comparison false, so a body of unknown
    // size needs a signed-in sender too.
    if (Number(request.headers['content-length']) <= largestFromStrangers) return
    try {
      const { uid } = signedIn(request, db)
      // What enter returns runs when the response closes, so a broken connection ends the count
      // for this user as well.
      reply.raw.once('close', designs.enter(String(uid)))
    } catch (error) {
      return reply.send(failed(error as Failure))
    }
  }

  const options = { bodyLimit: largestDesign, errorHandler: answerUnreadable, onRequest: checkSender }
  server.post('/drovane/file/gen/material', options, (request) => {
    const params = readParams(request)
    return envelope('design upload', params, async () => {
      const caller = signedIn(request, db, params)
      const call = { db, files, params, ...waysOf(request), ...caller }
      const name = params.name('name')
      const changes = readChanges(params, originOf(request))
      // A live material may start without any page.
      const isLive = VIEW_LIVE.isAttrIn(changes.attribute)
      // A live material sent without content is stored as "[]", an empty list; any other is
      // refused below.
      const content = params.changedText('content', largestDesign) ?? (isLive ? '[]' : undefined)
      if (content === undefined) throw new Failure('缺少参数 content')
      const etag = params.text('etag', undefined)
      // Ownership is settled before keepDesign, so a failure here leaves no file behind.
      const owner = etag ? undefined : ownerOf(call, 'owner_gid')

      const design = await keepDesign(files, caller.uid, content)
      if (owner) {
        const made = { ...changes, ...design, ...owner, creator: caller.uid }
        // A title "v1.2" is saved as "v1.2.ol", which marks the material as a design.
        return { data: createMaterial(db, { ...made, name: keepExtension(name, '.ol') }) }
      }
      const material = replacedMaterial(call, { etag: etag!, name, newEtag: design.etag })
      // Of the changes only a new cover is saved here, beside the new etag, key, size and page
      // total.
      saveMaterial(db, material.id, { ...design, ...(changes.cover && { cover: changes.cover }) })
      return { data: material.id }
    })
  })
}
