/** Names of the display modes, as `MaterialService.getViewTypeByAttr` answers them; empty for none. */
export type DisplayMode =
  'VIEW_A4' | 'VIEW_ORIGIN' | 'VIEW_FULL_SCREEN' | 'VIEW_FULL_SCREEN_ANIMATION' | 'VIEW_3D' | ''

/** CSS properties in lower camel case. Lengths stand without a unit, `backgroundImage` is a bare address. */
export type ComponentStyle = Record<string, string | number>

/** A component as it is stored. Older files lack some members. */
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

/** A component as it is edited and drawn: a plain tree, without what its kind doesn't know. */
export interface DesignComponent extends ComponentStruct {
  style: ComponentStyle
  type: string
  children: DesignComponent[]
}

export interface PageStruct {
  type?: string
  alias?: string
  struct?: ComponentStruct
}

/** The file of a designed material as the designer writes it. */
export interface MaterialStruct {
  /** Address of the background music. */
  music?: string
  children: PageStruct[]
}

/** One page of a designed material: its markup, or its tree of components. */
export type PageContent = string | PageStruct

export interface DesignedContent {
  pages: PageContent[]
  /** Address of the background music. */
  music?: string
}
