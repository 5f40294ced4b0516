/*
 * Draws themed illustrations as SVG text, with no image files involved. drawArt sets up the sky,
 * the ground and the scale, then calls one entry of drawings with the palette. Each entry joins
 * the strings of small shape helpers, and since SVG paints in document order, whatever comes later
 * in the text covers what came before. Nothing here is random, so the same name, palette and size
 * give the same picture.
 */
import { box, disc, line, path, shade, times } from './shapes'

/** The colours of a theme, from which its pictures are drawn, too. */
export interface Palette {
  /**
   * Colours are handed to shade as well as written into the markup, so they have to be in a form
   * that it can read, such as the hex strings used here.
   */
  paper: string
  ink: string
  accent: string
  /** A light tone of the accent, for large areas. */
  soft: string
  /** Stands out against the accent. */
  second: string
}

// As in the rooms, lengths are hundredths of the picture's width, and y is 0 on the ground and negative above it.

const torso = (cloth: string) => path('M-9 0V-7C-9 -12.4 -5 -14.4 0 -14.4S9 -12.4 9 -7V0Z', cloth)

/** Long hair falls behind the shoulders. */
const person = (
  x: number,
  size: number,
  cloth: string,
  hair: string,
  hasLongHair = false,
  skin = '#f3cdae',
) =>
  `<g transform="translate(${x} 0) scale(${size})">
    ${hasLongHair ? path('M-6 -20.6C-6.6 -29.4 6.6 -29.4 6 -20.6L6.6 -11H-6.6Z', hair) : ''}
    ${torso(cloth)}
    ${path('M-1.9 -18H1.9V-14.4A1.9 1.9 0 0 1 -1.9 -14.4Z', shade(skin, -0.14))}
    <ellipse cx="0" cy="-20.4" rx="4.2" ry="4.8" fill="${skin}"/>
    ${
      hasLongHair
        ? path(
            'M-4.6 -18.4C-5.4 -27.4 5.4 -27.4 4.6 -18.4C4.4 -21.6 2 -23.4 -0.6 -23.6C-2 -22 -4.2 -21.6 -4.6 -18.4Z',
            hair,
          )
        : path(
            'M-4.5 -20C-5.6 -27 -1.4 -27.4 1 -26.6C4.6 -26.6 5 -23 4.5 -20C4 -21.8 3.6 -22.8 2.6 -23.2C0.4 -22.4 -2.4 -22.6 -3.6 -23C-4.2 -22 -4.2 -21 -4.5 -20Z',
            hair,
          )
    }
  </g>`

/** Who listens is seen from behind. */
const listener = (x: number, size: number, cloth: string, hair: string, hasLongHair = false) =>
  `<g transform="translate(${x} 0) scale(${size})">
    ${path('M-1.9 -17H1.9V-13H-1.9Z', '#d9b294')}
    ${torso(cloth)}
    ${hasLongHair ? path('M-5 -20.4C-5.6 -27.6 5.6 -27.6 5 -20.4L5.4 -11.4H-5.4Z', hair) : `<ellipse cx="0" cy="-20.4" rx="4.5" ry="5" fill="${hair}"/>`}
  </g>`

/**
 * A potted plant standing on the ground at x. The leaves are drawn first and the pot last, so that
 * its rim, at -7, hides the point at -6 where they all meet.
 */
const leafy = (x: number, height: number, colour: string) =>
  times(7, (index) => {
    // Fans the seven leaves out evenly around the upright one: index 0 leans by -66 degrees, index
    // 3 by 0 and index 6 by 66.
    const turn = (index - 3) * 22
    // Two mirrored curves from base to tip and back. A quadratic curve reaches half as far as its
    // control point, so a leaf 20 high bulges 1.6 to each side and is 3.2 wide in its middle.
    return path(
      `M0 0Q${height * 0.16} ${-height * 0.5} 0 ${-height}Q${-height * 0.16} ${-height * 0.5} 0 0`,
      index % 2 ? colour : shade(colour, 0.22),
      `transform="translate(${x} -6) rotate(${turn})"`,
    )
  }) + path(`M${x - 4} -7H${x + 4}L${x + 3} 0H${x - 3}Z`, '#fff')

