/*
 * Sets up the component kit for one program and tells the type checker which component each global
 * tag stands for. At start `installComponents` records the program, marks the document with it
 * and, during development, begins to watch icons. The long list of component imports serves types
 * alone and vanishes when compiled, so none of these components is loaded through it.
 */
import type VyDialog from './dialogs/VyDialog.vue'
import type VyBlock from './forms/VyBlock.vue'
import type VyButton from './forms/VyButton.vue'
import type VyCheckbox from './forms/VyCheckbox.vue'
import type VyFormGroup from './forms/VyFormGroup.vue'
import type VyFormItem from './forms/VyFormItem.vue'
import type VyInput from './forms/VyInput.vue'
import type VyNumber from './forms/VyNumber.vue'
import type VySelectionItem from './forms/VySelectionItem.vue'
import type VySlider from './forms/VySlider.vue'
import type VyContent from './frame/VyContent.vue'
import type VyHeader from './frame/VyHeader.vue'
import type VyMask from './frame/VyMask.vue'
import type VyPage from './frame/VyPage.vue'
import type VyIconSvg from './icons/VyIconSvg.vue'
import type VyIndexedListBar from './indexed-list/VyIndexedListBar.vue'
import type VyIndexedListInner from './indexed-list/VyIndexedListInner.vue'
import type VyIndexedListManage from './indexed-list/VyIndexedListManage.vue'
import type VyIndexedListToast from './indexed-list/VyIndexedListToast.vue'
import type VyList from './list/VyList.vue'
import type VyListItem from './list/VyListItem.vue'
import type VyNoContent from './list/VyNoContent.vue'
import type VyActionSheet from './popups/VyActionSheet.vue'
import type VyParamEdit from './popups/VyParamEdit.vue'
import type VyPopoverInput from './popups/VyPopoverInput.vue'
import type VyPopup from './popups/VyPopup.vue'
import { chooseProgram, type Program } from './program'
import type VyQrcode from './qrcode/VyQrcode.vue'
import type VyBetterScroll from './scroll/VyBetterScroll.vue'
import type VyScroll from './scroll/VyScroll.vue'
import type VyTab from './tabs/VyTab.vue'
import type VyMarquee from './time/VyMarquee.vue'
import type VyTime from './time/VyTime.vue'
import type VyTimeline from './time/VyTimeline.vue'
import type VyTimelineItem from './time/VyTimelineItem.vue'
import type VyTimer from './time/VyTimer.vue'

/** Prepares the kit for the program that runs. */
export function installComponents(program: Program): void {
  chooseProgram(program)
  // This becomes the `data-program` attribute of the root element, where style sheets can select
  // by it.
  document.documentElement.dataset.program = program
  // Vite replaces `DEV` with a constant, so a production build drops the branch and the watcher
  // with it. The import is not awaited: the caller goes on at once, and icons placed before the
  // watcher arrives are checked only if they are touched by a later change.
  if (import.meta.env.DEV) void import('./icons/watchIcons').then(({ watchIcons }) => watchIcons())
}

/** The tags that templates place without importing them, for the type check. */
declare module 'vue' {
  // Merges into Vue's own interface, from which template checkers read the props of global tags.
  // It registers nothing at run time: a tag listed here but not registered with the app passes the
  // type check and still fails to resolve when rendered. A tag that is added, renamed or removed
  // must therefore change in both places.
  interface GlobalComponents {
    'vy-action-sheet': typeof VyActionSheet
    'vy-better-scroll': typeof VyBetterScroll
    'vy-block': typeof VyBlock
    'vy-button': typeof VyButton
    'vy-checkbox': typeof VyCheckbox
    'vy-content': typeof VyContent
    'vy-dialog': typeof VyDialog
    'vy-form-group': typeof VyFormGroup
    'vy-form-item': typeof VyFormItem
    'vy-header': typeof VyHeader
    'vy-icon-svg': typeof VyIconSvg
    'vy-indexed-list-bar': typeof VyIndexedListBar
    'vy-indexed-list-inner': typeof VyIndexedListInner
    'vy-indexed-list-manage': typeof VyIndexedListManage
    'vy-indexed-list-toast': typeof VyIndexedListToast
    'vy-input': typeof VyInput
    'vy-list': typeof VyList
    'vy-list-item': typeof VyListItem
    'vy-marquee': typeof VyMarquee
    'vy-mask': typeof VyMask
    'vy-no-content': typeof VyNoContent
    'vy-number': typeof VyNumber
    'vy-page': typeof VyPage
    'vy-param-edit': typeof VyParamEdit
    'vy-popover-input': typeof VyPopoverInput
    'vy-popup': typeof VyPopup
    'vy-qrcode': typeof VyQrcode
    'vy-scroll': typeof VyScroll
    'vy-selection-item': typeof VySelectionItem
    'vy-slider': typeof VySlider
    'vy-tab': typeof VyTab
    'vy-time': typeof VyTime
    'vy-timeline': typeof VyTimeline
    'vy-timeline-item': typeof VyTimelineItem
    'vy-timer': typeof VyTimer
  }
}
