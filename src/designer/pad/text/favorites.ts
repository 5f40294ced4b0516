import { parseInert } from '@/design/markup'
import { readStyle } from '@/design/pageMarkup'
import type { ComponentStruct, ComponentStyle } from '@/design/types'
import type { EditorComponent } from '@/designer/editor/EditorComponent'
import { registries } from '@/framework/registries'

const KEY = 'text.edit.fav'

/** Room for a favourite in its tile, in design pixels. */
const TILE = { width: 250, height: 78 }

/** A text that the person wants to use again. */
export interface TextFavorite {
  /** When he last asked for it. */
  date: string
  /** Of the component as it was. */
  md5: string
  /** Older ones hold the component's JSON text or its markup. */
  data: ComponentStruct | string
}

export function readFavorites(): TextFavorite[] {
  const stored = registries.storage.get<TextFavorite[]>(KEY)
  return Array.isArray(stored) ? stored : []
}

export const isFavorite = ({ md5 }: EditorComponent) =>
  readFavorites().some((favorite) => favorite.md5 === md5)

/** False when the phone has no room for it. */
export function keepFavorite({ md5, struct }: EditorComponent): boolean {
  const favorites = readFavorites()
  const date = new Date().toISOString()
  const known = favorites.find((favorite) => favorite.md5 === md5)
  if (known) known.date = date
  else favorites.push({ date, md5, data: struct })
  registries.storage.set(KEY, favorites)
  return JSON.stringify(readFavorites()) === JSON.stringify(favorites)
}

/** Nothing for a text that can't be read. */
export function readFavorite({ data }: TextFavorite): ComponentStruct | undefined {
  if (typeof data !== 'string') return data
  if (/^[{[]/.test(data)) {
    try {
      return JSON.parse(data) as ComponentStruct
    } catch {
      return undefined
    }
  }
  const element = parseInert(data).firstElementChild as HTMLElement | null
  const { width = '', height = '' } = element ? readStyle(element) : {}
  return { type: 'text', style: { width, height }, text: data }
}

/** By how much a component is drawn smaller to fit its tile. `ratio` is the number of design pixels in a pixel. */
export function scaleToTile({ width, height }: ComponentStyle, ratio: number): number {
  const scales = [TILE.width / ratio / Number(width), TILE.height / ratio / Number(height)]
  return Math.min(1, ...scales.filter((scale) => scale < 1))
}
