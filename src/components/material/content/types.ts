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
