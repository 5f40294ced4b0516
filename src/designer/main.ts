import { installComponents } from '@/components'
import '@/components/styles'
import './theme.css'
import { createApp } from 'vue'
import { apiDomains, appKey } from '@/config/gateway'
import { designerConfig as config } from '@/config/registry'
import { designerConstants } from '@/constants'
import { checkLogin } from '@/framework/directives'
import { GatewayClient } from '@/framework/GatewayClient'
import { bus } from '@/framework/bus'
import { installMembers, installProgram } from '@/framework/install'
import { hearMainApp, raiseInMainApp } from '@/framework/mainApp'
import { addMembers } from '@/framework/registries'
import { LocalStorage } from '@/framework/LocalStorage'
import { designerStore } from '@/phone/keyValueStore'
import { pageStack } from '@/phone/pages/pageStack'
import { LateReporter } from '@/trace/LateReporter'
import { NativeLoader } from '@/utils/NativeLoader'
import App from './App.vue'
import { DesignerContext } from './DesignerContext'
import { designerMembers } from './members'
import { pages } from './pages'
import { routes } from './routes'
import service, { loadOtherServices } from './services'
import util, { loadOtherUtils } from './utils'

const context = new DesignerContext()
const storage = new LocalStorage(designerStore)
// What a person keeps in the designer is offered to nobody else on this phone.
storage.set('current.user', context.userId(), true)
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
installProgram(app, {
  registries: {
    service,
    util,
    const: designerConstants,
    config,
    context,
    storage,
    request,
  },
  pages,
  createTrace: () => new LateReporter(async () => (await import('./reporter')).reporter),
})
const members = designerMembers(app.config.globalProperties.systemInfo)
installMembers(app, members)
document.body.classList.toggle('iphone-fullscreen', members.isPhoneFullscreen)
installComponents('designer')

// Signing in is up to the main app. What was designed is offered again afterwards.
bus.on('login', () => raiseInMainApp('login'))
// For handlers in the markup of pages.
Object.assign(window, { EventBus: bus, checkLogin })
// The phone's keyboard may leave the page moved up.
addEventListener('focusout', () => scrollTo(0, 0))

pageStack.fetchOthers = loadOthers
pageStack.startInFrame(routes)
hearMainApp()
new NativeLoader()
app.mount('#app')
// After the first screen. What is fetched later waits for it, too.
setTimeout(() => pageStack.loadOthers().catch(() => {}), 1000)

async function loadOthers(): Promise<void> {
  const [services, utils, designed] = await Promise.all([
    loadOtherServices(),
    loadOtherUtils(),
    import('@/utils/designed'),
  ])
  addMembers(service, services)
  addMembers(util, utils)
  addMembers(util, designed.default)
}
