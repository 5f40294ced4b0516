/*
 * Checks the way from a stored style to CSS: units and addresses first, then the fit of pictures,
 * what a display mode overrides, and which picture a component shows. The last tests cover the
 * text of a `style` attribute and the lifting of a component that is moved.
 */
import { expect, it } from 'vitest'
import { componentCss, liftCss, toCss, toCssText } from './style'
import type { ComponentStruct, ComponentStyle, DisplayMode } from './types'

/**
 * What `toCss` adds to a style that has no `backgroundSize`.
 */
const centred = { backgroundSize: 'cover', backgroundRepeat: 'no-repeat', backgroundPosition: 'center' }

// Only bare numbers of length properties get "px". An empty string is no number and stays empty,
// and `letterSpacing` is not among the lengths, so 2 stays 2.
it.each<[property: string, stored: string | number, drawn: string | number]>([
  ['top', 40, '40px'],
  ['top', '40', '40px'],
  ['top', 0, '0px'],
  ['top', '', ''],
  ['width', '12px', '12px'],
  ['width', '100%', '100%'],
  ['left', 'auto', 'auto'],
  ['lineHeight', 30, '30px'],
  ['letterSpacing', 2, 2],
  ['zIndex', 3, 3],
  ['backgroundImage', 'http://a.com/b (1).jpg', 'url(http://a.com/b%20%281%29.jpg)'],
])('draws %s %j as %j', (property, stored, drawn) => {
  expect(toCss({ [property]: stored })).toEqual({ [property]: drawn, ...centred })
})

// `backgroundSize` decides alone: without it, even a stored `repeat` gives way to `no-repeat`.
it('shows a picture as its style says, else whole or filling', () => {
  const own = { backgroundSize: '50%', backgroundRepeat: 'repeat' }
  expect(toCss(own)).toEqual(own)
  expect(toCss({ backgroundRepeat: 'repeat' }, 'contain')).toEqual({ ...centred, backgroundSize: 'contain' })
})

const tiled = { backgroundSize: '50%', backgroundRepeat: 'repeat' }

// Full screen replaces the size only, so the tiles go on repeating. The original size replaces all
// three values, and odd levels move the picture to the left.
it.each<[display: DisplayMode, level: number, style: ComponentStyle, drawn: ComponentStyle]>([
  ['VIEW_A4', 0, tiled, tiled],
  ['VIEW_FULL_SCREEN', 1, tiled, { ...tiled, backgroundSize: 'cover' }],
  ['VIEW_ORIGIN', 0, tiled, { ...centred, backgroundSize: 'contain' }],
  ['VIEW_ORIGIN', 1, {}, { ...centred, backgroundSize: 'contain', backgroundPosition: 'center left' }],
  ['VIEW_ORIGIN', 2, {}, { ...centred, backgroundSize: 'contain' }],
])('fits pictures to %s on level %i and leaves the page as it is', (display, level, style, drawn) => {
  // Frozen, so that a write to the stored style would throw here.
  const struct = { type: 'empty', style: Object.freeze({ ...style }) }
  expect(componentCss(struct, display, level)).toEqual({ ...drawn, backgroundImage: '' })
})

// An image without `src` shows nothing, even if its style names a picture.
it.each<[struct: ComponentStruct, picture: string]>([
  [{ type: 'image', src: 'a.jpg', style: { backgroundImage: 'b.jpg' } }, 'url(a.jpg)'],
  [{ type: 'image', style: { backgroundImage: 'b.jpg' } }, ''],
  [{ type: 'empty', src: 'a.jpg', style: { backgroundImage: 'b.jpg' } }, 'url(b.jpg)'],
  [{ type: 'empty' }, ''],
])('takes the picture of %o', (struct, picture) => {
  expect(componentCss(struct).backgroundImage).toBe(picture)
})

it('writes a style attribute without what is empty', () => {
  // Only empty strings are left out; the 0 of `zIndex` has to survive.
  expect(toCssText({ zIndex: 0, backgroundImage: '', borderTopLeftRadius: '3px' })).toBe(
    'z-index:0;border-top-left-radius:3px',
  )
})

it.each<[string, ComponentStyle, ComponentStyle]>([
  [
    'by a transform',
    { left: '12px', top: '-3.5px' },
    { left: 0, top: 0, transform: 'translate(12px, -3.5px)' },
  ],
  ['as it was while its place is not in pixels', { left: '10%', top: '4px' }, { left: '10%', top: '4px' }],
  ['as it was while its size follows from it', { left: '1px', top: '4px', width: 'auto' }, { left: '1px' }],
  [
    'under the others where it fills the page',
    { left: '0px', top: '0px', width: '100%', height: '100%', zIndex: 1 },
    { left: '0px', zIndex: 1 },
  ],
])('places a lifted component %s', (_case, style, drawn) => {
  // The default size makes a component liftable unless the case overrides it. Only the listed
  // properties are compared: a `left` still at its old value shows that nothing was lifted.
  expect(liftCss({ width: '9px', height: '9px', ...style })).toMatchObject(drawn)
})
