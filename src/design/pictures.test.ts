/*
 * Follows one page through the two steps around an upload: collecting its local addresses, then
 * changing them in place.
 */
import { expect, it } from 'vitest'
import { localPictures, replaceLocalPictures } from './pictures'
import type { DesignComponent } from './types'

it('finds the local pictures of a page, parents first, and puts the uploaded ones in their place', () => {
  const image = (src: string): DesignComponent => ({ style: {}, type: 'image', children: [], src })
  const page: DesignComponent = {
    style: { backgroundImage: 'file:///a.jpg' },
    type: 'empty',
    children: [image('file:///b.jpg'), image('http://a.com/c.jpg'), image('file:///a.jpg')],
  }
  // The root and its last child use the same file, so it is listed twice.
  expect(localPictures(page)).toEqual(['file:///a.jpg', 'file:///b.jpg', 'file:///a.jpg'])
  // A pair without `remote` changes nothing, so b.jpg stays local, while the pair for a.jpg serves
  // both of its uses.
  replaceLocalPictures(page, [
    { local: 'file:///b.jpg' },
    { local: 'file:///a.jpg', remote: 'http://a.com/a.jpg' },
  ])
  expect(page.style.backgroundImage).toBe('http://a.com/a.jpg')
  expect(page.children.map(({ src }) => src)).toEqual([
    'file:///b.jpg',
    'http://a.com/c.jpg',
    'http://a.com/a.jpg',
  ])
})
