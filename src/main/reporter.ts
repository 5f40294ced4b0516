/*
 * Sets up the logger that main.ts fetches late. It reads config and context while loading, so the
 * registries must hold both before the first import.
 */
import { registries } from '@/framework/registries'
import { WXLogger } from '@/trace/WXLogger'

const { config, context } = registries

export const reporter = WXLogger.singleton({
  pid: config.system.tracePid,
  imgUrl: config.url.traceUrl,
  region: 'cn',
  // A function, so that the logger can ask for the current user after somebody else has signed in.
  userId: () => context.userId(),
})
