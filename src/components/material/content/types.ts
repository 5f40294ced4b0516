/** Names of the display modes, as `MaterialService.getViewTypeByAttr` answers them; empty for none. */
export type DisplayMode =
  'VIEW_A4' | 'VIEW_ORIGIN' | 'VIEW_FULL_SCREEN' | 'VIEW_FULL_SCREEN_ANIMATION' | 'VIEW_3D' | ''

/** CSS properties in lower camel case. Lengths stand without a unit, `backgroundImage` is a bare address. */
export type ComponentStyle = Record<string, string | number>

export interface ComponentStruct {
  style?: ComponentStyle
  /** "text", "image" or "empty"; any other is drawn like "empty". */
  type?: string
  children?: ComponentStruct[]
  /** Class name of a photo filter. */
  filter?: string
  /** Markup, of text components only. */
  text?: string
  /** Address of the picture, of image components only. */
  src?: string
}

export interface PageStruct {
  type?: string
  alias?: string
  struct?: ComponentStruct
}

/** One page of a designed material: its markup, or its tree of components. */
export type PageContent = string | PageStruct

export interface DesignedContent {
  pages: PageContent[]
  /** Address of the background music. */
  music?: string
}

/** What a page card shows. */
export interface CardPage {
  /** A designed page, or the address of a video or picture, by the card's `type`. */
  content?: PageContent
  cover?: string
  /** Address of the video, where it differs from `content`. */
  url?: string
}

/**
 * The properties of `PageCard.vue`. The card is as wide as its parent. In the modes "VIEW_A4" and none it has
 * a height of its own; in all others it fills its parent, which therefore needs one.
 */
export interface PageCardProps {
  /** "none" is the loading card, "ol" a designed page, "video" and "image" a single file. Others show nothing. */
  type?: string
  page?: CardPage
  display?: DisplayMode
  /** The material's file type; "image" lets the ground behind the page show. */
  fileType?: string
}

/**
 * The event of `PageCard.vue`: the page's elements stand in the document. Their videos never start by
 * themselves, and "video:<id>" addresses stay as they are: both are the viewer's.
 */
export interface PageCardEvents {
  drawn: []
}
