/*
 * Builds the pages of the themes from reusable layouts. A layout takes words and picture names and
 * answers a `Draft`, which does not yet know its palette, height or addresses; these arrive when
 * `draw` is given a `Sheet`. Small helpers make the single parts, and pages with a title at the
 * top call `heading`, which also tells where the rest begins. Coordinates count from the top left
 * of a page 420 wide, and later parts lie over earlier ones, so their order matters. A height
 * above 594 switches to roomier measures.
 */
import { at, bar, type Page, type Part, text } from '../designedPages'
import type { Palette } from '../pictures/art'
import type { PictureSize } from '../pictures/sizes'

/** What the pages of a theme have in common. */
export interface Sheet {
  /**
   * Covers, chapters and the last page set white words on `accent`, so that colour has to be dark
   * enough to read them.
   */
  palette: Palette
  /** 594 of an A4 page, 747 of one that fills a phone. */
  height: number
  /** Address of a drawing or of a room. */
  picture(name: string, size: PictureSize): string
}

/** A page before it is known in which theme it stands. */
export interface Draft {
  /** Its part in a brochure: 封面, 章节, 内页 or 封底. */
  tag: string
  /**
   * Runs more than once for a first page: `addThemes` stores the result as HTML and `drawCover`
   * draws it. It should depend on nothing but the sheet and the arguments of its layout, or the
   * two would differ.
   */
  draw(sheet: Sheet): Page
}

const inner = (draw: Draft['draw']): Draft => ({ tag: '内页', draw })

/**
 * With a radius of 0 the spread adds nothing, so the style has no `borderRadius` at all;
 * `drawPage` reads that as 0.
 */
const image = (left: number, top: number, width: number, height: number, src: string, radius = 0): Part => ({
  type: 'image',
  style: at(left, top, width, height, {
    backgroundSize: 'cover',
    backgroundRepeat: 'no-repeat',
    ...(radius && { borderRadius: radius }),
  }),
  src,
})

/**
 * A bar with round corners. Half the side as the radius makes a circle, as with 40 by 40 and 20.
 */
const block = (
  left: number,
  top: number,
  width: number,
  height: number,
  colour: string,
  radius: number,
): Part => {
  const plain = bar(left, top, width, height, colour)
  return { ...plain, style: { ...plain.style, borderRadius: radius } }
}

/**
 * Lines are 1.6 times as high as the letters, rounded: 28 gives 45. `more` is spread last, so a
 * layout can set its own `lineHeight` where the places below are reckoned from it.
 */
const write = (
  [left, top, width, height]: [number, number, number, number],
  words: string,
  size: number,
  color: string,
  more: Part['style'] = {},
) =>
  text(at(left, top, width, height), words, {
    color,
    fontSize: size,
    lineHeight: Math.round(size * 1.6),
    ...more,
  })

const bold = { fontWeight: 'bold' }
const centred = { textAlign: 'center' }
const spaced = { letterSpacing: '2px' }
/**
 * Counts only the breaks written into the words, and an empty text as one line. A title that wraps
 * by itself still counts as one, so a long title needs its own `<br>` for the parts below to move
 * down.
 */
const linesOf = (words: string) => words.split('<br>').length

/** The title at the top of an inner page. Answers where the rest begins. */
function heading({ palette, height }: Sheet, title: string, label: string): [Part[], number] {
  // On an A4 page the label stands at 46, the title at 66 and the bar at 120, and the rest begins
  // at 150. On a tall page everything lies 30 lower.
  const top = height > 594 ? 76 : 46
  return [
    [
      write([34, top, 352, 20], label, 12, palette.accent, { ...bold, ...spaced }),
      write([34, top + 20, 352, 46], title, 28, palette.ink, bold),
      bar(34, top + 74, 36, 4, palette.second),
    ],
    top + 104,
  ]
}

/** A drawing that fills the page, with the title above what it shows. */
export const posterCover = (picture: string, label: string, title: string, line: string): Draft => ({
  tag: '封面',
  draw({ palette, height, picture: find }) {
    const isFull = height > 594
    const top = isFull ? 84 : 40
    // The lower edge of the title, with a little air. Two lines on an A4 page give 40 + 26 + 108 =
    // 174, so the title runs from 64 to 172 and the line starts at 180.
    const below = top + 26 + linesOf(title) * 54
    return {
      ground: { backgroundImage: find(picture, isFull ? 'tall' : 'a4'), backgroundPosition: 'center' },
      parts: [
        write([34, top, 352, 20], label, 13, palette.accent, { ...bold, ...spaced }),
        write([34, top + 24, 352, linesOf(title) * 54], title, 42, palette.ink, { ...bold, lineHeight: 54 }),
        write([34, below + 6, 352, 28], line, 16, palette.ink),
      ],
    }
  },
})

