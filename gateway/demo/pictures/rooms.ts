/*
 * Builds furnished rooms as SVG text. Furniture builders take a place and sizes and return a
 * function to be called with the palette; `rooms` lists such functions beside four colours per
 * room, and `drawRoom` runs them inside one drawing. Lengths are hundredths of the picture's
 * width, with y negative above the line where the feet stand. The order in a list is the order of
 * painting, so later things cover earlier ones. Shadows, glows and the sky refer by id to filters
 * and a gradient that `drawRoom` defines, so the pieces do not stand alone.
 */
import { box, disc, line, path, shade, times } from './shapes'

/** A furnished room, drawn in any proportion: furniture stands on the floor, and a taller picture shows more wall. */
export interface Room {
  /**
   * Also tints curtains, kitchen tiles and the skirting that `drawRoom` lays along the edge of the
   * floor.
   */
  wall: string
  /**
   * Read by `drawRoom` alone; no piece of furniture takes its colour from here.
   */
  floor: string
  /** Of whatever stands out: cushions, covers, lamps. */
  accent: string
  /**
   * The base from which furniture derives legs, boards and fronts through `shade`, so a change
   * here recolours them together.
   */
  wood: string
  /** What stands in the room, from back to front; lengths are hundredths of the picture's width. */
  things: ((palette: Palette) => string)[]
}

/**
 * What `drawRoom` hands to each thing: the room without its list. A thing may ignore it, as
 * `plant` and `tools` do.
 */
type Palette = Pick<Room, 'wall' | 'floor' | 'accent' | 'wood'>

/** On the floor below something. */
const shadow = (x: number, width: number, y = 0.6) =>
  `<ellipse cx="${x + width / 2}" cy="${y}" rx="${width / 2 + 1}" ry="1.5" fill="#000" opacity="0.16" filter="url(#soft)"/>`

// Everything is drawn around the line where its feet stand: y is 0 there and negative above it.

const legs = (x: number, width: number, height: number, colour: string, thickness = 1.1) =>
  path(`M${x} ${-height}h${thickness * 1.3}l${-thickness * 0.5} ${height}h${-thickness * 0.6}Z`, colour) +
  path(
    `M${x + width} ${-height}h${-thickness * 1.3}l${thickness * 0.5} ${height}h${thickness * 0.6}Z`,
    colour,
  )

/**
 * `x` is the left edge and `width` includes both arms. The arms come after the cushions and cover
 * their outer ends: `sofa(5, 46)` has cushions from 9 to 46.6, and arms from 5 to 10.4 and from
 * 45.6 to 51.
 */
const sofa =
  (x: number, width: number, colour?: string) =>
  ({ accent, wood }: Palette) => {
    // Falls back to a fixed cloth and not to the accent, which shows in the two tilted cushions
    // laid on last.
    const cloth = colour ?? '#e9e2d6'
    const seat = (width - 8) / 2
    return (
      shadow(x, width) +
      legs(x + 4, width - 8, 4, shade(wood, -0.2)) +
      box(x + 2, -22, width - 4, 18, shade(cloth, -0.09), 3) +
      times(2, (index) => box(x + 4 + index * seat, -21, seat - 0.4, 13, shade(cloth, 0.12), 2.4)) +
      times(2, (index) => box(x + 4 + index * seat, -11.5, seat - 0.3, 5, shade(cloth, 0.26), 1.8)) +
      box(x, -15, 5.4, 11.6, shade(cloth, 0.02), 2.4) +
      box(x + width - 5.4, -15, 5.4, 11.6, shade(cloth, 0.02), 2.4) +
      box(x + 1, -4.8, width - 2, 1.4, shade(cloth, -0.18), 0.7) +
      `<g transform="rotate(-9 ${x + 10} -15)">${box(x + 6.2, -19, 8, 7.6, accent, 1.6)}${line(`M${x + 7.6} -17.4h5.2M${x + 7.6} -15.2h5.2M${x + 7.6} -13h5.2`, shade(accent, 0.35), 0.3)}</g>` +
      `<g transform="rotate(8 ${x + width - 10} -15)">${box(x + width - 14, -18.6, 7.6, 7.2, shade(accent, 0.45), 1.6)}</g>`
    )
  }

/**
 * Fixed at 19.2 wide. Unlike the sofa it takes the accent when no colour is given, so a second one
 * in the same room needs a colour to look different, as in `balcony`.
 */
const armchair =
  (x: number, colour?: string) =>
  ({ accent, wood }: Palette) => {
    const cloth = colour ?? accent
    return (
      shadow(x, 19) +
      legs(x + 2.4, 14.4, 6, shade(wood, -0.15), 1) +
      path(
        `M${x + 2} -8Q${x + 1} -25 ${x + 6} -25.5H${x + 13.4}Q${x + 18} -25 ${x + 17.2} -8Z`,
        shade(cloth, -0.1),
      ) +
      path(
        `M${x + 4.2} -10Q${x + 3.6} -23 ${x + 7} -23.4H${x + 12.4}Q${x + 15.6} -23 ${x + 15} -10Z`,
        shade(cloth, 0.1),
      ) +
      box(x + 2.6, -11.4, 14, 4.6, shade(cloth, 0.22), 2) +
      box(x, -15, 3.4, 9, cloth, 1.7) +
      box(x + 15.8, -15, 3.4, 9, cloth, 1.7)
    )
  }

/**
 * The top lies 20 above the floor, and that is the `y` to pass to whatever stands on it, as
 * `vase(47, 20)` does in the dining room. Another height here would leave those things floating or
 * sunk.
 */
