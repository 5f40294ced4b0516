import { installComponents } from '@/components'
import '@/components/styles'
import { createApp } from 'vue'
import { apiDomains, appKey } from '@/config/gateway'
import config from '@/config/registry'
import { bus } from '@/framework/bus'
import { GatewayClient } from '@/framework/GatewayClient'
import { installProgram } from '@/framework/install'
import { serveDesigner } from '@/framework/mainApp'
import { stackPages } from '@/framework/navigation'
import { SessionContext } from '@/framework/SessionContext'
import { listenToChat } from '@/phone/chat'
import { openEventStream } from '@/phone/eventStream'
import { nativeToast, showToast } from '@/phone/feedback'
import { noteFirstOwner } from '@/phone/firstOwner'
import { connectMaterials } from '@/phone/inputBar/inputBar'
import { connectMiniProgram } from '@/phone/miniProgram'
import { pageStack } from '@/phone/pages/pageStack'
import PhoneScreen from '@/phone/PhoneScreen.vue'
import {
  connectAccounts,
  getSession,
  onSignedInElsewhere,
  signInScreen,
  toLogin,
  toLoginAgain,
} from '@/phone/shell'
import { LateReporter } from '@/trace/LateReporter'
import { NativeLoader } from '@/utils/NativeLoader'
import { accounts } from './accounts'
import { materials } from './materials'
import { pages } from './pages'
import { constants, dao, loadOthers, service, util } from './registries'

const context = new SessionContext()
const request = new GatewayClient({
  appKey,
  apiDomains,
  getTimeout: 30_000,
  spreadStyle: 'camel',
  emptyError: { errorCode: -1, errorMessage: '未知错误' },
  log: (name, isSuccess) => console.log(name, isSuccess ? 'ok' : 'failed'),
})

const trace = new LateReporter(async () => (await import('./reporter')).reporter)

const app = createApp(PhoneScreen, { onSignedIn })
installProgram(app, {
  registries: { service, util, const: constants, config, dao, context, storage: context, request },
  pages: stackPages,
  createTrace: () => trace,
})
pageStack.fetchOthers = () => {
  void trace.prepare()
  return loadOthers()
}
installComponents('main')

console.log('加载session...')
util.native.loadSession()
// A reload in the midst of signing in leaves a token whose person is not known yet.
if (!getSession()) context.session('')
console.log('session完成加载')
noteFirstOwner(context.userId())

nativeToast.show = (text) => {
  if (text === '再按一次退出应用') return false
  return showToast(text)
}

connectAccounts(accounts)
onSignedInElsewhere(onSignedIn)
connectMaterials(materials)
connectMiniProgram(() => import('@/outside/mini/MiniProgram.vue'))
bus.on('login', () => {
  // Every call that was under way reports the ended session; the first one settles it.
  if (signInScreen.isShown) return
  context.session('')
  // A page that nobody has touched since the start has nothing to lose, and may have loaded nothing.
  const isInUse = pageStack.pages.length > 1 && navigator.userActivation?.hasBeenActive
  if (isInUse) toLoginAgain()
  else toLogin()
})

if (context.checkLogin()) pageStack.start(pages)
else signInScreen.isShown = true
new NativeLoader()
serveDesigner()
openEventStream()
listenToChat(() => bus.emit('notify'))
app.mount('#app')

/** Whoever was only asked to sign in again goes on where he was. */
function onSignedIn(): void {
  const { awaited } = signInScreen
  if (!awaited || awaited !== getSession()?.user.uid) return startAfresh()
  Object.assign(signInScreen, { isShown: false, awaited: undefined })
  void openEventStream()
}

/** Nothing of the former person stays in memory, and no answer to him can still arrive. */
function startAfresh(): void {
  history.replaceState(null, '', location.pathname)
  location.reload()
}
