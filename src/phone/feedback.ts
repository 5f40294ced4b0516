import { allowMultipleToast, showLoadingToast, showToast as showVantToast, type ToastType } from 'vant'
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

interface Question {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  /** The rows of a sheet; without them the question is a dialog. */
  items?: string[]
}

/** What the phone's screen asks at the moment. */
export const asked = shallowReactive({
  isShown: false,
  question: {} as Question,
  /** Takes the index of the row, 0 for the dialog's confirmation, and nothing when the person cancels. */
  answer: (_index?: number): void => {},
})

/** By then the former question is gone, and a hurried finger's second tap too. */
const PAUSE = 300
const waiting: { question: Question; resolve: (index?: number) => void }[] = []

/** One question at a time; the others wait. */
function ask(question: Question): Promise<number | undefined> {
  return new Promise((resolve) => {
    if (waiting.push({ question, resolve }) === 1) showNext()
  })
}

function showNext(): void {
  if (waiting.length === 0) return
  const { question, resolve } = waiting[0]
  const answer = (index?: number) => {
    if (!asked.isShown) return
    asked.isShown = false
    resolve(index)
    setTimeout(() => {
      waiting.shift()
      showNext()
    }, PAUSE)
  }
  Object.assign(asked, { isShown: true, question, answer })
}

/** Nobody is there to answer any more. */
export function cancelQuestions(): void {
  for (const { resolve } of waiting.splice(1)) resolve()
  asked.answer()
}

export async function showModal({
  title,
  content,
  confirmText = '确定',
  cancelText,
}: Modal): Promise<ModalResult> {
  const isConfirmed = (await ask({ title, content, confirmText, cancelText })) !== undefined
  return { confirm: isConfirmed, cancel: !isConfirmed }
}

/** Resolves with the index of the tapped item. Rejects without a value when the person closes the sheet. */
export async function showActionSheet(items: string[]): Promise<number> {
  const index = await ask({ items })
  if (index === undefined) throw undefined
  return index
}
