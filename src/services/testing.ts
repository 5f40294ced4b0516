import { vi } from 'vitest'
import constants from '@/constants'
import config from '@/config/registry'
import { GatewayClient } from '@/framework/GatewayClient'
import { type Registries, registries } from '@/framework/registries'
import { SessionContext } from '@/framework/SessionContext'
import service from '.'

type Answer = object | ((params: Record<string, string>) => object)

/**
 * The registries of the main app in front of a gateway that answers what a test tells it to. The test
 * needs a DOM. `util` holds just what the test gives.
 */
export function fakeGateway(util: Partial<Record<keyof Registries['util'], unknown>> = {}) {
  const calls: { method: string; params: Record<string, unknown> }[] = []
  let answer: Answer = { success: true }
  localStorage.clear()
  const context = installRegistries(config)
  registries.util = { native: { changeGroup() {}, refreshUser: async () => undefined }, ...util } as never

  vi.stubGlobal('fetch', async (url: string, { body }: RequestInit) => {
    const query = body ? new URLSearchParams(String(body)) : new URL(url).searchParams
    const {
      method = new URL(url).pathname,
      app_key: _key,
      format: _format,
      session: _session,
      ...params
    } = Object.fromEntries(query)
    calls.push({ method, params: readTexts(params) })
    return Response.json(typeof answer === 'function' ? answer(params) : answer)
  })
  return {
    context,
    /** The calls since the last look, each with the parameters of its own. Records sent as JSON text are read. */
    sent: () => calls.splice(0).map(({ method, params }) => [method, params] as const),
    answer(next: Answer) {
      answer = next
    },
  }
}

function readTexts(params: Record<string, string>): Record<string, unknown> {
  const read = (text: string) => (/^[[{]/.test(text) ? (JSON.parse(text) as unknown) : text)
  return Object.fromEntries(Object.entries(params).map(([name, text]) => [name, read(text)]))
}

/** The registries of the main app in front of the local gateway with its demo data. The test needs a DOM. */
export async function localGateway() {
  const { startTestGateway } = await import('../../gateway/testing')
  const gateway = await startTestGateway()
  // On the gateway's own origin the cookie travels that names the current group.
  const { happyDOM } = window as unknown as { happyDOM: { setURL(url: string): void } }
  happyDOM.setURL(gateway.address)
  const api = `${gateway.address}/gateway/api`
  const url = {
    ...config.url,
    ...{ serviceUrl: api, basic: api, tp: api, th: api, service: api },
    uploadService: gateway.address,
    designerUploadService: gateway.address,
    traceUrl: `${gateway.address}/r.png?`,
  }
  const context = installRegistries({ ...config, url })
  registries.util = (await import('@/utils')).default

  return {
    close: gateway.close,
    dataFolder: gateway.dataFolder,
    /** Signs somebody in, into the group of this name or into the one in which the app starts. */
    async enter(mobile: string, groupName?: string) {
      localStorage.clear()
      await service.user.login(mobile, gateway.password)
      context.user(await service.user.get())
      const groups = await service.userGroup.getAllRootGroupList()
      const named = groups.find((group) => group.groupName === groupName)
      if (groupName && !named) throw new Error(`${mobile} does not belong to ${groupName}`)
      const { id } = await service.userGroup.getDefaultGroup()
      context.setCurrentGroup(named ?? groups.find((group) => group.id === id) ?? groups[0])
    },
  }
}

function installRegistries(config: Registries['config']): SessionContext {
  const context = new SessionContext()
  const request = new GatewayClient({
    appKey: '',
    apiDomains: [],
    getTimeout: 30_000,
    spreadStyle: 'camel',
    emptyError: {},
  })
  Object.assign(registries, { config, const: constants, context, request, service, storage: context })
  return context
}