/**
 * A house front with a grid of lit windows. As many rows and columns are drawn as fit: 12 wide and
 * 40 high gives 3 columns and 8 rows. The remainder by 5 leaves some windows dark in a fixed
 * pattern that x shifts from tower to tower; at x = 2 the first row is fully lit, and the second
 * starts with a dark one, since 3 + 0 + 2 = 5. A tower too small for a window is just a plain box.
 */
const tower = (x: number, width: number, height: number, colour: string, light: string) =>
  box(x, -height, width, height, colour, 0.6) +
  times(Math.floor((height - 4) / 4.4), (row) =>
    times(Math.floor((width - 1.6) / 3), (column) =>
      (row * 3 + column * 2 + Math.round(x)) % 5 === 0
        ? ''
        : box(x + 1.4 + column * 3, -height + 2.6 + row * 4.4, 1.7, 2.4, light, 0.2, 'opacity="0.75"'),
    ),
  )

/**
 * Here x and y are the middle of the balloon and size is half its width. The string comes first so
 * that its upper end disappears behind the balloon and the knot, and it hangs down to 3.4 times
 * the size below the middle.
 */
const balloon = (x: number, y: number, size: number, colour: string) =>
  line(
    `M${x} ${y + size * 1.2}Q${x + 2} ${y + size * 2.2} ${x - 1} ${y + size * 3.4}`,
    shade(colour, -0.2),
    0.3,
  ) +
  `<ellipse cx="${x}" cy="${y}" rx="${size}" ry="${size * 1.18}" fill="${colour}"/>` +
  path(`M${x - 1} ${y + size * 1.34}L${x} ${y + size * 1.12}L${x + 1} ${y + size * 1.34}Z`, colour) +
  `<ellipse cx="${x - size * 0.36}" cy="${y - size * 0.45}" rx="${size * 0.2}" ry="${size * 0.32}" fill="#fff" opacity="0.45"/>`

/**
 * The y is the level on which the box stands, 0 being the ground. The lid rises 1 above the given
 * height, so whatever is stacked on top must start there: in the party, the gift 18 high carries
 * another at y = -19. The lid also sticks out by 1 on both sides, and the ribbon and bow are drawn
 * over it.
 */
const gift = (x: number, width: number, height: number, colour: string, ribbon: string, y = 0) =>
  box(x, y - height, width, height, colour, 0.8) +
  box(x - 1, y - height - 1, width + 2, height * 0.24, shade(colour, 0.16), 0.8) +
  box(x + width / 2 - 1.4, y - height - 1, 2.8, height + 1, ribbon) +
  path(
    `M${x + width / 2} ${y - height - 1}C${x + width / 2 - 9} ${y - height - 9} ${x + width / 2 - 9} ${y - height + 1} ${x + width / 2} ${y - height - 1}C${x + width / 2 + 9} ${y - height - 9} ${x + width / 2 + 9} ${y - height + 1} ${x + width / 2} ${y - height - 1}`,
    ribbon,
  )

/**
 * The darker strip over the right 28% and the light ellipse on top make a flat shape look round.
 * The ellipse is centred on the given height, so goods on a plinth have their lower edge at minus
 * that height: the box on the first one runs from -29 to -14.
 */
const plinth = (x: number, width: number, height: number, colour: string) =>
  path(`M${x} ${-height}V0H${x + width}V${-height}Z`, shade(colour, -0.06)) +
  path(`M${x + width * 0.72} ${-height}V0H${x + width}V${-height}Z`, shade(colour, -0.13)) +
  `<ellipse cx="${x + width / 2}" cy="${-height}" rx="${width / 2}" ry="${width * 0.09}" fill="${shade(colour, 0.3)}"/>`

/**
 * Each entry takes the palette and answers the markup of one scene, from back to front: the city,
 * for example, puts its pale row of towers before the nearer ones. Scenes share the coordinates of
 * drawArt, 0 to 100 across and upwards from 0 to about -92, and anything higher may be cut off in
 * a wide picture. Keys become the names in ArtName and artNames, so a new scene needs no other
 * registration.
 */
