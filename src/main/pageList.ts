/*
 * Pairs page addresses of the main app with functions that import their components. The load
 * function in pages.ts imports this module when a page other than the entry is to be shown, finds
 * the row whose path equals the address, and calls its component function. Each dynamic import
 * therefore runs when its page is asked for, not when this table is read. The rows that main.ts
 * hands to the page stack are built in pages.ts from ROUTES, so an address there that is not in
 * its unlisted set needs a row here; without one the lookup yields undefined and the call on it
 * throws.
 */
import FooterTab from '@/pages/home/FooterTab.vue'
import { trialPages } from '@/pages/dev'
import type { PagePath } from '@/framework/pages'
import type { PageRow } from '@/phone/pages/pageStack'

/**
 * Narrowing path to PagePath makes the compiler refuse an address that the type does not know. It
 * does not notice an address that stands here twice: load uses find, so the first row would win
 * and the second would never be reached. Apart from that, the order of the rows has no effect on
 * load.
 */
const pages: (PageRow & { path: PagePath })[] = [
  // Every start shows it, so it is part of the start.
  { path: '/pages/footer/FooterTab', component: async () => ({ default: FooterTab }) },
  { path: '/pages/footer/Index', component: () => import('@/pages/home/HomePage.vue') },
  { path: '/pages/footer/message-box', component: () => import('@/pages/message/MessageBox.vue') },
  { path: '/pages/footer/AddressBook', component: () => import('@/pages/contacts/AddressBook.vue') },
  {
    path: '/pages/address-book/linkman-list',
    // The one row of this array whose component comes from the components folder instead of the
    // pages folder.
    component: () => import('@/components/contacts/LinkmanList.vue'),
  },
  { path: '/pages/address-book/linkman-detail', component: () => import('@/pages/contacts/ContactPage.vue') },
  { path: '/pages/address-book/linkman-add', component: () => import('@/pages/contacts/ContactAdd.vue') },
  {
    path: '/pages/address-book/linkman-search',
    // The addresses say linkman where most of the files say Contact. Callers use the address, so
    // it has to stay the same when a file is renamed; for this table, changing the import is
    // enough.
    component: () => import('@/pages/contacts/ContactSearch.vue'),
  },
  {
    path: '/pages/editor/editor-customer',
    // The folder in an address does not tell where the file is: this one begins with
    // /pages/editor, yet its component is among the contacts, while /pages/editor/editor-position
    // does load from the editor folder.
    component: () => import('@/pages/contacts/ContactFieldEditor.vue'),
  },
  { path: '/pages/address-book/user/tag-manage', component: () => import('@/pages/contacts/TagManage.vue') },
  {
    path: '/pages/address-book/user/new-customer',
    // import() answers a promise of the module, with the component under default. The entry row
    // builds the same shape by hand around a component that is already imported, so a caller can
    // treat both kinds of row alike.
    component: () => import('@/pages/contacts/NewContacts.vue'),
  },
  {
    path: '/pages/address-book/user/follow-list',
    // The file name is written out as a literal because a bundler has to see it in order to split
    // the page into a chunk of its own. A name put together at run time could not be resolved
    // through the @ alias.
    component: () => import('@/pages/contacts/FollowLists.vue'),
  },
  { path: '/pages/message/message-session', component: () => import('@/pages/message/MessageSession.vue') },
  { path: '/pages/material/detail', component: () => import('@/pages/material/MaterialDetail.vue') },
  { path: '/pages/footer/Mine', component: () => import('@/pages/mine/Mine.vue') },
  { path: '/pages/mine/MeSetting', component: () => import('@/pages/mine/MeSetting.vue') },
  { path: '/pages/mine/set-program', component: () => import('@/pages/mine/SetProgram.vue') },
  { path: '/pages/mine/set-home', component: () => import('@/pages/mine/SetHome.vue') },
  {
    path: '/pages/mine/set-home-background',
    // Not to be mixed up with /pages/address-book/user/home-background-change, which is in the
    // unlisted set of pages.ts and has no row here.
    component: () => import('@/pages/mine/SetHomeBackground.vue'),
  },
  { path: '/pages/footer/data-setting', component: () => import('@/pages/mine/DataSetting.vue') },
  {
    path: '/pages/footer/customer-service-manager',
    // The address is under footer, but the component is with those of the mine folder, as it is
    // for data-setting and group-manager-setting.
    component: () => import('@/pages/mine/CustomerServiceManager.vue'),
  },
  {
    path: '/pages/footer/group-manager-setting',
    // GroupManagerSetting from the mine folder and GroupManage from the groups folder are two
    // components with nearly the same name; the second one belongs to
    // /pages/address-book/group/group-manage.
    component: () => import('@/pages/mine/GroupManagerSetting.vue'),
  },
  { path: '/pages/mine/open-ability', component: () => import('@/pages/mine/OpenAbility.vue') },
  { path: '/pages/mine/bind-mobile', component: () => import('@/pages/mine/BindMobile.vue') },
  { path: '/pages/mine/PrivacyPolicy', component: () => import('@/pages/mine/legal/PrivacyPolicy.vue') },
  { path: '/pages/mine/UserAgreement', component: () => import('@/pages/mine/legal/UserAgreement.vue') },
  { path: '/pages/OrlithPolicy', component: () => import('@/pages/mine/legal/OrlithPolicy.vue') },
  { path: '/pages/DeviceList', component: () => import('@/pages/mine/DeviceList.vue') },
  { path: '/pages/DeviceDetail', component: () => import('@/pages/mine/DeviceDetail.vue') },
  { path: '/pages/mine/detail', component: () => import('@/pages/mine/UserDetail.vue') },
  { path: '/pages/mine/user-edit', component: () => import('@/pages/mine/UserFieldEditor.vue') },
  { path: '/pages/mine/company-setting', component: () => import('@/pages/mine/OrganisationInfo.vue') },
  { path: '/pages/mine/my-collection', component: () => import('@/pages/mine/Favourites.vue') },
  { path: '/pages/MyCard', component: () => import('@/pages/mine/BusinessCard.vue') },
  { path: '/pages/Version', component: () => import('@/pages/mine/Version.vue') },
  { path: '/pages/material/file-detail', component: () => import('@/pages/material/FileDetail.vue') },
  { path: '/pages/material/video-detail', component: () => import('@/pages/material/VideoDetail.vue') },
  { path: '/pages/material/design-pad-page', component: () => import('@/pages/material/DesignPadPage.vue') },
  { path: '/pages/folder/desc-pad', component: () => import('@/pages/material/DescPad.vue') },
  { path: '/pages/AddFile', component: () => import('@/pages/upload/AddFile.vue') },
  { path: '/pages/FilePreview', component: () => import('@/pages/upload/FilePreview.vue') },
  { path: '/pages/PdfPreview', component: () => import('@/pages/upload/PdfPreview.vue') },
  { path: '/pages/folder/folder-edit', component: () => import('@/pages/album/AlbumEditor.vue') },
  { path: '/pages/folder/fast-edit', component: () => import('@/pages/album/FastEdit') },
  { path: '/pages/folder/folder-show-type', component: () => import('@/pages/material/FolderShowType.vue') },
  { path: '/pages/common/edit-tag', component: () => import('@/pages/common/EditTag.vue') },
  { path: '/pages/Setting', component: () => import('@/pages/material/ScopeSetting.vue') },
  { path: '/pages/material/view-setting', component: () => import('@/pages/material/ViewSetting.vue') },
  { path: '/pages/editor/editor-position', component: () => import('@/pages/editor/EditorPosition.vue') },
  { path: '/pages/report/MaterialReport', component: () => import('@/pages/report/MaterialReport.vue') },
  { path: '/pages/report/StatisticData', component: () => import('@/pages/report/StatisticData.vue') },
  { path: '/pages/stat-webview', component: () => import('@/pages/report/StatWebview.vue') },
  { path: '/pages/material/file-upload', component: () => import('@/pages/material/FileUpload.vue') },
  { path: '/pages/material/barcode-scanner', component: () => import('@/pages/material/BarcodeScanner.vue') },
  {
    path: '/pages/material/material-scanner',
    // When the module cannot be fetched, import() rejects. Neither this row nor load catches that,
    // so the rejection reaches whoever asked for the component.
    component: () => import('@/pages/material/MaterialScanner.vue'),
  },
  {
    path: '/pages/common/Share',
    // The same window settings stand in the windows table of pages.ts, and the page stack gets its
    // rows from there. load takes only the component from this row, so a change to the background,
    // animation or duration has to be made in both places.
    component: () => import('@/pages/common/Share.vue'),
    window: { background: 'rgb(255 255 255 / 33%)', animation: 'slide-in-bottom', duration: 300 },
  },
  { path: '/pages/EmailShare', component: () => import('@/pages/email/EmailShare.vue') },
  { path: '/pages/material/file-edit', component: () => import('@/pages/material/FileEdit.vue') },
  { path: '/pages/material/quick-edit', component: () => import('@/pages/material/QuickEdit.vue') },
  {
    path: '/pages/material/quick-edit-preview',
    // Paths are compared as whole strings, so an address that begins like another does no harm:
    // /pages/material/quick-edit finds QuickEdit.vue, and /pages/material/quick-edit-preview
    // passes over that row and finds this one.
    component: () => import('@/pages/material/QuickEditPreview.vue'),
  },
  { path: '/pages/folder/designer', component: () => import('@/pages/material/DesignerPage.vue') },
  { path: '/pages/address-book/group/group-add', component: () => import('@/pages/groups/GroupAdd.vue') },
  {
    path: '/pages/address-book/group/group-edit-groupName',
    // The comparison also heeds case: the capital N in groupName is part of the address, and
    // group-edit-groupname would find no row.
    component: () => import('@/pages/groups/GroupNameEditor.vue'),
  },
  {
    path: '/pages/address-book/group/group-edit-description',
    component: () => import('@/pages/groups/GroupDescriptionEditor.vue'),
  },
  {
    path: '/pages/address-book/group/group-manage',
    component: () => import('@/pages/groups/GroupManage.vue'),
  },
  { path: '/pages/resource/media-detail', component: () => import('@/pages/resource/MediaDetail.vue') },
  { path: '/pages/resource/upload', component: () => import('@/pages/resource/Upload.vue') },
  { path: '/pages/resource/blank', component: () => import('@/pages/resource/Blank.vue') },
  { path: '/pages/resource/select', component: () => import('@/pages/resource/Select.vue') },
  { path: '/pages/resource/search', component: () => import('@/pages/resource/Search.vue') },
  { path: '/pages/resource/search-full', component: () => import('@/pages/resource/SearchFull.vue') },
  { path: '/pages/resource/tag-detail', component: () => import('@/pages/resource/TagDetail.vue') },
  { path: '/pages/resource/view-day', component: () => import('@/pages/resource/ViewDay.vue') },
  { path: '/pages/resource/view-month', component: () => import('@/pages/resource/ViewMonth.vue') },
  { path: '/pages/resource/view-year', component: () => import('@/pages/resource/ViewYear.vue') },
  { path: '/pages/resource/timeline', component: () => import('@/pages/resource/Timeline.vue') },
  {
    path: '/pages/address-book/group/group-privacy-setting',
    // A module that has been loaded is kept by the module system, so opening the page again gets
    // the same component without evaluating its file a second time.
    component: () => import('@/pages/groups/PrivacySetting.vue'),
  },
  {
    path: '/pages/address-book/company/company-group',
    // The company's addresses and files use different words: company-group opens Organisation.vue,
    // while OrganisationInfo.vue belongs to /pages/mine/company-setting.
    component: () => import('@/pages/groups/Organisation.vue'),
  },
  {
    path: '/pages/address-book/company/company-group-detail',
    // Here company-group-detail means Department.vue. The similar group-detail further down opens
    // ContactGroup.vue.
    component: () => import('@/pages/groups/Department.vue'),
  },
  {
    path: '/pages/address-book/company/company-staff-add',
    component: () => import('@/pages/groups/StaffAdd.vue'),
  },
  {
    path: '/pages/address-book/company/company-staff-detail',
    component: () => import('@/pages/groups/StaffDetail.vue'),
  },
  {
    path: '/pages/address-book/company/permission-manage',
    // For a company. The administrators of a group have their own row, group-admin, and the
    // address group-admin-select is one of those that pages.ts leaves out.
    component: () => import('@/pages/groups/PermissionManage.vue'),
  },
  { path: '/pages/address-book/group/group-admin', component: () => import('@/pages/groups/GroupAdmin.vue') },
  {
    path: '/pages/address-book/group/group-detail',
    component: () => import('@/pages/groups/ContactGroup.vue'),
  },
  {
    path: '/pages/address-book/list-manage-check-from-list',
    // This address and the next differ only in from and to. The compiler would accept the two
    // components the other way round, so take care to keep ContactBatch with from and
    // ContactTargets with to.
    component: () => import('@/pages/groups/ContactBatch.vue'),
  },
  {
    path: '/pages/address-book/list-manage-check-to-list',
    component: () => import('@/pages/groups/ContactTargets.vue'),
  },
  { path: '/pages/footer/Find', component: () => import('@/pages/find/Find.vue') },
  { path: '/pages/find/FindSearch', component: () => import('@/pages/find/FindSearch.vue') },
  { path: '/pages/search/search', component: () => import('@/pages/search/Search.vue') },
  { path: '/pages/address-book/user/home', component: () => import('@/pages/userHome/UserHome.vue') },
]

/** The pages of the main app, the entry page first. A page that stands here can be opened. */
export const pageList = __TRIAL_PAGES__ ? [...pages, ...trialPages] : pages
