import {
  allowMultipleToast,
  showDialog,
  showLoadingToast,
  showToast as showVantToast,
  type ToastType,
} from 'vant'
import { shallowReactive } from 'vue'

// A toast must not take down the loading box, nor the other way round.
allowMultipleToast()

type Shown = ReturnType<typeof showVantToast>

const TOAST_TYPES: Record<string, ToastType> = {
  success: 'success',
  error: 'fail',
  fail: 'fail',
  loading: 'loading',
}

let toast: Shown | undefined
let loading: Shown | undefined

/** The icon "none" shows the text alone. */
export function showToast(message: string, icon = 'none', duration = 1500): void {
  toast?.close()
  toast = showVantToast({ message, duration, type: TOAST_TYPES[icon] ?? 'text', wordBreak: 'break-word' })
}

/** Stays until `hideLoading`, or for `ms`. A time limit ends only the showing that it was given for. */
export function showLoading(message: string, { mask = true, ms = 0 } = {}): void {
  hideLoading()
  const shown = showLoadingToast({ message, forbidClick: mask, duration: 0, className: 'phone-loading' })
  loading = shown
  if (ms > 0) {
    setTimeout(() => {
      if (loading === shown) hideLoading()
    }, ms)
  }
}

export function hideLoading(): void {
  loading?.close()
  loading = undefined
}

/** Toasts that the phone shows by itself. An app may put a function of its own in the place of `show`. */
export const nativeToast: { show: (text: string) => unknown } = {
  show: (text) => showToast(text),
}

export interface Modal {
  title: string
  content: string
  confirmText?: string
  /** Without one there is no cancel button. */
  cancelText?: string
}

export interface ModalResult {
  confirm: boolean
  cancel: boolean
}

export async function showModal({
  title,
  content,
  confirmText = '确定',
  cancelText,
}: Modal): Promise<ModalResult> {
  const isConfirmed = await showDialog({
    title,
    message: content,
    confirmButtonText: confirmText,
    cancelButtonText: cancelText,
    showCancelButton: !!cancelText,
  }).then(
    () => true,
    () => false,
  )
  return { confirm: isConfirmed, cancel: !isConfirmed }
}

/** The sheet that the phone's screen shows at the moment. */
export const actionSheet = shallowReactive({
  isShown: false,
  items: [] as string[],
  onSelect: (_index: number): void => {},
})

/** Resolves with the index of the tapped item; stays open-ended when the sheet is dismissed. */
export function showActionSheet(items: string[]): Promise<number> {
  return new Promise((resolve) => {
    Object.assign(actionSheet, { isShown: true, items, onSelect: resolve })
  })
}
