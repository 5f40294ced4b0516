import type { ComponentStyle } from '@/design/types'

/** What a text without a size of its own has. */
const PAGE_SIZE = 16

/** The style of a text in another size. Its lines stay as far apart as they were, measured by the size. */
export function resizeText(
  { fontSize: former, lineHeight }: ComponentStyle,
  fontSize: number,
): ComponentStyle {
  const height = parseFloat(String(lineHeight))
  const isPixels = /^[\d.]+(px)?$/.test(String(lineHeight))
  if (!isPixels || !height) return { fontSize }
  const ratio = height / (parseFloat(String(former)) || PAGE_SIZE)
  const exact = ratio * fontSize
  const round = Math.round(exact * 100) / 100
  // What is rounded on the way to another size is missing on the way back.
  return { fontSize, lineHeight: Math.abs(exact - round) < 1e-9 ? round : exact }
}
