import { type Component, markRaw, nextTick, ref, shallowReactive } from 'vue'
import { failureText } from './network'

// The first screen stands before anything is said on it, so the means to say it come later.
const importToasts = () => import('./toasts')
const loadQuestions = () => import('./layers/Questions.vue')

let toasts: ReturnType<typeof importToasts> | undefined

/**
 * One promise for all: several imports of a module on its way may answer in another order than they began, and then a
 * box would open that nobody closes.
 */
function loadToasts(): NonNullable<typeof toasts> {
  toasts ??= importToasts().catch((error) => {
    toasts = undefined
    throw error
  })
  return toasts
}

/** Without waiting for the first toast, which may have to tell that the network is gone. */
export function prepareFeedback(): void {
  Promise.all([loadToasts(), loadQuestions()]).catch(() => {})
}

/** In the order of the calls. */
function withToasts(use: (toasts: typeof import('./toasts')) => void, onFailure = () => {}): void {
  loadToasts().then(use, (error: Error) => {
    console.warn('toasts', error.message)
    onFailure()
  })
}

/** How long a text stands, in ms. */
export const readingTime = (text: string) => Math.max(1500, 1000 + 200 * text.length)

/** What is said while the means to say it can't be had, for want of a network. */
export const plainToast = ref('')

function showPlain(message: string): void {
  plainToast.value = message
  setTimeout(() => {
    if (plainToast.value === message) plainToast.value = ''
  }, readingTime(message))
}

/** The icon "none" shows the text alone. */
export function showToast(message: string, icon?: string, duration?: number): void {
  withToasts(
    (toasts) => toasts.showToast(message, icon, duration),
    () => showPlain(message),
  )
}

/** Stays until `hideLoading`, or for `ms`. A time limit ends only the showing that it was given for. */
export function showLoading(message: string, options?: { mask?: boolean; ms?: number }): void {
  withToasts((toasts) => toasts.showLoading(message, options))
}

export function hideLoading(): void {
  withToasts((toasts) => toasts.hideLoading())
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
  /** No button was tapped: the person went back. */
  isLeft?: boolean
}

/** In place of an answer when the person goes back, or can't be asked. */
export const LEFT = -1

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
  /** Draws the question. It comes with the first one. */
  view: undefined as Component | undefined,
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
    if (waiting.push({ question, resolve }) === 1) void showNext()
  })
}

async function showNext(): Promise<void> {
  if (waiting.length === 0) return
  const { question, resolve } = waiting[0]
  let isAnswered = false
  const answer = (index?: number) => {
    if (isAnswered) return
    isAnswered = true
    asked.isShown = false
    resolve(index)
    setTimeout(() => {
      waiting.shift()
      void showNext()
    }, PAUSE)
  }
  Object.assign(asked, { question, answer })
  try {
    asked.view ??= markRaw((await loadQuestions()).default)
    await nextTick()
    asked.isShown = !isAnswered
  } catch (error) {
    console.warn('question', (error as Error).message)
    // What only tells something is told all the same.
    const isNotice = !question.cancelText && !question.items
    showToast((isNotice && question.content) || failureText('操作失败，请稍后重试'))
    answer(LEFT)
  }
}

/** Nobody is there to answer any more. */
export function cancelQuestions(): void {
  for (const { resolve } of waiting.splice(1)) resolve(LEFT)
  asked.answer(LEFT)
}

export async function showModal({
  title,
  content,
  confirmText = '确定',
  cancelText,
}: Modal): Promise<ModalResult> {
  const index = await ask({ title, content, confirmText, cancelText })
  return { confirm: index === 0, cancel: index !== 0, ...(index === LEFT && { isLeft: true }) }
}

/** Resolves with the index of the tapped item. Rejects without a value when the person closes the sheet. */
export async function showActionSheet(items: string[]): Promise<number> {
  const index = await ask({ items })
  if (index === undefined || index === LEFT) throw undefined
  return index
}
