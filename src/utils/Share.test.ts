// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { registries } from '@/framework/registries'
import { Share } from './Share'
import { SpmUtils } from './SpmUtils'
import { Url } from './Url'

vi.mock('@/phone/downloader', () => ({
  async download(url: string) {
    if (url.includes('missing')) throw new Error()
    return { filename: `_downloads/${url.split('/').pop()}` }
  },
}))

beforeEach(() => {
  Object.assign(registries, {
    context: { user: () => ({ id: 12, mia: 'm1' }), userId: () => 12, spm: () => '35.2.7.9:wx:m2.0.5' },
    config: {
      url: { h5Url: 'https://h5.example.com/open', mpaShareUrl: 'https://mpa.example.com/ostrane/wx1' },
    },
    util: {
      spm: new SpmUtils(),
      url: new Url(),
      image: {
        // Takes the first image alone, as preparePictures zips one at a time so that a failure
        // costs only its own thumbnail.
        async zipImage([image]: string[]) {
          if (image.includes('broken')) throw new Error()
          return [`small ${image}`]
        },
      },
    },
  })
})

it('builds share links that name the sharer, the caller’s parameters first', () => {
  expect(new Share().createH5ShareUrl('material-detail', { id: 42, page: 3 })).toBe(
    'https://h5.example.com/open?id=42&page=3&path=material-detail&sharer_uid=12&spm=35.0.0.0:0:m1.0.0',
  )
  // A sharer_uid that the caller gives, here 7, wins over the signed-in user's 12. The page of 0
  // does not show up in the link.
  expect(new Share().createMpaShareUrl('linkDetail', { uid: 12, sharer_uid: 7, page: 0 })).toBe(
    'https://mpa.example.com/ostrane/wx1/proxy?uid=12&sharer_uid=7&path=linkDetail&spm=35.0.0.0:0:m1.0.0',
  )
})

it('carries any text through a link and back', () => {
  const { url } = registries.util
  const params = { tag: 'R&D #1 = 100%+\n新品？', spm: '35.0.0.0:0:m1.0.0' }
  const link = url.createUrl('search/search', params)
  // The full-width question mark and the colons of the code stay readable in the link, while
  // parsing must still bring back the &, #, =, %, + and line break of the tag.
  expect(link).toContain('新品？&spm=35.0.0.0:0:m1.0.0')
  expect(url.parse(link)).toEqual({ domain: 'search/search', params })
})

// A percent sign that starts no valid escape stays as it is: %FF and %zz survive between the
// decoded 你 and A. In the case with gaps, y and z have no value and are dropped, and the text from
// the second question mark on is cut off.
it.each([
  ['without encoding', 'a?tag=100%&name=新品', { tag: '100%', name: '新品' }],
  ['with stray escapes', 'a?x=%E4%BD%A0%FF%zz%41', { x: '你%FF%zzA' }],
  ['with gaps', 'a?x=1=2&y=&z&x=3?w=4', { x: '3' }],
  ['without a query', 'a', {}],
])('reads links %s', (_case, link, params) => {
  expect(new Url().parse(link)).toEqual({ domain: 'a', params })
})

it('takes the marketing fields from the given code or the stored one, without empty ones', () => {
  const spm = new SpmUtils()
  expect(spm.getMktBizLogParam(spm.decode('35.0.0.0:0:m1.0.0:x'))).toEqual({
    product: '35',
    sharer_code: 'm1',
  })
  // Without a code of its own, the call falls back on the one in the context, which supplies wx
  // and m2. Above, the channel is 0 and therefore left out.
  expect(spm.getMktBizLogParam({})).toEqual({ channel_name: 'wx', product: '35', sharer_code: 'm2' })
})

// The missing picture keeps its web address and is filtered out. The broken one is already local,
// so it stays in pictures but gets no thumbnail. Covers are zipped from their address without a
// download, and count only when no pictures are given.
it.each([
  [
    'pictures, without those that can’t be had',
    ['https://oss/a.jpg', 'https://oss/missing.jpg', '/_doc/broken.jpg'],
    [],
    {
      pictures: ['/_downloads/a.jpg', '/_doc/broken.jpg'],
      thumbs: ['small /_downloads/a.jpg'],
    },
  ],
  ['the cover of a link', [], ['https://oss/a.jpg'], { thumbs: ['small https://oss/a.jpg'] }],
  ['nothing with a text', [], [], {}],
])('takes along %s', async (_case, pictures, covers, expected) => {
  expect(await new Share().preparePictures(pictures, covers)).toEqual(expected)
})
