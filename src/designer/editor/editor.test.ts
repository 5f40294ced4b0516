// @vitest-environment happy-dom
import { beforeEach, describe, expect, it } from 'vitest'
import { readContent } from '@/design/readContent'
import { keepOnPage, startMove, startResize } from './gestures'
import { PageManager } from './PageManager'

let design: PageManager
let news: string[]

// A fresh shared design for each test, because `getActiveComponent` asks the shared one. `trim` is
// for "created", which is reported without a type.
beforeEach(() => {
  design = PageManager.renew()
  news = []
  design.registerListener((oper, type = '') => news.push(`${oper} ${type}`.trim()))
})

/**
 * The measured box, which gestures fall back on where a stored value is no number.
 */
const seen = { left: 5, top: 6, width: 420, height: 747 }
/**
 * Creating the text has already reported "created" and "blur text", so the news is emptied for the
 * test to see its own only.
 */
const addText = () => {
  const text = design.addPage({}).addComponent('text')
  news.length = 0
  return text
}

describe('a new component', () => {
  it('lies on top of the page and is written with its keys in order', () => {
    const page = design.addPage({
      struct: { type: 'empty', children: [{ type: 'image', style: { zIndex: '7' } }] },
    })
    const text = page.addComponent('text')
    text.text = '新增文字'
    // Compared as a string, since `toEqual` would overlook the order of keys. The stored '7'
    // counts as a number, so the text gets layer 8.
    expect(JSON.stringify(text.struct)).toBe(
      '{"style":{"position":"absolute","top":40,"left":40,"zIndex":8,"width":180,"height":60,"fontSize":22,"lineHeight":30},"type":"text","children":[],"text":"新增文字"}',
    )
    expect(page.tree!.children).toHaveLength(2)
    expect(page.componentManager.active).toBe(text)
    // The blur comes from `startEdit`, which ends the old selection in the name of the new
    // component. Only a tap reports a focus.
    expect(news).toEqual(['created', 'blur text'])
  })

  it('is a whole picture on a page of its own', () => {
    const [image] = design.addPicturePage('file:///_doc/a.jpg').tree!.children
    expect(JSON.stringify(image.style)).toBe(
      '{"position":"absolute","top":"0","left":"0","zIndex":1,"width":"100%","height":"100%","backgroundSize":"cover","backgroundRepeat":"no-repeat","backgroundPosition":"center"}',
    )
    // The root is created while the page has no tree: the highest layer is then −1, so it gets 0
    // and the picture 1.
    expect(design.current!.tree!.style).toMatchObject({ top: 0, left: 0, width: '100%', zIndex: 0 })
  })
})

describe('the selection', () => {
  it('goes from one component to the next, and ends on the page itself', () => {
    const text = addText()
    const image = text.page.addComponent('image')
    news.length = 0
    text.tap()
    image.tap()
    expect(PageManager.getActiveComponent()).toBe(image)
    text.page.componentManager.root!.tap()
    expect(PageManager.getActiveComponent()).toBeUndefined()
    // A blur carries the component that is tapped, not the one that loses the selection: tapping
    // the image after the text gives "blur image".
    expect(news).toEqual([
      'blur text',
      'focus text',
      'blur image',
      'focus image',
      'focus image',
      'blur image',
    ])
  })

  it('ends with the component that is deleted', () => {
    const text = addText()
    text.close()
    text.close()
    // The second `close` finds no parent and returns before it reports. Deleting clears the
    // selection directly, so there is no blur.
    expect(news).toEqual(['delete text'])
    expect(text.page.tree!.children).toEqual([])
    expect(PageManager.getActiveComponent()).toBeUndefined()
  })
})

it.each([
  ['a stored place', { left: 40.7, top: '40' }, { left: 70, top: 20 }],
  ['a place that is no number', { left: 'auto', top: '10%' }, { left: 35, top: -14 }],
])('moves a component from %s', (_case, style, moved) => {
  const text = addText()
  text.style = style
  const follow = startMove(text, seen)
  // Distances count from the start of the movement and don't add up: after this call, 30 still
  // leads from 40.7 to 70, with the fraction dropped.
  follow(300, 300)
  follow(30, -20)
  expect(text.style).toMatchObject(moved)
})

