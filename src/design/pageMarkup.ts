import { fromCssUrl } from './address'
import { findFilter } from './filters'
import { parseInert } from './markup'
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

/** Makes components of a page that is stored as markup. What is neither text nor image becomes a container. */
export function readPageMarkup(markup: string): DesignComponent {
  const root: DesignComponent = { style: { ...rootStyle }, type: 'empty', children: [] }
  root.children = childrenOf(parseInert(markup)).map(readElement)
  return root
}

const childrenOf = (element: Element) => [...element.children] as HTMLElement[]

function readElement(element: HTMLElement): DesignComponent {
  const kind = element.getAttribute('type') || element.getAttribute('editor') || ''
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
  const filter = findFilter(element.classList)
  if (filter) component.filter = filter
  if (kind === 'text') component.text = content?.innerHTML ?? ''

  // The older form of a page's background.
  if (element.className.includes('cover')) {
    addStyle(component, element)
    if (content) addStyle(component, content)
    if (picture) component.style.backgroundImage = picture
  }
  if (component.type === 'empty') component.children = childrenOf(element).map(readElement)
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
  return [...elements].some((element) => {
    const kind = element.getAttribute('type') || element.getAttribute('editor')
    return element.matches('video') || !/^(text|image|empty)$/.test(kind || 'empty')
  })
}
