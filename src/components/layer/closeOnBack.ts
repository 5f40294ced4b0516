import { inject, onBeforeUnmount, watch } from 'vue'
import { pageKey } from '@/phone/pages/pageStack'
import { holdBackKey } from '@/phone/layers/backKey'

/**
 * Makes the phone's back key close what a component shows in front of its page. Called in `created`:
 *
 *     closeOnBack(() => this.isOpen, this.close, { isLayer: true })
 *
 * While `close` leaves it open, the key keeps coming here. So a page with unsaved work can ask first:
 *
 *     closeOnBack(() => this.hasEdits, () => this.goBack())
 */
export function closeOnBack(isOpen: () => boolean, close: () => void, { isLayer = false } = {}): void {
  const page = inject(pageKey, undefined)
  let release: (() => void) | undefined
  watch(
    isOpen,
    (isNowOpen) => {
      release?.()
      release = isNowOpen ? holdBackKey(close, { page: page?.id, isLayer }) : undefined
    },
    { immediate: true },
  )
  onBeforeUnmount(() => release?.())
}
