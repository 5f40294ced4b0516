import FooterTab from '@/pages/footer/FooterTab.vue'
import { trialPages } from '@/pages/dev'
import type { PageRow } from '@/phone/pages/pageStack'

const pages: PageRow[] = [
  // Every start shows it, so it is part of the start.
  { path: '/pages/footer/FooterTab', component: async () => ({ default: FooterTab }) },
  { path: '/pages/footer/Index', component: () => import('@/pages/home/HomePage.vue') },
  { path: '/pages/footer/message-box', component: () => import('@/pages/footer/MessageBox.vue') },
  { path: '/pages/message/message-session', component: () => import('@/pages/message/MessageSession.vue') },
  { path: '/pages/material/detail', component: () => import('@/pages/material/MaterialDetail.vue') },
  { path: '/pages/mine/MeSetting', component: () => import('@/pages/mine/MeSetting.vue') },
  { path: '/pages/Version', component: () => import('@/pages/Version.vue') },
  { path: '/pages/material/file-detail', component: () => import('@/pages/material/FileDetail.vue') },
  { path: '/pages/material/video-detail', component: () => import('@/pages/material/VideoDetail.vue') },
  { path: '/pages/material/design-pad-page', component: () => import('@/pages/material/DesignPadPage.vue') },
  { path: '/pages/folder/designer', component: () => import('@/pages/folder/DesignerPage.vue') },
]

/** The pages of the main app, the entry page first. A page that stands here can be opened. */
export const pageList = __TRIAL_PAGES__ ? [...pages, ...trialPages] : pages