/** A drawing above, the title on a ground of its own below. */
export const panelCover = (picture: string, label: string, title: string, line: string): Draft => ({
  tag: '封面',
  draw({ palette, height, picture: find }) {
    const isFull = height > 594
    // Where the picture ends: 420 makes it square, 315 makes it four to three. On an A4 page the
    // title has room for two lines, which put the line below it at 489 and leave the company name
    // free at 544; a third would push that line down to 541, into the name.
    const middle = isFull ? 420 : 315
    return {
      ground: { backgroundColor: palette.accent },
      parts: [
        image(0, 0, 420, middle, find(picture, isFull ? 'square' : 'wide')),
        bar(34, middle - 4, 72, 8, palette.second),
        write([34, middle + 34, 352, 20], label, 13, palette.soft, { ...bold, ...spaced }),
        write([34, middle + 60, 352, linesOf(title) * 52], title, 40, '#ffffff', { ...bold, lineHeight: 52 }),
        write([34, middle + 70 + linesOf(title) * 52, 352, 28], line, 16, '#ffffff', { opacity: 0.86 }),
        write([34, height - 50, 352, 20], '您的公司名称', 13, '#ffffff', { ...spaced, opacity: 0.7 }),
      ],
    }
  },
})

/** Everything in the middle, within a frame, as on a card that is handed over. */
export const cardCover = (picture: string, label: string, title: string, line: string): Draft => ({
  tag: '封面',
  draw({ palette, height, picture: find }) {
    const isFull = height > 594
    const side = isFull ? 300 : 228
    // The upper edge of the round picture. The bar and the line hang above it at fixed distances
    // and do not move with the title, so the title should keep to two lines. On an A4 page these
    // fill 82 to 186, while the bar stands at 184 and the line at 200.
    const top = isFull ? 300 : 262
    return {
      ground: { backgroundColor: palette.accent },
      parts: [
        block(22, 22, 376, height - 44, palette.paper, 14),
        write([40, isFull ? 86 : 58, 340, 20], label, 13, palette.accent, { ...bold, ...centred, ...spaced }),
        write([40, isFull ? 114 : 82, 340, linesOf(title) * 52], title, 40, palette.ink, {
          ...bold,
          ...centred,
          lineHeight: 52,
        }),
        bar(192, top - 78, 36, 4, palette.second),
        write([40, top - 62, 340, 28], line, 15, palette.ink, centred),
        image((420 - side) / 2, top, side, side, find(picture, 'square'), side / 2),
        write([40, height - 66, 340, 20], '您的公司名称', 13, palette.accent, { ...centred, ...spaced }),
      ],
    }
  },
})

/** Opens a part of the brochure. */
export const chapter = (number: string, title: string, words: string): Draft => ({
  tag: '章节',
  draw({ palette, height }) {
    // A fraction of the height, so the words keep their place in both formats: about 238 on an A4
    // page and 299 on a tall one. The two circles reach over the edges on purpose of the design
    // and come first in `parts`, so that they stay behind the words.
    const middle = height * 0.4
    return {
      ground: { backgroundColor: palette.accent },
      parts: [
        block(230, -90, 300, 300, palette.second, 150),
        block(-110, height - 150, 260, 260, palette.ink, 130),
        write([34, middle - 96, 300, 110], number, 92, '#ffffff', { ...bold, lineHeight: 110 }),
        write([34, middle + 22, 352, 50], title, 34, '#ffffff', { ...bold, lineHeight: 48 }),
        write([34, middle + 80, 320, 84], words, 16, '#ffffff', { lineHeight: 28, opacity: 0.86 }),
      ],
    }
  },
})

export const contents = (...names: string[]): Draft => ({
  tag: '章节',
  draw(sheet) {
    const { palette, height } = sheet
    const [parts, top] = heading(sheet, '目录', 'CONTENTS')
    // The names share the height below the title, less 50 at the foot. Five names on an A4 page
    // get (594 - 150 - 50) / 5 = 78.8 each. The figure in front is written with a fixed 0, which
    // suits up to nine names.
    const step = (height - top - 50) / names.length
    return {
      ground: { backgroundColor: palette.paper },
      parts: [
        ...parts,
        ...names.flatMap((name, index) => {
          const y = top + index * step
          return [
            write([34, y, 70, 50], `0${index + 1}`, 34, palette.accent, { ...bold, lineHeight: 50 }),
            write([108, y + 8, 278, 36], name, 20, palette.ink, { ...bold, lineHeight: 34 }),
            bar(34, y + step - 14, 352, 1, palette.soft),
          ]
        }),
      ],
    }
  },
})

