/*
 * Checks that local addresses are found in markup and replaced there.
 */
import { expect, it } from 'vitest'
import { localAddresses, replaceAddresses } from './localMedia'

it('finds the files that markup mentions and puts other addresses in their place', () => {
  const markup = `<i style="background: url('file:///_doc/a.jpg')"></i><video src="file:///_doc/b.mp4">`
  // The markup is doubled to show that each address is listed once, in order of appearance.
  expect(localAddresses(markup + markup)).toEqual(['file:///_doc/a.jpg', 'file:///_doc/b.mp4'])
  expect(replaceAddresses(markup, new Map([['file:///_doc/a.jpg', 'blob:1']]))).toBe(
    `<i style="background: url('blob:1')"></i><video src="file:///_doc/b.mp4">`,
  )
})