const diningTable =
  (x: number, width: number) =>
  ({ wood }: Palette) =>
    shadow(x, width) +
    path(`M${x + 5} -17h2.6l-3 17h-1.4ZM${x + width - 5} -17h-2.6l3 17h1.4Z`, shade(wood, -0.22)) +
    box(x + 3, -18.4, width - 6, 2.4, shade(wood, -0.12), 0.4) +
    box(x, -20, width, 2, wood, 1) +
    box(x, -20, width, 0.7, shade(wood, 0.28), 0.4)

const chair =
  (x: number, isTurned = false, colour?: string) =>
  ({ wood, accent }: Palette) => {
    const seat = colour ?? shade(accent, 0.25)
    // Drawn at the origin, about 13 wide and with its back at the left, and moved into place at
    // the end.
    const drawn =
      path('M1.6 -12h1.4l-1 12h-1ZM11 -12h1.4l0.8 12h-1Z', shade(wood, -0.1)) +
      line('M1.7 -11Q1.4 -22 0.2 -26.4', shade(wood, 0.04), 1.1) +
      path('M-0.9 -27.4Q0.2 -28.4 1.2 -27L2.5 -19.6Q1.6 -18.8 0.7 -19.4Z', shade(wood, 0.1)) +
      box(0.8, -13.4, 12, 2.6, seat, 1.2) +
      box(0.8, -11.4, 12, 0.9, shade(wood, -0.06), 0.4)
    // Mirroring about 0 would throw the chair to the left of its place, and the added 13 brings it
    // back: `chair(71, true)` is moved to 84 and still fills 71 to 84, now with its back at the
    // right. The shadow is already in room coordinates and stays outside the group.
    return `${shadow(x, 13)}<g transform="translate(${isTurned ? x + 13 : x} 0)${isTurned ? ' scale(-1 1)' : ''}">${drawn}</g>`
  }

/** Doors and drawers below a board. */
const sideboard =
  (x: number, width: number, height = 15) =>
  ({ wood }: Palette) => {
    // Doors come out about 13 wide, but at least two of them: a width of 64 gives 5 doors of 12.4,
    // and 15 gives 2 of 6.5. The board on top ends at `height` + 4.8, hence the 16.8 for a vase on
    // a sideboard of 12.
    const count = Math.max(2, Math.round(width / 13))
    const door = (width - 2) / count
    return (
      shadow(x, width) +
      legs(x + 3, width - 6, 5, shade(wood, -0.3)) +
      box(x, -height - 4, width, height, shade(wood, -0.08), 0.8) +
      times(count, (index) => {
        const left = x + 1 + index * door
        const front = box(left + 0.25, -height - 2.4, door - 0.5, height - 2.6, shade(wood, 0.1), 0.4)
        // Odd doors are slatted, the others get a knob. Slats repeat every 1.1 from 0.6 inside the
        // door, so a door of 6.5 holds 5 and the last ends at 5.5.
        if (index % 2) {
          const slats = times(Math.floor(door / 1.1), (slat) =>
            box(left + 0.6 + slat * 1.1, -height - 2, 0.5, height - 3.4, shade(wood, -0.05)),
          )
          return front + slats
        }
        return front + disc(left + door - 1.6, -height / 2 - 4, 0.42, '#e8c98d')
      }) +
      box(x - 0.5, -height - 4.8, width + 1, 1.2, shade(wood, 0.2), 0.4)
    )
  }

const books = ['#c8553d', '#e9c46a', '#f4f1de', '#588b8b', '#81957a', '#3d405b', '#e07a5f', '#f2cc8f']

/**
 * The height follows from the rows, 12 for each and 2 for the base: six rows make 74. Seven, at
 * 86, are the most that stay under the 90 for which `drawRoom` makes room below the ceiling.
 */
const shelf =
  (x: number, width: number, rows: number) =>
  ({ wood, accent }: Palette) => {
    const height = rows * 12 + 2
    const board = (y: number) => box(x, y, width, 1, shade(wood, 0.12))
    return (
      shadow(x, width) +
      box(x, -height, width, height, shade(wood, -0.32), 0.4) +
      times(rows, (row) => {
        // The level on which this row's books stand, counted from the bottom: -2 for the lowest
        // row, -14 for the next. It has nothing to do with the palette's `floor`.
        const floor = -row * 12 - 2
        // The third row from the bottom, and every third one after it, holds three books, a vase
        // and a ball in place of a full row.
        const isOpen = row % 3 === 2
        // Books stand 1.7 apart; dividing by slightly more keeps them off the side board. A shelf
        // 26 wide gets 12 books, the last ending 21.75 from its left edge.
        const filled = isOpen ? 3 : Math.floor((width - 5) / 1.75)
        const spines = times(filled, (index) => {
          // Heights run from 6 to 9, below the 11 that are free under the next board. Remainders
          // stand in for chance, so a shelf looks the same each time: book 2 of row 1 has (14 + 5)
          // % 4 = 3 and is 9 tall, in colour (6 + 2) % 8 = 0.
          const tall = 6 + ((index * 7 + row * 5) % 4)
          const colour = books[(index * 3 + row * 2) % books.length]
          return box(x + 1.6 + index * 1.7, floor - tall, 1.45, tall, colour, 0.15)
        })
        // Empty text in a full row. Inside this callback the name hides the module's own `vase`
        // function.
        const vase = isOpen
          ? path(
              `M${x + width - 7} ${floor}q-2.6 -4 0 -6.4v-1.6h2.4v1.6q2.6 2.4 0 6.4Z`,
              shade(accent, 0.15),
            ) + disc(x + width / 2 + 1, floor - 2.2, 2.2, '#f4f1de')
          : ''
        return spines + vase + board(floor)
      }) +
      board(-height) +
      box(x, -height, 1, height, shade(wood, 0.05)) +
      box(x + width - 1, -height, 1, height, shade(wood, 0.05))
    )
  }

