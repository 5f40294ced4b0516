import { watch } from 'vue'
import { showToast } from '@/phone/feedback'
import { type Page, type PageAnimation, pageStack } from '@/phone/pages/pageStack'
import { bus } from './bus'
import type { PageAccess } from './pageAccess'
import type { RawParams } from './pages'
import { nameOf, ROUTES } from './routes'

export const PAGE_FAILED = '页面加载失败，请检查网络是否连接'

/** A value that counts as false travels as an empty text. */
export function encodeParams(params: RawParams): string {
  return Object.entries(params)
    .map(([key, value]) => `${key}=${value ? encodeURIComponent(JSON.stringify(value)) : ''}`)
    .join('&')
}

/** A value that is not JSON, such as one typed into the address, arrives as its text. */
export function decodeParams(query: string): RawParams {
  const pairs = query.split('&').filter(Boolean)
  return Object.fromEntries(
    pairs.map((pair) => {
      const [key, value = ''] = pair.split(/=(.*)/s)
      return [key, decodeParam(value)]
    }),
  )
}

function decodeParam(value: string): unknown {
  let text = value
  try {
    text = decodeURIComponent(value)
    return text && (JSON.parse(text) as unknown)
  } catch {
    return text
  }
}

export const tellNotOpen = () => showToast('该功能暂未开放')

/** False, with a word to the person, for an address that the app knows without having a page for it. */
export function canOpenPage(path: string): boolean {
  const isMissing = !pageStack.isListed(path) && ROUTES.some((route) => route.path === path)
  if (isMissing) tellNotOpen()
  return !isMissing
}

export async function openPage(
  path: string,
  params: RawParams = {},
  animation?: PageAnimation,
): Promise<void> {
  if (!canOpenPage(path)) throw new Error(`page "${path}" is not there`)
  try {
    await pageStack.open(path, encodeParams(params), animation)
  } catch (error) {
    console.error('navigateTo err', error)
    if (pageStack.isListed(path)) showToast(PAGE_FAILED)
    throw error
  }
}

/** Resolves with what the opened page hands back, without a value when the person just leaves it. */
export async function askPage(path: string, params: RawParams = {}): Promise<RawParams | undefined> {
  const opener = pageStack.top
  const opening = openPage(path, params)
  const page = pageStack.top
  if (!page || page === opener) return opening.then(() => undefined)
  const answer = new Promise<RawParams | undefined>((resolve) => {
    const stop = watch(
      () => pageStack.pages.includes(page),
      () => {
        stop()
        // A closing page raises its result right after it has gone.
        const hear = (result: unknown) => resolve(result as RawParams)
        bus.on('returnParams', hear)
        queueMicrotask(() => {
          bus.off('returnParams', hear)
          resolve(undefined)
        })
      },
      { flush: 'sync' },
    )
  })
  await opening
  return answer
}

/** Goes back and hands a result to every living page. Its `delta` closes more than one page. */
export function closePage(result?: RawParams): void {
  pageStack.back(Number(result?.delta) || 1)
  if (result) bus.emit('returnParams', result)
}

/** For a program whose pages all stand on the phone's stack. */
export const stackPages: PageAccess = {
  readParams: (own) => own,
  canOpen: canOpenPage,
  open: openPage,
  ask: askPage,
  close: closePage,
}

export interface RouteRecord {
  name: string
  path: string
  refererName: string
  refererPath: string
}

const routeRecords = new WeakMap<Page, RouteRecord>()

/** Where a page stands: its route and that of the page below it. */
export function routeOf(page: Page | undefined): RouteRecord {
  if (!page) return { name: '', path: '/', refererName: '', refererPath: '/' }
  let record = routeRecords.get(page)
  if (!record) {
    const { path, refererPath } = page
    record = { name: nameOf(path), path, refererName: nameOf(refererPath), refererPath: refererPath || '/' }
    routeRecords.set(page, record)
  }
  return record
}
