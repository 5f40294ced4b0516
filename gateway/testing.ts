import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { digestPassword } from './passwords'
import { type GatewayOptions, startGateway } from './server'

/** A gateway of its own on a free port, with an empty data folder that goes when it is closed. */
export async function startTestGateway(options: Partial<GatewayOptions> = {}) {
  const dataFolder = mkdtempSync(join(tmpdir(), 'gateway-'))
  const settings = { port: 0, dataFolder, demoPassword: 'demo-password', ...options }
  let gateway = await startGateway(settings)

  return {
    get address() {
      return gateway.address
    },
    dataFolder,
    /** Of all demo accounts. */
    password: settings.demoPassword,

    /** Answers the envelope. Records and lists among the parameters travel as JSON text, as the app sends them. */
    async call(method: string, params: Record<string, unknown> = {}, init?: RequestInit) {
      const query = new URLSearchParams({ method, session: 'no-session' })
      for (const [name, value] of Object.entries(params)) {
        query.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value))
      }
      const response = await fetch(`${gateway.address}/gateway/api?${query}`, init)
      // eslint-disable-next-line @typescript-eslint/no-explicit-any -- every method answers other records
      return (await response.json()) as any
    },

    /** Answers the session's token. */
    async signIn(mobile: string, password = settings.demoPassword): Promise<string> {
      const login = 'tamsel.drovane.spread.manage.passport.login'
      const answer = await this.call(login, { mobile, password: digestPassword(password) })
      if (!answer.success) throw new Error(answer.errorMessage)
      return answer.data.token
    },

    /** With the same data folder. */
    async restart(changed: Partial<GatewayOptions> = {}) {
      await gateway.close()
      gateway = await startGateway(Object.assign(settings, changed))
    },

    async close() {
      await gateway.close()
      rmSync(dataFolder, { recursive: true })
    },
  }
}