/** A picture above, what there is to say below. */
export const story = (picture: string, title: string, words: string): Draft =>
  inner(({ palette, height, picture: find }) => {
    const isFull = height > 594
    // The words get what is left below the picture, less a margin of 20. With lines of 29 that is
    // 159 on an A4 page, enough for five lines, and 207 on a tall one, enough for seven.
    const middle = isFull ? 420 : 315
    return {
      ground: { backgroundColor: palette.paper },
      parts: [
        image(0, 0, 420, middle, find(picture, isFull ? 'square' : 'wide')),
        bar(34, middle + 34, 36, 4, palette.second),
        write([34, middle + 48, 352, 44], title, 26, palette.ink, { ...bold, lineHeight: 42 }),
        write([34, middle + 100, 352, height - middle - 120], words, 16, palette.ink, {
          lineHeight: 29,
          opacity: 0.85,
        }),
      ],
    }
  })

/** Four large numbers. */
export const figures = (title: string, values: [string, string][], words: string): Draft =>
  inner((sheet) => {
    const { palette, height } = sheet
    const [parts, top] = heading(sheet, title, 'FACTS')
    const tall = height > 594 ? 150 : 118
    return {
      ground: { backgroundColor: palette.paper },
      parts: [
        ...parts,
        ...values.flatMap(([value, caption], index) => {
          // Two columns, at 34 and 216, filled row by row. On an A4 page the rows begin at 150 and
          // 280 and the words at 424, so a fifth value would land on the words.
          const [x, y] = [34 + (index % 2) * 182, top + Math.floor(index / 2) * (tall + 12)]
          // The first and the last of four, so the strong colour runs across the page diagonally.
          const isLit = index === 0 || index === 3
          const ink = isLit ? '#ffffff' : palette.ink
          return [
            block(x, y, 170, tall, isLit ? palette.accent : palette.soft, 12),
            write([x + 18, y + tall / 2 - 40, 146, 46], value, 34, isLit ? ink : palette.accent, {
              ...bold,
              lineHeight: 46,
            }),
            write([x + 18, y + tall / 2 + 8, 146, 24], caption, 14, ink),
          ]
        }),
        write([34, top + 2 * (tall + 12) + 14, 352, 100], words, 15, palette.ink, {
          lineHeight: 27,
          opacity: 0.85,
        }),
      ],
    }
  })

/** Reasons, steps or services, one below the other. */
export const points = (title: string, label: string, ...entries: [string, string][]): Draft =>
  inner((sheet) => {
    const { palette, height } = sheet
    const [parts, top] = heading(sheet, title, label)
    // The cards share the height below the title, with gaps of 14. Four entries on an A4 page get
    // 408 / 4 = 102 each, which makes cards of 88.
    const step = (height - top - 36) / entries.length
    // The name and two lines need 32 + 2 * `line` inside a card, 78 on an A4 page and 88 on a tall
    // one. That leaves room for four entries on the former and five on the latter; with more, the
    // contents would be higher than their card.
    const [size, line] = height > 594 ? [17, 28] : [14, 23]
    return {
      ground: { backgroundColor: palette.paper },
      parts: [
        ...parts,
        ...entries.flatMap(([name, words], index) => {
          const y = top + index * step
          // The name with two lines below it stands in the middle of its card.
          const first = y + (step - 14 - 32 - 2 * line) / 2
          return [
            block(34, y, 352, step - 14, palette.soft, 12),
            block(52, first, 40, 40, palette.accent, 20),
            write([52, first, 40, 40], String(index + 1), 18, '#ffffff', {
              ...bold,
              ...centred,
              lineHeight: 40,
            }),
            write([110, first, 260, 30], name, size + 4, palette.ink, { ...bold, lineHeight: 30 }),
            write([110, first + 32, 260, 2 * line], words, size, palette.ink, {
              lineHeight: line,
              opacity: 0.85,
            }),
          ]
        }),
      ],
    }
  })

