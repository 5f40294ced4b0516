import { materialA4, materialFull } from './sizes'
import type { DisplayMode } from './types'

interface Size {
  width: number
  height: number
}

export interface PageBox extends Size {
  scale: number
}

/**
 * The box in which a page is laid out, in pixels, and the factor by which it is then drawn. Pages are designed
 * for a fixed width, so all but those in their original size are scaled as a whole to the width of their card.
 */
export function pageBox(display: DisplayMode, card: Size): PageBox {
  const scale = card.width / materialA4.width
  switch (display) {
    case 'VIEW_A4':
    case 'VIEW_3D':
      return { ...materialA4, scale }
    case 'VIEW_FULL_SCREEN':
    case 'VIEW_FULL_SCREEN_ANIMATION':
      return { width: materialFull.width, height: card.height / scale, scale }
    case 'VIEW_ORIGIN':
      return { width: Math.min(materialFull.width, card.width), height: card.height, scale: 1 }
    default:
      return { ...materialA4, scale: 1 }
  }
}
