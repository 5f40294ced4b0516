/** A colour mixed with black (below 0) or white (above 0). */
export function shade(colour: string, amount: number): string {
  // An amount from -1 to 1 keeps the channels within two digits. `shade('#204060', 0.5)` moves 32,
  // 64 and 96 halfway to 255 and gives `#90a0b0`.
  const target = amount < 0 ? 0 : 255
  const part = Math.abs(amount)
  // Needs the six-digit form: with `#fff` the last slice is empty and parses to NaN.
  const channels = [1, 3, 5].map((from) => parseInt(colour.slice(from, from + 2), 16))
  return `#${channels
    .map((channel) =>
      Math.round(channel + (target - channel) * part)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`
}

/**
 * `more` goes into the tag as it stands, for further attributes; the same holds for the helpers
 * below.
 */
export const box = (
  x: number,
  y: number,
  width: number,
  height: number,
  fill: string,
  radius = 0,
  more = '',
) => `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}" ${more}/>`

export const path = (data: string, fill: string, more = '') => `<path d="${data}" fill="${fill}" ${more}/>`

export const line = (data: string, stroke: string, width: number, more = '') =>
  `<path d="${data}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`

export const disc = (x: number, y: number, radius: number, fill: string, more = '') =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" ${more}/>`

export const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('')
