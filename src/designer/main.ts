import { installComponents } from '@/components'
import { $loading } from '@/components/overlays/loading'
import '@/components/styles'
import { createApp } from 'vue'
import { apiDomains, appKey } from '@/config/gateway'
import { designerConfig as config } from '@/config/registry'
import { designerConstants } from '@/constants'
import { bus } from '@/framework/bus'
import { errorText } from '@/framework/errorText'
import { GatewayClient } from '@/framework/GatewayClient'
import { installMembers, installRegistries } from '@/framework/install'
import { LocalStorage } from '@/framework/LocalStorage'
import { pageMethods, pageValues } from '@/framework/pageMembers'
import type { Registries } from '@/framework/registries'
import { designerStore } from '@/phone/keyValueStore'
import { choosePlatform, watchSystemInfo } from '@/phone/systemInfo'
import service from './services'
import { NativeLoader } from '@/utils/NativeLoader'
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
const goBack = () => util.native.close()
installMembers(app, {
  EventBus: bus,
  goBack,
  leavePage: goBack,
  callEvent: pageMethods.callEvent,
  errorText,
  $loading,
})
installMembers(app, pageValues(watchSystemInfo()))
installMembers(app, { $phone: { choosePlatform } })
installComponents('designer')
new NativeLoader()
app.mount('#app')
