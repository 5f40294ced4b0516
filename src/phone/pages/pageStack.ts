import { type Component, type InjectionKey, markRaw, ref, shallowReactive, shallowRef } from 'vue'
import type { InputBarState } from '@/phone/inputBar/inputBar'
import { cancelQuestions, nativeToast } from '../feedback'
import { type Holder, holdBackKey, holders, watchHolders } from '../layers/backKey'
import { isOutermost, onPhone, tellPrograms } from '../layers/programs'
import { HistoryMirror, type HistoryPage, readAddress } from './history'

export type PageAnimation = 'pop-in' | 'fade-in' | 'slide-in-bottom' | 'none'

/** One row of an app's page list. */
export interface PageRow {
  path: string
  component: () => Promise<{ default: Component }>
  window?: {
    /** Shows the page below wherever it is translucent. */
    background?: string
    /** How the page comes in when its opener asks for nothing special. */
    animation?: PageAnimation
    /** In ms. */
    duration?: number
  }
}

export interface Page extends HistoryPage {
  readonly row: PageRow
  /** The page right below it. */
  readonly refererPath: string
  readonly animation: PageAnimation
  /** Absent until its code has arrived. */
  component?: Component
  hasFailed: boolean
  /** It has come in to the full, so that pages below need not be drawn. */
  isSettled: boolean
  /** The phone's text field for a chat, once the page has asked for it. */
  inputBar?: InputBarState
  /** Runs when the phone's back key leaves the page. The entry page, which stays, may take the key and answer true. */
  onBackKey?: () => unknown
}

/** The page that a component belongs to. */
export const pageKey: InjectionKey<Page> = Symbol('page')

const EXIT_DELAY = 2000

class PageStack {
  private rows: readonly PageRow[] = []
  private nextId = 1
  /** Grows whenever a page comes or goes, and when the person presses the back key. */
  moves = 0
  /** Fetches what the program's first screen does without and all that comes later may use. Start-up sets it. */
  fetchOthers = async (): Promise<void> => {}
  private others?: Promise<void>
  private readonly list = shallowRef<readonly Page[]>([])
  /** False while the app lies in the background. */
  private readonly awake = ref(true)
  /** True while the sign-in screen stands in front of the pages. */
  private readonly covered = ref(false)
  private readonly mirror = new HistoryMirror(
    () => this.entries,
    (steps) => this.onBackKey(steps),
    (path, query) => this.openTyped(path, query),
  )
  private timer = 0
  /** In a frame the browser's history belongs to the program around it. */
  private isInFrame = false

  constructor() {
    watchHolders(() => this.followSoon())
    if (isOutermost) onPhone('escape', () => this.closeLayer())
  }

  /** From the entry page up. All of them stay mounted. */
  get pages(): readonly Page[] {
    return this.list.value
  }

  get top(): Page | undefined {
    return this.list.value.at(-1)
  }

  /** The pages, each followed by what stands in front of it, and then what stands in front of them all. */
  private get entries(): readonly (Page | Holder)[] {
    const holdersOf = (id?: number) => holders.filter(({ page }) => page === id)
    return [...this.pages.flatMap((page) => [page, ...holdersOf(page.id)]), ...holdersOf()]
  }

  get isCovered(): boolean {
    return this.covered.value
  }

  get isAwake(): boolean {
    return this.awake.value && !this.isCovered
  }

  /** Shows what a reload interrupted, else the entry page, the first of the list. */
  start(rows: readonly PageRow[]): void {
    this.prepare(rows)
    const restored = this.mirror.remembered()
    if (restored.length > 0 && restored.every(({ path }) => this.findRow(path))) {
      this.nextId = Math.max(...restored.map(({ id }) => id)) + 1
      this.list.value = restored.reduce<Page[]>((pages, page) => [...pages, this.createPage(page, pages)], [])
      for (const page of this.pages) this.loadQuietly(page)
      this.follow()
    } else {
      const { path, query } = readAddress()
      this.openTyped(path, query)
    }
  }

  /** For a program in a frame: shows the page that the address names, none for a path that is not listed. */
  startInFrame(rows: readonly PageRow[]): void {
    this.prepare(rows)
    this.isInFrame = true
    const show = () => {
      const { path, query } = readAddress()
      const isKnown = this.isListed(path || '/')
      const page = isKnown && this.createPage({ id: this.nextId++, path: path || '/', query }, [], 'none')
      this.change(page ? [page] : [])
      if (page) this.loadQuietly(page)
    }
    addEventListener('hashchange', show)
    show()
  }

  private prepare(rows: readonly PageRow[]): void {
    this.rows = rows
    document.addEventListener('visibilitychange', () => (this.awake.value = !document.hidden))
  }

