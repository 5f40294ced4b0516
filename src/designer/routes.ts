/*
 * Maps paths to functions that import a page's component, so that a page is loaded only when its
 * function is called. The trial pages join the list only in a build whose flag asks for them.
 */
import type { PageRow } from '@/phone/pages/pageStack'

/**
 * Shared by two spellings of the path, which both have to lead to the same page.
 */
const DesignPad = () => import('./pad/DesignPad.vue')

const pages: PageRow[] = [
  { path: '/', component: () => import('./manage/DesignManage.vue') },
  { path: '/design-pad', component: DesignPad },
  { path: '/designPad', component: DesignPad },
  { path: '/material_scanner', component: () => import('./display/MaterialScannerPage.vue') },
]

const trialPages: PageRow[] = [
  { path: '/dev/design', component: () => import('./dev/DesignTrial.vue') },
  { path: '/dev/pad', component: () => import('./dev/PadTrial.vue') },
  { path: '/dev/kit', component: () => import('@/pages/dev/kit/KitPage.vue') },
  { path: '/dev/popup', component: () => import('./popup/PopupTrial.vue') },
  { path: '/dev/viewer', component: () => import('@/pages/dev/material/ViewerPage.vue') },
  { path: '/dev/phone', component: () => import('@/pages/dev/phone/PhonePage.vue') },
]

/** The designer's pages by the path behind the "#" of its address. */
export const routes = __TRIAL_PAGES__ ? [...pages, ...trialPages] : pages
