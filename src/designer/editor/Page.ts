import { readPage, writePage } from '@/design/component'
import type { DesignComponent, PageContent, PageStruct } from '@/design/types'
import { EditorComponent, type UploadedPicture } from './EditorComponent'
import { EditorComponentManager } from './EditorComponentManager'
import { observe } from './observe'
import type { PageManager } from './PageManager'

/** One page of the design: its tree of components, and holds on them for who edits it. */
export class Page {
  /** Tells pages apart for as long as the designer is open. */
  readonly key: number
  alias: string
  readonly componentManager = new EditorComponentManager(this)
  private readonly content = observe<{ tree?: DesignComponent }>({})
  private readonly holds = new WeakMap<DesignComponent, EditorComponent>()
  private static lastKey = 0

  constructor(
    readonly manager: PageManager,
    /** How many pages there were when this one came. It names the page for good. */
    readonly index: number,
    readonly type = 'A4',
  ) {
    this.key = ++Page.lastKey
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
    return this.componentManager.root?.getLocalImages() ?? []
  }

  replaceLocalImageToRemote(pictures: UploadedPicture[]): void {
    this.componentManager.root?.replaceLocalImageToRemote(pictures)
  }

  reportChange(): void {
    this.manager.report({ page: this })
  }
}
