import type { Database } from 'better-sqlite3'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { fullAddress } from './addresses'
import { Allowance } from './Allowance'
import { type Answer, type Call, envelope, readParams, waysOf } from './calls'
import { requiredEmail } from './emails'
import { Failure } from './failure'
import { sandbox } from './files/delivery'
import type { FileStore } from './files/FileStore'
import { favour } from './materials/readers'
import { readableMaterial } from './materials/rights'
import { requiredMobile } from './mobiles'
import type { Params } from './params'
import { userCard } from './records'
import { findAccount, saveProfile } from './store/accounts'
import { createGuest, removeIdleGuests } from './store/guests'
import { findFavourite } from './store/materialRelations'
import { countMaterials, findByEtag, findMaterial, type ReadMaterial } from './store/materials'
import { findGuest, startSession } from './store/sessions'

const { EXTRACT_MOBILE, EXTRACT_MAIL } = MaterialConstants.Attribute
const { PUBLIC, PROTECTED } = MaterialConstants.Scope

/** Everybody in an office has one address, and may open a link that went round. */
const newGuests = new Allowance(300, 1000)
const hour = 60 * 60 * 1000

/** Here a cover can be fetched without the address at which it lies. */
const coverPath = '/local/guest/cover/'

/** Nobody: he may read what any stranger may. */
const anybody = 0

/** For readers of shared links, who have no account: what they do besides reading. */
export function serveGuests(server: FastifyInstance, db: Database, files: FileStore) {
  const callOf = (request: FastifyRequest, params: Params, uid: number): Call => ({
    ...{ db, files, params, uid, isGuest: true },
    ...waysOf(request),
  })

  const tidy = () => removeIdleGuests(db, Date.now() - 24 * hour)
  tidy()
  const timer = setInterval(tidy, hour)
  server.addHook('onClose', () => clearInterval(timer))

  /** Answers the browser's own guest again, or a new one when there is something to read. */
  serve('/local/guest', (request, params) => {
    const call = callOf(request, params, anybody)
    const etag = params.text('etag', undefined)
    const id = etag ? findByEtag(db, anybody, etag)[0]?.id : params.integer('id')
    const material = readableMaterial(call, id ?? 0)

    const session = params.text('session', '')
    const known = findGuest(db, session)
    if (!known && !newGuests.take(call.from)) throw new Failure('访问的人太多，请稍后刷新页面', '429')
    const uid = known ?? createGuest(db)
    return { data: { id: material.id, uid, session: known ? session : startSession(db, uid) } }
  })

  /** Of somebody who publishes: what stands beside his materials. */
  serve('/local/guest/card', (_request, params) => {
    const managerUid = params.integer('uid')
    const published = { managerUid, scopes: [PUBLIC.value()] }
    if (!countMaterials(db, anybody, published).total) return {}
    const { uid, name, mobile, avatar } = userCard(findAccount(db, managerUid)!)
    return { data: { uid, name, mobile, avatar } }
  })

  /** He leaves the contact data for which a material asks. Nobody has proved them, so they stay with the guest. */
  serve('/local/guest/contact', (request, params) => {
    const uid = findGuest(db, params.text('session', ''))
    if (uid === undefined) throw new Failure('页面已失效，请刷新后重试')
    const call = callOf(request, params, uid)
    const material = readableMaterial(call, params.integer('id'))
    const account = findAccount(db, uid)!
    const asks = asksFor(material)
    db.transaction(() => {
      saveProfile(db, account, account.name, {
        ...account.profile,
        ...(asks.mobile && { contactPhone: [requiredMobile(params, 'mobile')] }),
        ...(asks.email && { contactEmail: [requiredEmail(params)] }),
      })
      favour(call, material)
    })()
    return { data: true }
  })

  server.get<{ Params: { id: string } }>(`${coverPath}:id`, async (request, reply) => {
    const material = findMaterial(db, anybody, Number(request.params.id))
    if (!material?.ipermission || !isStoredFile(material.cover)) return reply.code(404).send()
    // The owner may have named any file as the cover, also a film that would fill the memory.
    const url = request.url.replace(/^[^?]*/, () => material.cover)
    const picture = await server.inject({ url, payloadAsStream: true })
    reply.raw.once('close', () => picture.raw.res.destroy())
    return reply
      .code(picture.statusCode)
      .headers({
        'Content-Type': picture.headers['content-type'],
        'Content-Length': picture.headers['content-length'],
        'X-Content-Type-Options': 'nosniff',
        'Content-Security-Policy': sandbox,
      })
      .send(picture.stream())
  })

  function serve(url: string, work: (request: FastifyRequest, params: Params) => Answer) {
    server.post(url, (request, reply) => {
      reply.header('Cache-Control', 'no-store')
      const params = readParams(request)
      return envelope(url, params, () => work(request, params))
    })
  }
}

/** "/oss/../" leads elsewhere, and could lead back here without end. */
const isStoredFile = (address: string) =>
  address.startsWith('/oss/') && new URL(address, 'http://gateway').pathname.startsWith('/oss/')

function asksFor({ scope, attribute }: ReadMaterial) {
  const isConditional = scope === PROTECTED.value()
  return {
    mobile: isConditional && EXTRACT_MOBILE.isAttrIn(attribute),
    email: isConditional && EXTRACT_MAIL.isAttrIn(attribute),
  }
}

/** A guest who has left his data has the material among his favourites. */
export function isLockedFor({ db, uid, isGuest }: Call, material: ReadMaterial): boolean {
  const { mobile, email } = asksFor(material)
  return Boolean(isGuest) && (mobile || email) && !findFavourite(db, uid, material.id)
}

/** What may be seen of a material before its reader has left his contact data. */
export function lockedRecord(material: ReadMaterial, origin: string) {
  const { id, name, scope, attribute, ipermission, cover } = material
  // The first page of a document has an address that leads to all the others.
  const shown = isStoredFile(cover) ? `${coverPath}${id}` : cover
  return { id, name, scope, attribute, ipermission, cover: fullAddress(shown, origin) }
}
