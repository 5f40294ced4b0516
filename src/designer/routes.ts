import type { Component } from 'vue'

type Loader = () => Promise<{ default: Component }>

const trialRoutes: Record<string, Loader> = {
  '/dev/kit': () => import('@/pages/dev/kit/KitPage.vue'),
  '/dev/popup': () => import('./popup/PopupTrial.vue'),
  '/dev/phone': () => import('@/pages/dev/phone/PhonePage.vue'),
}

/** The designer's pages by the path behind the "#" of its address. */
export const routes: Record<string, Loader> = __TRIAL_PAGES__ ? trialRoutes : {}
