import { writeComponent, writeMaterial } from '@/design/component'
import { writeAlbum as writePictures } from '@/design/layout'
import { writeLiveList } from '@/design/mediaPages'
import { writePageBlocks } from '@/design/pageBlocks'
import { rootStyle, toCssText, toCssValues } from '@/design/style'
import type { ComponentStyle as Style } from '@/design/types'
import { type RoomName, roomAddress } from './addresses'

/** One thing on a page. Lengths are pixels of a page that is 420 wide. */
export interface Part {
  type: 'text' | 'image' | 'empty' | 'video'
  /** Its place. */
  style: Style
  /** Of a text: how it is written. */
  font?: Style
  text?: string
  /** A picture's address, or "video:" with the id. */
  src?: string
  /** Class of a photo filter. */
  filter?: string
}

/** A designed page, which can be written in either form that the app reads. */
export interface Page {
  ground: Style
  parts: Part[]
}

/** The colours of a design. */
export interface Theme {
  paper: string
  ink: string
  accent: string
}

export interface Layout {
  theme: Theme
  /** 594 of an A4 page, 747 of one that fills a phone. */
  height: number
  /** The page grows by half while it is shown: words keep to what then is still seen. */
  isZooming?: boolean
}

export const at = (left: number, top: number, width: number, height: number, more: Style = {}): Style => ({
  position: 'absolute',
  left,
  top,
  width,
  height,
  ...more,
})

export const text = (place: Style, text: string, font: Style): Part => ({
  type: 'text',
  style: place,
  text,
  font,
})

export const bar = (left: number, top: number, width: number, height: number, colour: string): Part => ({
  type: 'empty',
  style: at(left, top, width, height, { backgroundColor: colour }),
})

const photo = (place: Style, name: RoomName, filter?: string): Part => ({
  type: 'image',
  style: { ...place, backgroundSize: 'cover', backgroundRepeat: 'no-repeat', backgroundPosition: 'center' },
  src: roomAddress(name, 'wide'),
  filter,
})

const heading = ({ theme }: Layout): Style => ({
  color: theme.ink,
  fontSize: 27,
  lineHeight: 38,
  fontWeight: 'bold',
})
const body = ({ theme }: Layout): Style => ({ color: theme.ink, fontSize: 16, lineHeight: 29, opacity: 0.88 })

/** Where the words of a page stand. */
const column = ({ isZooming }: Layout) => (isZooming ? { left: 76, width: 268 } : { left: 34, width: 352 })

/** A room that fills the page, with the title on its wall. */
export function coverPage(layout: Layout, room: RoomName, title: string, line: string): Page {
  const { theme, height, isZooming } = layout
  const { left, width } = column(layout)
  const top = height * (isZooming ? 0.21 : height > 594 ? 0.11 : 0.075)
  const size = isZooming ? 29 : title.length > 9 ? 32 : 38
  return {
    ground: {
      backgroundImage: roomAddress(room, height > 594 ? 'tall' : 'a4'),
      backgroundPosition: 'center',
    },
    parts: [
      bar(left, top, 40, 4, theme.accent),
      text(at(left, top + 18, width + 24, 50), title, {
        color: theme.ink,
        fontSize: size,
        lineHeight: 48,
        fontWeight: 'bold',
      }),
      text(at(left, top + 72, width, 30), line, {
        color: theme.ink,
        fontSize: 16,
        lineHeight: 24,
        letterSpacing: '1px',
      }),
    ],
  }
}

/** A picture above, what there is to say below. */
export function storyPage(
  layout: Layout,
  room: RoomName,
  title: string,
  words: string,
  filter?: string,
): Page {
  const { theme, height, isZooming } = layout
  const { left, width } = column(layout)
  const middle = height * (isZooming ? 0.44 : 0.61)
  return {
    ground: { backgroundColor: theme.paper },
    parts: [
      photo(at(0, 0, 420, middle), room, filter),
      bar(left, middle + 34, 28, 4, theme.accent),
      text(at(left, middle + 48, width, 40), title, heading(layout)),
      text(at(left, middle + 96, width, height - middle - 110), words, body(layout)),
    ],
  }
}

/** Words above, a picture like a card below. */
export function cardPage(
  layout: Layout,
  room: RoomName,
  title: string,
  words: string,
  filter?: string,
): Page {
  const { theme, height, isZooming } = layout
  const { left, width } = column(layout)
  const top = height * (isZooming ? 0.2 : height > 594 ? 0.11 : 0.08)
  const pictureTop = height * (isZooming ? 0.42 : 0.37)
  return {
    // On a phone that is taller than the page, its lower part goes on.
    ground: { backgroundColor: theme.accent },
    parts: [
      bar(0, 0, 420, pictureTop + 60, theme.paper),
      text(at(left, top, width, 40), title, heading(layout)),
      text(at(left, top + 50, width, pictureTop - top - 60), words, body(layout)),
      photo(at(34, pictureTop, 352, height - pictureTop - 46, { borderRadius: 12 }), room, filter),
    ],
  }
}

