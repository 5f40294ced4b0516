import { reactive } from 'vue'
import { shellStore } from './keyValueStore'
import { onPhone, tellPrograms } from './layers/programs'

const COLUMN_WIDTH = 430
const PLATFORM = 'platform'

type Platform = 'ios' | 'android'

export interface SystemInfo {
  platform: Platform
  model: string
  pixelRatio: number
  /** Of the app's column: on a wide screen the app stands in the middle, as wide as a phone. */
  screenWidth: number
  screenHeight: number
  safeAreaInsets: { top: number; bottom: number }
  appVersion: string
  language: string
}

function readSafeArea(): SystemInfo['safeAreaInsets'] {
  // A frame doesn't know of the phone's notch.
  const { document } = window.top ?? window
  const probe = document.createElement('div')
  probe.style.cssText = 'position:fixed;padding:env(safe-area-inset-top) 0 env(safe-area-inset-bottom)'
  document.body.append(probe)
  const { paddingTop, paddingBottom } = getComputedStyle(probe)
  probe.remove()
  return { top: parseFloat(paddingTop) || 0, bottom: parseFloat(paddingBottom) || 0 }
}

export function readPlatform(): Platform {
  const chosen = shellStore.getItem(PLATFORM)
  if (chosen) return chosen as Platform
  const agent = navigator.userAgent
  // An iPad calls itself a Mac, but no Mac has a touch screen.
  const isIos = /iPhone|iPad/.test(agent) || (agent.includes('Macintosh') && navigator.maxTouchPoints > 1)
  return isIos ? 'ios' : 'android'
}

/** For trying the app as it is on the other platform. The choice lasts. */
export function choosePlatform(platform: Platform): void {
  shellStore.setItem(PLATFORM, platform)
  tellPrograms('platform')
}

export function readSystemInfo(): SystemInfo {
  return {
    platform: readPlatform(),
    model: /\(([^)]*)\)/.exec(navigator.userAgent)?.[1] ?? '',
    pixelRatio: devicePixelRatio,
    screenWidth: Math.min(innerWidth, COLUMN_WIDTH),
    screenHeight: innerHeight,
    safeAreaInsets: readSafeArea(),
    appVersion: __APP_VERSION__,
    language: navigator.language,
  }
}

/** Such as "4g". Only some browsers tell. */
export function readNetworkType(): string | undefined {
  return (navigator as { connection?: { effectiveType?: string } }).connection?.effectiveType
}

/** Read at start-up and again whenever something of it changes. */
export function watchSystemInfo(): SystemInfo {
  const info = reactive(readSystemInfo())
  const refresh = () => Object.assign(info, readSystemInfo())
  addEventListener('resize', refresh)
  onPhone('platform', refresh)
  return info
}
