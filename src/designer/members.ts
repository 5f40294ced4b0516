import type { ComponentPublicInstance } from 'vue'
import { $loading as showBox } from '@/components/overlays/loading'
import { bus } from '@/framework/bus'
import type { EventHandlers, EventName } from '@/framework/events'
import { $loading } from '@/framework/install'
import { raiseInMainApp } from '@/framework/mainApp'
import { registries } from '@/framework/registries'
import type { SystemInfo } from '@/phone/systemInfo'

const DESIGN_WIDTH = 750
/** The status bar of a phone without a notch. */
const PLAIN_STATUS_BAR = 20

type Listener = (payload: unknown) => void

/** What components of the designer have beside the members of both programs, or in another meaning. */
export function designerMembers(systemInfo: SystemInfo) {
  const isIPhoneX = /iphone/i.test(navigator.userAgent) && screen.width >= 375 && screen.height >= 812
  const getPxRatio = () => DESIGN_WIDTH / systemInfo.screenWidth
  return {
    /** The kit's box when it is called, the phone's by its members. */
    $loading: Object.assign(showBox, $loading),
    /** There is always a page of the main app below. */
    $isFirstPage: false,
    isIPhoneX,
    /** The screen reaches around a notch, so bars need room above and below. */
    isPhoneFullscreen: isIPhoneX || systemInfo.safeAreaInsets.top > PLAIN_STATUS_BAR,
    get isNotIOS() {
      return systemInfo.platform !== 'ios'
    },
    getPxRatio,
    /** Design pixels in one pixel of the screen. */
    get $ratio() {
      return getPxRatio()
    },

    callEvent(event: EventName, params?: unknown, isBroadcast = false): void {
      if (isBroadcast) raiseInMainApp(event, params)
      else bus.emit(event, params as never)
    },
    /** Starts the designer again at another of its pages. */
    redirect(name: string): void {
      location.assign(registries.config.system.rootPath + name)
      location.reload()
    },
    /** However often it is called, the listener is called once. */
    bindBroadcastListener(event: EventName, listener: Listener): void {
      bus.off(event, listener)
      bus.on(event, listener)
    },
    bindBroadcastListeners(this: ComponentPublicInstance, listeners: EventHandlers): void {
      for (const [event, listener] of Object.entries(listeners) as [EventName, Listener][])
        this.bindBroadcastListener(event, listener)
    },
    bindScrollListener(element: HTMLElement | undefined, callback: (scrollTop: number) => void): void {
      const scroller = element ?? document.body
      scroller.addEventListener('scroll', ({ target }) => callback((target as HTMLElement).scrollTop))
    },
  }
}

type Shared = 'callEvent' | '$loading' | '$isFirstPage' | '$ratio' | 'isPhoneFullscreen'
type OwnMembers = Omit<ReturnType<typeof designerMembers>, Shared>

declare module 'vue' {
  interface ComponentCustomProperties extends OwnMembers {}
}
