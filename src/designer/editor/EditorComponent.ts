import SparkMD5 from 'spark-md5'
import { writeComponent } from '@/design/component'
import { rootStyle, toCss } from '@/design/style'
import type { ComponentStruct, ComponentStyle, DesignComponent } from '@/design/types'
import { EditorConst } from './EditorConst'
import type { Page } from './Page'

/** What a new component of each kind begins with. */
const defaults: Record<string, Partial<DesignComponent>> = {
  text: { style: { width: 180, height: 60, fontSize: 22, lineHeight: 30 }, text: '编辑文字' },
  image: {
    style: {
      width: 200,
      height: 200,
      backgroundSize: 'cover',
      backgroundRepeat: 'no-repeat',
      backgroundPosition: 'center',
    },
  },
  empty: {},
}

export const canCreate = (type: string) => type in defaults

/** Components keep their number for as long as the designer is open. It is never stored. */
let lastId = 0

/**
 * A hold on one component of a page's tree. The tree is the truth: nothing is kept here, and every change
 * is reported by the page. There is one hold for each component, so two can be compared.
 */
export class EditorComponent {
  readonly id = ++lastId

  constructor(
    readonly node: DesignComponent,
    readonly page: Page,
  ) {}

  get type(): string {
    return this.node.type
  }

  get isRoot(): boolean {
    return this.node === this.page.tree
  }

  get children(): EditorComponent[] {
    return this.node.children.map((child) => this.page.holdOf(child))
  }

  get parent(): EditorComponent | undefined {
    return this.page.componentManager.list.find(({ node }) => node.children.includes(this.node))
  }

  get style(): ComponentStyle {
    return this.node.style
  }

  /** Takes over the given keys and leaves the others. */
  set style(style: ComponentStyle) {
    const isNew = Object.entries(style).some(([key, value]) => this.node.style[key] !== value)
    if (isNew) this.change(() => Object.assign(this.node.style, style))
  }

  /** The class name of the photo filter. */
  get filter(): string {
    return this.node.filter ?? ''
  }

  set filter(filter: string) {
    if (filter !== this.filter) this.change(() => (this.node.filter = filter))
  }

  /** Markup, of a text. */
  get text(): string {
    return this.node.text ?? ''
  }

  set text(text: string) {
    if (text !== this.node.text) this.change(() => (this.node.text = text))
  }

  /** The picture's address, of an image. */
  get src(): string {
    return this.node.src ?? ''
  }

  set src(src: string) {
    if (src !== this.src) this.change(() => (this.node.src = src))
  }

  /** Whatever the flag, the component fills the page. */
  set root(_isRoot: boolean) {
    this.style = rootStyle
  }

  set full(isFull: boolean) {
    if (isFull) this.style = { position: 'absolute', top: '0', left: '0', width: '100%', height: '100%' }
  }

  get point(): { x: string | number; y: string | number } {
    return { x: this.style.left, y: this.style.top }
  }

  set point({ x, y }) {
    this.style = { top: y, left: x }
  }

  get size(): { width: string | number; height: string | number } {
    return { width: this.style.width, height: this.style.height }
  }

  get struct(): ComponentStruct {
    return writeComponent(this.node)
  }

  /** Tells equal components from others. */
  get md5(): string {
    return SparkMD5.hash(JSON.stringify(this.struct))
  }

  /** How the component looks by itself, its picture shown whole. */
  get css(): ComponentStyle {
    return toCss({ ...this.style }, 'contain')
  }

  loadDefault(): void {
    const { style = {}, text } = defaults[this.type] ?? {}
    this.style = style
    if (text !== undefined) this.text = text
  }

  addChild(child?: EditorComponent): void {
    if (child) this.change(() => this.node.children.push(child.node))
  }

  removeChild(child: EditorComponent): void {
    const index = this.node.children.indexOf(child.node)
    if (index >= 0) this.change(() => this.node.children.splice(index, 1))
  }

  /** A tap on it. On the page itself it ends the selection. */
  tap(): void {
    if (this.isRoot) {
      this.page.componentManager.active?.removeEditor()
      return
    }
    this.startEdit()
    // Two reports of an image are what the panels know.
    if (this.type === EditorConst.TYPE_IMAGE) this.call(EditorConst.LISTENER_OPER_FOCUS)
    this.call(EditorConst.LISTENER_OPER_FOCUS)
  }

  /** Selects the component. */
  startEdit(): void {
    this.removeEditor()
    this.page.componentManager.select(this)
  }

  /** Ends the selection, whichever component has it. */
  removeEditor(): void {
    this.call(EditorConst.LISTENER_OPER_BLUR)
    this.page.componentManager.select(undefined)
  }

  /** Deletes the component. */
  close(): void {
    const { parent } = this
    if (!parent) return
    this.page.componentManager.select(undefined)
    parent.removeChild(this)
    this.call(EditorConst.LISTENER_OPER_DELETE)
  }

  call(oper: string): void {
    this.page.manager.call(oper, this.type, this)
  }

  private change(edit: () => void): void {
    edit()
    this.page.reportChange()
  }
}
