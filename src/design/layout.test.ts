/*
 * Checks the layout classes through `writeAlbum` and through single pages built by hand. The first
 * test pins the exact JSON text, the others how styles add up and how components leave their
 * parent.
 */
import { expect, it } from 'vitest'
import { ImageComponent, LayoutDocument, writeAlbum } from './layout'

/**
 * Ids count up from 0 for each supply, so components made with the same one can be told apart.
 */
function supply() {
  let id = 0
  return { newId: () => id++, defaultPicture: 'default.jpg' }
}

it('writes an album as its readers know it, to the letter', () => {
  // The order of members is part of the expectation: the background members precede the position
  // because `writeAlbum` sets them first.
  const page = (src: string) =>
    '{"struct":{"root":true,"style":{"left":0,"top":0,"bottom":0,"right":0,"position":"absolute"},"type":"empty",' +
    '"children":[{"root":false,"style":{"backgroundSize":"cover","backgroundPosition":"center","left":0,"top":0,"bottom":0,"right":0,' +
    `"position":"absolute"},"type":"image","children":[],"src":"${src}"}]}}`
  expect(writeAlbum([{ url: 'a.jpg' }, { url: 'b.jpg' }], supply())).toBe(
    `{"type":"image","size":"","children":[${page('a.jpg')},${page('b.jpg')}]}`,
  )
})

it('adds to a style, and takes components away by their id', () => {
  const { layout } = new LayoutDocument('image', supply()).createPage()
  const [first, second] = [layout.createLayout('image'), layout.createLayout('image')]
  first.style = { left: 1, top: 2 }
  first.setPosition(3, 4)
  first.setBackgroundColor('red')
  // Only the component with id 1 goes; the first, with id 0, stays.
  second.destory()
  expect(layout.root!.struct.children).toEqual([
    { ...first.struct, style: { left: 3, top: 4, backgroundColor: 'red' }, src: 'default.jpg' },
  ])
})

it('lets the child of a passing container take its place', () => {
  const { layout } = new LayoutDocument('image', supply()).createPage()
  const container = layout.createLayout('empty')
  container.isTemp = true
  // Made by hand, so it gets an id that the supply has not handed out.
  const picture = new ImageComponent(9, 'a.jpg')
  container.addChild(picture)
  container.destory()
  expect(layout.root!.children).toEqual([picture])
  expect(picture.parent).toBe(layout.root)
})
