import type { PageRow } from '@/phone/pages/pageStack'

/** Pages on which developers try the app's parts. A build holds them only when it is asked for. */
export const trialPages: PageRow[] = [
  { path: '/pages/dev/kit', component: () => import('./kit/KitPage.vue') },
  { path: '/pages/dev/kit/second', component: () => import('./kit/SecondPage.vue') },
  { path: '/pages/dev/material-cards', component: () => import('./material/CardsPage.vue') },
  { path: '/pages/dev/material-pages', component: () => import('./material/PagesPage.vue') },
  { path: '/pages/dev/design', component: () => import('./material/DesignPage.vue') },
  { path: '/pages/dev/contacts', component: () => import('./contacts/ContactsPage.vue') },
  { path: '/pages/dev/message', component: () => import('./message/MessagePage.vue') },
  { path: '/pages/dev/viewer', component: () => import('./material/ViewerPage.vue') },
  { path: '/pages/dev/display', component: () => import('./material/DisplayPage.vue') },
  { path: '/pages/dev/share', component: () => import('./share/SharePage.vue') },
  { path: '/pages/dev/uploads', component: () => import('./uploads/UploadsPage.vue') },
  { path: '/pages/dev/groups', component: () => import('./groups/GroupsPage.vue') },
  { path: '/pages/dev/resource', component: () => import('./resource/ResourcePage.vue') },
  // Mock-ups of pages that no screen opens.
  { path: '/pages/mine/member', component: () => import('./mine/Member.vue') },
  { path: '/pages/mine/Settings', component: () => import('./mine/Settings.vue') },
  { path: '/pages/footer/add-customer-service', component: () => import('./mine/AddCustomerService.vue') },
  { path: '/pages/dev/find', component: () => import('./find/FindPage.vue') },
  { path: '/pages/material/materialSearch', component: () => import('./find/MaterialSearch.vue') },
  { path: '/pages/dev/mine', component: () => import('./mine/MinePage.vue') },
  { path: '/pages/dev/phone', component: () => import('./phone/PhonePage.vue') },
]
