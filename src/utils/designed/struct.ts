export interface Background {
  /** "color"; any other is a picture. */
  type?: string
  /** The colour, or the picture's address. */
  content: string
  clipType?: string
  position?: string
}

export interface RenderData {
  src?: string
  clipType?: 'contain' | 'cover' | 'stretch'
  type?: string
  alias?: string
  text?: string
}

/** One component of a page that is drawn with all its workings. Lengths are pixels. */
export interface RenderComponentStruct {
  type?: string
  frame?: { top: number; left: number; width: number; height: number; zIndex?: number }
  border?: { type?: string; width?: number; color?: string; radius?: number | string }
  background?: Background
  transform?: { rotate?: number; skew?: string; origin?: string }
  editable?: boolean
  movable?: boolean
  deletable?: boolean
  resizable?: boolean
  /** What happens by name: one thing that fills the component, and one for each kind of DOM event. */
  event?: { render?: string; designer?: Record<string, string> }
  data?: RenderData
  children?: RenderComponentStruct[]
  animation?: string
  /** Another one each time that it is drawn. */
  __ID?: string
}

export interface RenderPageStruct {
  frame?: { width?: number; height?: number }
  background?: Background
  /** Address of the page's music. */
  music?: string
  components?: RenderComponentStruct[]
  /** Drawn above all components. */
  decoration?: RenderComponentStruct[]
}
