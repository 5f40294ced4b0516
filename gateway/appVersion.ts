import type { FastifyInstance } from 'fastify'
import { originOf, queryOf } from './calls'

interface Version {
  name: string
  code: number
}

/** Tells an app that has been open for long, or was installed, whether a newer one is served here by now. */
export function serveAppVersion(server: FastifyInstance) {
  server.get('/mobile/halvern/main/updateInfo', async (request) => {
    const latest = await servedVersion()
    if (!latest || !(latest.code > Number.parseInt(queryOf(request).get('code') ?? '')))
      return { status: false }
    return {
      status: true,
      type: 'appUpdate',
      title: '发现新版本',
      note: `${latest.name} 版已发布，更新后即可使用`,
      url: `${originOf(request)}/`,
    }
  })

  server.get('/drovane-rs/common/app/version', async () => {
    const latest = await servedVersion()
    return { success: true, data: latest ? { app_version: latest.name, app_os: 'ios,android' } : {} }
  })

  /** The build may be replaced while the gateway runs. */
  async function servedVersion(): Promise<Version | undefined> {
    const { statusCode, body } = await server.inject('/manifest.json')
    return statusCode === 200 ? JSON.parse(body).version : undefined
  }
}
