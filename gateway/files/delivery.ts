import { createHash } from 'node:crypto'
import { relative } from 'node:path'
import fastifyStatic from '@fastify/static'
import type { Database } from 'better-sqlite3'
import type { FastifyInstance } from 'fastify'
import { isDemoFile, makeDemoFile } from '../demo/files'
import { Failure } from '../failure'
import { findUpload, findUploadByKey } from '../store/uploads'
import { drawPage } from './documents'
import type { FileStore } from './FileStore'
import { isVideo, typeOf } from './mediaTypes'
import { formatOf, processPicture, readSteps, type Step } from './pictures'

const day = 24 * 60 * 60

/** Only what can hold no markup is shown without a sandbox, which a PDF would not be shown in. */
const isPassive = (type: string) => /^(image\/(?!svg)|video|audio|application\/(pdf|octet-stream))/.test(type)
export const sandbox = "sandbox; script-src 'none'"

const notFound = () => new Failure('文件不存在', '404')

/** Gives out files, for everybody who knows their address. */
export function serveDelivery(server: FastifyInstance, db: Database, store: FileStore) {
  server.register(fastifyStatic, { serve: false, root: store.folder })

  for (const prefix of ['/oss/', '/oss-origin/']) {
    server.get(`${prefix}*`, async (request, reply) => {
      const { key, steps } = readAddress(request.url.slice(prefix.length))
      const { path, type } = steps.length ? await findPicture(key, steps) : await findFile(key)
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

  async function findFile(key: string) {
    const path = isDemoFile(key)
      ? await store.make(`fixed/${key}`, (path) => makeDemoFile(key, path))
      : ((await findPage(key)) ?? (await store.find(key)))
    if (!path) throw notFound()
    return { path, type: typeOf(key) }
  }

  async function findPage(key: string) {
    const [, etag, number] = /^view\/([0-9a-f]{32})\/(\d{1,6})\.png$/.exec(key) ?? []
    const document = etag && findUpload(db, etag)
    if (!document) return undefined
    const page = Number(number)
    if (page < 1 || page > (document.pageTotal ?? 0)) return undefined
    const source = await store.find(document.key)
    return store
      .make(`view/${etag}/${page}.png`, (path) => drawPage(source!, page, path))
      .catch(() => undefined)
  }

  async function findPicture(key: string, steps: Step[]) {
    const source = isVideo(key) ? (findUploadByKey(db, key)?.cover ?? 'common/img/video_cover.jpg') : key
    const { path } = await findFile(source)
    const format = formatOf(source, steps)
    const name = createHash('sha256')
      .update(JSON.stringify([source, steps]))
      .digest('hex')
    const made = store.make(`pictures/${name}`, (target) => processPicture(path, steps, format, target))
    return { path: await made.catch(() => Promise.reject(notFound())), type: `image/${format}` }
  }
}

/** Behind the key an address may carry several suffixes, a second "?" included. */
function readAddress(address: string) {
  let text: string
  try {
    text = decodeURIComponent(address)
  } catch {
    throw notFound()
  }
  const [path, ...queries] = text.split(/[?&]/)
  const [key, ...styles] = path.split(/(?=[!@])/)
  return { key, steps: readSteps([...styles, ...queries]) }
}
