import { installComponents } from '@/components'
import '@/components/styles'
import { createApp } from 'vue'
import { apiDomains, appKey } from '@/config/gateway'
import config from '@/config/registry'
import constants from '@/constants'
import { bus } from '@/framework/bus'
import { GatewayClient } from '@/framework/GatewayClient'
import { installMembers, installRegistries } from '@/framework/install'
import { serveDesigner } from '@/framework/mainApp'
import { pageMethods, pageValues } from '@/framework/pageMembers'
import { pageMixin } from '@/framework/pageMixin'
import { SessionContext } from '@/framework/SessionContext'
import { beep } from '@/phone/beep'
import { openEventStream } from '@/phone/eventStream'
import { hideLoading, nativeToast, showLoading, showToast } from '@/phone/feedback'
import { pageStack } from '@/phone/pages/pageStack'
import PhoneScreen from '@/phone/PhoneScreen.vue'
import { pushEvents } from '@/phone/push'
import { connectAccounts, getSession, signInScreen } from '@/phone/shell'
import { choosePlatform, watchSystemInfo } from '@/phone/systemInfo'
import service from '@/services'
import { WXLogger } from '@/trace/WXLogger'
import util from '@/utils'
import { NativeLoader } from '@/utils/NativeLoader'
import { accounts } from './accounts'
import { pageList } from './pageList'

const context = new SessionContext()
const request = new GatewayClient({
  appKey,
  apiDomains,
  getTimeout: 30_000,
  spreadStyle: 'camel',
  emptyError: { errorCode: -1, errorMessage: '未知错误' },
  log: (name, isSuccess) => console.log(name, isSuccess ? 'ok' : 'failed'),
})

const $loading = {
  /** Without `ms` the box stays until `close`. */
  show: (title: string, ms?: number) => showLoading(title, { mask: false, ms }),
  close: hideLoading,
}

const app = createApp(PhoneScreen, { onSignedIn: startAfresh })
installRegistries(app, { service, util, const: constants, config, context, storage: context, request })

console.log('加载session...')
util.native.loadSession()
// A reload in the midst of signing in leaves a token whose person is not known yet.
if (!getSession()) context.session('')
console.log('session完成加载')

const frontendTrace = new WXLogger({
  pid: config.system.tracePid,
  imgUrl: config.url.traceUrl,
  userId: () => context.userId(),
})

const $phone = { push: pushEvents, beep, choosePlatform }
installMembers(app, { ui: util.ui, $loading, $phone, frontendTrace })
installMembers(app, pageMethods)
installMembers(app, pageValues(watchSystemInfo()))
app.mixin(pageMixin)
installComponents('main')

nativeToast.show = (text) => {
  if (text === '再按一次退出应用') return false
  return showToast(text)
}

connectAccounts(accounts)
bus.on('login', () => {
  // Every call that was under way reports the ended session; the first one settles it.
  if (signInScreen.isShown) return
  context.session('')
  util.native.toLogin()
})

if (context.checkLogin()) pageStack.start(pageList)
else signInScreen.isShown = true
new NativeLoader()
serveDesigner()
openEventStream()
app.mount('#app')

/** Nothing of the former person stays in memory, and no answer to him can still arrive. */
function startAfresh(): void {
  history.replaceState(null, '', location.pathname)
  location.reload()
}

declare module 'vue' {
  interface ComponentCustomProperties {
    ui: (typeof util)['ui']
    $loading: typeof $loading
    /** What pages use of the phone without a utility in between. */
    $phone: typeof $phone
  }
}
