import { createHash } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { relative } from 'node:path'
import fastifyStatic from '@fastify/static'
import type { Database } from 'better-sqlite3'
import type { FastifyInstance } from 'fastify'
import { isDemoFile, makeDemoFile } from '../demo/files'
import { Failure } from '../failure'
import { noteDigest } from '../store/mediaRecords'
import { findUpload, findUploadByKey } from '../store/uploads'
import { drawPage } from './documents'
import type { FileStore } from './FileStore'
import { isVideo, typeOf } from './mediaTypes'
import { copyName, formatOf, makeCopy, readSteps, type Step } from './pictures'
import { Turns } from './Turns'

const day = 24 * 60 * 60

/** Only what can hold no markup is shown without a sandbox, which a PDF would not be shown in. */
const isPassive = (type: string) => /^(image\/(?!svg)|video|audio|application\/(pdf|octet-stream))/.test(type)
export const sandbox = "sandbox; script-src 'none'"

/** Each takes a whole processor for a moment, and the gateway has other work. */
const demoFiles = new Turns(4)

/** The app asks for a few steps at most. */
const mostSteps = 20
const longestAddress = 4000

const notFound = () => new Failure('文件不存在', '404')

/** Gives out files, for everybody who knows their address. */
export function serveDelivery(server: FastifyInstance, db: Database, store: FileStore) {
  server.register(fastifyStatic, { serve: false, root: store.folder })

  for (const prefix of ['/oss/', '/oss-origin/']) {
    server.get(`${prefix}*`, async (request, reply) => {
      const { key, steps } = readAddress(request.url.slice(prefix.length))
      const leaving = new AbortController()
      reply.raw.once('close', () => leaving.abort())
      const { path, type } = await (steps.length
        ? findPicture(key, steps, leaving.signal)
        : findFile(key, leaving.signal))
      reply.headers({
        'Content-Type': type,
        // The key of an uploaded file holds its MD5 or an id of its own, so its content never changes.
        'Cache-Control': isDemoFile(key)
          ? `public, max-age=${day}`
          : `public, max-age=${365 * day}, immutable`,
        'Access-Control-Allow-Origin': '*',
        'X-Content-Type-Options': 'nosniff',
        ...(!isPassive(type) && { 'Content-Security-Policy': sandbox }),
      })
      return reply.sendFile(relative(store.folder, path), store.folder, {
        contentType: false,
        cacheControl: false,
      })
    })
  }

  async function findFile(key: string, caller: AbortSignal) {
    const path = isDemoFile(key)
      ? await store.make(
          `fixed/${key}`,
          (path, left) => demoFiles.take(() => drawDemoFile(key, path), left),
          caller,
        )
      : ((await findPage(key, caller)) ?? (await store.find(key)))
    if (!path) throw notFound()
    return { path, type: typeOf(key) }
  }

  /** Whoever brings a picture back has fetched it here before. */
  async function drawDemoFile(key: string, path: string) {
    await makeDemoFile(key, path)
    noteDigest(
      db,
      key,
      createHash('md5')
        .update(await readFile(path))
        .digest('hex'),
    )
  }

  async function findPage(key: string, caller: AbortSignal) {
    const [, etag, number] = /^view\/([0-9a-f]{32})\/(\d{1,6})\.png$/.exec(key) ?? []
    const document = etag && findUpload(db, etag)
    if (!document) return undefined
    const page = Number(number)
    if (page < 1 || page > (document.pageTotal ?? 0)) return undefined
    const source = await store.find(document.key)
    return store
      .make(`view/${etag}/${page}.png`, (path, left) => drawPage(source!, page, path, left), caller)
      .catch(() => undefined)
  }

  async function findPicture(key: string, steps: Step[], caller: AbortSignal) {
    const source = isVideo(key) ? (findUploadByKey(db, key)?.cover ?? 'common/img/video_cover.jpg') : key
    const type = `image/${formatOf(source, steps)}`
    const made = await store.findMade(copyName(source, steps))
    if (made) return { path: made, type }

    const make = async () => makeCopy(store, (await findFile(source, caller)).path, source, steps, caller)
    return { path: await make().catch(() => Promise.reject(notFound())), type }
  }
}

/** Behind the key an address may carry several suffixes, a second "?" included. */
function readAddress(address: string) {
  if (address.length > longestAddress) throw notFound()
  let text: string
  try {
    text = decodeURIComponent(address)
  } catch {
    throw notFound()
  }
  const [path, ...queries] = text.split(/[?&]/)
  const [key, ...styles] = path.split(/(?=[!@])/)
  const suffixes = [...styles, ...queries]
  if (suffixes.join('/').split('/').length > mostSteps) throw notFound()
  return { key, steps: readSteps(suffixes) }
}
