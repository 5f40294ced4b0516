import type { Face } from '../store/mediaRecords'
import type { RoomName } from './addresses'
import { drawPerson, faceBox } from './pictures/portraits'
import { drawRoom, type Room, rooms } from './pictures/rooms'
import { drawScene } from './pictures/scenes'
import { shade } from './pictures/shapes'

/** The people who are on photos, with the faces of their portraits. One of them nobody has named. */
const people = {
  陈建国: [false, 0],
  吴俊杰: [false, 4],
  林晓燕: [true, 6],
  许静怡: [true, 9],
  苏梦洁: [true, 3],
  Group1: [false, 9],
} as const satisfies Record<string, readonly [isWoman: boolean, number: number]>

export type Person = keyof typeof people

export interface Photo {
  /** A room, or a landscape by its time of day. */
  view: RoomName | keyof typeof skies
  people?: Person[]
  isUpright?: boolean
}

/** Of a landscape: sky, sun and ridges. */
const skies = {
  morning: [
    ['#cfe8f3', '#f3f0df'],
    ['#fffdf0', '#a9cfc9', '#74ab9f', '#438376', '#235a52'],
  ],
  noon: [
    ['#9fd0ee', '#e6f4f6'],
    ['#fffbe2', '#9cc7a4', '#6ba87a', '#3f8356', '#23583a'],
  ],
  evening: [
    ['#fbe3c8', '#f6b99a'],
    ['#fff4df', '#e7a08f', '#c27c86', '#8a5a7c', '#523d63'],
  ],
  mist: [
    ['#e4ebe9', '#f5f4ee'],
    ['#ffffff', '#cfdcd6', '#a9c0b6', '#7f9e92', '#577a6c'],
  ],
} as const satisfies Record<string, readonly [ground: readonly string[], colours: readonly string[]]>

const size = ({ isUpright }: Pick<Photo, 'isUpright'>) => (isUpright ? [900, 1200] : [1200, 900])

/** Those on a photo stand close together in its middle: tiles cut the sides off. */
function places({ people: shown = [], ...photo }: Photo) {
  const [width, height] = size(photo)
  const scale = Math.min(2, 900 / (shown.length * 215))
  return shown.map((name, index) => {
    const left = width / 2 + ((index - (shown.length - 1) / 2) * 205 - 120) * scale
    return { name, left, top: height - 240 * scale, scale }
  })
}

export const facesOf = (photo: Photo): Face[] =>
  places(photo).map(({ name, left, top, scale }) => ({
    name,
    left: Math.round(left + faceBox.left * scale),
    top: Math.round(top + faceBox.top * scale),
    width: Math.round(faceBox.width * scale),
    height: Math.round(faceBox.height * scale),
  }))

/** `number` tells photos of the same view apart. */
export function drawPhoto(photo: Photo, number: number): string {
  const [width, height] = size(photo)
  const shown = places(photo).map(
    ({ name, left, top, scale }) =>
      `<g transform="translate(${left} ${top}) scale(${scale})">${drawPerson(people[name][0], people[name][1])}</g>`,
  )
  return drawView(photo, number).replace(
    /<\/svg>\s*$/,
    `<svg width="100%" height="100%" viewBox="0 0 ${width} ${height}">${shown.join('')}</svg></svg>`,
  )
}

function drawView({ view, ...photo }: Photo, number: number): string {
  const [width, height] = size(photo)
  if (view in skies) {
    const [[top, bottom], colours] = skies[view as keyof typeof skies]
    const scene = { ground: [top, bottom] as [string, string], colours: [...colours] }
    return drawScene({ motif: 'hills', width, height, seed: number + 1, ...scene })
  }
  // The same room in another light, with other covers.
  const { accent, wall, ...room }: Room = rooms[view as RoomName]
  const light = ((number * 7) % 9) / 30 - 0.13
  const covers = [accent, '#7c8f6a', '#c96f4a', '#6f8fa8', '#d99a4e']
  const changed = { ...room, wall: shade(wall, light), accent: covers[number % covers.length] }
  return drawRoom(changed, width, height)
}
