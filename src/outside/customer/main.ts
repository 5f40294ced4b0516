import { installComponents } from '@/components'
import '@/components/styles'
import { createApp } from 'vue'
import { apiDomains, appKey } from '@/config/gateway'
import config from '@/config/registry'
import constants from '@/constants'
import { GatewayClient } from '@/framework/GatewayClient'
import { installProgram } from '@/framework/install'
import { createRegistry, type ServiceRegistry, type UtilRegistry } from '@/framework/registries'
import { UserService } from '@/services/UserService'
import { BrowserLogger } from '@/trace/BrowserLogger'
import { Dates } from '@/utils/Dates'
import { File } from '@/utils/File'
import { Helper } from '@/utils/Helper'
import { Images } from '@/utils/Images'
import { SpmUtils } from '@/utils/SpmUtils'
import { UI } from '@/utils/UI'
import CustomerPage from './CustomerPage.vue'
import { GuestContext } from './GuestContext'
import { GuestMaterialService } from './GuestMaterialService'

const context = new GuestContext()
const request = new GatewayClient({
  appKey,
  apiDomains,
  getTimeout: 30_000,
  spreadStyle: 'camel',
  emptyError: { errorCode: -1, errorMessage: '未知错误' },
})

// All that reading needs.
const service = createRegistry({ material: GuestMaterialService, user: UserService })
const util = createRegistry({
  dates: Dates,
  file: File,
  helper: Helper,
  image: Images,
  spm: SpmUtils,
  ui: UI,
})

const app = createApp(CustomerPage)
installProgram(app, {
  registries: {
    service: service as Partial<ServiceRegistry> as ServiceRegistry,
    util: util as Partial<UtilRegistry> as UtilRegistry,
    const: constants,
    config,
    context,
    storage: context,
    request,
  },
  // There is one page, and nothing on it leads to another.
  pages: {
    readParams: () => undefined,
    canOpen: () => false,
    open: async () => {},
    ask: async () => undefined,
    close: () => {},
  },
  createTrace: () =>
    BrowserLogger.singleton({
      pid: config.system.tracePid,
      imgUrl: config.url.traceUrl,
      uid: `uid_${context.userId()}`,
      disableHook: true,
      autoSendPv: false,
      sendResource: false,
    }),
})
installComponents('main')
app.mount('#app')
