import { trialPages } from '@/pages/dev'
import type { PageRow } from '@/phone/pages/pageStack'

const pages: PageRow[] = [
  { path: '/pages/footer/FooterTab', component: () => import('@/pages/footer/FooterTab.vue') },
  { path: '/pages/mine/MeSetting', component: () => import('@/pages/mine/MeSetting.vue') },
  { path: '/pages/Version', component: () => import('@/pages/Version.vue') },
]

/** The pages of the main app, the entry page first. A page that stands here can be opened. */
export const pageList = __TRIAL_PAGES__ ? [...pages, ...trialPages] : pages