/**
 * Layers go from the headboard forward: the mattress hides the lower headboard, the blanket
 * follows the pillows, and its turned-down edge comes last.
 */
const bed =
  (x: number, width: number) =>
  ({ wood, accent }: Palette) =>
    shadow(x, width) +
    box(x + 1, -33, width - 2, 30, wood, 2) +
    times(Math.floor((width - 6) / 4.2), (index) =>
      line(`M${x + 4.6 + index * 4.2} -30.6V-14`, shade(wood, -0.14), 0.35),
    ) +
    legs(x + 2, width - 4, 4, shade(wood, -0.3)) +
    box(x, -16, width, 12.4, '#f6f1e9', 2) +
    times(2, (index) => {
      // Leaves a gap of 3 between the pillows: `bed(20, 58)` puts them at 24 to 47.4 and 50.4 to
      // 73.8. The small cushion is 6 narrower than its pillow, so a bed has to be wider than 23.2.
      const left = x + 4 + index * (width / 2 - 2.6)
      const size = width / 2 - 5.6
      return (
        box(left, -22.6, size, 8, '#fffdf9', 3) + box(left + 3, -19.6, size - 6, 6.2, shade(accent, 0.3), 2.2)
      )
    }) +
    path(
      `M${x - 0.8} -12.6Q${x + width / 4} -15 ${x + width / 2} -12.8T${x + width + 0.8} -12.6V-3.4Q${x + width} -2.4 ${x + width - 2} -2.4H${x + 2}Q${x} -2.4 ${x - 0.8} -3.4Z`,
      accent,
    ) +
    path(
      `M${x - 0.8} -12.6Q${x + width / 4} -15 ${x + width / 2} -12.8T${x + width + 0.8} -12.6V-10.2Q${x + (width * 3) / 4} -8.4 ${x + width / 2} -10.4T${x - 0.8} -10.2Z`,
      shade(accent, 0.4),
    )

const wardrobe =
  (x: number, width: number, height: number) =>
  ({ wood }: Palette) => {
    // A width of 56 gives 5 doors of 11.2. There is no minimum as in `sideboard`, so the width
    // must be at least 5.5 to get one door.
    const count = Math.round(width / 11)
    const door = width / count
    return (
      shadow(x, width) +
      box(x, -height, width, height - 1, shade(wood, -0.1), 0.5) +
      times(count, (index) => {
        const left = x + index * door
        // Doors pair up, with the handles of 0 and 1 on either side of their shared edge, and so
        // on; a last door without a partner keeps its handle at the right.
        const handle = index % 2 ? left + 1.2 : left + door - 1.7
        return (
          box(
            left + 0.3,
            -height + 0.6,
            door - 0.6,
            height - 3.4,
            shade(wood, 0.16 - (index % 2) * 0.05),
            0.3,
          ) + box(handle, -height / 2 - 5, 0.5, 9, shade(wood, -0.35), 0.25)
        )
      })
    )
  }

/**
 * `x` is the pole and not the left edge. The glow is painted first, so that pole and shade stay
 * crisp upon it.
 */
const floorLamp =
  (x: number, height = 46) =>
  ({ accent }: Palette) =>
    shadow(x - 4, 8) +
    `<ellipse cx="${x}" cy="${-height + 6}" rx="19" ry="19" fill="#fff3cf" opacity="0.45" filter="url(#glow)"/>` +
    box(x - 0.35, -height, 0.7, height - 0.6, '#4a4a4a') +
    `<ellipse cx="${x}" cy="-0.6" rx="3.6" ry="0.9" fill="#3b3b3b"/>` +
    path(`M${x - 3.4} ${-height - 2}h6.8l2.6 8.4h-12Z`, shade(accent, 0.55))

/** Hangs from the ceiling, wherever that is. */
const pendant =
  (x: number, drop: number, size = 1) =>
  ({ accent }: Palette) =>
    `<ellipse cx="${x}" cy="${-drop + 8}" rx="18" ry="14" fill="#fff3cf" opacity="0.5" filter="url(#glow)"/>` +
    box(x - 0.2, -400, 0.4, 400 - drop, '#4a4a4a') +
    path(
      `M${x - 7 * size} ${-drop + 5 * size}Q${x - 6.6 * size} ${-drop - 2 * size} ${x} ${-drop - 2.4 * size}Q${x + 6.6 * size} ${-drop - 2 * size} ${x + 7 * size} ${-drop + 5 * size}Z`,
      accent,
    ) +
    `<ellipse cx="${x}" cy="${-drop + 5 * size}" rx="${7 * size}" ry="${1.1 * size}" fill="#fff6dc"/>`

/**
 * `x` is the middle of the pot and `height` that of the whole plant. Nearly every measure is a
 * fraction of it, so the plant grows evenly.
 */
const plant =
  (x: number, height: number, pot = '#f4efe6') =>
  () => {
    const greens = ['#5f8d6b', '#47745a', '#7ea982']
    // The rim of the pot, from which the leaves spring. The upright leaf is 0.76 of the height
    // long, so both together reach it exactly: 8.64 + 27.36 for a plant of 36.
    const top = -height * 0.24
    // Drawn pointing up from the origin, then turned about that point and moved to the rim. The
    // caller below shortens leaves by their turn: at 72 degrees about 0.48 of the height is left.
    const leaf = (turn: number, length: number, colour: string) =>
      `<g transform="translate(${x} ${top}) rotate(${turn})">${path(`M0 0Q${length * 0.2} ${-length * 0.55} 0 ${-length}Q${-length * 0.2} ${-length * 0.55} 0 0`, colour)}${line(`M0 0V${-length * 0.86}`, '#ffffff', 0.16, 'opacity="0.45"')}</g>`
    return (
      shadow(x - height * 0.14, height * 0.28) +
      [-62, 58, -40, 38, -20, 20, 0, -74, 72]
        .map((turn, index) => leaf(turn, height * (0.76 - Math.abs(turn) / 260), greens[index % 3]))
        .join('') +
      path(
        `M${x - height * 0.13} ${top}H${x + height * 0.13}L${x + height * 0.09} 0H${x - height * 0.09}Z`,
        pot,
      ) +
      box(x - height * 0.145, top - 0.8, height * 0.29, 1.8, shade(pot, 0.3), 0.5)
    )
  }

