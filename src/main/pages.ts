import FooterTab from '@/pages/home/FooterTab.vue'
import { trialPages } from '@/pages/dev'
import type { PagePath } from '@/framework/pages'
import { ROUTES } from '@/framework/routes'
import type { PageRow } from '@/phone/pages/pageStack'

const ENTRY = '/pages/footer/FooterTab'

/** They have an address, and no page: parts of other pages, and mock-ups that only a build with the trial pages has. */
const unlisted = new Set<PagePath>([
  '/pages/footer/add-customer-service',
  '/pages/address-book/group/group-admin-select',
  '/pages/material/materialSearch',
  '/pages/mine/Settings',
  '/pages/mine/member',
  '/pages/address-book/user/home-background-change',
])

const windows: Partial<Record<PagePath, PageRow['window']>> = {
  '/pages/common/Share': {
    background: 'rgb(255 255 255 / 33%)',
    animation: 'slide-in-bottom',
    duration: 300,
  },
}

async function load(path: PagePath) {
  const { pageList } = await import('./pageList')
  return pageList.find((page) => page.path === path)!.component()
}

const later = ROUTES.filter(({ path }) => path !== ENTRY && !unlisted.has(path)).map(({ path }): PageRow => ({
  path,
  component: () => load(path),
  window: windows[path],
}))

/** The pages of the main app, the entry page first: every start shows it, so it is part of the start. */
export const pages: PageRow[] = [
  { path: ENTRY, component: async () => ({ default: FooterTab }) },
  ...later,
  ...(__TRIAL_PAGES__ ? trialPages : []),
]
