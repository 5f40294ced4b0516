/*
 * Lays out demo pages as plain data and turns them into the text that the app stores. The page
 * functions combine a Layout with words and rooms into a Page, a ground with a list of parts on
 * it. That Page goes either through writeStructs, which gives JSON, or through writePages and
 * pageHtml, which give HTML with inline styles. Albums and live lists skip the Page and are
 * written straight from room names.
 */
import { type RoomName, roomAddress } from './files'

type Style = Record<string, string | number>

/** One thing on a page. Lengths are pixels of a page that is 420 wide. */
interface Part {
  type: 'text' | 'image' | 'empty' | 'video'
  /** Its place. */
  style: Style
  /** Of a text: how it is written. */
  font?: Style
  /**
   * Goes into the HTML form unchanged, so markup works in it: lastPage breaks its lines with <br>.
   */
  text?: string
  /** A picture's address, or "video:" with the id. */
  src?: string
  /** Class of a photo filter. */
  filter?: string
}

/** A designed page, which can be written in either form that the app reads. */
export interface Page {
  /**
   * A backgroundImage here is the bare address; css wraps it in url() for the HTML form, while the
   * JSON form keeps it bare.
   */
  ground: Style
  /**
   * The order is the stacking order: both writers give a part its index plus 1 as zIndex, so later
   * parts cover earlier ones.
   */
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
}

/**
 * Plain numbers are enough, since css adds the px. The extra styles are spread last and could
 * override the place.
 */
const at = (left: number, top: number, width: number, height: number, more: Style = {}): Style => ({
  position: 'absolute',
  left,
  top,
  width,
  height,
  ...more,
})

const text = (place: Style, text: string, font: Style): Part => ({ type: 'text', style: place, text, font })

