import { readPage, writePage } from '@/design/component'
import type { DesignComponent, PageContent, PageStruct } from '@/design/types'
import { localPictures, replaceLocalPictures } from '@/design/pictures'
import { EditorComponent } from './EditorComponent'
import { EditorComponentManager } from './EditorComponentManager'
import { observe } from './observe'
import type { PageManager } from './PageManager'

export interface UploadedPicture {
  local: string
  remote?: string
}

const start = Date.now().toString(36)
let pageCount = 0

/** One page of the design: its tree of components, and holds on them for who edits it. */
export class Page {
  /** Never used again, not even when the designer is opened the next time. */
  readonly key = `${start}-${++pageCount}`
  alias: string
  /** Grows with each change. */
  revision = 0
  /** Made for the album's size, to which it holds the album. */
  keepsSize = false
  readonly componentManager = new EditorComponentManager(this)
  private readonly content = observe<{ tree?: DesignComponent }>({})
  private readonly holds = new WeakMap<DesignComponent, EditorComponent>()

  constructor(
    readonly manager: PageManager,
    /** How many pages there were when this one came. It names the page for good. */
    readonly index: number,
    readonly type = 'A4',
  ) {
    this.alias = `页面${index}`
  }

  /** What is drawn and stored. Only the page's components change it. */
  get tree(): DesignComponent | undefined {
    return this.content.tree
  }

  holdOf(node: DesignComponent): EditorComponent {
    const observed = observe(node)
    let hold = this.holds.get(observed)
    if (!hold) {
      hold = new EditorComponent(observed, this)
      this.holds.set(observed, hold)
    }
    return hold
  }

  /** A new component on top of the page, selected. */
  addComponent(type: string): EditorComponent {
    const component = this.componentManager.createCompFromConfig(type)
    component.loadDefault()
    component.startEdit()
    return component
  }

  set root(component: EditorComponent) {
    this.content.tree = component.node
    component.root = true
    this.reportChange()
  }

  /** Takes over a stored page in either form. */
  read(content: PageContent): void {
    this.content.tree = readPage(content)
    this.reportChange()
  }

  get struct(): PageStruct {
    return writePage(this.alias, this.tree ?? readPage({}), this.type)
  }

  getLocalImages(): string[] {
    return this.tree ? localPictures(this.tree) : []
  }

  replaceLocalImageToRemote(paths: UploadedPicture[]): void {
    if (!this.getLocalImages().some((address) => paths.some(({ local }) => local === address))) return
    replaceLocalPictures(this.tree!, paths)
    this.reportChange()
  }

  reportChange(): void {
    this.revision++
    this.manager.report({ page: this })
  }
}
