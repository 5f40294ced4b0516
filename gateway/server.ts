import { mkdirSync } from 'node:fs'
import type { RequestListener } from 'node:http'
import fastifyStatic from '@fastify/static'
import Fastify, { type FastifyInstance } from 'fastify'
import { serveAppVersion } from './appVersion'
import { readFields, serveCalls } from './calls'
import { fillDemo } from './demo/index'
import { serveDesignUpload } from './materials/designUpload'
import { serveDeviceSignIn } from './deviceSignIn'
import { serveEvents } from './events/index'
import { serveFiles } from './files/index'
import { serveGuests } from './guests'
import { endlessPath, longestHead, refuseLongAddresses } from './longAddresses'
import { methods } from './methods/index'
import { openDatabase } from './store/database'
import { serveTraceCollector } from './traceCollector'

export interface GatewayOptions {
  /** 0 takes any free port. */
  port: number
  host?: string
  dataFolder: string
  demoPassword: string
  /** Origins besides the gateway's own whose pages may call it. */
  allowedOrigins?: string[]
  /** Addresses and networks of proxies in front of the gateway, which tell it who calls and how. */
  proxies?: string[]
  /** Of one uploaded file, in bytes. */
  uploadLimit?: number
  /** In which days begin and cameras are read. Without one it is the machine's. */
  timeZone?: string
  /** Folder of the built app, or a handler for every request that the gateway has no answer to. */
  app?: string | RequestListener
}

/** A sender who falls silent has gone, in ms. What he has sent so far fills the memory. */
const longestSilence = 60_000

/** Links that the app hands out, and the pages that open them. */
const customerLink = /^\/open\/(h5|weixin|ostrane\/[^/?]+(\/proxy)?)\/?(?=\?|$)/
/** Pictures that the app fetches from the host of its static files. */
const staticPicture = /^\/(?=(common\/img|background)\/)/
const consoleLink = /^\/console\/?(?=\?|$)/

export async function startGateway(options: GatewayOptions) {
  const {
    port,
    host = '127.0.0.1',
    dataFolder,
    demoPassword,
    allowedOrigins = [],
    proxies = [],
    timeZone,
    app,
  } = options
  const { uploadLimit = 1024 ** 3 } = options
  // Every date of the process follows, on whatever machine it runs.
  if (timeZone) process.env.TZ = timeZone
  mkdirSync(dataFolder, { recursive: true, mode: 0o700 })
  const db = openDatabase(dataFolder)
  const server = Fastify({
    http: { maxHeaderSize: longestHead },
    bodyLimit: 1024 * 1024,
    // It would print addresses with their sessions.
    logger: false,
    trustProxy: proxies,
    // Browsers open spare connections, which would hold up the end.
    forceCloseConnections: true,
    // Each route reads its own: see `queryOf`. Doing it twice takes long for a text of a megabyte.
    routerOptions: { querystringParser: () => ({}) },
    rewriteUrl: ({ url = '' }) =>
      url
        .replace(endlessPath, '/endless')
        .replace(customerLink, '/open/index.html')
        .replace(consoleLink, '/console/index.html')
        .replace(staticPicture, '/oss/'),
  })
  server.addHook('onClose', () => void db.close())

  try {
    endSilence(server)
    readForms(server)
    allowOrigins(server, allowedOrigins)
    refuseLongAddresses(server, db)
    const files = serveFiles(server, db, dataFolder, uploadLimit)
    await fillDemo(db, demoPassword, files)
    serveCalls(server, db, files, methods)
    serveDesignUpload(server, db, files)
    serveTraceCollector(server, db)
    server.get('/quarrane/config/orlith.app.config.json', () => ({}))
    serveAppVersion(server)
    serveEvents(server, db)
    serveDeviceSignIn(server, db)
    serveGuests(server, db, files)
    if (app) serveApp(server, app)
    const address = await server.listen({ port, host })
    return { address, close: () => server.close() }
  } catch (error) {
    await server.close()
    throw error
  }
}

function endSilence(server: FastifyInstance) {
  server.addHook('onRequest', async ({ method, raw }) => {
    if (method === 'GET' || method === 'HEAD') return
    raw.setTimeout(longestSilence)
    raw.once('end', () => raw.setTimeout(0))
  })
}

function readForms(server: FastifyInstance) {
  server.removeAllContentTypeParsers()
  server.addContentTypeParser(
    'application/x-www-form-urlencoded',
    { parseAs: 'buffer' },
    async (_request: unknown, body: Buffer) => readFields(body),
  )
}

function allowOrigins(server: FastifyInstance, origins: string[]) {
  server.addHook('onRequest', async (request, reply) => {
    const { origin } = request.headers
    if (!origin || !origins.includes(origin)) return
    reply.headers({
      'Access-Control-Allow-Origin': origin,
      'Access-Control-Allow-Methods': 'GET, HEAD, POST, PUT',
      'Access-Control-Allow-Headers': 'Authorization',
      Vary: 'Origin',
    })
    if (request.method === 'OPTIONS') return reply.code(204).send()
  })
}

function serveApp(server: FastifyInstance, app: string | RequestListener) {
  if (typeof app === 'string') {
    server.register(fastifyStatic, {
      root: app,
      cacheControl: false,
      // The build has put them beside its files.
      preCompressed: true,
      setHeaders(response, path) {
        response.setHeader('Vary', 'Accept-Encoding')
        const isHashed = path.startsWith(`${app}/assets/`)
        response.setHeader('Cache-Control', isHashed ? 'public, max-age=31536000, immutable' : 'no-cache')
        protectPage(response)
      },
    })
    return
  }
  server.setNotFoundHandler((request, reply) => {
    reply.hijack()
    // The development server tells its pages of changes through a socket on a port of its own.
    protectPage(reply.raw, contentSecurityPolicy().replace('connect-src', 'connect-src ws:'))
    app(request.raw, reply.raw)
  })
}

/** Designed materials bring inline styles, and pictures, fonts and videos of any host; scripts are the app's own alone. */
const contentSecurityPolicy = () =>
  [
    "default-src 'self'",
    "script-src 'self' 'wasm-unsafe-eval'",
    "style-src 'self' 'unsafe-inline'",
    "img-src 'self' data: blob: http: https:",
    "media-src 'self' data: blob: http: https:",
    "connect-src 'self' data: blob: http: https:",
    "font-src 'self' data: http: https:",
    "object-src 'none'",
    "base-uri 'self'",
    "frame-ancestors 'self'",
    // The app may show figures of another site in a frame.
    `frame-src 'self' ${process.env.VITE_STATISTICS_URL ?? ''}`,
  ].join('; ')

function protectPage(
  response: { setHeader(name: string, value: string): unknown },
  policy = contentSecurityPolicy(),
) {
  response.setHeader('Content-Security-Policy', policy)
  response.setHeader('Referrer-Policy', 'no-referrer')
}