/**
 * Lies from 0.6 to 11.4 below the feet line, on the open floor in front of the furniture. Whatever
 * stands upon it has to come later in the list, or the rug would cover its feet.
 */
const rug =
  (x: number, width: number, colour?: string) =>
  ({ accent }: Palette) => {
    const cloth = colour ?? shade(accent, 0.62)
    return `<ellipse cx="${x + width / 2}" cy="6" rx="${width / 2}" ry="5.4" fill="${cloth}"/>
      <ellipse cx="${x + width / 2}" cy="6" rx="${width / 2 - 2}" ry="4.5" fill="none" stroke="${shade(cloth, -0.14)}" stroke-width="0.4"/>`
  }

/**
 * Stands 7 nearer to the viewer than the other furniture, which puts its feet on a rug. The books
 * and the little vase are inside the moved group and go along with it.
 */
const coffeeTable =
  (x: number, width: number) =>
  ({ wood }: Palette) =>
    `<g transform="translate(0 7)">${shadow(x, width)}${legs(x + 3, width - 6, 8.6, shade(wood, -0.2), 0.9)}${box(x, -10, width, 1.8, shade(wood, 0.12), 0.9)}
    ${box(x + 4, -11.4, 7, 1.4, '#f4f1de', 0.3)}${box(x + 4.8, -12.5, 5.6, 1.2, '#c8553d', 0.3)}
    ${path(`M${x + width - 8} -10q-1.6 -3 0 -4.6h3q1.6 1.6 0 4.6Z`, '#8fb0a9')}${line(`M${x + width - 6.6} -14.6q-1.6 -4 -3 -5M${x + width - 6.4} -14.6q0.2 -4 1.8 -6.4`, '#6a8f6b', 0.4)}</g>`

/** A view of 100 by 100 that fills a window or frame. */
function view(x: number, y: number, width: number, height: number, content: string): string {
  // The longer side sets the scale, so the content fills the opening and is cut on the shorter
  // one. A window of 32 by 56 gets 0.56, which hides 12 of the room's units at the left and at the
  // right.
  const scale = Math.max(width, height) / 100
  // Made from the rounded place, so the window at 58 and 74 high is view58-74. Ids must differ
  // within a drawing: two openings that round to the same place would be cut by the same
  // rectangle.
  const id = `view${Math.round(x)}-${Math.round(-y)}`
  return `<clipPath id="${id}"><rect x="${x}" y="${y}" width="${width}" height="${height}"/></clipPath>
    <g clip-path="url(#${id})"><g transform="translate(${x + width / 2 - scale * 50} ${y + height / 2 - scale * 50}) scale(${scale})">${content}</g></g>`
}

/**
 * `y` is how high the top edge hangs, as a positive number, and turns negative in here. The view
 * is set in by 1.2 on each side, which leaves a white mount around it.
 */
const frame = (x: number, y: number, width: number, height: number, content: string) =>
  box(x + 0.5, -y + 0.7, width, height, '#000', 0, 'opacity="0.12"') +
  box(x, -y, width, height, '#ffffff') +
  view(x + 1.2, -y + 1.2, width - 2.4, height - 2.4, box(0, 0, 100, 100, '#fbf7ef') + content) +
  box(x, -y, width, height, 'none', 0, 'stroke="#5b4636" stroke-width="0.5"')

/**
 * Drawn for the 100 by 100 of `view`. A frame of 22 by 16 shows only heights from about 15 to 85,
 * and the disc, whose top is at 16, just stays whole.
 */
const hillsArt = ({ accent }: Palette) =>
  disc(66, 30, 14, accent) +
  path('M-60 70Q0 30 50 62T160 52V200H-60Z', '#9db4ab') +
  path('M-60 88Q20 60 70 84T160 78V200H-60Z', '#5d7d73')
/**
 * The arch spans 20 to 80. A frame of 22 by 30 shows about 14.5 to 85.5 across, so it fits; a much
 * narrower frame would cut its sides.
 */
const archArt = ({ accent }: Palette) =>
  path('M20 120V50A30 30 0 0 1 80 50V120Z', shade(accent, 0.2)) +
  path('M34 120V56A16 16 0 0 1 66 56V120Z', '#f4e9d8') +
  disc(50, 16, 7, '#e2b25b')
const leafArt = () =>
  line('M50 120Q48 60 56 6', '#5f8d6b', 2.4) +
  times(5, (index) => {
    const y = 24 + index * 16
    return path(
      `M53 ${y + 10}q-28 -4 -30 -22q24 0 30 22M53 ${y + 4}q26 -6 28 -22q-24 2 -28 22`,
      index % 2 ? '#7ea982' : '#5f8d6b',
    )
  })

/**
 * Holds the art back until the palette is known, so the same motif takes the accent of each room.
 */
const picture =
  (x: number, y: number, width: number, height: number, art: (palette: Palette) => string) =>
  (palette: Palette) =>
    frame(x, y, width, height, art(palette))

