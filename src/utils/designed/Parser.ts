import { fromCssUrl } from '@/design/address'
import { registries } from '@/framework/registries'

export const RES_TYPE = { ITEM: 1, RESOURCE: 2 }

/** What is bound into a page. */
export interface TemplateBindItem {
  /** The key of the binding within the page. */
  code: string | null
  /** One of `RES_TYPE`, or 0 for a picture or text that stands alone. */
  resType: number
  resCode?: string | null
  type?: string
  content: Record<string, string | null | undefined>
}

type Place = Element | string

const find = (place: Place) => (typeof place === 'string' ? document.querySelector(place) : place)
const all = (root: Element, selector: string) => [...root.querySelectorAll(selector)]

const textOf = (root: Element, bind: string) =>
  all(root, `[bind="${bind}"]`)
    .map(({ textContent }) => textContent)
    .join('')

/** Whoever taps the link must stay among pages. */
const isLink = (address: string) =>
  URL.canParse(address, location.href) && /^https?:$/.test(new URL(address, location.href).protocol)

/** Reads and changes the markup of a page that is being designed. */
export class Parser {
  /** A copy without the marks of editing, and what is bound into the page. The page itself stays as it is. */
  boxUp(place: Place): [copy: Element, items: TemplateBindItem[]] {
    const element = find(place)
    if (!element) return [document.createElement('div'), []]
    const copy = element.cloneNode(true) as Element
    for (const each of all(copy, '[contenteditable]')) each.removeAttribute('contenteditable')
    for (const each of all(copy, '.editor-active')) each.classList.remove('editor-active')
    for (const each of all(copy, '[bind-href]')) {
      const address = each.getAttribute('bind-href')!
      if (isLink(address)) each.setAttribute('href', address)
      each.removeAttribute('bind-href')
    }
    for (const each of all(copy, '[template]')) each.removeAttribute('template')
    for (const each of all(copy, '[oper], [close]')) each.remove()
    // The copy is not drawn, so only the page itself knows its backgrounds.
    return [copy, this.readItems(element)]
  }

  private readItems(page: Element): TemplateBindItem[] {
    return [
      ...all(page, '[sys-bind="item"]').map((card) => this.readCard(card)),
      ...all(page, '[sys-bind="resource"]').map((resource) => this.readResource(resource)),
      ...all(page, '[bind]').flatMap((element) => this.readPlain(element)),
    ]
  }

  private readCard(card: Element): TemplateBindItem {
    const id = card.getAttribute('item-id')
    const [title, desc, price] = ['title', 'desc', 'price'].map((bind) => textOf(card, bind))
    const image = this.dealImage(card.querySelector('[bind="image"]'))
    const content = { title, id, desc, price, image }
    return { code: card.getAttribute('hash'), resType: RES_TYPE.ITEM, resCode: id, type: 'item', content }
  }

  private readResource(resource: Element): TemplateBindItem {
    const id = textOf(resource, 'id')
    const item = { code: resource.getAttribute('hash'), resType: RES_TYPE.RESOURCE, resCode: id }
    for (const type of ['audio', 'video', 'image']) {
      const medium = resource.querySelector(`[bind="${type}"]`)
      if (!medium) continue
      const src = type === 'image' ? this.dealImage(medium) : (medium.getAttribute('src') ?? '')
      return { ...item, type, content: { id, resType: type, src } }
    }
    return { ...item, content: { id } }
  }

  private readPlain(element: Element): TemplateBindItem[] {
    const type = element.getAttribute('bind')!
    if (!['image', 'text', 'audio', 'video'].includes(type)) return []
    const content: TemplateBindItem['content'] = {}
    if (type === 'image') content.src = this.dealImage(element)
    if (type === 'text') content.text = element.textContent
    return [{ code: element.getAttribute('hash'), resType: 0, type, content }]
  }

  /** Lets the cards of the page show other items. */
  parserItems(place: Place, items: TemplateBindItem[]): void {
    const template = find(place)
    if (!template) return
    for (const { code, resCode, resType } of items) {
      if (resType !== RES_TYPE.ITEM) continue
      const card = all(template, '[hash]').find((element) => element.getAttribute('hash') === code)
      if (!card || card.getAttribute('item-id') === String(resCode)) continue
      card.setAttribute('item-id', String(resCode))
      const link = card.querySelector('a[bind="url"]')
      const [, query] = link?.getAttribute('bind-href')?.split('?') ?? []
      if (query) link!.setAttribute('bind-href', this.linkTo(String(resCode), query))
    }
  }

  private linkTo(id: string, query: string): string {
    const parts = query.split('&').map((part) => part.split('='))
    const shop = registries.context.userId()
    const content = parts.find(([name]) => name === 'content')?.[1] ?? ''
    return (
      `/mobile/consumer/item/detail?id=${id}&app_code=1000&type=CATEGORY&content=${content}` +
      `&shop_code=${shop}&puser_id=${shop}`
    )
  }

  removeBindInfo(template: Element): void {
    for (const element of all(template, '*')) {
      for (const name of ['template', 'editor', 'bind']) element.removeAttribute(name)
    }
  }

  /** Reads the address of a picture or background, or sets it; a background as a whole CSS value. */
  dealImage(image: Element | null, src?: string): string {
    if (!image) return ''
    if (src === undefined) {
      if (image.matches('img')) return image.getAttribute('src') ?? ''
      const { backgroundImage } = getComputedStyle(image)
      return backgroundImage === 'none' ? '' : fromCssUrl(backgroundImage)
    }
    if (image.matches('img')) image.setAttribute('src', src)
    else (image as HTMLElement).style.backgroundImage = src
    return src
  }
}
