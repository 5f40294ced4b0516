/*
 * Checks that local file addresses are found and replaced both as plain values and inside markup.
 */
import { expect, it } from 'vitest'
import { localAddresses, replaceAddresses } from './localMedia'

it('finds the files of a page in either form and puts other addresses in their place', () => {
  const markup = `<i style="background: url('file:///_doc/a.jpg')"></i><video src="file:///_doc/b.mp4">`
  const page = {
    content: { struct: { src: 'file:///_doc/a.jpg', text: markup } },
    cover: 'http://a.com/c.jpg',
  }
  // The picture is mentioned twice but listed once.
  expect(localAddresses(page)).toEqual(['file:///_doc/a.jpg', 'file:///_doc/b.mp4'])
  // The video has no replacement and keeps its address.
  const drawn = replaceAddresses(page, new Map([['file:///_doc/a.jpg', 'blob:1']]))
  expect(drawn.content.struct).toEqual({
    src: 'blob:1',
    text: `<i style="background: url('blob:1')"></i><video src="file:///_doc/b.mp4">`,
  })
  // The replacement works on a copy.
  expect(page.content.struct.src).toBe('file:///_doc/a.jpg')
})
