// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { File } from './File'

const file = new File()

// The unit is chosen before rounding, so one byte less than a megabyte is 1023.999 KB and reads
// "1024.00KB". Below 1024 the bytes stand without decimals.
it.each([
  [undefined, '0KB'],
  [0, '0KB'],
  [1023, '1023B'],
  [1024, '1.00KB'],
  [1536, '1.50KB'],
  [1024 ** 2 - 1, '1024.00KB'],
  [1024 ** 2, '1.00MB'],
  [1024 ** 3, '1.00GB'],
])('writes the size %s as %s', (size, text) => expect(file.convertFileSize(size)).toBe(text))

// The query goes first, or the dot in `x=1.5` would be taken for that of the suffix. Only the last
// dot separates the type, and only the type is put into lower case.
it.each([
  ['https://a.com/b/a.jpg?x=1.5', 'a.jpg', 'jpg', 'a'],
  ['_doc/Report.Final.PDF', 'Report.Final.PDF', 'pdf', 'Report.Final'],
  ['https://a.com/readme', 'readme', '', 'readme'],
])('parses the name in %s', (url, name, type, nameWithoutSuffix) => {
  expect(file.parseFileName(url)).toEqual({ name, type, nameWithoutSuffix })
})

it('tells kinds of files apart by their suffix', () => {
  // `isValidFile` compares the name as it stands, so "a.PDF" fails, and "mypdf" lacks the dot.
  expect(['report.pdf', 'clip.mp4', 'a.ol', 'report.txt', 'mypdf', 'a.PDF'].map((name) => file.isValidFile(name)))
    .toEqual([true, true, true, false, false, false]) // prettier-ignore
  expect([file.isVideoFile('CLIP.MP4'), file.isVideoFormat('MP4'), file.isPicFile('a.jpg?x')]).toEqual([
    true,
    false,
    false,
  ])
  expect(['PPTX', 'qol', 'txt', ''].map((type) => file.getFileTypeView(type))).toEqual([
    'PPTX',
    '电子册',
    '文件',
    '',
  ])
  expect(['PPTX', 'qol', 'txt', ''].map((type) => file.getFileTypeCn(type))).toEqual([
    'PPT',
    undefined,
    undefined,
    '',
  ])
})

it('makes identifiers of version 4', () => {
  // The first digit of the fourth group keeps two free bits and has 8 set, which leaves 8, 9, a or
  // b.
  expect(file.uuid).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)
  expect(file.uuid).not.toBe(file.uuid)
})

it.each([
  ['http://a.com/x.mp3', 'http://a.com/x.mp3'],
  ['https://a-b.com:8080/wave/my-song.mp3?v=1&w=2', 'https://a-b.com:8080/wave/my-song.mp3?v=1&w=2'],
  ['', undefined],
])('reads pages and the music %s', (stored, music) => {
  const content = `<page><p>1</p></page><page></page> <page>1.5</page><page>2</page><music src='${stored}'/>`
  expect(file.parseMaterialContent({ data: content })).toEqual({
    pages: ['<p>1</p>', '1.5', '2'],
    ...(music && { music }),
  })
})
