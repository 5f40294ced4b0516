import type { Database } from 'better-sqlite3'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { queryOf } from './calls'
import { addVisits, type Visit, visitEvents } from './store/visits'

/** One transparent pixel. */
const picture = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64')

/** Of a stay that takes longer the app reports nothing, and a wrong clock is no reason to count less. */
const longestStay = 1_000_000

/**
 * The apps report here what is done with materials, without a session: good enough for figures, but no message and
 * no right may come of it.
 */
export function serveTraceCollector(server: FastifyInstance, db: Database) {
  server.register(async (collector) => {
    collector.addContentTypeParser(
      '*',
      { parseAs: 'string' },
      async (_request: unknown, body: string) => body,
    )

    const collect = (request: FastifyRequest, reply: FastifyReply) => {
      const query = queryOf(request)
      const visit = readVisit(query, typeof request.body === 'string' ? readJson(request.body) : {})
      if (visit) addVisits(db, [visit])
      return reply.headers({ 'Content-Type': 'image/gif', 'Cache-Control': 'no-store' }).send(picture)
    }
    collector.get('/r.png', collect)
    collector.post('/r.png', collect)
  })
}

function readVisit(query: URLSearchParams, body: Record<string, unknown>): Visit | undefined {
  const event = visitEvents.find((known) => query.get('event') === `orlith/material/${known}`)
  const visitor = query.get('uid') || query.get('sid')
  if (query.get('t') !== 'log' || !event || !visitor) return undefined

  const { key, sub_key, val, stay } = readJson(query.get('bizParams') ?? body.bizParams)
  const page = Number(sub_key ?? undefined)
  return {
    materialId: Number(key),
    event,
    visitor: visitor.slice(0, 100),
    page: Number.isSafeInteger(page) && page >= 0 ? page : undefined,
    duration: Math.round(Math.min(Math.max(Number(val) || 0, 0), longestStay)),
    stay: typeof stay === 'string' && stay ? stay.slice(0, 40) : undefined,
  }
}

function readJson(text: unknown): Record<string, unknown> {
  try {
    return Object(JSON.parse(String(text)))
  } catch {
    return {}
  }
}
