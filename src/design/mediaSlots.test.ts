// @vitest-environment happy-dom
import { describe, expect, it } from 'vitest'
import { fillPages, fillPictures, localPicturesOfMarkup } from './mediaSlots'

const pictures = (count: number) =>
  Array.from({ length: count }, (_, index) => `file:///_doc/${index + 1}.jpg`)
const slot = '<div editor="image"><img></div>'
const multi = `<div editor="image" multi="">${'<img>'.repeat(4)}</div>`
const plain = '<div editor="image"></div>'

/** The numbers of the pictures that a page shows, in order. */
const shown = (page: string) => [...page.matchAll(/_doc\/(\d+)\.jpg/g)].map(([, number]) => Number(number))
/**
 * Counts the slots that were filled, by the attribute that filling leaves on them.
 */
const filled = (page: string) => page.match(/ edited=""/g)?.length ?? 0

describe('putting pictures into a page', () => {
  it('gives a multi slot four and every other slot one, and leaves the rest in the list', () => {
    const files = pictures(7)
    // Picture 1 goes to the slot, 2 to 5 to the multi slot and 6 to the plain one. The list that
    // was passed in is itself shortened, so 7 remains in it.
    const page = fillPictures(files, slot + multi + plain)
    expect(shown(page)).toEqual([1, 2, 3, 4, 5, 6])
    expect(filled(page)).toBe(3)
    expect(files).toEqual(['file:///_doc/7.jpg'])
    expect(localPicturesOfMarkup(page)).toEqual(pictures(6))
  })

  it('passes over a multi slot that the pictures left can’t fill', () => {
    const files = pictures(3)
    // Three pictures are too few for the four of the multi slot, so it stays empty and the next
    // slot takes the first picture.
    const page = fillPictures(files, multi + slot)
    expect([shown(page), filled(page), files.length]).toEqual([[1], 1, 2])
  })

  it('returns a page without slots as it was written', () => {
    // The single quotes would become double ones if the page were parsed and written again.
    const page = "<p class='a'>x</p>"
    expect(fillPictures(pictures(1), page)).toBe(page)
  })

  it('keeps an address from breaking out of the style', () => {
    const page = fillPictures(['https://x.example/a b);color:red;("\'.jpg'], plain)
    expect(page).toContain('https://x.example/a%20b%29;color:red;%28%22%27.jpg')
  })
})

describe('adding pictures to a material', () => {
  // Each row gives the pages, the number of pictures and the numbers shown on each page
  // afterwards. In the first, the two pages take 1 and 2, then copies of them take 3, 4 and 5. In
  // the third, two pictures are left over, and no copy is added for them.
  it.each([
    ['copies of the pages take the surplus in turn', [slot, plain], 5, [[1], [2], [3], [4], [5]]],
    ['pages without slots are copied along', [slot, '<p></p>'], 2, [[1], [], [2]]],
    ['ends when the pictures left fit no slot', [multi], 6, [[1, 2, 3, 4]]],
    ['changes nothing without slots', ['<p></p>'], 2, [[]]],
  ])('%s', (_case, pages, count, expected) => {
    // The list of pages is extended in place.
    fillPages(pages, pictures(count))
    expect(pages.map(shown)).toEqual(expected)
  })
})

// Only addresses of files on the phone are listed; a remote picture and an image without an
// address are passed over.
it.each([
  ['a local picture', '<img src="file:///_doc/1.jpg">', ['file:///_doc/1.jpg']],
  ['a remote one', '<img src="https://x.example/1.jpg"><img>', []],
  [
    'a quoted background',
    `<div class="cover" style="background-image: url('file:///_doc/1.jpg')"></div>`,
    ['file:///_doc/1.jpg'],
  ],
  [
    'an unquoted one',
    '<div class="cover" style="background-image:url( file:///_doc/1.jpg )"></div>',
    ['file:///_doc/1.jpg'],
  ],
])('lists the pictures that are still to upload: %s', (_case, page, expected) => {
  expect(localPicturesOfMarkup(page)).toEqual(expected)
})
