// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { AlbumPages, mediaPage, picturePage } from './albumPages'

const STYLE = '?x-oss-process=image/resize,m_lfit,w_750'

// The page holds an unquoted attribute, an entity and a bare "<" on purpose. Parsing and writing
// it again would alter them, so the exact comparison at the end passes only if addresses are
// replaced in the text itself.
it('changes nothing in the pages but the addresses of what was uploaded', () => {
  const album = new AlbumPages(STYLE)
  const page = (picture: string, poster: string, video: string) =>
    `<p data-v-1 class=a>&nbsp;1<2</p><img src="${picture}"><i style="background:url('${picture}')"></i>` +
    `<video poster="${poster}" src="${video}"></video>`
  album.list = [page('file:///_doc/1.jpg', 'file:///_doc/2.jpg', 'file:///_doc/3.mp4')]
  album.music = 'https://a.cn/1.mp3'
  expect(album.getLocalImages()).toEqual(['file:///_doc/1.jpg', 'file:///_doc/2.jpg'])
  expect(album.getLocalVideos()).toEqual(['file:///_doc/3.mp4'])

  // The two names differ in their ending because an SVG gets its remote address without `STYLE`,
  // while the JPG gets it appended.
  album.replaceLocalImageToRemote([
    { local: 'file:///_doc/1.jpg', remote: 'https://a.cn/1.svg' },
    { local: 'file:///_doc/2.jpg', remote: 'https://a.cn/2.jpg' },
  ])
  album.replaceLocalVideos([{ local: 'file:///_doc/3.mp4', videoId: 'v3' }])
  expect(album.write()).toBe(
    `<page>${page('https://a.cn/1.svg', `https://a.cn/2.jpg${STYLE}`, 'video:v3')}</page>` +
      "<music src='https://a.cn/1.mp3'/>",
  )
})

it('makes pages whose picture or video is found again', () => {
  const album = new AlbumPages('')
  album.list = [
    picturePage('file:///_doc/1.jpg'),
    mediaPage({ url: 'file:///_doc/2.png' }),
    mediaPage({ url: 'file:///_doc/3.MOV', thumbnail: 'file:///_doc/4.jpg' }),
  ]
  // The second item has no type and no video ending, so it counts as a picture. The third is a
  // video by its ending alone, whatever the case of its letters, and its thumbnail 4 is listed
  // among the images.
  expect(album.getLocalImages()).toEqual([1, 2, 4].map((name) => expect.stringContaining(`/${name}.`)))
  expect(album.getLocalVideos()).toEqual(['file:///_doc/3.MOV'])
})