const drawings = {
  /** Towers in the morning sun. */
  city: ({ ink, accent, soft, second }: Palette) =>
    disc(66, -58, 11, second, 'opacity="0.9"') +
    [2, 15, 27, 41, 55, 70, 84]
      .map((x, index) => tower(x, 12, [40, 56, 34, 62, 46, 52, 36][index], shade(accent, 0.45), soft))
      .join('') +
    [-2, 13, 33, 50, 64, 80, 93]
      .map((x, index) => tower(x, 14, [26, 36, 46, 30, 40, 24, 34][index], index % 2 ? accent : ink, soft))
      .join('') +
    times(11, (index) => disc(index * 10, -2, 4.6, shade(accent, index % 2 ? -0.25 : -0.12))),

  /** What is sold, on plinths before an arch. */
  products: ({ accent, soft, second, ink }: Palette) =>
    path('M22 0V-46A28 28 0 0 1 78 -46V0Z', shade(accent, 0.35)) +
    path('M30 0V-46A20 20 0 0 1 70 -46V0Z', shade(accent, 0.52)) +
    plinth(12, 26, 14, soft) +
    plinth(62, 26, 20, soft) +
    plinth(34, 32, 28, soft) +
    path('M43 -28C38 -36 44 -42 46 -46V-52H54V-46C56 -42 62 -36 57 -28Z', accent) +
    box(45, -53.6, 10, 2.6, shade(accent, -0.2), 1) +
    line('M50 -53Q47 -64 40 -68M50 -53Q52 -66 58 -72', shade(ink, 0.2), 0.6) +
    [
      [40, -69],
      [58, -73],
      [50, -66],
    ]
      .map(([x, y]) => disc(x, y, 2.7, second))
      .join('') +
    box(18, -29, 14, 15, second, 1.4) +
    box(18, -24, 14, 4, shade(second, 0.5)) +
    path('M70 -20V-33Q70 -36 73 -36V-40H77V-36Q80 -36 80 -33V-20Z', ink) +
    box(70, -30, 10, 6, shade(accent, 0.6)),

  /** Figures that grow. */
  growth: ({ accent, second, ink, soft }: Palette) =>
    box(8, -70, 84, 62, '#fff', 3) +
    times(4, (index) => line(`M14 ${-20 - index * 12}H86`, shade(soft, -0.06), 0.4)) +
    times(6, (index) => {
      // Bars hang from their tops and end on the axis at -14, with the last one in the full
      // accent. The trend line and its dots are written out separately, 4 to 6 above the bars, so
      // a change to these heights means changing both of those lists as well.
      const height = [14, 19, 17, 27, 34, 44][index]
      return box(17 + index * 12, -14 - height, 7, height, index === 5 ? accent : shade(accent, 0.45), 1)
    }) +
    line('M20 -34L32 -39L44 -36L56 -47L68 -52L80 -63', second, 1.4) +
    [
      [20, -34],
      [32, -39],
      [44, -36],
      [56, -47],
      [68, -52],
      [80, -63],
    ]
      .map(([x, y]) => disc(x, y, 1.7, '#fff', `stroke="${second}" stroke-width="1"`))
      .join('') +
    line('M14 -14H86', ink, 0.6) +
    path('M46 -8H54L56 0H44Z', shade(ink, 0.35)) +
    box(34, -1, 32, 1.8, shade(ink, 0.25), 0.9),

  /** A tidy place to work. */
  desk: ({ accent, soft, second, ink }: Palette) =>
    box(4, -14, 92, 3.4, shade(second, 0.15), 1) +
    path('M12 -11h4l-2 11h-3ZM88 -11h-4l2 11h3Z', shade(second, -0.2)) +
    box(30, -46, 44, 29, ink, 2) +
    box(32, -44, 40, 25, soft, 1) +
    box(35, -41, 14, 2, accent, 1) +
    times(3, (index) => box(35, -36 + index * 4.4, [18, 14, 16][index], 1.5, shade(accent, 0.4), 0.7)) +
    times(4, (index) =>
      box(57 + index * 3.4, -23 - [6, 9, 7, 13][index], 2.4, [6, 9, 7, 13][index], accent, 0.4),
    ) +
    path('M26 -17H78L80 -14H24Z', shade(ink, 0.4)) +
    path('M84 -22H92V-17Q92 -14 88 -14T84 -17Z', '#fff') +
    line('M86 -25q1.4 -2 0 -4M89 -25q1.4 -2 0 -4', shade(ink, 0.5), 0.5) +
    `<g transform="translate(15 -14)">${leafy(0, 20, shade(accent, 0.05))}</g>` +
    box(54, -66, 34, 14, '#fff', 2) +
    path('M60 -52h5l-4 4Z', '#fff') +
    box(58, -62.4, 22, 1.8, second, 0.9) +
    box(58, -58.4, 15, 1.8, shade(second, 0.5), 0.9),

  /** Listeners before a board. */
  lesson: ({ accent, soft, second, ink }: Palette) =>
    box(16, -74, 68, 40, ink, 2) +
    box(18, -72, 64, 36, shade(accent, -0.1), 1) +
    line('M24 -64H48M24 -58H42M24 -52H45', '#fff', 1.2, 'opacity="0.9"') +
    disc(66, -54, 9, 'none', `stroke="#fff" stroke-width="1.1"`) +
    path('M66 -54V-63A9 9 0 0 1 75 -54Z', second) +
    line('M24 -44H38', second, 1.4) +
    `<g transform="translate(0 -14)">${person(88, 1, second, ink)}</g>` +
    times(
      5,
      (index) =>
        `<g transform="translate(0 -4)">${listener(14 + index * 18, 0.8, shade(accent, index % 2 ? 0.3 : 0.5), shade(ink, index % 2 ? 0.1 : 0.3), index % 3 === 1)}</g>`,
    ) +
    times(5, (index) =>
      listener(
        4 + index * 23,
        1.1,
        index % 2 ? shade(soft, -0.1) : accent,
        shade(ink, 0.07 * index),
        index % 2 === 1,
      ),
    ),

  /** A stage in the light, with guests before it. */
  stage: ({ accent, second, ink }: Palette) =>
    path('M22 -80L8 -14H34ZM78 -80L66 -14H92ZM50 -84L36 -14H64Z', '#fff', 'opacity="0.16"') +
    box(18, -66, 64, 38, shade(ink, 0.1), 1.6) +
    box(20, -64, 60, 34, accent, 0.8) +
    disc(50, -49, 10, second, 'opacity="0.95"') +
    path('M50 -57l2.4 5.2 5.6 0.6 -4.2 3.8 1.2 5.6 -5 -2.9 -5 2.9 1.2 -5.6 -4.2 -3.8 5.6 -0.6Z', '#fff') +
    box(28, -36, 44, 2, '#fff', 1, 'opacity="0.8"') +
    path('M6 -22H94L98 -12H2Z', shade(accent, -0.3)) +
    box(2, -12, 96, 5, shade(accent, -0.45)) +
    path('M0 -86H12Q16 -50 6 -12H0ZM100 -86H88Q84 -50 94 -12H100Z', shade(second, -0.1)) +
    path('M0 -86H6Q9 -50 2 -12H0ZM100 -86H94Q91 -50 98 -12H100Z', shade(second, -0.28)) +
    times(7, (index) =>
      listener(
        4 + index * 15.4,
        0.92,
        shade(ink, 0.12 + (index % 3) * 0.08),
        shade(ink, index % 2 ? 0 : 0.22),
        index % 3 === 2,
      ),
    ),

  /** Presents and balloons. */
  party: ({ accent, soft, second, ink }: Palette) =>
    times(34, (index) => {
      // Scatters the confetti without a random source. Multiples of 61.8, taken modulo 100, spread
      // well across the width, and the squares keep the heights between -30 and -88. Index 2 lands
      // at x = 23.6 and y = -30 - 54.8 = -84.8.
      const [x, y] = [(index * 61.8) % 100, -30 - ((index * index * 13.7) % 58)]
      // The rotation names the piece's own corner as its centre; turning around the origin would
      // swing it far away from its place. Coming first in the scene, the confetti stays behind
      // balloons and gifts.
      return box(
        x,
        y,
        1.8,
        0.9,
        [accent, second, '#fff'][index % 3],
        0.3,
        `transform="rotate(${index * 40} ${x} ${y})"`,
      )
    }) +
    balloon(20, -62, 9, accent) +
    balloon(37, -74, 8, second) +
    balloon(80, -66, 9.4, second) +
    balloon(64, -78, 7, shade(accent, 0.35)) +
    gift(10, 30, 24, second, '#fff') +
    gift(58, 32, 30, accent, soft) +
    gift(36, 26, 18, shade(ink, 0.15), second) +
    gift(40, 18, 13, soft, accent, -19),

  /** Something to read. */
  books: ({ accent, second, ink }: Palette) =>
    disc(50, -50, 30, '#fff', 'opacity="0.4"') +
    [accent, shade(accent, 0.5), second, shade(ink, 0.2)]
      .map((colour, index) => {
        // Left edge and width of each book, from the bottom up. There must be a pair for every
        // colour in the list above, or the destructuring throws.
        const [x, width] = [
          [18, 60],
          [24, 54],
          [20, 52],
          [28, 46],
        ][index]
        // Books are 8 high but 8.4 apart, which leaves a thin gap between them. The lowest starts
        // at -8.4 and the fourth at -33.6, just under the open book that is drawn afterwards.
        const y = -(index + 1) * 8.4
        // The pale block of pages sticks out 0.6 beyond the cover on the right, and a darker band
        // marks the spine on the left.
        return (
          box(x, y, width, 8, colour, 1) +
          box(x + width - 4, y + 1.4, 4.6, 5.2, '#fffdf6') +
          box(x + 5, y, 2.4, 8, shade(colour, -0.15))
        )
      })
      .join('') +
    path(
      'M50 -42C42 -50 30 -50 24 -47V-66C30 -69 42 -69 50 -61C58 -69 70 -69 76 -66V-47C70 -50 58 -50 50 -42Z',
      '#fff',
    ) +
    path('M50 -42V-61C58 -69 70 -69 76 -66V-47C70 -50 58 -50 50 -42Z', '#f1ece2') +
    line(
      'M29 -60Q38 -62 45 -57M29 -55Q38 -57 45 -52M71 -60Q62 -62 55 -57M71 -55Q62 -57 55 -52',
      shade(accent, 0.3),
      0.7,
    ) +
    path('M82 -12H94V-4Q94 0 88 0T82 -4Z', accent) +
    line('M85 -15q1.6 -2.4 0 -4.8M90 -15q1.6 -2.4 0 -4.8', shade(ink, 0.5), 0.6),

  /** Colleagues side by side. */
  team: ({ accent, soft, second, ink }: Palette) =>
    disc(50, -44, 36, '#fff', 'opacity="0.35"') +
    `<g transform="translate(0 -8)">${person(30, 2, shade(accent, 0.3), ink, true)}${person(70, 2, shade(second, 0.1), shade(ink, 0.25))}</g>` +
    person(50, 2.5, accent, shade(ink, 0.1)) +
    person(12, 1.8, second, shade(ink, 0.3)) +
    person(88, 1.8, shade(soft, -0.08), shade(ink, 0.15), true),
} satisfies Record<string, (palette: Palette) => string>

