/*
 * Stores the library themes as templates and draws the pictures of their covers. Both go through
 * `pagesOf`, which hands each draft the palette, height and picture addresses of its theme, so the
 * stored HTML and the cover start from the same first page. A theme is known by its position in
 * `libraryThemes`, which also enters its code and addresses.
 */
import type { Database } from 'better-sqlite3'
import { addTemplate } from '../../store/templates'
import { artAddress, roomAddress, type RoomName, themeCoverAddress } from '../addresses'
import { drawings } from '../drawings'
import { type Page, pageHtml } from '../designedPages'
import { type ArtName, artNames } from '../pictures/art'
import { drawPage } from './drawPage'
import { libraryThemes } from './themes'

/** Behind the sets that the library began with. */
const firstCode = 6

const heightOf = (theme: number) => (libraryThemes[theme].isFull ? 747 : 594)

function pagesOf(theme: number): Page[] {
  const { palette, pages } = libraryThemes[theme]
  return pages.map(({ draw }) =>
    draw({
      palette,
      height: heightOf(theme),
      // A name among `artNames` leads to a drawing made for this theme; any other is taken for a
      // room without a check, so names must be spelt exactly.
      picture: (name, size) =>
        artNames.includes(name as ArtName)
          ? artAddress(theme, name, size)
          : roomAddress(name as RoomName, size),
    }),
  )
}

/** Fills the template library with themes for what companies hand out. */
export function addThemes(db: Database) {
  libraryThemes.forEach(({ name, tags, style, isFull, pages }, theme) => {
    // The first theme becomes `set-6` and its first page `page-6-1`.
    const code = firstCode + theme
    const setId = addTemplate(db, {
      setId: null,
      attribute: 1,
      code: `set-${code}`,
      name,
      cover: themeCoverAddress(theme),
      tag: [...tags, isFull ? '全屏' : 'A4'].join(),
      content: JSON.stringify({ size: { width: 420, height: heightOf(theme) } }),
    })
    pagesOf(theme).forEach((page, index) => {
      addTemplate(db, {
        setId,
        attribute: 2,
        code: `page-${code}-${index + 1}`,
        name: `${name} ${index + 1}`,
        cover: '',
        tag: [pages[index].tag, ...tags, style].join(),
        content: pageHtml(page),
      })
    })
  })
}

/** A picture of the first page. */
export const drawCover = (theme: number): Promise<Buffer> =>
  drawPage(pagesOf(theme)[0], heightOf(theme), 1.5, (address) => drawings.get(address)!())
