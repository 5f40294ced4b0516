// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { url } from '@/config/url'
import { registries } from '@/framework/registries'
import { Images } from './Images'

// The methods look up the registries when called, and those tested here need only the addresses,
// hence the partial config and the cast.
registries.config = { url } as typeof registries.config
const images = new Images()
const own = `${url.ossUrl}a.png`
const cover = '?x-oss-process=image/resize,m_lfit,w_400/format,jpg'

it.each([
  ['', `${url.ossUrl}avatar/default_avatar.png`],
  [own, `${own}!jpg_200`],
  [`${own}!x`, `${own}!x`],
  ['https://else.com/a.png', 'https://else.com/a.png'],
])('shows the avatar %s as %s', (avatar, shown) => expect(images.getAvatar(avatar)).toBe(shown))

// A style suffix from '!' on is cut before the cover style is added. The search starts at index 1,
// so '!a' stays whole.
it.each([
  [own, own + cover],
  [`${own}!jpg_200`, own + cover],
  [`${location.origin}/snapshot/v.jpg`, `${location.origin}/snapshot/v.jpg${cover}`],
  ['https://else.com/a.png!x', 'https://else.com/a.png'],
  ['!a', '!a'],
])('shows the list cover %s as %s', (address, shown) => expect(images.getListCover(address)).toBe(shown))

// A zoom of 0 falls back to the margin of 50: x is 30 - 50 = -20, y is 80 - 50 = 30, and each side
// is 60 + 2 * 50 = 160.
it('cuts a face out with a margin, over the edge if need be', () => {
  const face = { left: 30, top: 80, width: 60, height: 60 }
  expect(images.getFace('a', face, 0)).toBe('a?x-oss-process=image/crop,x_-20,y_30,w_160,h_160')
  expect(images.getFace('a')).toBe('a')
})

it('shapes covers by their kind', () => {
  const frame = 'a?x-oss-process=video/snapshot,t_0'
  expect(['', 'file:///a', frame, 'b'].map((picture) => images.getVideoCover(picture, ',h_7', '?p'))).toEqual(
    ['', 'file:///a', `${frame},h_7`, 'b?p'],
  )
})