export type ArtName = keyof typeof drawings

/**
 * Object.keys answers plain strings, hence the cast. The names come in the order in which the
 * scenes are written above.
 */
export const artNames = Object.keys(drawings) as ArtName[]

/** A drawing in the colours of a theme. It stands on the ground, and a taller picture shows more above it. */
export function drawArt(name: ArtName, palette: Palette, width: number, height: number): string {
  const { soft, accent } = palette
  // The picture is always 100 units wide, whatever its pixels, and this is its height in those
  // units: 75 for 1200 by 900, 133.3 for 900 by 1200.
  const tall = (height / width) * 100
  // The ground line lies at 88% of the height, and the strip below it is filled with a tone of the
  // accent.
  const ground = tall * 0.88
  // Scenes need up to 92 units above the ground. At 1200 by 900 there are only 66, so they shrink
  // to about 0.72; from a height of about 104.5 units on, the scale stays 1 and extra height
  // becomes sky.
  const scale = Math.min(1, ground / 92)
  // The scene is moved down so that its 0 meets the ground line, and sideways by 50 - scale * 50
  // so that it stays centred after shrinking: about 14.1 at a scale of 0.72, nothing at 1.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 100 ${tall}">
    <linearGradient id="sky" x2="0" y2="1"><stop stop-color="${shade(soft, 0.35)}"/><stop offset="1" stop-color="${soft}"/></linearGradient>
    <rect width="100" height="${tall}" fill="url(#sky)"/>
    <rect y="${ground}" width="100" height="${tall - ground}" fill="${shade(accent, 0.55)}"/>
    <g transform="translate(${50 - scale * 50} ${ground}) scale(${scale})">${drawings[name](palette)}</g>
  </svg>`
}
