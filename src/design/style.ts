import { toCssUrl } from './address'
import { pictureOf } from './pictures'
import type { ComponentStruct, ComponentStyle, DisplayMode } from './types'

const lengths = new Set([
  ...['borderLeftWidth', 'borderTopWidth', 'borderBottomWidth', 'borderRightWidth', 'borderWidth'],
  ...['borderTopLeftRadius', 'borderTopRightRadius', 'borderBottomLeftRadius', 'borderBottomRightRadius'],
  ...['borderRadius', 'marginLeft', 'marginRight', 'marginTop', 'marginBottom'],
  ...['paddingLeft', 'paddingTop', 'paddingBottom', 'paddingRight', 'fontSize', 'lineHeight'],
  ...['top', 'left', 'right', 'bottom', 'width', 'height'],
])

/** Lets the root of a page fill it. */
export const rootStyle: ComponentStyle = {
  position: 'absolute',
  top: 0,
  bottom: 0,
  left: 0,
  right: 0,
  width: '100%',
  height: '100%',
  zIndex: 0,
  backgroundSize: 'cover',
  backgroundRepeat: 'no-repeat',
}

const isNumeric = (value: unknown) => value !== '' && Number.isFinite(Number(value))

/** Whether the values of a property are stored without their unit, "px". */
export const isLength = (property: string) => lengths.has(property)

/** A stored value as CSS knows it. */
function toCssValue(property: string, value: string | number): string | number {
  if (isLength(property) && isNumeric(value)) return `${Number(value)}px`
  return property === 'backgroundImage' && value ? toCssUrl(String(value)) : value
}

export const toCssValues = (style: ComponentStyle): ComponentStyle =>
  Object.fromEntries(
    Object.entries(style).map(([property, value]) => [property, toCssValue(property, value)]),
  )

/** A stored style as CSS values. A component without a `backgroundSize` shows its picture once, in the middle. */
export function toCss(style: ComponentStyle = {}, defaultFit: 'cover' | 'contain' = 'cover'): ComponentStyle {
  const css = toCssValues(style)
  if (css.backgroundSize) return css
  return { ...css, backgroundSize: defaultFit, backgroundRepeat: 'no-repeat', backgroundPosition: 'center' }
}

/** What a display mode puts over the stored style. Levels count from the page's root, which is 0. */
function modeStyle(display: DisplayMode, level: number): ComponentStyle {
  if (display === 'VIEW_FULL_SCREEN') return { backgroundSize: 'cover' }
  if (display !== 'VIEW_ORIGIN') return {}
  return {
    backgroundSize: 'contain',
    backgroundRepeat: 'no-repeat',
    backgroundPosition: level % 2 === 0 ? 'center' : 'center left',
  }
}

/** The CSS of a component as a page shows it. Its picture may stand under another address for the time being. */
export function componentCss(
  struct: ComponentStruct,
  display: DisplayMode = '',
  level = 0,
  picture = pictureOf(struct),
): ComponentStyle {
  return toCss({ ...struct.style, ...modeStyle(display, level), backgroundImage: picture })
}

const isPixels = (value?: string | number) => /^-?[\d.]+px$/.test(String(value))

const ABOVE_ALL = 1_000_000

/**
 * Places a component by a transform on a layer of its own, so that moving it lays out nothing anew. One whose size
 * depends on its place stays where it is, and so does one that fills the page, or it would hide all others.
 */
export function liftCss(css: ComponentStyle): ComponentStyle {
  const { left, top, width, height } = css
  const isSized = [width, height].every((length) => length && length !== 'auto')
  const isWholePage = width === '100%' && height === '100%'
  if (!isSized || isWholePage || ![left, top].every(isPixels)) return css
  const transform = `translate(${left}, ${top})`
  return { ...css, left: 0, top: 0, transform, willChange: 'transform', zIndex: ABOVE_ALL }
}

/** For a `style` attribute, which, unlike the properties of an element's style, takes any name without failing. */
export function toCssText(css: ComponentStyle): string {
  return Object.entries(css)
    .filter(([, value]) => value !== '')
    .map(
      ([property, value]) => `${property.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}:${value}`,
    )
    .join(';')
}
