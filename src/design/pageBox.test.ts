/*
 * Checks the size at which a page ends up on its card, the box times its scale, for display modes
 * on a small and a large card.
 */
import { expect, it } from 'vitest'
import { pageBox } from './pageBox'
import type { DisplayMode } from './types'

const screen = { width: 375, height: 667 }
const tablet = { width: 630, height: 900 }

it.each<[display: DisplayMode, card: typeof screen, drawn: [width: number, height: number], scale: number]>([
  ['VIEW_A4', screen, [375, 530.4], 0.893],
  ['VIEW_3D', { width: 315, height: 445.5 }, [315, 445.5], 0.75],
  ['VIEW_FULL_SCREEN', screen, [375, 667], 0.893],
  ['VIEW_FULL_SCREEN_ANIMATION', tablet, [630, 900], 1.5],
  ['VIEW_ORIGIN', screen, [375, 667], 1],
  ['VIEW_ORIGIN', tablet, [420, 900], 1],
  ['', screen, [420, 594], 1],
])('lays out a page in "%s" on %o', (display, card, [width, height], scale) => {
  const box = pageBox(display, card)
  expect(box.scale).toBeCloseTo(scale, 3)
  expect(box.width * box.scale).toBeCloseTo(width)
  // One decimal, because the table rounds: 594 × 375 / 420 is 530.357, which lies within 0.05 of
  // 530.4.
  expect(box.height * box.scale).toBeCloseTo(height, 1)
})
