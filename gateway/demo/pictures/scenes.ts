/** What a picture of the demo data shows: a ground that runs from one colour to another, and a motif upon it. */
export interface Scene {
  width: number
  height: number
  /**
   * A new entry in `motifs` is allowed here at once, and an unknown name fails to compile.
   */
  motif: keyof typeof motifs
  /** From the upper edge to the lower one. */
  ground: [string, string]
  /** The motif's colours, in the order in which it uses them. */
  colours: string[]
  /** Tells apart what would otherwise be the same picture. */
  seed?: number
}

/**
 * What a motif draws with. `random` carries its state from call to call, so the number and order
 * of the calls are part of the picture: one more call shifts all later numbers and changes what an
 * existing seed draws.
 */
interface Canvas {
  width: number
  height: number
  colours: string[]
  /** The next number between the two. */
  random(from: number, to: number): number
}

/**
 * Lays the motif over the ground in an SVG document of its own. The viewBox equals the size, so
 * motifs reckon in the picture's own units and may draw beyond its edges, where they are cut off.
 */
export function drawScene({ width, height, motif, ground, colours, seed = 1 }: Scene): string {
  const canvas = { width, height, colours, random: randomNumbers(seed) }
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
    <linearGradient id="ground" x2="0" y2="1">
      <stop stop-color="${ground[0]}"/><stop offset="1" stop-color="${ground[1]}"/>
    </linearGradient>
    <rect width="100%" height="100%" fill="url(#ground)"/>
    ${motifs[motif](canvas)}
  </svg>`
}

/** The same numbers each time: a picture stays as it is. */
function randomNumbers(seed: number) {
  // The state must not become a multiple of 2147483647, as 0 would stay 0 for good. Seed 1 starts
  // at 7936; the first call makes that 383078656, whose last five digits give 0.78656, so
  // `random(0.3, 0.75)` returns about 0.654.
  let state = seed * 7919 + 17
  return (from: number, to: number) => {
    state = (state * 48271) % 2147483647
    // The fraction ends at 0.99999, so `to` is not reached. Motifs rely on this when they round
    // `random(0, length)` down to an index.
    return from + ((state % 100000) / 100000) * (to - from)
  }
}

const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('')

const circle = (x: number, y: number, radius: number, fill: string, opacity = 1) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" opacity="${opacity}"/>`

/** A line of soft waves from the left edge to the right one. */
function waves({ width, random }: Canvas, y: number, swing: number, count: number) {
  // The path ends open at the right edge; callers add `V… H0Z` to fill the area below it. Its
  // points and handles stay within `swing` of `y`, and so does the curve.
  const step = width / count
  let path = `M0 ${y + random(-swing, swing)}`
  let previous = random(-swing, swing)
  for (let index = 0; index < count; index++) {
    const next = random(-swing, swing)
    const x = index * step
    // The handles stand halfway along the step, at the heights of `previous` and `next`. On both
    // sides of an inner joint they are level with it, so the line passes through without a kink.
    path += ` C${x + step / 2} ${y + previous} ${x + step / 2} ${y + next} ${x + step} ${y + next}`
    previous = next
  }
  return path
}

/** A disc that fades towards its rim. */
const light = (id: string, colour: string, x: number, y: number, radius: number, opacity = 0.9) =>
  `<radialGradient id="${id}"><stop stop-color="${colour}" stop-opacity="${opacity}"/>
    <stop offset="0.5" stop-color="${colour}" stop-opacity="${opacity * 0.45}"/>
    <stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient>
  ${circle(x, y, radius, `url(#${id})`)}`

const motifs = {
  /** A low sun over ridges that fade into the distance. */
  hills(canvas: Canvas) {
    const { width, height, colours, random } = canvas
    const [sun, ...ridges] = colours
    const x = width * random(0.3, 0.75)
    const y = height * random(0.28, 0.42)
    const size = Math.min(width, height) * 0.11
    // Three faint rings of 2.6, 2 and 1.4 times the sun's radius overlap into a halo. The ridges
    // come last because SVG paints in order and they have to cover the sun.
    return (
      times(3, (ring) => circle(x, y, size * (2.6 - ring * 0.6), sun, 0.14)) +
      circle(x, y, size, sun, 0.95) +
      ridges
        .map((colour, index) => {
          // Spreads the ridges whatever their number: four of them lie around 0.52, 0.625, 0.73
          // and 0.835 of the height, each painted over the one before.
          const top = height * (0.52 + (index * 0.42) / ridges.length)
          return `<path d="${waves(canvas, top, height * 0.05, 3 + index)} V${height} H0Z" fill="${colour}"/>`
        })
        .join('')
    )
  },

  /** Large lights that run into each other. */
  glow({ width, height, colours, random }: Canvas) {
    const size = Math.max(width, height)
    // The index keeps the gradient ids apart; with a shared id the discs would not get their own
    // colours.
    return colours
      .map((colour, index) =>
        light(`light${index}`, colour, random(0, width), random(0, height), size * random(0.45, 0.7)),
      )
      .join('')
  },

  /** Quarter circles and discs on a grid. */
  tiles({ width, height, colours, random }: Canvas) {
    // Four columns fill the width, and the rows are rounded up so that no strip stays bare at the
    // foot. At 840 by 1188 a tile measures 210, which makes 6 rows and 24 tiles, the last row
    // running over the edge.
    const size = width / 4
    const pick = () => colours[Math.floor(random(0, colours.length))]
    return times(4 * Math.ceil(height / size), (index) => {
      const x = (index % 4) * size
      const y = Math.floor(index / 4) * size
      const turn = Math.floor(random(0, 4)) * 90
      // All five shapes are built for each tile, though only one is used. Their `pick()` calls
      // take seven numbers whichever is chosen, so adding or dropping a shape redraws the existing
      // pictures from the first tile on.
      const shapes = [
        `<path d="M0 0H${size}A${size} ${size} 0 0 1 0 ${size}Z" fill="${pick()}"/>`,
        `<path d="M0 0H${size}A${size} ${size} 0 0 1 0 ${size}Z" fill="${pick()}"/><path d="M0 0H${size / 2}A${size / 2} ${size / 2} 0 0 1 0 ${size / 2}Z" fill="${pick()}"/>`,
        circle(size / 2, size / 2, size / 2, pick()),
        `<rect width="${size}" height="${size}" fill="${pick()}"/>${circle(size / 2, size / 2, size / 4, pick())}`,
        `<path d="M0 0H${size}L0 ${size}Z" fill="${pick()}"/>`,
      ]
      const shape = shapes[Math.floor(random(0, shapes.length))]
      return `<g transform="translate(${x} ${y}) rotate(${turn} ${size / 2} ${size / 2})">${shape}</g>`
    })
  },

  /** Veils that swing across the picture. */
  ribbons(canvas: Canvas) {
    const { height, colours } = canvas
    return times(colours.length * 2, (index) => {
      // Two colours give four veils, at 0.3, 0.455, 0.61 and 0.765 of the height. They are
      // translucent and reach down to the foot, so their colours mix more the lower one looks.
      const y = height * (0.3 + (index * 0.62) / (colours.length * 2))
      const colour = colours[index % colours.length]
      return `<path d="${waves(canvas, y, height * 0.11, 2)} V${height} H0Z" fill="${colour}" opacity="0.36"/>`
    })
  },

  /** A clear night over a dark ridge. */
  stars(canvas: Canvas) {
    const { width, height, colours, random } = canvas
    const [haze, ridge] = colours
    const size = Math.max(width, height)
    // Nine overlapping lights from the left edge to the right form a band, which the group tilts
    // about the centre. Small stars follow, then 14 larger ones whose sides curve in towards their
    // middle, which leaves four thin rays. The ridge is painted last and hides the stars behind
    // it.
    return `<g transform="rotate(-32 ${width / 2} ${height / 2})">
        ${times(9, (index) => light(`haze${index}`, haze, (width * index) / 8, height * random(0.4, 0.56), size * random(0.12, 0.2), 0.5))}
      </g>
      ${times(260, () => circle(random(0, width), random(0, height), (size / 1000) * random(0.5, 1.6), '#fff', random(0.35, 1)))}
      ${times(14, () => {
        const [x, y, ray] = [random(0, width), random(0, height * 0.8), (size / 1000) * random(6, 13)]
        return `<path d="M${x - ray} ${y}Q${x} ${y} ${x} ${y - ray}Q${x} ${y} ${x + ray} ${y}Q${x} ${y} ${x} ${y + ray}Q${x} ${y} ${x - ray} ${y}" fill="#fff"/>`
      })}
      <path d="${waves(canvas, height * 0.9, height * 0.04, 4)} V${height} H0Z" fill="${ridge}"/>`
  },

  /** Twigs that reach in from two corners and leave the middle free. */
  leaves({ width, height, colours, random }: Canvas) {
    const length = width * 0.62
    const twig = (colour: string) => {
      const bend = random(0.1, 0.24) * length
      const leaf = (along: number, side: number) => {
        const size = length * (0.25 - along * 0.15)
        const x = along * length
        // Keeps the leaf close to the stem. The stem's handle is at twice `bend`, which lifts the
        // curve itself by `bend` at its middle, just where this sine peaks.
        const y = -Math.sin(along * Math.PI) * bend
        return `<path transform="translate(${x} ${y}) rotate(${side * random(38, 52)})" d="M0 0C${size * 0.3} ${-size * 0.3} ${size * 0.8} ${-size * 0.22} ${size} 0C${size * 0.8} ${size * 0.22} ${size * 0.3} ${size * 0.3} 0 0"/>`
      }
      // Leaves come in pairs: `index >> 1` gives two of them the same place, and odd or even
      // decides the side. The 16 leaves thus take 8 places, from 0.1 to 0.905 of the length, and
      // get smaller towards the tip.
      return `<g fill="${colour}"><path d="M0 0Q${length / 2} ${-bend * 2} ${length} 0" fill="none" stroke="${colour}" stroke-width="${width / 220}"/>
        ${times(16, (index) => leaf(0.1 + (index >> 1) * 0.115, index % 2 ? 1 : -1))}</g>`
    }
    const corner = (x: number, y: number, turns: number[]) =>
      turns
        .map((turn, index) => {
          const opacity = 0.5 + index * 0.25
          return `<g transform="translate(${x} ${y}) rotate(${turn})" opacity="${opacity}">${twig(colours[index % colours.length])}</g>`
        })
        .join('')
    // Both starting points lie outside the picture, so the ends of the stems are not seen. The
    // second set of angles is the first plus 180, which points those twigs back towards the
    // middle.
    return (
      corner(-width * 0.06, -width * 0.04, [64, 12, 38]) +
      corner(width * 1.06, height + width * 0.04, [244, 192, 218])
    )
  },

  /** A fine double border with an ornament in each corner. */
  frame({ width, height, colours }: Canvas) {
    const [line, ornament = line] = colours
    const edge = width * 0.045
    const notch = width * 0.06
    const border = (inset: number, stroke: number) => {
      const [left, right, top, bottom] = [inset, width - inset, inset, height - inset]
      // The arcs turn against the direction of the outline, so the corners are cut inwards. For
      // the outer border their centres are the very points in `corners`, and the ornaments, at
      // 0.42 of the notch, fit inside the arcs.
      return `<path d="M${left + notch} ${top}H${right - notch}A${notch} ${notch} 0 0 0 ${right} ${top + notch}V${bottom - notch}A${notch} ${notch} 0 0 0 ${right - notch} ${bottom}H${left + notch}A${notch} ${notch} 0 0 0 ${left} ${bottom - notch}V${top + notch}A${notch} ${notch} 0 0 0 ${left + notch} ${top}Z" fill="none" stroke="${line}" stroke-width="${stroke}"/>`
    }
    const corners = [
      [edge, edge],
      [width - edge, edge],
      [edge, height - edge],
      [width - edge, height - edge],
    ]
    return (
      border(edge, width / 250) +
      border(edge + width * 0.018, width / 600) +
      corners
        .map(([x, y]) =>
          times(4, (turn) => {
            const size = notch * 0.42
            return `<path transform="translate(${x} ${y}) rotate(${turn * 90 + 45})" d="M0 0C${size * 0.4} ${-size * 0.5} ${size} ${-size * 0.4} ${size} 0C${size} ${size * 0.4} ${size * 0.4} ${size * 0.5} 0 0" fill="${ornament}"/>`
          }),
        )
        .join('')
    )
  },

  /** Paper scraps that gather at the upper and lower edge. */
  confetti({ width, height, colours, random }: Canvas) {
    return times(110, (index) => {
      // Squaring draws the scraps to the edge: 0.5 becomes 0.085 of the height, and 0.34 is the
      // limit. Scraps are therefore centred outside the middle third or so, odd ones above and
      // even ones below.
      const depth = random(0, 1) ** 2 * 0.34
      const y = height * (index % 2 ? depth : 1 - depth)
      const [x, size, turn] = [random(0, width), width * random(0.008, 0.024), random(0, 180)]
      const colour = colours[index % colours.length]
      const shape = [
        circle(0, 0, size * 0.6, colour),
        `<rect width="${size * 1.6}" height="${size * 0.5}" rx="${size * 0.25}" fill="${colour}"/>`,
        `<path d="M0 ${-size}L${size * 0.87} ${size / 2}H${-size * 0.87}Z" fill="none" stroke="${colour}" stroke-width="${size * 0.3}" stroke-linejoin="round"/>`,
      ][index % 3]
      return `<g transform="translate(${x} ${y}) rotate(${turn})" opacity="${random(0.5, 0.95)}">${shape}</g>`
    })
  },

  /** A rough surface in a slanting light. `colours` holds its light and how stretched and how coarse it is. */
  surface({ colours, random }: Canvas) {
    const [light, stretch = '1', coarseness = '0.04'] = colours
    // Stretch divides the frequency across and multiplies it downwards, so the grain grows longer
    // sideways. With 0.04 and a stretch of 4 the two are 0.01 and 0.16.
    const frequency = Number(coarseness)
    return `<filter id="surface" x="0" y="0" width="100%" height="100%">
        <feTurbulence type="fractalNoise" baseFrequency="${frequency / Number(stretch)} ${frequency * Number(stretch)}" numOctaves="5" seed="${Math.round(random(1, 99))}"/>
        <feDiffuseLighting lighting-color="${light}" surfaceScale="1.6" diffuseConstant="1.05"><feDistantLight azimuth="55" elevation="62"/></feDiffuseLighting>
      </filter>
      <rect width="100%" height="100%" filter="url(#surface)" opacity="0.55"/>`
  },

  /** Small shapes at equal distances. */
  dots: repeated((size, [colour]) => circle(size / 2, size / 2, size * 0.13, colour)),
  grid: repeated(
    (size, [colour]) => `<path d="M0 0H${size}M0 0V${size}" stroke="${colour}" stroke-width="2.4"/>`,
  ),
  stripes: repeated(
    (size, [colour]) => `<rect width="${size / 2}" height="${size}" fill="${colour}"/>`,
    'rotate(45)',
  ),
  scales: repeated((size, [colour]) =>
    [
      [0, 0],
      [size, 0],
      [size / 2, size / 2],
      [0, size],
      [size, size],
    ]
      .flatMap(([x, y]) =>
        [0.5, 0.36, 0.2].map(
          (radius) =>
            `<path d="M${x - size * radius} ${y}a${size * radius} ${size * radius} 0 0 1 ${size * radius * 2} 0" fill="none" stroke="${colour}" stroke-width="${size / 34}"/>`,
        ),
      )
      .join(''),
  ),
  diamonds: repeated(
    (size, [colour, other = colour]) =>
      `<path d="M${size / 2} 0L${size} ${size / 2}L${size / 2} ${size}L0 ${size / 2}Z" fill="${colour}"/><path d="M${size / 2} ${size * 0.3}L${size * 0.7} ${size / 2}L${size / 2} ${size * 0.7}L${size * 0.3} ${size / 2}Z" fill="${other}"/>`,
  ),
}

/**
 * Has to stay a function declaration: `motifs` calls it while the module loads, before this line
 * is reached, and a `const` would throw there. A tile is a fourteenth of the width, so the pattern
 * looks alike at any size.
 */
function repeated(draw: (size: number, colours: string[]) => string, transform = '') {
  return ({ width, colours }: Canvas) => {
    const size = width / 14
    return `<pattern id="repeated" width="${size}" height="${size}" patternUnits="userSpaceOnUse" patternTransform="${transform}">${draw(size, colours)}</pattern>
      <rect width="100%" height="100%" fill="url(#repeated)"/>`
  }
}
