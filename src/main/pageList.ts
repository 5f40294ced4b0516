import type { PageRow } from '@/phone/pages/pageStack'

/** The pages of the main app, the entry page first. A page that stands here can be opened. */
export const pageList: PageRow[] = [
  { path: '/pages/footer/FooterTab', component: () => import('@/pages/footer/FooterTab.vue') },
  { path: '/pages/mine/MeSetting', component: () => import('@/pages/mine/MeSetting.vue') },
  { path: '/pages/Version', component: () => import('@/pages/Version.vue') },
]