// An empty height is no number, not zero: 747 is taken from the seen box, and 747 − 10 = 737.
// Sizes below zero are let through.
it.each([
  ['a stored size', { width: 180, height: '60' }, { width: -20, height: 50 }],
  ['the size that is seen', { width: '100%', height: '' }, { width: 220, height: 737 }],
])('resizes a component from %s, to nothing and beyond', (_case, style, resized) => {
  const text = addText()
  text.style = style
  startResize(text, seen)(-200, -10)
  expect(text.style).toMatchObject(resized)
})

// At −150 the box spans −60 to 40, so 40 of its width stay visible; at 290 it begins at 380 of
// 420. Its height of 23 is less than that and stays whole: 100 + 624 + 23 = 747.
it.each([
  ['moves freely on the page', [30, -20], [30, -20]],
  ['keeps a piece at the left and above', [-900, -900], [-150, -100]],
  ['keeps a piece at the right and below', [900, 900], [290, 624]],
])('a component %s', (_case, [dx, dy], way) => {
  const limit = keepOnPage({ left: 90, top: 100, width: 100, height: 23 }, { width: 420, height: 747 })
  expect(limit(dx, dy)).toEqual(way)
})

it('knows when a photo hides the background', () => {
  const { componentManager: manager, tree } = design.addPicturePage('a.jpg')
  expect(manager.isGroundHidden).toBe(true)
  manager.root!.children[0].style = { left: 12 }
  expect(manager.isGroundHidden).toBe(false)
  expect(tree!.children).toHaveLength(1)
})

describe('what has changed', () => {
  // The text already lies at 40 and has no filter, so neither setter reports. Gathered pages form
  // a set, which makes two moves one report.
  it('is one edit for a whole movement, and none where a value stays', () => {
    const text = addText()
    const changed: unknown[] = []
    design.onChange(({ page }) => changed.push(page))
    text.style = { left: 40 }
    text.filter = ''
    expect(changed).toEqual([])
    const finish = design.gather()
    text.style = { left: 41 }
    text.style = { left: 42 }
    expect(changed).toEqual([])
    finish()
    expect(changed).toEqual([text.page])
  })
})

it('keeps the labels of pages through removals, and writes a page without content', () => {
  for (let count = 0; count < 3; count++) design.createPage()
  design.removePage(1)
  design.removePage(9)
  design.createPage()
  // A label takes the number of pages at creation. After one of three is removed, the next page is
  // again number 2, so labels can repeat.
  expect(design.getStruct().children.map(({ alias }) => alias)).toEqual(['页面0', '页面2', '页面2'])
  expect(design.getStruct().children[0].struct).toMatchObject({ type: 'empty', children: [] })
  expect(design.write()).toMatch(/^\{"children":\[\{"type":"A4","alias":"页面0","struct":\{"style":/)
})

it('puts uploaded pictures in the place of local ones, in backgrounds too', () => {
  const [local, other] = ['file:///_doc/a.jpg', 'file:///_doc/b.jpg']
  const page = design.addPicturePage(local)
  page.componentManager.root!.style = { backgroundImage: local }
  page.addComponent('image').src = other
  // An address is listed once for each use, here as the root's background and as the image's
  // source.
  expect(design.getLocalImages()).toEqual([local, local, other])
  design.replaceLocalImageToRemote([{ local, remote: 'http://a.com/a.jpg' }])
  expect(design.getLocalImages()).toEqual([other])
  expect(page.tree!.style.backgroundImage).toBe('http://a.com/a.jpg')
})

// The depth is a place in the list, where parents precede children: page, outer layer, cover. The
// search follows first children while they are empty components of full size, so a text in first
// place ends it at the page.
it.each([
  ['the page itself', '<p type="text"><b>a</b></p>', 0],
  [
    'the layer that covers it',
    '<div style="width:100%;height:100%"><div class="cover" style="width:100%;height:100%;background-color:red"></div><p type="text"><b>a</b></p></div>',
    2,
  ],
])('has its background on %s', (_case, markup, depth) => {
  const { list, ground } = design.addPage(markup).componentManager
  expect(ground).toBe(list[depth])
})

it('reads back what it wrote, music included', () => {
  design.addPicturePage('a.jpg').addComponent('text')
  design.music = 'http://a.com/a.mp3'
  const written = design.write()
  // Reading appends pages to those present, so the copy needs an empty design.
  const opened = PageManager.renew()
  opened.read(readContent(written))
  expect(JSON.parse(opened.write())).toEqual(JSON.parse(written))
})