/** Daylight with hills outside, between curtains. */
const glassFront =
  (x: number, y: number, width: number, height: number) =>
  ({ accent, wall }: Palette) => {
    // The number of panes; the dividers are one fewer. A width of 32 gives two panes with a bar in
    // the middle, and a narrow window stays whole.
    const bars = Math.max(1, Math.round(width / 20))
    // Folds are 2 wide at steps of 1.9, so no gap shows between them. Comparing with `isRight`
    // swaps the two tints, which makes the curtains mirror each other.
    const curtain = (left: number, isRight: boolean) =>
      times(4, (fold) =>
        box(
          left + fold * 1.9,
          -y - 2,
          2,
          height + 4,
          shade(wall, fold % 2 === Number(isRight) ? 0.55 : 0.4),
          0.6,
        ),
      )
    // The curtains come last because each hangs over the edge of the window and hides about 2.7 of
    // it.
    return (
      view(
        x,
        -y,
        width,
        height,
        box(0, 0, 100, 100, 'url(#sky)') +
          disc(66, 28, 9, '#fff8e2', 'opacity="0.9"') +
          path('M0 62Q24 44 50 60T100 52V100H0Z', '#b9d2c6') +
          path('M0 74Q30 58 58 74T100 68V100H0Z', '#8fb3a1') +
          path('M0 86Q40 74 70 86T100 82V100H0Z', '#6c967f'),
      ) +
      times(bars - 1, (index) => box(x + ((index + 1) * width) / bars - 0.4, -y, 0.8, height, '#fffdf8')) +
      box(x, -y, width, height, 'none', 0, 'stroke="#fffdf8" stroke-width="1.4"') +
      box(x - 6, -y - 3, width + 12, 0.8, shade(accent, -0.3), 0.4) +
      curtain(x - 5, false) +
      curtain(x + width - 2.6, true)
    )
  }

/** Stands on something `y` above the floor. */
const vase =
  (x: number, y: number, colour = '#f4efe6') =>
  ({ accent }: Palette) =>
    line(
      `M${x} ${-y - 6}Q${x - 3} ${-y - 14} ${x - 6} ${-y - 17}M${x} ${-y - 6}Q${x + 1} ${-y - 14} ${x + 1.4} ${-y - 20}M${x} ${-y - 6}Q${x + 3} ${-y - 12} ${x + 6.4} ${-y - 15}`,
      '#7c8f6a',
      0.4,
    ) +
    [
      [-6, -17.6],
      [1.4, -20.8],
      [6.8, -15.4],
      [-3.4, -14],
      [3.6, -13.2],
    ]
      .map(([dx, dy], index) => disc(x + dx, -y + dy, 1.5, index % 2 ? shade(accent, 0.45) : accent))
      .join('') +
    path(`M${x - 1} ${-y}q-3.4 -3.4 -0.2 -6.4v-1h2.4v1q3.2 3 -0.2 6.4Z`, colour)

/**
 * `x` is the middle of a tray 20 wide, and `y` the height of what it stands on: 20 on a dining
 * table, 22.8 on the sideboard of `display`. Pot and cups start 1 higher, on the tray.
 */
const teaSet =
  (x: number, y: number) =>
  ({ wood }: Palette) =>
    box(x - 10, -y - 1, 20, 1, shade(wood, -0.35), 0.5) +
    path(`M${x - 5} ${-y - 1}q-2.4 -2.6 -0.6 -5h6.2q1.8 2.4 -0.6 5Z`, '#7d5a4f') +
    line(`M${x + 0.8} ${-y - 3.2}q2.4 -0.4 2.8 -2.6M${x - 6} ${-y - 5}q-2.6 0.6 -1.2 3.2`, '#7d5a4f', 0.6) +
    disc(x - 2.4, -y - 6.6, 0.6, '#5b4038') +
    times(2, (index) => path(`M${x + 5 + index * 3} ${-y - 1}q-1 -1 -0.8 -2h2.2q0.2 1 -0.8 2Z`, '#f4efe6'))

/**
 * `x` is the foot. The arm leans to the right, so the head ends up 5 beside it and 13 above; the
 * shade is turned about that same point.
 */
const deskLamp =
  (x: number, y: number) =>
  ({ accent }: Palette) =>
    `<ellipse cx="${x + 7}" cy="${-y - 4}" rx="10" ry="8" fill="#fff3cf" opacity="0.6" filter="url(#glow)"/>` +
    line(`M${x} ${-y}L${x - 2} ${-y - 8}L${x + 5} ${-y - 13}`, '#4a4a4a', 0.5) +
    box(x - 2.4, -y - 0.7, 4.8, 0.8, '#4a4a4a', 0.4) +
    `<g transform="translate(${x + 5} ${-y - 13}) rotate(-22)">${path('M-1 -1h4l2.4 4.4h-8.4Z', accent)}</g>`

/**
 * Fixed in size, 34 wide. The small lights climb from 12 above the floor at both ends to 18 in the
 * middle, and the outer two sit on the edge of the cloth.
 */
const tent =
  (x: number) =>
  ({ accent }: Palette) =>
    shadow(x, 34) +
    path(`M${x + 17} -44L${x + 33} 0H${x + 1}Z`, '#fbf5ea') +
    path(`M${x + 17} -44L${x + 25} 0H${x + 9}Z`, shade(accent, 0.25)) +
    path(
      `M${x + 17} -40Q${x + 16} -14 ${x + 8} 0H${x + 26}Q${x + 18} -14 ${x + 17} -40`,
      shade(accent, -0.25),
    ) +
    line(`M${x + 14.6} -49L${x + 17} -43.6L${x + 19.4} -49`, '#b98a5e', 0.8) +
    times(5, (index) => disc(x + 5.4 + index * 5.8, -10 + Math.abs(index - 2) * 3 - 8, 0.7, '#f2cc8f'))