/** Four pictures with a name and a price or place. */
export const gallery = (title: string, label: string, ...entries: [string, string, string][]): Draft =>
  inner((sheet) => {
    const { palette, height, picture: find } = sheet
    const [parts, top] = heading(sheet, title, label)
    const isFull = height > 594
    const tall = isFull ? 170 : 128
    return {
      ground: { backgroundColor: palette.paper },
      parts: [
        ...parts,
        ...entries.flatMap(([picture, name, note], index) => {
          // A row takes the picture, 56 for the name and note, and a gap of 18. On an A4 page the
          // rows begin at 150 and 352; a third would begin at 554 and run off the page, so four
          // entries are the limit.
          const [x, y] = [34 + (index % 2) * 182, top + Math.floor(index / 2) * (tall + 74)]
          return [
            image(x, y, 170, tall, find(picture, isFull ? 'square' : 'wide'), 10),
            write([x, y + tall + 8, 170, 26], name, 16, palette.ink, { ...bold, lineHeight: 26 }),
            write([x, y + tall + 34, 170, 22], note, 14, palette.accent, { lineHeight: 22 }),
          ]
        }),
      ],
    }
  })

/** What happens when. */
export const schedule = (title: string, label: string, ...entries: [string, string, string][]): Draft =>
  inner((sheet) => {
    const { palette, height } = sheet
    const [parts, top] = heading(sheet, title, label)
    // Needs at least one entry, as the line between the dots is measured with this step. An entry
    // fills 72, so an A4 page, with 404 to share, holds five and a tall one, with 527, holds
    // seven.
    const step = (height - top - 40) / entries.length
    return {
      ground: { backgroundColor: palette.paper },
      parts: [
        ...parts,
        bar(121, top + 12, 2, step * (entries.length - 1), palette.soft),
        ...entries.flatMap(([time, name, words], index) => {
          // The dots centre on 122 across and 13 below this, just where the line runs. The line
          // spans one step fewer than there are entries and so ends at the last dot; it comes
          // earlier in `parts`, so the dots cover it.
          const y = top + index * step
          return [
            write([34, y, 76, 26], time, 17, palette.accent, { ...bold, lineHeight: 26 }),
            block(115, y + 6, 14, 14, index % 2 ? palette.accent : palette.second, 7),
            write([146, y, 240, 26], name, 17, palette.ink, { ...bold, lineHeight: 26 }),
            write([146, y + 28, 240, 44], words, 14, palette.ink, { lineHeight: 22, opacity: 0.8 }),
          ]
        }),
      ],
    }
  })

/** Names and values, such as prices. */
export const table = (title: string, label: string, note: string, ...rows: [string, string][]): Draft =>
  inner((sheet) => {
    const { palette, height } = sheet
    const [parts, top] = heading(sheet, title, label)
    // Few rows keep a fixed height instead of spreading over the page: five on an A4 page would
    // get 364 / 5 = 72.8 but take 62, while seven take 52. The 80 held back is for the note, its
    // distance of 16 and a margin of 20.
    const step = Math.min(height > 594 ? 88 : 62, (height - top - 80) / rows.length)
    return {
      ground: { backgroundColor: palette.paper },
      parts: [
        ...parts,
        ...rows.flatMap(([name, value], index) => {
          const y = top + index * step
          return [
            ...(index % 2 ? [] : [block(34, y, 352, step, palette.soft, 8)]),
            write([50, y + step / 2 - 14, 130, 28], name, 16, palette.ink, { lineHeight: 28 }),
            write([180, y + step / 2 - 14, 190, 28], value, 17, palette.accent, {
              ...bold,
              lineHeight: 28,
              textAlign: 'right',
            }),
          ]
        }),
        write([34, top + rows.length * step + 16, 352, 44], note, 13, palette.ink, {
          lineHeight: 22,
          opacity: 0.7,
        }),
      ],
    }
  })

/** How to reach whoever made the brochure. */
export const contact = (title: string, words: string): Draft => ({
  tag: '封底',
  draw({ palette, height }) {
    // The words and the card all hang from this, so they move together. On an A4 page it is about
    // 178 and the card ends near 486. The title has room for one line and the words for two.
    const top = height * 0.3
    return {
      ground: { backgroundColor: palette.accent },
      parts: [
        block(-80, -120, 280, 280, palette.second, 140),
        write([34, top, 352, 48], title, 32, '#ffffff', { ...bold, lineHeight: 48 }),
        write([34, top + 56, 352, 56], words, 16, '#ffffff', { lineHeight: 28, opacity: 0.86 }),
        block(34, top + 140, 352, 168, palette.paper, 14),
        write([56, top + 158, 308, 30], '您的公司名称', 19, palette.ink, { ...bold, lineHeight: 30 }),
        write(
          [56, top + 194, 308, 100],
          '电话：400-000-0000<br>微信：点这里填写<br>地址：点这里填写',
          15,
          palette.ink,
          { lineHeight: 30 },
        ),
      ],
    }
  },
})
