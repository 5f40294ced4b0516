import { allowMultipleToast, showLoadingToast, showToast as showVantToast, type ToastType } from 'vant'
import { nextTick, watch } from 'vue'
import { readingTime } from './feedback'
import { pageStack } from './pages/pageStack'
import { findToastPlace, usedBoxes } from './toastPlace'

// A toast must not take down the loading box, nor the other way round.
allowMultipleToast()

type Shown = ReturnType<typeof showVantToast>

const TOAST_TYPES: Record<string, ToastType> = {
  success: 'success',
  error: 'fail',
  fail: 'fail',
  loading: 'loading',
}

/** One that was asked for a moment ago opens with the next tick, whatever it is told before. */
const close = (shown?: Shown) => void nextTick(() => shown?.close())

let toast: Shown | undefined
let loading: Shown | undefined
let isMasked = false
let showings = 0

/** A toast must not cover what it speaks of. */
async function placeToast(): Promise<void> {
  // It is built first, and then shown.
  await nextTick()
  await nextTick()
  const box = [...document.querySelectorAll<HTMLElement>('.phone-toast')].at(-1)
  if (!box) return
  box.setAttribute('role', 'status')
  // The keyboard takes its part of the screen.
  const { offsetTop: top, height } = window.visualViewport ?? { offsetTop: 0, height: innerHeight }
  const area = { top, bottom: top + height, left: 0, right: innerWidth }
  const { offsetWidth, offsetHeight } = box
  box.style.top = `${findToastPlace(area, { width: offsetWidth, height: offsetHeight }, usedBoxes(area))}px`
}

// A page that has saved something says so and goes: the toast then stands before the page below.
watch(
  () => pageStack.pages,
  () => void placeToast(),
  { flush: 'post' },
)

/** The icon "none" shows the text alone. */
export function showToast(message: string, icon = 'none', duration = readingTime(message)): void {
  close(toast)
  const type = TOAST_TYPES[icon] ?? 'text'
  toast = showVantToast({ message, duration, type, wordBreak: 'break-word', className: 'phone-toast' })
  void placeToast()
}

/** Stays until `hideLoading`, or for `ms`. A time limit ends only the showing that it was given for. */
export function showLoading(message: string, { mask = true, ms = 0 } = {}): void {
  const showing = ++showings
  // The same box tells of each step: several that follow each other fast would flicker, and one of them could stay.
  if (loading && isMasked === mask) loading.message = message
  else {
    hideLoading()
    loading = showLoadingToast({ message, forbidClick: mask, duration: 0, className: 'phone-loading' })
    isMasked = mask
  }
  if (ms > 0) {
    setTimeout(() => {
      if (showings === showing) hideLoading()
    }, ms)
  }
}

export function hideLoading(): void {
  close(loading)
  loading = undefined
}
