/*
 * Builds pages as trees of styled components and turns them into plain objects for JSON. A
 * document makes pages, each page has a manager, and the manager creates components under a root
 * that it makes on first use. Reading `struct` on the document walks down the whole tree and
 * builds the result anew. The order in which styles are set matters, because it becomes the order
 * of members in the written text.
 */
import type { ComponentStyle } from './types'

/** What the components of a layout need from the program that makes it. */
export interface LayoutSupply {
  /**
   * Must differ among the children of one parent, since `removeChild` finds a component by its id
   * and takes out the first match.
   */
  newId(): number
  /** What an image shows before it has a picture. */
  defaultPicture: string
}

export interface LayoutStruct {
  root: boolean
  style: ComponentStyle
  type: string
  children: LayoutStruct[]
  src?: string
  attribute?: unknown
  m_type?: string
}

/** A part of a page that is laid out by its style. Lengths stand without a unit. */
export class LayoutComponent {
  readonly children: LayoutComponent[] = []
  parent?: LayoutComponent
  isRoot = false
  /** Holds others only for a while: when it goes, its child takes its place. */
  isTemp = false
  /**
   * One object for the life of the component. The getter and `struct` hand out this very object,
   * so later changes show in a struct taken earlier.
   */
  private readonly _style: ComponentStyle = {}

  constructor(
    readonly type: string,
    readonly id: number,
  ) {}

  get style(): ComponentStyle {
    return this._style
  }

  /** Adds to the present style. */
  set style(style: ComponentStyle) {
    // A member that is already there keeps its place and gets the new value; a new one goes to the
    // end. Setting { left: 3, top: 4 } on { left: 1, top: 2 } replaces both and leaves the rest
    // alone.
    Object.assign(this._style, style)
  }

  /**
   * There is no getter to go with it; the value is read from `isRoot`.
   */
  set root(isRoot: boolean) {
    this.isRoot = isRoot
  }

  /** Fills the parent. */
  full(): void {
    this.style = { left: 0, top: 0, bottom: 0, right: 0, position: 'absolute' }
  }

  setPosition(left: number, top: number): void {
    this.style = { left, top }
  }

  setBackgroundColor(backgroundColor: string): void {
    this.style = { backgroundColor }
  }

  addChild(component: LayoutComponent): void {
    this.children.push(component)
    component.parent = this
  }

  removeChild({ id }: LayoutComponent): void {
    const index = this.children.findIndex((child) => child.id === id)
    if (index >= 0) this.children.splice(index, 1)
  }

  destory(): void {
    // The first child that is not itself temporary; without one the container goes together with
    // all it holds.
    const heir = this.isTemp && this.children.find((child) => !child.isTemp)
    // Adding also sets the heir's `parent`, and puts it at the end of the parent's list. Without a
    // parent nothing happens.
    if (heir) this.parent?.addChild(heir)
    this.parent?.removeChild(this)
  }

  get struct(): LayoutStruct {
    const { isRoot, style, type, children } = this
    return { root: isRoot, style, type, children: children.map(({ struct }) => struct) }
  }
}

export class EmptyComponent extends LayoutComponent {
  constructor(id: number) {
    super('empty', id)
  }
}

export class ImageComponent extends LayoutComponent {
  constructor(
    id: number,
    private src: string,
  ) {
    super('image', id)
  }

  setSrc(url: string): void {
    this.src = url
  }

  override get struct(): LayoutStruct {
    // `src` is appended after the members of the base, which fixes its place in the written text.
    return { ...super.struct, src: this.src }
  }
}

export class MaterialComponent extends LayoutComponent {
  private _attribute?: unknown
  private m_type?: string

  constructor(id: number) {
    super('material', id)
  }

  set attribute(attribute: unknown) {
    this._attribute = attribute
  }

  setAsImageMaterial(): void {
    this.m_type = 'image'
  }

  override get struct(): LayoutStruct {
    // Either member may be undefined; `JSON.stringify` then leaves it out.
    return { ...super.struct, attribute: this._attribute, m_type: this.m_type }
  }
}

/**
 * The keys are the kinds that `createLayout` accepts, and the results give its return type. A new
 * kind needs only an entry here.
 */
const layoutConfig = {
  empty: (id: number) => new EmptyComponent(id),
  image: (id: number, { defaultPicture }: LayoutSupply) => new ImageComponent(id, defaultPicture),
  material: (id: number) => new MaterialComponent(id),
}
type Kind = keyof typeof layoutConfig

export class LayoutManager {
  /** Made with the first component. */
  root?: LayoutComponent

  constructor(private readonly supply: LayoutSupply) {}

  createLayout<Type extends Kind>(type: Type): ReturnType<(typeof layoutConfig)[Type]> {
    const component = layoutConfig[type](this.supply.newId(), this.supply)
    // Only now does the page get a root, so a page in which nothing was created has an undefined
    // struct and is written as {}.
    this.root ??= this.createRoot()
    this.root.addChild(component)
    return component as ReturnType<(typeof layoutConfig)[Type]>
  }

  private createRoot(): LayoutComponent {
    // The fixed id may equal that of a component, as the root is in no list of children that is
    // searched by id.
    const root = new EmptyComponent(0)
    root.root = true
    root.full()
    return root
  }
}

export class LayoutPage {
  readonly layout: LayoutManager

  constructor(supply: LayoutSupply) {
    this.layout = new LayoutManager(supply)
  }

  get struct() {
    return { struct: this.layout.root?.struct }
  }
}

export class LayoutDocument {
  readonly size = ''
  readonly list: LayoutPage[] = []

  constructor(
    readonly type: string,
    private readonly supply: LayoutSupply,
  ) {}

  createPage(): LayoutPage {
    const page = new LayoutPage(this.supply)
    this.list.push(page)
    return page
  }

  get struct() {
    return { type: this.type, size: this.size, children: this.list.map(({ struct }) => struct) }
  }
}

/** An album: every item is a picture that fills its page. */
export function writeAlbum(items: { url: string }[], supply: LayoutSupply): string {
  const album = new LayoutDocument('image', supply)
  for (const { url } of items) {
    const picture = album.createPage().layout.createLayout('image')
    // Before `full()`, so that the background members come first in the text that readers know.
    picture.style = { backgroundSize: 'cover', backgroundPosition: 'center' }
    picture.full()
    picture.setSrc(url)
  }
  return JSON.stringify(album.struct)
}
