import { fromCssUrl } from './address'
import { findFilter } from './filters'
import { escapeMarkup, parseInert } from './markup'
import { isLength, rootStyle } from './style'
import type { ComponentStyle, DesignComponent } from './types'

const sides = ['Left', 'Right', 'Top', 'Bottom']
const corners = ['TopLeft', 'TopRight', 'BottomLeft', 'BottomRight']

/** What is read of an element's own style, in the order in which it is stored. */
const properties = [
  ...['overflow', 'opacity', 'writingMode', 'position'],
  ...['backgroundImage', 'backgroundColor', 'backgroundSize', 'backgroundRepeat', 'backgroundPosition'],
  ...['Width', 'Color', 'Style'].flatMap((part) => sides.map((side) => `border${side}${part}`)),
  ...corners.map((corner) => `border${corner}Radius`),
  ...['marginLeft', 'marginRight', 'marginBottom', 'marginTop'],
  ...['paddingLeft', 'paddingRight', 'paddingTop', 'paddingBottom'],
  ...['color', 'fontWeight', 'textAlign', 'letterSpacing', 'fontStyle', 'textDecoration'],
  ...['fontSize', 'lineHeight', 'height', 'width', 'top', 'left', 'right', 'bottom', 'zIndex'],
]

const meansNothingAsZero = /Radius$|^(margin|padding)|^(fontSize|lineHeight|height|width|letterSpacing)$/

/** The inline style of an element as a component keeps it. */
export function readStyle({ style }: HTMLElement): ComponentStyle {
  const read: ComponentStyle = {}
  for (const property of properties) {
    const value = style[property as 'color'] ?? ''
    if (!value || (meansNothingAsZero.test(property) && parseInt(value) === 0)) continue
    if (property === 'backgroundImage') {
      if (value.includes('url(')) read[property] = fromCssUrl(value)
    } else if (property === 'lineHeight' && Number(value)) {
      // A bare number would be stored as pixels.
      read[property] = `${value}em`
    } else {
      read[property] = isLength(property) ? value.replace(/px$/i, '') : value
    }
  }
  return read
}

/**
 * Makes components of a page that is stored as markup. What is neither text nor image becomes a container. Words and
 * pictures that no component stands for stay as they are, within a text.
 */
export function readPageMarkup(markup: string): DesignComponent {
  const root: DesignComponent = { style: { ...rootStyle }, type: 'empty', children: [] }
  root.children = readChildren(parseInert(markup))
  return root
}

const kindOf = (element: Element) => element.getAttribute('type') || element.getAttribute('editor') || ''

function readChildren(parent: Element): DesignComponent[] {
  return [...parent.childNodes].flatMap((node) => {
    if (node.nodeType === Node.ELEMENT_NODE) return readElement(node as HTMLElement)
    return isWords(node) ? textOf(escapeMarkup(node.textContent!.trim())) : []
  })
}

const textOf = (text: string): DesignComponent => ({ style: {}, type: 'text', children: [], text })

const isWords = (node: Node) => node.nodeType === Node.TEXT_NODE && !!node.textContent?.trim()

/** What has a meaning of its own. */
const MARKED = '[type], [editor], [class*="cover"], video'
const SHOWN = 'img, svg'

/** Whether only its markup tells what an element holds. */
function isOnlyMarkup(element: HTMLElement, kind: string): boolean {
  if (kind === 'image') return element.querySelectorAll('img').length > 1 || !!element.textContent?.trim()
  if (kind === 'text') return element.childElementCount > 1 || [...element.childNodes].some(isWords)
  if (element.matches(MARKED) || element.querySelector(MARKED)) return false
  if (element.matches(SHOWN)) return true
  const isFilled = !!element.textContent?.trim() || !!element.querySelector(SHOWN)
  return (
    isFilled && [...element.childNodes].some((node) => isWords(node) || !/^(DIV|#.*)$/.test(node.nodeName))
  )
}

function readElement(element: HTMLElement): DesignComponent {
  const kind = kindOf(element)
  const filter = findFilter(element.classList)
  if (isOnlyMarkup(element, kind)) {
    if (!kind && !element.matches('div, [style]:not(img, svg)')) return textOf(element.outerHTML)
    return { ...textOf(element.innerHTML), style: readStyle(element), ...(filter && { filter }) }
  }
  const component: DesignComponent = {
    style: {},
    type: kind === 'text' || kind === 'image' ? kind : 'empty',
    children: [],
  }
  const content = element.firstElementChild as HTMLElement | null
  const image = content?.matches('img') ? content : content?.querySelector('img')
  const picture = image?.getAttribute('src')

  addStyle(component, element)
  if (kind === 'image' && picture) component.src = picture
  if (kind === 'text' && content) addStyle(component, content)
  if (filter) component.filter = filter
  if (kind === 'text') component.text = content?.innerHTML ?? ''

  // The older form of a page's background.
  if (element.matches('[class*="cover"]')) {
    addStyle(component, element)
    if (content) addStyle(component, content)
    if (picture) component.style.backgroundImage = picture
    image?.remove()
  }
  if (component.type === 'empty') component.children = readChildren(element)
  return component
}

/** The picture of an image is its `src`. */
function addStyle(component: DesignComponent, element: HTMLElement): void {
  Object.assign(component.style, readStyle(element))
  const { backgroundImage } = component.style
  if (component.type !== 'image' || !backgroundImage) return
  component.src = String(backgroundImage)
  component.style.backgroundImage = ''
}

/** Whether the markup holds videos, tags or frames, which can't be made components of. */
export function holdsMore(markup: string): boolean {
  const elements = parseInert(markup).querySelectorAll('video, [editor], [type]')
  return [...elements].some(
    (element) => element.matches('video') || !/^(text|image|empty)$/.test(kindOf(element) || 'empty'),
  )
}
