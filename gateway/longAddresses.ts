import type { Database } from 'better-sqlite3'
import type { FastifyInstance } from 'fastify'
import { failed, requireSession, tooLarge } from './calls'
import type { Failure } from './failure'
import { Params } from './params'

/**
 * Of all that comes before a body, in bytes. Calls travel in their address, where a text of 20,000 Chinese characters
 * takes 180,000. The longest brings two of them: a material with its group. A list of 10,000 ids takes 110,000.
 */
export const longestHead = 512 * 1024

/** Besides the calls of whoever is signed in, the longest is what the apps report of a material. */
const longestOfOthers = 64 * 1024

/** Leads to no file, and resolving each "../" in it could take minutes. */
export const endlessPath = /^[^?]{4000,}/

/** Everything else waits while one is read, so it gets a plain answer before that. */
export function refuseLongAddresses(server: FastifyInstance, db: Database) {
  // Here Node has given the request up, and there is no reply yet.
  server.server.prependListener('clientError', ({ code }: NodeJS.ErrnoException, socket) => {
    if (code !== 'HPE_HEADER_OVERFLOW' || !socket.writable) return
    const body = JSON.stringify(failed(tooLarge()))
    const head = [
      // With any other status the app would not read the message.
      'HTTP/1.1 200 OK',
      'Content-Type: application/json; charset=utf-8',
      `Content-Length: ${Buffer.byteLength(body)}`,
      'Cache-Control: no-store',
      'Connection: close',
    ]
    socket.write(`${head.join('\r\n')}\r\n\r\n${body}`)
    socket.destroy()
  })

  server.addHook('onRequest', async ({ url }, reply) => {
    if (url.length <= longestOfOthers) return
    // Whoever has to connect again for each leaves time for others.
    const refuse = (failure: Failure, status = 200) =>
      reply.code(status).header('Connection', 'close').send(failed(failure))
    if (!url.startsWith('/gateway/api?')) return refuse(tooLarge(), 414)
    const session = /[?&]session=([^&]*)/.exec(url)?.[1]
    try {
      requireSession({ db, params: new Params({ session }) })
    } catch (error) {
      return refuse(error as Failure)
    }
  })
}
