/*
 * Sets up and mounts a Vue app that consists of a single page. The caller brings the session
 * context, the services and perhaps some utilities; the gateway client, the configuration and a
 * small set of constants are added here. Everything is installed before the app is mounted,
 * because components may use the registries as soon as they are created.
 */
import { installComponents } from '@/components'
import '@/components/styles'
import { type Component, createApp } from 'vue'
import { apiDomains, appKey } from '@/config/gateway'
import config from '@/config/registry'
import { AuthorizeConstants } from '@/constants/AuthorizeConstants'
import { MaterialConstants } from '@/constants/MaterialConstants'
import { UserGroupConstants } from '@/constants/UserGroupConstants'
import { GatewayClient } from '@/framework/GatewayClient'
import { installProgram } from '@/framework/install'
import type { ConstRegistry, ServiceRegistry, UtilRegistry } from '@/framework/registries'
import type { SessionContext } from '@/framework/SessionContext'
import { LateReporter } from '@/trace/LateReporter'

interface Needs {
  context: SessionContext
  service: object
  /**
   * May be left out; the page then gets an empty registry.
   */
  util?: Partial<UtilRegistry>
}

/** Starts a web page that stands beside the app, with no more of the app's services and utilities than it needs. */
export function startPage(page: Component, { context, service, util = {} }: Needs): void {
  const request = new GatewayClient({
    appKey,
    apiDomains,
    getTimeout: 30_000,
    spreadStyle: 'camel',
    emptyError: { errorCode: -1, errorMessage: '未知错误' },
  })
  // Only these three groups of constants exist on such a page. A component that uses another one
  // needs it added here.
  const constants: Partial<ConstRegistry> = {
    authorize: AuthorizeConstants,
    material: MaterialConstants,
    userGroup: UserGroupConstants,
  }
  const app = createApp(page)
  // The casts below claim complete registries. A component that uses a member the page was not
  // given still compiles, and finds undefined when it runs.
  installProgram(app, {
    registries: {
      service: service as ServiceRegistry,
      util: util as UtilRegistry,
      const: constants as ConstRegistry,
      config,
      context,
      storage: context,
      request,
    },
    // There is one page, and nothing on it leads to another.
    pages: {
      // Shared components may still call these: no page counts as one that can be opened, open and
      // close do nothing, and ask answers undefined at once.
      readParams: () => undefined,
      canOpen: () => false,
      open: async () => {},
      ask: async () => undefined,
      close: () => {},
    },
    createTrace: () =>
      new LateReporter(async () => {
        // Imported within the callback, so the logger's code is not part of what the page loads
        // first.
        const { BrowserLogger } = await import('@/trace/BrowserLogger')
        // The uid is a string made at this moment: user 42 gives uid_42, and a change of user
        // afterwards does not alter it. The logger should therefore not be made before the context
        // knows its user.
        return BrowserLogger.singleton({
          pid: config.system.tracePid,
          imgUrl: config.url.traceUrl,
          uid: `uid_${context.userId()}`,
          disableHook: true,
          autoSendPv: false,
          sendResource: false,
        })
      }),
  })
  installComponents('main')
  app.mount('#app')
}
