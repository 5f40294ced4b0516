import { writeMaterial } from '@/design/component'
import type { DesignedContent, MaterialStruct, PageContent } from '@/design/types'
import type { EditorComponent } from './EditorComponent'
import { type EditorListener, EditorListenerManager } from './EditorListenerManager'
import { Page, type UploadedPicture } from './Page'

/** What has changed: a page's content, or else the order of the pages or the music. */
export interface Change {
  page?: Page
}

type ChangeListener = (change: Change) => void

let shared: PageManager | undefined

/**
 * The material that is being designed. Every change of it goes through here and is reported. The listener bus
 * tells of the selection only.
 */
export class PageManager {
  readonly listenerManager = new EditorListenerManager()
  current: Page | undefined
  private pages: readonly Page[] = []
  private track: string | undefined
  private readonly changeListeners = new Set<ChangeListener>()
  /** The pages that changed during a movement that isn't over. */
  private gathered: Set<Page | undefined> | undefined

  /** The one that the designer works on. */
  static get shared(): PageManager {
    return (shared ??= new PageManager())
  }

  /** Starts an empty design. */
  static renew(): PageManager {
    return (shared = new PageManager())
  }

  static getActiveComponent(): EditorComponent | undefined {
    return PageManager.shared.current?.componentManager.active
  }

  /** The pages in their order. Another order, or fewer pages, is a new list. */
  get list(): readonly Page[] {
    return this.pages
  }

  set list(pages: readonly Page[]) {
    this.pages = [...pages]
    this.report({})
  }

  /** The address of the background music. */
  get music(): string | undefined {
    return this.track
  }

  set music(address: string | undefined) {
    if ((address || undefined) === this.track) return
    this.track = address || undefined
    this.report({})
  }

  /** A new page at the end, which becomes the current one. */
  createPage(type?: string): Page {
    const page = new Page(this, this.pages.length, type)
    this.current = page
    this.list = [...this.pages, page]
    return page
  }

  /** A page from its stored form. */
  addPage(content: PageContent): Page {
    const page = this.createPage()
    page.read(content)
    return page
  }

  /** A page that shows one picture. */
  addPicturePage(address: string): Page {
    const page = this.createPage()
    page.root = page.addComponent('empty')
    const image = page.addComponent('image')
    image.full = true
    image.src = address
    page.componentManager.select(undefined)
    return page
  }

  active(index: number): void {
    this.current = this.pages[index]
  }

  removePage(index: number): void {
    if (index in this.pages) this.list = this.pages.filter((_page, other) => other !== index)
  }

  /** `to` is the place among the other pages. */
  movePage(from: number, to: number): void {
    const pages = [...this.pages]
    pages.splice(to, 0, ...pages.splice(from, 1))
    this.list = pages
  }

  /** Reads a stored material. */
  read({ pages, music }: DesignedContent): void {
    pages.forEach((page) => this.addPage(page))
    this.music = music
  }

  getStruct(): MaterialStruct {
    return {
      ...(this.track && { music: this.track }),
      children: this.pages.map((page) => page.struct),
    }
  }

  /** The text of the material's file. */
  write(): string {
    return writeMaterial(this.getStruct())
  }

  getLocalImages(): string[] {
    return this.pages.flatMap((page) => page.getLocalImages())
  }

  replaceLocalImageToRemote(pictures: UploadedPicture[]): void {
    for (const page of this.pages) page.replaceLocalImageToRemote(pictures)
  }

  registerListener(listener: EditorListener): number {
    return this.listenerManager.register(listener)
  }

  call(oper: string, type?: string, component?: EditorComponent): void {
    this.listenerManager.call(oper, type, component)
  }

  /** Answers the function that ends it. */
  onChange(listener: ChangeListener): () => void {
    this.changeListeners.add(listener)
    return () => void this.changeListeners.delete(listener)
  }

  /** What changes until the answered function is called is reported then, as one edit. */
  gather(): () => void {
    if (this.gathered) return () => {}
    this.gathered = new Set()
    return () => {
      const pages = this.gathered
      this.gathered = undefined
      pages?.forEach((page) => this.report({ page }))
    }
  }

  report(change: Change): void {
    if (this.gathered) this.gathered.add(change.page)
    else for (const listener of this.changeListeners) listener(change)
  }
}
