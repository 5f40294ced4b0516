/*
 * Feeds the reader the stored forms of a material, as JSON or as page blocks, and compares the
 * pages and the music it gets out. Texts that can't be read have to fail with a message for the
 * user.
 */
import { expect, it } from 'vitest'
import { readContent } from './readContent'

const page = { type: 'A4', alias: '页面0', struct: { type: 'empty', children: [] } }
const album = { struct: { root: true, type: 'empty', children: [{ type: 'image', src: 'a.jpg' }] } }

it.each([
  ['a designed material', { music: 'http://a.com/b.mp3', children: [page] }, [page], 'http://a.com/b.mp3'],
  ['no music', { children: [page, page] }, [page, page]],
  ['no page', { children: [] }, []],
  ['a picture album', { type: 'image', size: '', children: [album] }, [album]],
  ['a marked album without layouts', { m_type: 'image', children: [album] }, [album]],
  ['the older name of the list', { pages: [page] }, [page]],
  ['a page that is none', { children: [null, page] }, [{}, page]],
  ['page blocks', '<page><p>1</p></page><page>{2}</page>', ['<p>1</p>', '{2}']],
  [
    'page blocks with music',
    `<page>1</page><music src='http://a-b.com:80/c.mp3'/>`,
    ['1'],
    'http://a-b.com:80/c.mp3',
  ],
  [
    'blocks with breaks between them',
    `\n<page>1</page>\r\n<page>\n2</page>\n <music src='/a.mp3'/>\n`,
    ['1', '\n2'],
    '/a.mp3',
  ],
  ['music without a host', `<page>1</page><music src='/oss/music/c.wav'/>`, ['1'], '/oss/music/c.wav'],
  ['the list of a live display', [{ type: 'image', url: 'a.jpg' }], []],
])('reads %s', (_form, content, pages, music?: string) => {
  // Strings are page blocks and go in untouched; the other contents stand for JSON files.
  const text = typeof content === 'string' ? content : JSON.stringify(content)
  expect(readContent(text)).toEqual({ pages, ...(music && { music }) })
})

// They fail at different steps: the empty text has no block, the second is broken JSON, and the
// last opens a page after the last closing tag.
it.each(['', '{"children":[', '{}', '{"children":5}', '<html>404</html>', '<page>1</page><page><p>'])(
  'names the reason why it cannot read %s',
  (text) => {
    // The dot demands a reason after the comma.
    expect(() => readContent(text)).toThrow(/^解析失败,./)
  },
)
