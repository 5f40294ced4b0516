import type { ComponentStruct, DesignComponent } from '@/design/types'
import { readComponent } from '@/design/component'
import { canCreate, type EditorComponent } from './EditorComponent'
import { EditorConst } from './EditorConst'
import { observe } from './observe'
import type { Page } from './Page'

/** Above what lies on the page, or where a component begins on one without content. */
function highestLayer(node: DesignComponent): number {
  const own = Number(node.style.zIndex) || 0
  return Math.max(0, own, ...node.children.map(highestLayer))
}

function* withChildren(node: DesignComponent): Generator<DesignComponent> {
  yield node
  for (const child of node.children) yield* withChildren(child)
}

const fillsItsParent = ({ style: { width, height } }: DesignComponent) =>
  width === '100%' && height === '100%'

const isLayer = (node?: DesignComponent): node is DesignComponent =>
  node?.type === 'empty' && fillsItsParent(node)

/** As the picture on a page made from a photo does, until it is moved or shines through. */
const hidesItsParent = (node: DesignComponent) => {
  const { left, top, opacity = '' } = node.style
  const isWhole = fillsItsParent(node) && !Number(left) && !Number(top)
  return node.type === EditorConst.TYPE_IMAGE && isWhole && (opacity === '' || Number(opacity) === 1)
}

/** The components of one page, and which of them is selected. */
export class EditorComponentManager {
  private readonly selection = observe<{ node?: DesignComponent }>({})

  constructor(private readonly page: Page) {}

  get root(): EditorComponent | undefined {
    return this.page.tree && this.page.holdOf(this.page.tree)
  }

  /** What shows the page's background. Pages that were markup, as those of themes, have a layer for it. */
  get ground(): EditorComponent | undefined {
    let node = this.page.tree
    for (let inner = node?.children[0]; isLayer(inner); inner = inner.children[0]) node = inner
    return node && this.page.holdOf(node)
  }

  /** A picture covers the whole page. */
  get isGroundHidden(): boolean {
    return this.list.some(({ node }) => hidesItsParent(node))
  }

  /** The component that is selected. */
  get active(): EditorComponent | undefined {
    return this.selection.node && this.page.holdOf(this.selection.node)
  }

  /** Changes the selection and tells nobody. */
  select(component?: EditorComponent): void {
    this.selection.node = component?.node
  }

  /** All components, each before those that it holds. */
  get list(): EditorComponent[] {
    return this.page.tree ? [...withChildren(this.page.tree)].map((node) => this.page.holdOf(node)) : []
  }

  /** −1 on a page without content. */
  getMaxZIndex(): number {
    return this.page.tree ? highestLayer(this.page.tree) : -1
  }

  toTopLayer(component: EditorComponent): void {
    component.style = { zIndex: this.getMaxZIndex() + 1 }
  }

  /** A new component on top of the page. */
  createCompFromConfig(type: string): EditorComponent {
    if (!canCreate(type)) throw new Error(`Unknown kind of component: ${type}`)
    return this.add({ style: { position: 'absolute', top: 40, left: 40 }, type, children: [] })
  }

  /** A stored component, added on top of the page in its own place. */
  addStored(struct: ComponentStruct): EditorComponent | undefined {
    const node = readComponent(struct)
    return node && this.add(node)
  }

  private add(node: DesignComponent): EditorComponent {
    const component = this.page.holdOf(node)
    const zIndex = Math.max(this.getMaxZIndex() + 1, Number(node.style.zIndex) || 0)
    component.style = { zIndex }
    this.root?.addChild(component)
    this.page.manager.call(EditorConst.LISTENER_OPER_CREATED)
    return component
  }
}
