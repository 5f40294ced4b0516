import { join } from 'node:path'
import fastifyMultipart from '@fastify/multipart'
import type { Database } from 'better-sqlite3'
import type { FastifyInstance } from 'fastify'
import { failed } from '../calls'
import { Failure } from '../failure'
import { serveCoverUpload } from './coverUpload'
import { serveDelivery } from './delivery'
import { FileStore } from './FileStore'
import { serveObjectUpload } from './objectUpload'
import { serveVideoService } from './videoService'

/** Takes the files of the users and gives them out. */
export function serveFiles(server: FastifyInstance, db: Database, dataFolder: string, uploadLimit: number) {
  const store = new FileStore(join(dataFolder, 'files'), uploadLimit)

  server.register(async (files) => {
    await files.register(fastifyMultipart)
    files.addContentTypeParser('*', async (_request: unknown, content: unknown) => content)

    // An answer may be there before the upload has ended. Unless the rest is read, the sender never sees it.
    files.addHook('onSend', async (request) => void request.raw.unpipe().resume())

    files.setErrorHandler((error, request, reply) => {
      const { code, name, statusCode } = error as Failure & { statusCode?: number }
      if (error instanceof Failure) return reply.code(Number(code)).send(failed(error))
      if (statusCode && statusCode < 500)
        return reply.code(statusCode).send(failed(new Failure('请求格式有误')))
      // Whoever asked has gone, as videos do when they are closed.
      if (code === 'ERR_STREAM_PREMATURE_CLOSE' || name === 'AbortError') return
      console.error(`${request.method} ${request.routeOptions.url} failed:`, (error as Error).stack)
      return reply.code(500).send(failed(new Failure('系统繁忙，请稍后再试', '500')))
    })

    serveObjectUpload(files, db, store)
    serveCoverUpload(files, db, store)
    serveVideoService(files, db, store)
    serveDelivery(files, db, store)
  })
  return store
}