/**
 * Here `y` moves the stool down the picture, towards the viewer, whereas in `vase` it counts
 * upwards. `stool(22, 6)` thus stands 6 in front of the table.
 */
const stool =
  (x: number, y = 0) =>
  ({ wood, accent }: Palette) =>
    `<g transform="translate(0 ${y})">${shadow(x, 9)}${legs(x + 0.6, 7.8, 9, wood, 0.9)}${box(x, -10.6, 9, 2.2, shade(accent, 0.3), 1.1)}</g>`

/** Boards that lean on a wall, to show their grain. */
const boards = (x: number, colours: string[]) => () =>
  colours
    .map((colour, index) => {
      const left = x + index * 13
      // As 17 % 15 is 2, each board is 2 taller than the one before: 50, 52 and so on to 64 for
      // the eighth, after which the ninth starts again at 51.
      const height = 50 + ((index * 17) % 15)
      // A line starts 3 below the top and runs down by `height` - 6, so it ends 3 above the foot.
      const grain = times(4, (grainLine) =>
        line(
          `M${left + 2 + grainLine * 2.2} ${-height + 3}q${grainLine % 2 ? 1.4 : -1.2} ${height / 3} 0 ${height / 2}t0 ${height / 2 - 6}`,
          shade(colour, -0.2),
          0.28,
        ),
      )
      return (
        shadow(left, 11) +
        box(left, -height, 11, height, colour, 0.4) +
        `<ellipse cx="${left + 6}" cy="${-height / 2}" rx="1.3" ry="2.8" fill="none" stroke="${shade(colour, -0.25)}" stroke-width="0.3"/>` +
        grain
      )
    })
    .join('')

/**
 * The top is 21 above the floor. The plane is placed from the left end and the chair back from the
 * right, so a much shorter bench would push them into each other.
 */
const workbench =
  (x: number, width: number) =>
  ({ wood }: Palette) =>
    shadow(x, width) +
    box(x + 3, -18, 3, 18, shade(wood, -0.25)) +
    box(x + width - 6, -18, 3, 18, shade(wood, -0.25)) +
    box(x + 3, -8, width - 6, 1.8, shade(wood, -0.15)) +
    box(x, -21, width, 3.6, wood, 0.5) +
    box(x, -21, width, 1, shade(wood, 0.3), 0.4) +
    // A plane with its shavings, and a half-made chair back.
    path(`M${x + 8} -21v-2.6h11l1.4 2.6Z`, shade(wood, -0.4)) +
    path(`M${x + 11} -23.6l1 -3h2l0.6 3Z`, '#5b4038') +
    line(`M${x + 22} -21.6q1.4 -2.4 2.8 0t2.8 0t2.6 0`, '#ecd2a8', 0.7) +
    line(
      `M${x + width - 16} -21Q${x + width - 17} -34 ${x + width - 13} -38H${x + width - 7}Q${x + width - 3} -34 ${x + width - 4} -21`,
      shade(wood, 0.18),
      1.3,
    )

/**
 * `y` is the height of the rail, and the tools hang down as far as 15 below it. At 68 they end at
 * 53, clear of the chair back on the workbench, which reaches 38.
 */
const tools = (x: number, y: number) => () =>
  box(x, -y, 44, 1, '#8a6a4c') +
  line(`M${x + 5} ${-y + 1}v12`, '#6b6f76', 1) +
  path(`M${x + 2} ${-y + 12}h6v3h-6Z`, '#4b4f56') +
  path(`M${x + 14} ${-y + 1}h2.4l5 13h-7.4Z`, '#c9ced4') +
  box(x + 13.6, -y + 0.6, 3.4, 4, '#8a5d3b', 1) +
  line(`M${x + 28} ${-y + 1}v9`, '#c9ced4', 1.1) +
  box(x + 27, -y + 9, 2, 5, '#c8553d', 0.8) +
  line(`M${x + 36} ${-y + 1}v14h5`, '#d8b25b', 0.9)

/**
 * The back wall is solid and 72 high, so the booth belongs at the start of a list; it would hide
 * things painted before it.
 */
const booth =
  (x: number, width: number) =>
  ({ accent, wood }: Palette) =>
    shadow(x, width) +
    box(x, -72, width, 72, shade(accent, 0.7)) +
    box(x, -72, width, 9, accent) +
    times(Math.floor(width / 8), (index) => box(x + 2 + index * 8, -61, 4, 56, shade(accent, 0.58), 0.4)) +
    box(x - 2, -74, 2.4, 74, shade(wood, -0.1)) +
    box(x + width - 0.4, -74, 2.4, 74, shade(wood, -0.1)) +
    times(4, (index) => {
      // Lamps hang at 14, 38, 62 and 86 hundredths of the width, evenly spaced and with equal
      // margins.
      const left = x + width * (0.14 + index * 0.24)
      return (
        box(left - 0.8, -76, 1.6, 3, '#444') +
        path(`M${left - 1} -72.6h2l9 44h-20Z`, '#fff6dc', 'opacity="0.28"')
      )
    })

/**
 * From the floor up come lower cupboards to 31, tiles to 56 and upper cupboards to 78. The worktop
 * is painted after doors and tiles because it covers the joint between them.
 */