/** A whole picture, with the words on the wall of its room. It fits any width and height. */
export function picturePage(
  { theme }: Layout,
  room: RoomName,
  title: string,
  words: string,
  filter?: string,
): Page {
  const onWall = (offset: number, height: number) => at(46, 0, 290, height, { top: '50%', marginTop: offset })
  return {
    ground: { backgroundColor: theme.paper },
    parts: [
      {
        type: 'image',
        // As high as the picture at any width, so that a filter changes nothing beside it.
        style: at(0, 0, 0, 0, {
          top: '50%',
          width: '100%',
          marginTop: '-70.7%',
          paddingTop: '141.4%',
          backgroundSize: 'contain',
        }),
        src: roomAddress(room, 'a4'),
        filter,
      },
      { type: 'empty', style: { ...onWall(-226, 4), width: 28, backgroundColor: theme.accent } },
      text(onWall(-212, 40), title, heading({ theme, height: 0 })),
      text(onWall(-168, 90), words, body({ theme, height: 0 })),
    ],
  }
}

/** A video with a line above what it shows. */
export function videoPage(layout: Layout, videoId: string, title: string): Page {
  const { height } = layout
  return {
    ground: { backgroundColor: layout.theme.ink },
    parts: [
      { type: 'video', style: at(0, 0, 420, height), src: `video:${videoId}` },
      text(at(34, height * 0.12, 352, 40), title, heading(layout)),
    ],
  }
}

/** How to reach whoever made the design. */
export function lastPage(layout: Layout, room: RoomName, name: string, lines: string[]): Page {
  const { theme, height, isZooming } = layout
  const light = { color: '#ffffff', textAlign: 'center' }
  const top = height * (isZooming ? 0.48 : 0.6)
  const picture = at(34, height * 0.12, 352, top - height * 0.12 - 34, { borderRadius: 12 })
  return {
    ground: { backgroundColor: theme.accent },
    parts: [
      photo(picture, room),
      text(at(34, top, 352, 44), name, { ...light, fontSize: 28, lineHeight: 40, fontWeight: 'bold' }),
      bar(190, top + 56, 40, 3, '#ffffff'),
      text(at(34, top + 76, 352, 90), lines.join('<br>'), {
        ...light,
        fontSize: isZooming ? 14 : 16,
        lineHeight: 30,
      }),
    ],
  }
}

/** The JSON form, which the designer writes. */
export function writeStructs(pages: Page[], music?: string): string {
  const children = pages.map(({ ground, parts }, index) => ({
    type: 'A4',
    alias: `页面${index}`,
    struct: writeComponent({
      style: { ...rootStyle, ...ground },
      type: 'empty',
      children: parts.map(({ style, font, ...part }, layer) => ({
        ...part,
        style: { ...style, zIndex: layer + 1, ...font },
        children: [],
      })),
    }),
  }))
  return writeMaterial({ music, children })
}

/** The form of the album editor: the HTML of each page. */
export const writePages = (pages: Page[]) => writePageBlocks({ pages: pages.map(pageHtml) })

export function pageHtml({ ground, parts }: Page): string {
  const cover = css({
    width: '100%',
    height: '100%',
    backgroundSize: 'cover',
    position: 'absolute',
    top: 0,
    left: 0,
    ...ground,
  })
  const layers = parts.map((part, layer) =>
    partHtml({ ...part, style: { ...part.style, zIndex: layer + 1 } }),
  )
  return `<div style="position:relative;width:100%;height:100%;overflow:hidden"><div background="" class="cover" style="${cover}"></div>${layers.join('')}</div>`
}

function partHtml({ type, style, font = {}, text = '', src = '', filter = '' }: Part): string {
  if (type === 'video') {
    return `<div class="component" editor="video" style="${css(style)}"><div class="video-box" style="overflow:hidden;width:100%;height:100%"><video webkit-playsinline="" playsinline="" autoplay="" loop="" src="${src}" style="object-fit:cover;width:100%;height:100%"></video></div></div>`
  }
  const look = type === 'image' ? { ...style, backgroundImage: src } : style
  const content = type === 'text' ? `<div style="${css(font)}">${text}</div>` : ''
  const classes = ['component', filter].join(' ').trim()
  return `<div class="${classes}" type="${type}" editor="${type}" movable="" resizable="" closeable="" style="${css(look)}">${content}</div>`
}

const css = (style: Style) => toCssText(toCssValues(style))

/** An album of pictures alone, as the app makes it from what people pick. */
export const writeAlbum = (rooms: RoomName[]) =>
  writePictures(
    rooms.map((room) => ({ url: roomAddress(room, 'a4') })),
    { newId: () => 0, defaultPicture: '' },
  )

/** The list that the live display shows. */
export const writeLive = (rooms: RoomName[], videoId: string) =>
  writeLiveList([
    ...rooms.map((room) => ({ type: 'image', url: roomAddress(room, 'tall'), value: {} })),
    { type: 'video', url: `video:${videoId}`, value: { thumbnail: roomAddress(rooms[0], 'tall') } },
  ])
