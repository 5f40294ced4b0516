import { reactive } from 'vue'

const COLUMN_WIDTH = 430

export interface SystemInfo {
  platform: 'ios' | 'android'
  model: string
  pixelRatio: number
  /** Of the app's column: on a wide screen the app stands in the middle, as wide as a phone. */
  screenWidth: number
  screenHeight: number
  safeAreaInsets: { top: number; bottom: number }
  appVersion: string
}

function readSafeArea(): SystemInfo['safeAreaInsets'] {
  const probe = document.createElement('div')
  probe.style.cssText = 'position:fixed;padding:env(safe-area-inset-top) 0 env(safe-area-inset-bottom)'
  document.body.append(probe)
  const { paddingTop, paddingBottom } = getComputedStyle(probe)
  probe.remove()
  return { top: parseFloat(paddingTop) || 0, bottom: parseFloat(paddingBottom) || 0 }
}

function readSystemInfo(): SystemInfo {
  const agent = navigator.userAgent
  // An iPad calls itself a Mac, but no Mac has a touch screen.
  const isIos = /iPhone|iPad/.test(agent) || (agent.includes('Macintosh') && navigator.maxTouchPoints > 1)
  return {
    platform: isIos ? 'ios' : 'android',
    model: /\(([^)]*)\)/.exec(agent)?.[1] ?? '',
    pixelRatio: devicePixelRatio,
    screenWidth: Math.min(innerWidth, COLUMN_WIDTH),
    screenHeight: innerHeight,
    safeAreaInsets: readSafeArea(),
    appVersion: __APP_VERSION__,
  }
}

/** Read at start-up and again whenever the window changes its size. */
export function watchSystemInfo(): SystemInfo {
  const info = reactive(readSystemInfo())
  addEventListener('resize', () => Object.assign(info, readSystemInfo()))
  return info
}
