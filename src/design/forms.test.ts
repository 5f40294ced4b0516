// @vitest-environment happy-dom
import { describe, expect, it } from 'vitest'
import { readComponent, readPage, writeComponent, writeMaterial } from './component'
import { countPages } from './countPages.mjs'
import { writeAlbum } from './layout'
import { writeMediaPages } from './mediaPages'
import { writePageBlocks } from './pageBlocks'
import { holdsMore } from './pageMarkup'
import { readContent } from './readContent'
import { templates } from './seeds'
import { rootStyle } from './style'
import type { ComponentStruct, DesignComponent } from './types'

const text = { style: { top: 40, left: 40, zIndex: 1 }, type: 'text', children: [], text: '<b>新</b>' }
const image = { style: { width: '100%' }, type: 'image', children: [], filter: 'aden', src: 'a.jpg' }
const root: DesignComponent = { style: { ...rootStyle }, type: 'empty', children: [text, image] }
/**
 * The apostrophe shows how the forms differ: JSON keeps it, while page blocks, which put the
 * address between single quotes, write it as %27.
 */
const music = "/oss/music/it's.wav"
const cover = { ...image, style: { position: 'absolute' } }

/**
 * Reduces a component to nested lists of kind, picture or text, and children, so that the forms
 * can be compared without their styles. A component with neither picture nor text adds nothing
 * there: an image becomes ['image', 'a.jpg'], an empty one ['empty', …children].
 */
const shapeOf = ({ type, src, text, children }: DesignComponent): unknown => [
  type,
  ...[src ?? text ?? []].flat(),
  ...children.map(shapeOf),
]

/** What is written comes back, whatever the form. */
it.each<[form: string, written: string, pages: unknown[], music?: string]>([
  [
    'component trees',
    writeMaterial({ music, children: [{ struct: writeComponent(root) }, { struct: writeComponent(cover) }] }),
    [
      ['empty', ['text', '<b>新</b>'], ['image', 'a.jpg']],
      ['image', 'a.jpg'],
    ],
    music,
  ],
  [
    'page blocks',
    writePageBlocks({
      pages: ['<i type="text"><b>新</b></i>', '<p editor="video"><video></video></p>'],
      music,
    }),
    [
      ['empty', ['text', '新']],
      ['empty', ['empty', ['empty']]],
    ],
    '/oss/music/it%27s.wav',
  ],
  [
    'picture pages',
    writeMediaPages([{ type: 'image', url: 'a b.jpg' }], templates),
    [['empty', ['empty', ['empty', ['image', 'a%20b.jpg']]]]],
  ],
  [
    'an album',
    writeAlbum([{ url: 'a.jpg' }, { url: 'b.jpg' }], { newId: () => 0, defaultPicture: '' }),
    [
      ['empty', ['image', 'a.jpg']],
      ['empty', ['image', 'b.jpg']],
    ],
  ],
])('reads back %s', (_form, written, pages, music) => {
  const content = readContent(written)
  expect(content.music).toBe(music)
  expect(content.pages.map(readPage).map(shapeOf)).toEqual(pages)
  // The count comes from the written text and not from `content`, so it checks that `countPages`
  // agrees with the reader: by closing page tags for page blocks, by the length of the list of
  // pages for JSON.
  expect(countPages(written)).toBe(pages.length)
})

describe('a component', () => {
  it('is written with its members in one order and without what its kind does not know', () => {
    // The two members are added after `text` and to a kind that has no picture. Writing must move
    // `filter` before `text`, drop `src` and leave out the empty style.
    const added = Object.assign(readComponent({ text: '', type: 'text' })!, { src: 'x', filter: 'aden' })
    // Compared as text, since `toEqual` would not notice a different order of members.
    expect(JSON.stringify(writeComponent(added))).toBe(
      '{"type":"text","children":[],"filter":"aden","text":""}',
    )
  })

  // Each row gives a name, the stored component and what is left of it after reading and writing.
  it.each<[string, ComponentStruct, ComponentStruct | undefined]>([
    [
      'of an unknown kind keeps its name',
      { type: 'video', src: 'a', children: [] },
      { type: 'video', children: [] },
    ],
    [
      'without a kind is left out',
      { type: 'empty', children: [{ text: 'x' }, image] },
      { type: 'empty', children: [image] },
    ],
    ['without children gets a list', { type: 'image' }, { type: 'image', children: [] }],
  ])('%s', (_case, stored, expected) => {
    // The `!` holds because each stored component in the table has a kind; only its child without
    // one is read as nothing.
    expect(writeComponent(readComponent(stored)!)).toEqual(expected)
  })

  it('that is the root fills the page, unless its style says otherwise', () => {
    const { style } = readPage({ struct: { type: 'empty', style: { color: 'red', zIndex: 5 } } })
    // `zIndex` comes from the page and wins over the one in `rootStyle`.
    expect(style).toEqual({ ...rootStyle, zIndex: 5, color: 'red' })
    // The order matters too: the members of `rootStyle` come first, and an overridden one keeps
    // its place there. So `color`, which the page adds, is last although the page names it before
    // `zIndex`.
    expect(Object.keys(style).at(-1)).toBe('color')
    expect(readPage({})).toEqual({ style: rootStyle, type: 'empty', children: [] })
  })
})