const bar = (left: number, top: number, width: number, height: number, colour: string): Part => ({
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

/** A room that fills the page, with the title on its wall. */
export function coverPage({ theme, height }: Layout, room: RoomName, title: string, line: string): Page {
  // Offsets grow with the page: 594 gives a top of 44.55, 747 gives 56.025. The title's size
  // depends on its length, as a full-width character is about as wide as its font size: nine at 38
  // take 342 of the 376 pixels, ten would take 380 and wrap, so longer titles drop to 32.
  const top = height * 0.075
  return {
    ground: { backgroundImage: roomAddress(room, height > 594 ? 'tall' : 'a4') },
    parts: [
      bar(34, top, 40, 4, theme.accent),
      text(at(34, top + 18, 376, 50), title, {
        color: theme.ink,
        fontSize: title.length > 9 ? 32 : 38,
        lineHeight: 48,
        fontWeight: 'bold',
      }),
      text(at(34, top + 72, 352, 30), line, {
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
  const { theme, height } = layout
  // The picture takes 53% of the height, 314.82 of 594. The words start 96 below that and are 110
  // shorter than the rest, so their box ends 14 above the bottom edge at either height.
  const middle = height * 0.53
  return {
    ground: { backgroundColor: theme.paper },
    parts: [
      photo(at(0, 0, 420, middle), room, filter),
      bar(34, middle + 34, 28, 4, theme.accent),
      text(at(34, middle + 48, 352, 40), title, heading(layout)),
      text(at(34, middle + 96, 352, height - middle - 110), words, body(layout)),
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
  const { theme, height } = layout
  const top = height * 0.08
  // At a height of 594 the picture starts at 249.48 and the words end 10 above it. The accent band
  // starts 60 below the picture's top and runs to the page's end, and as the first part it lies
  // behind the picture, which stops 46 above the bottom.
  const pictureTop = height * 0.42
  return {
    ground: { backgroundColor: theme.paper },
    parts: [
      bar(0, pictureTop + 60, 420, height - pictureTop - 60, theme.accent),
      text(at(34, top, 352, 40), title, heading(layout)),
      text(at(34, top + 50, 352, pictureTop - top - 60), words, body(layout)),
      photo(at(34, pictureTop, 352, height - pictureTop - 46, { borderRadius: 12 }), room, filter),
    ],
  }
}

/** A video with a line below it. */
export function videoPage(layout: Layout, videoId: string, title: string): Page {
  const { theme, height } = layout
  // The white must come after the spread heading, whose own colour is theme.ink, the same as the
  // ground. The title follows the video in the list and so lies over it.
  return {
    ground: { backgroundColor: theme.ink },
    parts: [
      { type: 'video', style: at(0, 0, 420, height), src: `video:${videoId}` },
      text(at(34, height - 92, 352, 40), title, { ...heading(layout), color: '#ffffff' }),
    ],
  }
}

/** How to reach whoever made the design. */
export function lastPage(layout: Layout, name: string, lines: string[]): Page {
  const { theme, height } = layout
  const light = { color: '#ffffff', textAlign: 'center' }
  // All below is placed from this line. The short rule is centred by its numbers, (420 - 40) / 2 =
  // 190, the texts by textAlign.
  const top = height * 0.34
  return {
    ground: { backgroundColor: theme.accent },
    parts: [
      text(at(34, top, 352, 44), name, { ...light, fontSize: 28, lineHeight: 40, fontWeight: 'bold' }),
      bar(190, top + 58, 40, 3, '#ffffff'),
      text(at(34, top + 80, 352, 120), lines.join('<br>'), { ...light, fontSize: 16, lineHeight: 32 }),
    ],
  }
}

const fillsPage = {
  position: 'absolute',
  top: 0,
  bottom: 0,
  left: 0,
  right: 0,
  width: '100%',
  height: '100%',
}

/** The JSON form, which the designer writes. */
export function writeStructs(pages: Page[], music?: string): string {
  // Here the font is merged into the part's own style, whereas the HTML form puts it on an inner
  // element. The ground is spread last so that it can override the defaults. Spreading an
  // undefined filter adds nothing, so parts without one lack the key.
  const children = pages.map(({ ground, parts }, index) => ({
    type: 'A4',
    alias: `页面${index}`,
    struct: {
      style: {
        ...fillsPage,
        zIndex: 0,
        backgroundSize: 'cover',
        backgroundRepeat: 'no-repeat',
        ...ground,
      },
      type: 'empty',
      children: parts.map(({ type, style, font, text, src, filter }, layer) => ({
        style: { ...style, zIndex: layer + 1, ...font },
        type,
        children: [],
        ...(filter && { filter }),
        ...(type === 'text' && { text }),
        ...(type === 'image' && { src }),
      })),
    },
  }))
  return JSON.stringify({ ...(music && { music }), children })
}

/** The form of the album editor: the HTML of each page. */
export const writePages = (pages: Page[]) => pages.map((page) => `<page>${pageHtml(page)}</page>`).join('')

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
  // Copies each part to add its zIndex instead of changing it, so the same Page can be written in
  // both forms. The ground has no zIndex and stays beneath the layers, which start at 1.
  const layers = parts.map((part, layer) =>
    partHtml({ ...part, style: { ...part.style, zIndex: layer + 1 } }),
  )
  return `<div style="position:relative;width:100%;height:100%;overflow:hidden"><div background="" class="cover" style="${cover}"></div>${layers.join('')}</div>`
}

function partHtml({ type, style, font = {}, text = '', src = '', filter = '' }: Part): string {
  if (type === 'video') {
    return `<div class="component" editor="video" style="${css(style)}"><div class="video-box" style="overflow:hidden;width:100%;height:100%"><video webkit-playsinline="" playsinline="" autoplay="" loop="" src="${src}" style="object-fit:cover;width:100%;height:100%"></video></div></div>`
  }
  // A picture is shown as a background, so that backgroundSize can crop it to its box; css adds
  // the url().
  const look = type === 'image' ? { ...style, backgroundImage: src } : style
  const content = type === 'text' ? `<div style="${css(font)}">${text}</div>` : ''
  const classes = ['component', filter].join(' ').trim()
  return `<div class="${classes}" type="${type}" editor="${type}" movable="" resizable="" closeable="" style="${css(look)}">${content}</div>`
}

/**
 * Numbers that css writes without a unit. Any other number becomes pixels, even lineHeight: 38
 * turns into line-height:38px. A new property with a unitless number has to be listed here.
 */
const plainNumbers = ['zIndex', 'opacity']

const css = (style: Style) =>
  Object.entries(style)
    .map(([name, value]) => {
      // Turns the script's spelling into that of a stylesheet: backgroundColor becomes
      // background-color.
      const property = name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)
      if (name === 'backgroundImage') return `${property}:url(${value})`
      return `${property}:${typeof value === 'number' && !plainNumbers.includes(name) ? `${value}px` : value}`
    })
    .join(';')

/** An album of pictures alone, as the app makes it from what people pick. */
export function writeAlbum(rooms: RoomName[]): string {
  // Pinning all four sides to 0 stretches the picture over the page without a width or height.
  const place = { left: 0, top: 0, bottom: 0, right: 0, position: 'absolute' }
  const children = rooms.map((room) => ({
    struct: {
      root: true,
      style: place,
      type: 'empty',
      children: [
        {
          root: false,
          style: { backgroundSize: 'cover', ...place },
          type: 'image',
          children: [],
          src: roomAddress(room, 'a4'),
        },
      ],
    },
  }))
  return JSON.stringify({ type: 'image', size: '', children })
}

/** The list that the live display shows. */
export const writeLive = (rooms: RoomName[], videoId: string) =>
  JSON.stringify([
    ...rooms.map((room) => ({ type: 'image', url: roomAddress(room, 'tall'), value: {} })),
    { type: 'video', url: `video:${videoId}`, value: { thumbnail: roomAddress(rooms[0], 'tall') } },
  ])