  /** Resolves once all that pages may use is there. It is fetched once, and again only after a failure. */
  loadOthers(): Promise<void> {
    this.others ??= this.fetchOthers().catch((failure) => {
      this.others = undefined
      throw failure
    })
    return this.others
  }

  isListed(path: string): boolean {
    return !!this.findRow(path)
  }

  /** Fetches a page's code ahead, for an opener that may have no network later. */
  async fetch(path: string): Promise<void> {
    await Promise.all([this.findRow(path)?.component(), this.loadOthers()])
  }

  /** Resolves when the page's code has arrived. Rejects for a page that is not listed or can't be loaded. */
  async open(path: string, query = '', animation?: PageAnimation): Promise<void> {
    if (!this.findRow(path)) throw new Error(`page "${path}" is not found`)
    const page = this.createPage({ id: this.nextId++, path, query }, this.pages, animation)
    this.change([...this.pages, page])
    try {
      await this.load(page)
    } catch (error) {
      this.change(this.pages.filter((other) => other !== page))
      throw error
    }
  }

  /** The entry page always stays. */
  back(delta = 1): void {
    if (this.pages.length > 1) this.change(this.pages.slice(0, Math.max(1, this.pages.length - delta)))
  }

  /** Closes the pages and all that stands in front of them, and takes the browser back to where the app began. */
  clear(): void {
    this.clearFront()
    this.change([])
  }

  /** Closes what stands in front of the pages. They rest, out of reach of the back key, until the answered function is called. */
  cover(): () => void {
    this.clearFront()
    this.covered.value = true
    const release = holdBackKey(() => {})
    return () => {
      release()
      this.covered.value = false
    }
  }

  private clearFront(): void {
    cancelQuestions()
    for (const { page, onPress } of holders) if (page === undefined) onPress()
  }

  private change(pages: readonly Page[]): void {
    this.moves++
    this.list.value = pages
    this.follow()
  }

  private follow(): void {
    if (!this.isInFrame) this.mirror.follow()
  }

  private findRow(path: string): PageRow | undefined {
    return this.rows.find((row) => row.path === path)
  }

  private createPage(page: HistoryPage, below: readonly Page[], animation?: PageAnimation): Page {
    const row = this.findRow(page.path)!
    return shallowReactive({
      ...page,
      row: markRaw(row),
      refererPath: below.at(-1)?.path ?? '',
      animation: animation ?? row.window?.animation ?? 'pop-in',
      hasFailed: false,
      isSettled: false,
    })
  }

  private async load(page: Page): Promise<void> {
    const isEntry = page.row === this.rows[0]
    const [{ default: component }] = await Promise.all([
      page.row.component(),
      isEntry ? undefined : this.loadOthers(),
    ])
    page.component = markRaw(component)
  }

  /** For pages that nobody waits for: the failure shows on the page itself. */
  private loadQuietly(page: Page): void {
    this.load(page).catch((error: unknown) => {
      console.error(`page "${page.path}" could not be loaded`, error)
      page.hasFailed = true
    })
  }

  /** An address that somebody typed stands right above the entry page. */
  private openTyped(path: string, query: string): void {
    const entry =
      this.pages[0] ?? this.createPage({ id: this.nextId++, path: this.rows[0].path, query: '' }, [])
    const pages = [entry]
    if (path !== entry.path && this.findRow(path)) {
      pages.push(this.createPage({ id: this.nextId++, path, query }, pages, 'none'))
    }
    this.change(pages)
    for (const page of pages) if (!page.component) this.loadQuietly(page)
  }

  /** What holds the key may close late or stay, and one thing may make room for the next. */
  private followSoon(): void {
    clearTimeout(this.timer)
    this.timer = window.setTimeout(() => this.follow())
  }

  private closeLayer(): void {
    const top = this.entries.at(-1)
    if (top && 'onPress' in top && top.isLayer) top.onPress()
  }

  private onBackKey(steps: number): void {
    const left = this.entries.slice(-steps).reverse()
    const pages = left.filter((entry) => 'path' in entry)
    for (const entry of left) if ('onPress' in entry) entry.onPress()
    if (pages.length === 0) return this.followSoon()
    // Another program took the key.
    if (tellPrograms('back')) return this.follow()
    this.moves++
    const isTaken = this.top?.onBackKey?.() === true
    if (this.pages.length > 1) return this.back(pages.length)
    if (isTaken) return this.follow()
    // The browser now stands before the entry page: one more press and it leaves the app by itself.
    nativeToast.show('再按一次退出应用')
    setTimeout(() => this.follow(), EXIT_DELAY)
  }
}

export const pageStack = new PageStack()
