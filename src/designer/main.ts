import '@/components/styles'
import { createApp } from 'vue'
import { apiDomains, appKey } from '@/config/gateway'
import { designerConfig as config } from '@/config/registry'
import { designerConstants } from '@/constants'
import { bus } from '@/framework/bus'
import { GatewayClient } from '@/framework/GatewayClient'
import { installMembers, installRegistries } from '@/framework/install'
import { LocalStorage } from '@/framework/LocalStorage'
import { pageValues } from '@/framework/pageMembers'
import type { Registries } from '@/framework/registries'
import { designerStore } from '@/phone/keyValueStore'
import { watchSystemInfo } from '@/phone/systemInfo'
import service from '@/services'
import App from './App.vue'
import { DesignerContext } from './DesignerContext'
import util from './utils'

const request = new GatewayClient({
  appKey,
  apiDomains,
  getTimeout: 10_000,
  postTimeout: 30_000,
  isUncached: true,
  emptyError: {},
  log: config.system.isDebug
    ? (name, isSuccess) => console.log(name, isSuccess ? 'ok' : 'failed')
    : undefined,
})

const app = createApp(App)
// The designer has fewer utilities and constants than the main app, whose registries give the types.
installRegistries(app, {
  service,
  util,
  const: designerConstants,
  config,
  context: new DesignerContext(),
  storage: new LocalStorage(designerStore),
  request,
} as unknown as Registries)
installMembers(app, { EventBus: bus, goBack: () => util.native.close() })
installMembers(app, pageValues(watchSystemInfo()))
app.mount('#app')