describe('page markup', () => {
  // A page of markup is read into a root; the tests look at the first component in it.
  const read = (markup: string) => readPage(markup).children[0]

  it('gives text its own style and that of what it holds', () => {
    const markup = `<div class="component inkwell" editor="text" style="top: 12px; margin-top: 0px; width: 100%; background-position: center">
      <p style="letter-spacing: 2px; line-height: 1.5; color: red">a<b>b</b></p></div>`
    // The style joins that of the outer element with that of the paragraph, whose tag then
    // disappears from the text. On the way "12px" loses its unit, the line height 1.5 gains "em",
    // a single "center" is doubled and the margin of 0px is dropped.
    expect(read(markup)).toEqual({
      style: {
        backgroundPosition: 'center center',
        width: '100%',
        top: '12',
        color: 'red',
        letterSpacing: '2px',
        lineHeight: '1.5em',
      },
      type: 'text',
      children: [],
      filter: 'inkwell',
      text: 'a<b>b</b>',
    })
  })

  it.each([
    ['its background', `<div type="image" style="background-image: url('a.jpg?w=1')"></div>`, 'a.jpg?w=1'],
    ['an img', '<div type="image" editor="text"><p><img src="b.jpg"></p></div>', 'b.jpg'],
    ['a bare img', '<div editor="image"><img src="b.jpg"></div>', 'b.jpg'],
  ])('gives an image the picture of %s', (_case, markup, src) => {
    // The picture replaces the elements that held it, hence no children. In the second row `type`
    // and `editor` disagree, and `type` decides.
    expect(read(markup)).toMatchObject({ type: 'image', src, children: [] })
  })

  // Shapes of markup that don't fit one kind neatly. None of their words or pictures may be lost,
  // doubled or moved.
  it.each([
    ['four pictures of one slot', `<p type="image" multi>${'<img src="a.jpg">'.repeat(4)}</p>`],
    ['words beside a picture', '<p type="image"><img src="a.jpg">夏</p>'],
    ['words without a kind', '<div><h1>春</h1><p>夏</p></div>'],
    ['words in the open', '春<b>夏</b>'],
    [
      'words around a picture',
      '<div>春<div type="image" style="background-image: url(a.jpg)"></div>夏</div>',
    ],
    ['several paragraphs', '<div type="text"><p>春</p><p>夏</p></div>'],
    ['bare words', '<div type="text">春</div>'],
    ['a bare picture', '<img src="a.jpg">'],
  ])('keeps %s', (_case, markup) => {
    const stored = JSON.stringify(writeComponent(readPage(markup)))
    // Lists each picture and word in the order of its appearance, so the four images of the first
    // row must give four matches in the stored text as well.
    const shownIn = (text: string) => text.match(/a\.jpg|[春夏]/g)
    expect(shownIn(stored)).toEqual(shownIn(markup))
    expect(holdsMore(markup)).toBe(false)
  })

  it('gives a background layer the picture of what it holds', () => {
    const { style, children } = read(
      '<div class="cover"><div style="opacity: 0.5"><img src="b.jpg"></div></div>',
    )
    // The opacity and the picture both come from inside the layer, and the picture stands as a
    // bare address without `url()`. What the layer holds still remains as its child.
    expect(style).toEqual({ opacity: '0.5', backgroundImage: 'b.jpg' })
    expect(children).toHaveLength(1)
  })
})