const kitchen =
  (x: number, width: number) =>
  ({ wood, accent, wall }: Palette) => {
    // Upper and lower cupboards share this division, so their joints line up: 96 wide gives 7
    // doors of about 13.7. Needs a width of at least 7.
    const count = Math.round(width / 14)
    const door = width / count
    return (
      box(x, -78, width, 22, shade(wood, 0.1), 0.4) +
      times(count, (index) => box(x + index * door + 0.3, -77.4, door - 0.6, 20.8, shade(wood, 0.22), 0.3)) +
      box(x, -56, width, 25, shade(wall, 0.5)) +
      times(3, (row) =>
        times(Math.floor(width / 5), (tile) =>
          box(x + tile * 5 + 0.15, -55.8 + row * 8.3, 4.7, 8, shade(wall, 0.62), 0.2),
        ),
      ) +
      shadow(x, width) +
      box(x, -31, width, 30, shade(accent, 0.05), 0.4) +
      times(count, (index) => {
        const left = x + index * door
        return (
          box(left + 0.3, -28.6, door - 0.6, 26, shade(accent, 0.18), 0.4) +
          box(left + door / 2 - 2.2, -26.6, 4.4, 0.6, '#e8c98d', 0.3)
        )
      }) +
      box(x - 1, -32.4, width + 2, 2.2, '#f7f3ea', 0.5) +
      line(`M${x + width * 0.62} -32.4v-9q0 -3 3 -3t3 3v1.6`, '#8d949b', 0.9) +
      path(`M${x + 8} -32.4v-6h9v6Z`, '#c8553d') +
      line(`M${x + 17} -37q3 0 2.4 3`, '#c8553d', 0.8) +
      box(x + 7.4, -39, 10.2, 1, '#9c3f2c', 0.5)
    )
  }

/**
 * A railing 25.4 high. It goes right after the window in the list, so that chairs and plants stand
 * in front of it.
 */
const balcony =
  (x: number, width: number) =>
  ({ wood }: Palette) =>
    times(Math.floor(width / 4), (index) => box(x + index * 4, -24, 0.6, 24, '#fffdf8', 0, 'opacity="0.9"')) +
    box(x - 1, -25.4, width + 2, 1.6, shade(wood, 0.1), 0.6)

/**
 * Shared values for `wood`. The lists of boards in `workshop` and `woods` write such colours out
 * themselves, so a change here does not reach them.
 */
const oak = '#cfa26c'
const walnut = '#805638'
const cherry = '#b3714c'

/**
 * `satisfies` checks each entry against `Room` and still keeps the names as known keys. The
 * builders run while the module loads, so they have to be declared above; the drawing itself waits
 * for `drawRoom`.
 */
export const rooms = {
  living: {
    wall: '#d9cfc0',
    floor: '#c9a27a',
    accent: '#c96f4a',
    wood: walnut,
    things: [
      glassFront(58, 74, 32, 56),
      picture(12, 64, 15, 20, hillsArt),
      picture(30, 60, 12, 15, archArt),
      floorLamp(53, 50),
      sofa(5, 46),
      plant(92, 36),
      rug(8, 66),
      coffeeTable(20, 34),
    ],
  },
  dining: {
    wall: '#b9c6ba',
    floor: '#b98f68',
    accent: '#d99a4e',
    wood: walnut,
    things: [
      picture(12, 68, 16, 21, leafArt),
      picture(64, 66, 22, 16, hillsArt),
      pendant(46, 58, 1.2),
      rug(8, 78, '#e8e1d2'),
      chair(10),
      chair(71, true),
      diningTable(18, 58),
      vase(47, 20),
      plant(95, 32),
    ],
  },
  bedroom: {
    wall: '#c8d1da',
    floor: '#c3a080',
    accent: '#6f8fa8',
    wood: oak,
    things: [
      picture(30, 70, 17, 21, archArt),
      picture(50, 70, 17, 21, leafArt),
      floorLamp(10, 44),
      bed(20, 58),
      sideboard(82, 15, 12),
      vase(89, 16.8),
      rug(14, 72, '#efe8dc'),
    ],
  },
  study: {
    wall: '#a9b7a6',
    floor: '#a97f58',
    accent: '#d1793f',
    wood: walnut,
    things: [
      shelf(4, 26, 6),
      glassFront(44, 76, 38, 42),
      diningTable(38, 52),
      deskLamp(46, 20),
      teaSet(72, 20),
      chair(58, true),
      plant(94, 30),
    ],
  },
  tearoom: {
    wall: '#dccfb6',
    floor: '#9c7a58',
    accent: '#7c8f6a',
    wood: walnut,
    things: [
      glassFront(16, 80, 66, 58),
      diningTable(14, 72),
      teaSet(42, 20),
      vase(70, 20, '#8a6a5a'),
      stool(22, 6),
      stool(46, 6),
      stool(68, 6),
    ],
  },
  children: {
    wall: '#f0ddc4',
    floor: '#d7b58c',
    accent: '#e58f6b',
    wood: oak,
    things: [
      picture(50, 68, 14, 16, hillsArt),
      picture(68, 72, 14, 16, archArt),
      shelf(84, 13, 3),
      tent(6),
      sideboard(46, 34, 12),
      vase(56, 16.8, '#8fb0a9'),
      rug(10, 76, '#f6efe0'),
      stool(60, 7),
      stool(72, 8),
    ],
  },
  kitchen: {
    wall: '#dfe3dc',
    floor: '#bd9a74',
    accent: '#6d8b7c',
    wood: oak,
    things: [kitchen(2, 96), pendant(50, 92, 0.9)],
  },
  wardrobe: {
    wall: '#d8d2cb',
    floor: '#b89470',
    accent: '#a65f4d',
    wood: oak,
    things: [
      wardrobe(4, 56, 82),
      picture(68, 74, 22, 30, archArt),
      armchair(68),
      floorLamp(94, 50),
      rug(52, 46),
    ],
  },
  reading: {
    wall: '#8fa3a0',
    floor: '#a57c55',
    accent: '#e0a64f',
    wood: cherry,
    things: [
      shelf(66, 30, 5),
      picture(12, 72, 24, 18, hillsArt),
      floorLamp(14, 52),
      plant(56, 34),
      rug(10, 50, '#e9e0cf'),
      armchair(24),
      coffeeTable(44, 14),
    ],
  },
  workshop: {
    wall: '#e2d6c3',
    floor: '#a3a19a',
    accent: '#c8553d',
    wood: oak,
    things: [tools(8, 68), boards(60, ['#d9b382', '#805638', '#b3714c']), workbench(4, 52)],
  },
  woods: {
    wall: '#efe7da',
    floor: '#cdbfa9',
    accent: '#7c8f6a',
    wood: oak,
    things: [boards(4, ['#e3c394', '#cfa26c', '#b3714c', '#805638', '#5d4030', '#d8c3a5', '#a9805a'])],
  },
  inn: {
    wall: '#e6dccb',
    floor: '#b59370',
    accent: '#5d7d73',
    wood: oak,
    things: [glassFront(10, 82, 80, 66), bed(22, 56), floorLamp(92, 46), rug(14, 70, '#f3ecdf')],
  },
  balcony: {
    wall: '#c6d6d8',
    floor: '#b98f68',
    accent: '#e0a64f',
    wood: cherry,
    things: [
      glassFront(8, 86, 84, 80),
      balcony(8, 84),
      armchair(20),
      armchair(62, '#7c9a92'),
      plant(10, 34),
      plant(92, 42),
      coffeeTable(40, 20),
    ],
  },
  booth: {
    wall: '#c9d2dc',
    floor: '#8f99a5',
    accent: '#3d6fa8',
    wood: oak,
    things: [
      booth(8, 84),
      sideboard(16, 28),
      vase(30, 19.6),
      armchair(56, '#e9e2d6'),
      plant(86, 34),
      stool(45, 5),
    ],
  },
  office: {
    wall: '#d5dbe0',
    floor: '#a9a29a',
    accent: '#3f7f8c',
    wood: oak,
    things: [
      glassFront(8, 78, 50, 44),
      shelf(72, 24, 4),
      diningTable(8, 60),
      deskLamp(16, 20),
      vase(56, 20),
      chair(22),
      chair(44, true),
      plant(70, 34),
    ],
  },
  display: {
    wall: '#efe3d3',
    floor: '#c2a078',
    accent: '#b5573f',
    wood: cherry,
    things: [
      picture(38, 74, 24, 26, hillsArt),
      sideboard(18, 64, 18),
      vase(30, 22.8),
      teaSet(66, 22.8),
      plant(92, 40),
      plant(7, 30),
      rug(16, 68, '#f6efe0'),
    ],
  },
} satisfies Record<string, Room>

