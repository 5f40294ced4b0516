import type { App, Component, GlobalComponents } from 'vue'
import VyDialog from './dialogs/VyDialog.vue'
import VyBlock from './forms/VyBlock.vue'
import VyButton from './forms/VyButton.vue'
import VyFormGroup from './forms/VyFormGroup.vue'
import VyFormItem from './forms/VyFormItem.vue'
import VyInput from './forms/VyInput.vue'
import VyNumber from './forms/VyNumber.vue'
import VySlider from './forms/VySlider.vue'
import VyContent from './frame/VyContent.vue'
import VyHeader from './frame/VyHeader.vue'
import VyMask from './frame/VyMask.vue'
import VyPage from './frame/VyPage.vue'
import VyIconSvg from './icons/VyIconSvg.vue'
import VyIndexedListBar from './indexed-list/VyIndexedListBar.vue'
import VyIndexedListInner from './indexed-list/VyIndexedListInner.vue'
import VyIndexedListManage from './indexed-list/VyIndexedListManage.vue'
import VyIndexedListToast from './indexed-list/VyIndexedListToast.vue'
import VyList from './list/VyList.vue'
import VyListItem from './list/VyListItem.vue'
import VyNoContent from './list/VyNoContent.vue'
import VyActionSheet from './popups/VyActionSheet.vue'
import VyParamEdit from './popups/VyParamEdit.vue'
import VyPopoverInput from './popups/VyPopoverInput.vue'
import VyPopup from './popups/VyPopup.vue'
import { chooseProgram, type Program } from './program'
import VyQrcode from './qrcode/VyQrcode.vue'
import VyBetterScroll from './scroll/VyBetterScroll.vue'
import VyScroll from './scroll/VyScroll.vue'
import VyTab from './tabs/VyTab.vue'
import VyMarquee from './time/VyMarquee.vue'
import VyTime from './time/VyTime.vue'
import VyTimeline from './time/VyTimeline.vue'
import VyTimelineItem from './time/VyTimelineItem.vue'
import VyTimer from './time/VyTimer.vue'

/** The tags that pages of both programs place without importing them. */
const shared: Partial<GlobalComponents> = {
  'vy-better-scroll': VyBetterScroll,
  'vy-block': VyBlock,
  'vy-button': VyButton,
  'vy-dialog': VyDialog,
  'vy-form-group': VyFormGroup,
  'vy-form-item': VyFormItem,
  'vy-header': VyHeader,
  'vy-icon-svg': VyIconSvg,
  'vy-indexed-list-bar': VyIndexedListBar,
  'vy-indexed-list-inner': VyIndexedListInner,
  'vy-indexed-list-manage': VyIndexedListManage,
  'vy-indexed-list-toast': VyIndexedListToast,
  'vy-input': VyInput,
  'vy-list': VyList,
  'vy-list-item': VyListItem,
  'vy-marquee': VyMarquee,
  'vy-no-content': VyNoContent,
  'vy-number': VyNumber,
  'vy-page': VyPage,
  'vy-popover-input': VyPopoverInput,
  'vy-scroll': VyScroll,
  'vy-slider': VySlider,
  'vy-tab': VyTab,
  'vy-time': VyTime,
  'vy-timeline': VyTimeline,
  'vy-timeline-item': VyTimelineItem,
  'vy-timer': VyTimer,
}

/** Further tags of the main app. */
const mainOnly: Partial<GlobalComponents> = {
  'vy-action-sheet': VyActionSheet,
  'vy-content': VyContent,
  'vy-mask': VyMask,
  'vy-param-edit': VyParamEdit,
  'vy-popup': VyPopup,
  'vy-qrcode': VyQrcode,
}

const components: Record<Program, Record<string, Component>> = {
  main: { ...shared, ...mainOnly },
  designer: shared,
}

/** Makes the kit's tags known to a program's templates. */
export function installComponents(app: App, program: Program): void {
  chooseProgram(program)
  for (const [tag, component] of Object.entries(components[program])) app.component(tag, component)
  if (import.meta.env.DEV) void import('./icons/watchIcons').then(({ watchIcons }) => watchIcons())
}

/** The same tags for the type check of templates. One by one, since some of the components use others. */
declare module 'vue' {
  interface GlobalComponents {
    'vy-action-sheet': typeof VyActionSheet
    'vy-better-scroll': typeof VyBetterScroll
    'vy-block': typeof VyBlock
    'vy-button': typeof VyButton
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
    'vy-slider': typeof VySlider
    'vy-tab': typeof VyTab
    'vy-time': typeof VyTime
    'vy-timeline': typeof VyTimeline
    'vy-timeline-item': typeof VyTimelineItem
    'vy-timer': typeof VyTimer
  }
}
