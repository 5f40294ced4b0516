/*
 * Creates the designer's one logger while the module loads. Configuration and user id are read at
 * that moment, so the registries must be filled before the first import.
 */
import { registries } from '@/framework/registries'
import { BrowserLogger } from '@/trace/BrowserLogger'

const { config, context } = registries
const id = context.userId()

/** Tells of business events, routes and errors. */
export const reporter = BrowserLogger.singleton({
  pid: config.system.tracePid,
  imgUrl: config.url.traceUrl,
  uid: id === null ? null : `uid_${id}`,
  enableSPA: true,
  disableHook: true,
  autoSendPv: false,
  sendResource: false,
})
reporter.setCommonInfo({ app: 'app' })