/** The floor takes less of a tall picture, whose wall leaves room for a title; `floorPart` asks for more of it. */
export function drawRoom(
  { things, ...palette }: Room,
  width: number,
  height: number,
  floorPart?: number,
): string {
  const { wall, floor } = palette
  // Without `floorPart` the floor takes 15 hundredths of the height, capped at 20 units: a picture
  // of 1000 by 750 gets 11.25, one of 750 by 1000 gets 20. A `floorPart` of 0.3 gives the latter
  // 40. Zero counts as not given, and the part must stay below 1 to leave a wall.
  const deep = floorPart ? (height / width) * 100 * floorPart : Math.min(20, (height / width) * 15)
  const tall = (height / width) * 100
  // Where the wall ends and the floor begins. Within this function the name hides the imported
  // `line`; the furniture, written outside, still uses the import.
  const line = tall - deep
  // What stands 90 high has to fit below the ceiling of a low picture.
  const scale = Math.min(1, line / 90)
  // Everything is laid out in a box 100 wide. A picture of 1000 by 750 has its floor line at
  // 63.75, so the furniture shrinks to about 0.71 and is shifted 14.6 to stay in the middle. Feet
  // stand 2 below the edge of the floor. The wall reaches 0.1 under the floor so that no seam
  // shows, and the gaps between the floor lines widen towards the viewer: 2.2, 5.1, 10.6.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 100 ${tall}">
    <defs>
      <linearGradient id="wall" x2="0.3" y2="1"><stop stop-color="${shade(wall, 0.26)}"/><stop offset="1" stop-color="${shade(wall, -0.05)}"/></linearGradient>
      <linearGradient id="floor" x2="0" y2="1"><stop stop-color="${shade(floor, -0.1)}"/><stop offset="1" stop-color="${shade(floor, 0.14)}"/></linearGradient>
      <linearGradient id="sky" x2="0" y2="1"><stop stop-color="#bfdff0"/><stop offset="1" stop-color="#fdf3df"/></linearGradient>
      <filter id="soft" x="-20%" y="-200%" width="140%" height="500%"><feGaussianBlur stdDeviation="0.7"/></filter>
      <filter id="glow" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="4"/></filter>
    </defs>
    <rect width="100" height="${line + 0.1}" fill="url(#wall)"/>
    <path d="M34 0H62L24 ${line}H-10Z" fill="#fff" opacity="0.13"/><path d="M72 0H82L44 ${line}H33Z" fill="#fff" opacity="0.1"/>
    <rect y="${line}" width="100" height="${deep}" fill="url(#floor)"/>
    ${times(8, (index) => `<path d="M0 ${line + 2.2 + index * index * 1.3 + index * 1.6}H100" stroke="${shade(floor, -0.2)}" stroke-width="0.22" opacity="0.5"/>`)}
    <rect y="${line - 2.2}" width="100" height="2.2" fill="${shade(wall, 0.5)}"/>
    <g transform="translate(${50 - scale * 50} ${line + 2}) scale(${scale})">${things.map((thing) => thing(palette)).join('')}</g>
  </svg>`
}
