// @vitest-environment happy-dom
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { PageManager } from '@/designer/editor/PageManager'
import { LocalStorage } from '@/framework/LocalStorage'
import { type Registries, registries } from '@/framework/registries'
import { designerStore } from '@/phone/keyValueStore'
import { applyLayout } from './applyLayout'
import { isFavorite, keepFavorite, readFavorite, readFavorites, scaleToTile } from './favorites'
import { resizeText } from './resizeText'

// The line height keeps its ratio to the font size: 30 / 22 * 44 gives 60. Without a font size the
// ratio is taken from 16, so 20 / 16 * 44 gives 55. A height in em is no pixel value, so the
// result holds the size alone.
it.each([
  ['pixels', { fontSize: 22, lineHeight: 30 }, { fontSize: 44, lineHeight: 60 }],
  ['pixels of a page without a size', { lineHeight: '20px' }, { fontSize: 44, lineHeight: 55 }],
  ['a share of the size', { fontSize: 22, lineHeight: '1.5em' }, { fontSize: 44 }],
  ['no line height', { fontSize: 22 }, { fontSize: 44 }],
])('keeps the lines of a larger text apart: %s', (_case, style, expected) => {
  expect(resizeText(style as Record<string, string | number>, 44)).toEqual(expected)
})

// Each step starts from the result of the one before, so a height rounded on the way would drift.
// Unrounded heights are carried along instead, and the last one, within 1e-9 of 30, becomes
// exactly 30.
it('gives a text its former line height back with its former size', () => {
  let style = { fontSize: 22, lineHeight: 30 } as Record<string, string | number>
  for (const size of [23, 29, 44, 75, 12, 13, 22]) style = resizeText(style, size) as typeof style
  expect(style).toEqual({ fontSize: 22, lineHeight: 30 })
})

// The scales are compared to two decimals, as toBeCloseTo does by default, so 0.39 stands for a
// longer fraction.
it.each([
  ['too wide', { width: 500, height: 60 }, 0.25],
  ['too high', { width: 100, height: 100 }, 0.39],
  ['small enough', { width: 100, height: '30' }, 1],
  ['of no known size', { width: '100%', height: '' }, 1],
])('fits a favourite into its tile: %s', (_case, style, scale) => {
  expect(scaleToTile(style, 2)).toBeCloseTo(scale)
})

describe('favourites', () => {
  // Favourites belong to the current user, so each test starts with an empty storage and user 7
  // signed in.
  beforeEach(() => {
    localStorage.clear()
    const storage = new LocalStorage(designerStore)
    storage.set('current.user', 7, true)
    Object.assign(registries, { storage } as Partial<Registries>)
  })

  it('hold each text once, as it was, for one person', () => {
    const text = PageManager.renew().addPage({}).addComponent('text')
    expect(keepFavorite(text)).toBe(true)
    // Keeping the same text again succeeds too, but adds no second entry: three successful calls
    // leave two favourites below.
    expect(keepFavorite(text)).toBe(true)
    // A changed style makes it another text, which is not a favourite until it is kept itself.
    text.style = { color: '#333333' }
    expect(isFavorite(text)).toBe(false)
    expect(keepFavorite(text)).toBe(true)
    // A property that is undefined counts as absent for toEqual, so the first entry has to come
    // back without a colour.
    expect(readFavorites().map(({ data }) => data)).toEqual([
      { ...text.struct, style: { ...text.style, color: undefined } },
      text.struct,
    ])
    ;(registries.storage as LocalStorage).set('current.user', 8, true)
    expect(readFavorites()).toEqual([])
  })

  // A storage that throws must lead to the answer false and not to an exception. The console is
  // silenced for the expected error, and the text must not count as a favourite afterwards.
  it('tell when the phone has no room', () => {
    const text = PageManager.renew().addPage({}).addComponent('text')
    const log = vi.spyOn(console, 'error').mockImplementation(() => {})
    const store = vi.spyOn(designerStore, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError')
    })
    expect(keepFavorite(text)).toBe(false)
    store.mockRestore()
    log.mockRestore()
    expect(isFavorite(text)).toBe(false)
  })

  // Markup becomes a text component whose style takes the width without its unit, "90px" as "90",
  // and an empty height where none is given. JSON that breaks off gives undefined instead of
  // throwing.
  it.each([
    ['a component', { type: 'text', text: 'a' }, { type: 'text', text: 'a' }],
    ['its JSON text', '{"type":"text","text":"a"}', { type: 'text', text: 'a' }],
    [
      'markup',
      '<p style="width: 90px">a</p>',
      { type: 'text', text: '<p style="width: 90px">a</p>', style: { width: '90', height: '' } },
    ],
    ['nothing readable', '{"type"', undefined],
  ])('are read from %s', (_case, data, expected) => {
    expect(readFavorite({ date: '', md5: '', data })).toEqual(expected)
  })
})

// Steps end on whole pixels: 22.5px goes up to 23px, not 23.5px. The element has no letter spacing
// of its own, and "minus" leaves it without one.
it.each([
  ['text-align:center', 'text-align', 'center'],
  ['font-size:plus', 'font-size', '23px'],
  ['line-height:minus', 'line-height', '29px'],
  ['letter-spacing:minus', 'letter-spacing', ''],
])('applies %s', (layout, property, expected) => {
  const element = document.createElement('p')
  element.style.cssText = 'font-size: 22.5px; line-height: 30px'
  document.body.append(element)
  applyLayout(element, layout)
  expect(element.style.getPropertyValue(property)).toBe(expected)
})
